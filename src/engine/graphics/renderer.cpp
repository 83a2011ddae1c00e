#include "engine/graphics/renderer.h"

#include <GLES2/gl2.h>
#include <SDL.h>
#include <png.h>
#define STB_IMAGE_WRITE_IMPLEMENTATION
#include <stb/stb_image_write.h>

#include <bit>
#include <cstddef>
#include <cstdlib>
#include <cstring>
#include <utility>

#include "engine/base/log.h"

namespace {

constexpr int FramesToKeepTarget = 60;    // each takes as much memory as the screen
constexpr size_t ChunkQuads = 65536 / 4;  // indices have 16 bits

const char* const VertexShader = R"(
attribute vec2 position;
attribute vec2 source;
attribute vec4 color;
attribute vec3 extra;
uniform vec2 view;
varying highp vec2 place;
varying vec4 tint;
#ifdef EXTRA
varying vec3 values;
#endif
void main() {
    place = source;
    tint = color;
#ifdef EXTRA
    values = extra;
#endif
    gl_Position = vec4(position * view - 1.0, 0.0, 1.0);
})";

// Texture coordinates need highp: half floats are too coarse for pictures of 2600 pixels.
const char* const FragmentStart = R"(
varying highp vec2 place;
varying vec4 tint;
#ifdef EXTRA
varying vec3 values;
#endif
uniform sampler2D picture;
)";

// Separate shaders instead of one with an `if`: software GL evaluates both branches for every pixel.
struct ProgramText {
    bool extra;
    const char* fragment;
};
const ProgramText Programs[] = {
    // Program::Picture; the bias delays the first mipmap until just below half size, to avoid blur. At exactly half
    // size, which is common, rounding would choose between two mipmaps.
    {false, "void main() { gl_FragColor = texture2D(picture, place, -0.55) * tint; }"},
    // Program::Effect: values are grey, distance from the shine band and its strength; soft shadows don't shine
    {true, R"(void main() {
        vec4 texel = texture2D(picture, place, -0.55);
        vec4 c = texel * tint;
        vec3 duotone = mix(vec3(0.4, 0.25, 0.55) * c.a, vec3(1.0, 0.95, 0.97) * c.a, dot(c.rgb, vec3(0.3, 0.59, 0.11)) / max(c.a, 0.004));
        c.rgb = mix(c.rgb, duotone, values.x);
        float band = smoothstep(0.0, 1.0, 1.0 - abs(values.y) * 6.0) * smoothstep(0.6, 1.0, texel.a);
        c.rgb += band * 0.7 * values.z * max(vec3(c.a) - c.rgb, 0.0);
        gl_FragColor = c;
    })"},
    // Program::Letters: values map the distance to pixel coverage
    {true, R"(void main() {
        gl_FragColor = tint * clamp(texture2D(picture, place).a * values.x + values.y, 0.0, 1.0);
    })"},
    // Program::Ring: the outline and its drop shadow
    {true, R"(void main() {
        float field = max(texture2D(picture, place).a, texture2D(picture, place - vec2(0.0, values.z)).a);
        gl_FragColor = tint * clamp(field * values.x + values.y, 0.0, 1.0);
    })"},
    // Program::Holes: place is in pixels
    {false, R"(uniform highp vec3 holes[8];
    void main() {
        highp float outside = 1000.0;
        for (int i = 0; i < 8; i++) outside = min(outside, distance(place, holes[i].xy) - holes[i].z);
        gl_FragColor = tint * clamp(outside + 0.5, 0.0, 1.0);
    })"}};
static_assert(DrawList::MaxHoles == 8, "as in the shader");

struct Attribute {
    const char* name;
    int count;
    unsigned type;
    size_t offset;
};
const Attribute Attributes[] = {{"position", 2, GL_FLOAT, offsetof(Vertex, x)},
                                {"source", 2, GL_FLOAT, offsetof(Vertex, u)},
                                {"color", 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color)},
                                {"extra", 3, GL_FLOAT, offsetof(Vertex, first)}};

unsigned Compile(unsigned type, bool extra, const char* text) {
    // Desktop GL 2.1 has no precision qualifiers
    std::string source = type == GL_FRAGMENT_SHADER ? "#ifdef GL_ES\nprecision mediump float;\n" : "#ifdef GL_ES\n";
    source += "#else\n#define highp\n#endif\n";
    if (extra) source += "#define EXTRA\n";
    if (type == GL_FRAGMENT_SHADER) source += FragmentStart;
    source += text;
    const char* const lines = source.c_str();
    const unsigned shader = glCreateShader(type);
    glShaderSource(shader, 1, &lines, nullptr);
    glCompileShader(shader);
    int good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good) return shader;
    char message[1000] = "";
    glGetShaderInfoLog(shader, sizeof message, nullptr, message);
    LogError("a shader doesn't compile: {}", message);
    return 0;
}

unsigned MakeTexture(int levels) {  // stays bound
    unsigned name = 0;
    glGenTextures(1, &name);
    glBindTexture(GL_TEXTURE_2D, name);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, levels > 1 ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return name;
}

// Without a display SDL falls back to an invisible driver. That is an error unless it was requested.
bool IsDisplayMissing() {
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return (driver == "offscreen" || driver == "dummy") && !SDL_GetHint(SDL_HINT_VIDEODRIVER);
}

// SDL chooses between GLX and EGL when it connects to the display. An X server resets itself when its last client
// leaves, and may refuse the next one for a moment.
void ReconnectWithEgl() {
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    for (int i = 0; i < 20 && (SDL_VideoInit(nullptr) != 0 || IsDisplayMissing()); i++) SDL_Delay(50);
}

unsigned FormatOf(Renderer::Format format) {
    return format == Renderer::Format::Color ? GL_RGBA : GL_ALPHA;
}

}  // namespace

std::unique_ptr<Renderer> Renderer::Open(const WindowOptions& options) {
    if (!options.visible) {  // identical output on every machine
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
    }
    std::string reason;
    struct Way {
        bool desktop, egl;
    };
    // Not every computer has OpenGL ES, and not every display has GLX, such as those of some VNC servers.
    for (const auto [desktop, egl] : {Way{options.desktop, false}, Way{true, false}, Way{options.desktop, true}}) {
        if (egl) ReconnectWithEgl();
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0) {
            if (options.visible && IsDisplayMissing()) {
                LogError("there is no display to open a window on");
                return nullptr;
            }
            std::unique_ptr<Renderer> renderer(new Renderer);
            renderer->_options = options;
            renderer->_options.desktop = desktop;
            if (renderer->MakeWindow() && renderer->Start()) return renderer;
        }
        reason = SDL_GetError();
    }
    LogError("there is nothing to draw on: {}", reason);
    return nullptr;
}

bool Renderer::MakeWindow() {
    const int profile = _options.desktop ? SDL_GL_CONTEXT_PROFILE_COMPATIBILITY : SDL_GL_CONTEXT_PROFILE_ES;
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, profile);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, _options.desktop ? 1 : 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    const bool visible = _options.visible;
    const unsigned flags = SDL_WINDOW_OPENGL | (visible ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : 0);
    _window = SDL_CreateWindow(_options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                               visible ? _options.width : 16, visible ? _options.height : 16, flags);
    return _window;
}

Renderer::~Renderer() {
    if (_context) SDL_GL_DeleteContext(_context);  // frees all GL objects too
    if (_window) SDL_DestroyWindow(_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// Drivers may return a newer context than requested, and version 3 has texture arrays.
bool Renderer::HasTextureArrays() const {
    const std::string_view version = reinterpret_cast<const char*>(glGetString(GL_VERSION));
    const size_t major = version.find_first_of("0123456789");
    return (major != version.npos && version[major] >= '3') || SDL_GL_ExtensionSupported("GL_EXT_texture_array");
}

bool Renderer::Restart() {
    SDL_GL_DeleteContext(_context);
    _textures.clear();
    _free.clear();
    _targets.clear();
    _pixels = _screen = _view = {};
    return Start();
}

bool Renderer::Start() {
    static int starts = 0;
    _starts = ++starts;
    _textureChanges++;
    _context = SDL_GL_CreateContext(_window);
    if (!_context) return false;
    if (_options.visible) SDL_GL_SetSwapInterval(1);
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &_largestTexture);
    _mipmapsOfAnySize = _options.desktop || SDL_GL_ExtensionSupported("GL_OES_texture_npot");
    if (!MakePrograms()) return false;

    std::vector<uint16_t> indices;
    for (size_t i = 0; i < ChunkQuads; i++) {
        for (size_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(uint16_t(4 * i + corner));
    }
    glGenBuffers(2, _buffers);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
    for (unsigned i = 0; i < std::size(Attributes); i++) glEnableVertexAttribArray(i);

    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);  // premultiplied
    glDisable(GL_DITHER);                         // reproducible output
    return true;
}

bool Renderer::MakePrograms() {
    for (size_t i = 0; i < std::size(Programs); i++) {
        const auto& [extra, text] = Programs[i];
        const unsigned vertex = Compile(GL_VERTEX_SHADER, extra, VertexShader);
        const unsigned fragment = Compile(GL_FRAGMENT_SHADER, extra, text);
        if (!vertex || !fragment) return false;
        const unsigned program = _programs[i] = glCreateProgram();
        glAttachShader(program, vertex);
        glAttachShader(program, fragment);
        for (unsigned k = 0; k < std::size(Attributes); k++) glBindAttribLocation(program, k, Attributes[k].name);
        glLinkProgram(program);
        int good = 0;
        glGetProgramiv(program, GL_LINK_STATUS, &good);
        if (!good) {
            LogError("shader {} doesn't link", i);
            return false;
        }
        glDeleteShader(vertex);
        glDeleteShader(fragment);
    }
    _holes = glGetUniformLocation(_programs[size_t(Program::Holes)], "holes");
    return true;
}

Size Renderer::Screen() const {
    int width = _options.width, height = _options.height;
    if (_options.visible) SDL_GL_GetDrawableSize(_window, &width, &height);
    return {float(width), float(height)};
}

void Renderer::Resize(int width, int height) {
    _options.width = width;
    _options.height = height;
    if (_options.visible) SDL_SetWindowSize(_window, width, height);
}

int Renderer::AddTexture(Format format, int width, int height, int levels) {
    const Texture texture = {MakeTexture(levels), format};
    for (int level = 0; level < levels; level++) {
        const unsigned kind = FormatOf(format);
        glTexImage2D(GL_TEXTURE_2D, level, int(kind), std::max(1, width >> level), std::max(1, height >> level), 0,
                     kind, GL_UNSIGNED_BYTE, nullptr);
    }
    if (_free.empty()) {
        _textures.push_back(texture);
        return int(_textures.size()) - 1;
    }
    const int place = _free.back();
    _free.pop_back();
    _textures[size_t(place)] = texture;
    return place;
}

void Renderer::SetPixels(int texture, int level, int x, int y, int width, int height, const uint8_t* pixels) {
    const Texture& to = _textures[size_t(texture)];
    _textureChanges++;
    glBindTexture(GL_TEXTURE_2D, to.name);
    glTexSubImage2D(GL_TEXTURE_2D, level, x, y, width, height, FormatOf(to.format), GL_UNSIGNED_BYTE, pixels);
}

int Renderer::GrowTexture(int texture, int oldWidth, int oldHeight, int width, int height, bool mipmaps) {
    const int levels = mipmaps ? std::bit_width(unsigned(std::max(width, height))) : 1;
    const int grown = AddTexture(Format::Color, width, height, levels);
    constexpr int Rows = 128;
    const std::vector<uint8_t> blank(size_t(width) * Rows * 4);
    for (int level = 0; mipmaps && level < levels; level++) {  // only mipmaps sample the gaps between pictures
        const int across = std::max(1, width >> level), down = std::max(1, height >> level);
        for (int y = 0; y < down; y += Rows)
            SetPixels(grown, level, 0, y, across, std::min(Rows, down - y), blank.data());
    }
    if (texture < 0) return grown;
    unsigned framebuffer = 0;
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _textures[size_t(texture)].name, 0);
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, oldWidth, oldHeight);
    if (mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
    glBindFramebuffer(GL_FRAMEBUFFER, _targets.empty() ? 0 : _targets[0].framebuffer);
    glDeleteFramebuffers(1, &framebuffer);
    RemoveTexture(texture);
    return grown;
}

void Renderer::RemoveTexture(int texture) {
    Texture& old = _textures[size_t(texture)];
    if (!old.name) return;
    glDeleteTextures(1, &old.name);
    old.name = 0;
    _free.push_back(texture);
}

Renderer::Target Renderer::MakeTarget(Size size) const {
    Target target = {0, MakeTexture(1)};
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, int(size.width), int(size.height), 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glGenFramebuffers(1, &target.framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target.texture, 0);
    return target;
}

void Renderer::UseTarget(size_t depth) {
    if (depth == 0 && _options.visible) return glBindFramebuffer(GL_FRAMEBUFFER, 0);
    if (_targets.empty()) _targets.push_back(_options.visible ? Target{} : MakeTarget(_pixels));
    while (_targets.size() <= depth) _targets.push_back(MakeTarget(_screen));
    glBindFramebuffer(GL_FRAMEBUFFER, _targets[depth].framebuffer);
    _targets[depth].lastUse = _frame;
}

void Renderer::KeepTargets(size_t count) {
    for (; _targets.size() > count; _targets.pop_back()) {
        glDeleteFramebuffers(1, &_targets.back().framebuffer);
        glDeleteTextures(1, &_targets.back().texture);
    }
}

void Renderer::Draw(const DrawData& frame, const Color& clearColor, const std::vector<int>& glyphPages,
                    const DrawData& margins, Point corner) {
    Clear(margins.screen.width > 0 ? margins.screen : frame.screen, frame.screen, clearColor);
    if (!margins.commands.empty()) DrawCommands(margins, glyphPages, {});
    DrawCommands(frame, glyphPages, corner);
}

void Renderer::Clear(Size window, Size frame, const Color& clearColor) {
    if (window != _pixels || frame != _screen) KeepTargets(0);
    _frame++;
    if (_targets.size() > 1 && _frame - _targets.back().lastUse > FramesToKeepTarget) KeepTargets(_targets.size() - 1);
    _pixels = window;
    _screen = frame;
    UseTarget(0);
    glClearColor(clearColor.red, clearColor.green, clearColor.blue, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glClearColor(0, 0, 0, 0);
}

void Renderer::DrawCommands(const DrawData& frame, const std::vector<int>& glyphPages, Point corner) {
    const Size screen = frame.screen;
    if (std::exchange(_view, screen) != screen) {
        for (unsigned program : _programs) {
            glUseProgram(program);
            glUniform2f(glGetUniformLocation(program, "view"), 2 / screen.width, 2 / screen.height);
        }
    }
    const auto& vertices = frame.vertices;
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(Vertex)), vertices.data(), GL_STREAM_DRAW);
    _chunk = SIZE_MAX;
    size_t depth = 0;
    const auto useTarget = [&] {
        UseTarget(depth);
        const Point at = depth == 0 ? corner : Point();
        glViewport(int(at.x), int(at.y), int(screen.width), int(screen.height));
    };
    useTarget();
    for (const Command& command : frame.commands) {
        if (command.kind == Command::BeginGroup) {
            depth++;
            useTarget();
            glEnable(GL_SCISSOR_TEST);
            const Box& area = command.area;
            glScissor(int(area.x), int(area.y), int(area.width), int(area.height));
            glClear(GL_COLOR_BUFFER_BIT);
            glDisable(GL_SCISSOR_TEST);
            continue;
        }
        glUseProgram(_programs[size_t(command.program)]);
        if (command.kind == Command::EndGroup) {
            glBindTexture(GL_TEXTURE_2D, _targets[depth].texture);
            depth--;
            useTarget();
        } else if (command.program == Program::Holes) {
            const Circle* holes = &frame.holes[size_t(command.texture) * DrawList::MaxHoles];
            static_assert(sizeof(Circle) == 3 * sizeof(float));
            glUniform3fv(_holes, DrawList::MaxHoles, &holes->middle.x);
        } else {
            const bool isText = command.program == Program::Letters || command.program == Program::Ring;
            const int texture = isText ? glyphPages[size_t(command.texture)] : command.texture;
            glBindTexture(GL_TEXTURE_2D, _textures[size_t(texture)].name);
        }
        DrawQuads(command.first, command.count);
    }
}

void Renderer::DrawQuads(size_t first, size_t count) {
    while (count) {
        const size_t chunk = first / ChunkQuads, start = first % ChunkQuads, now = std::min(count, ChunkQuads - start);
        if (chunk != _chunk) {
            _chunk = chunk;
            for (unsigned i = 0; i < std::size(Attributes); i++) {
                const Attribute& a = Attributes[i];
                const size_t offset = a.offset + chunk * ChunkQuads * 4 * sizeof(Vertex);
                glVertexAttribPointer(i, a.count, a.type, a.type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                                      reinterpret_cast<const void*>(offset));
            }
        }
        glDrawElements(GL_TRIANGLES, int(now * 6), GL_UNSIGNED_SHORT, reinterpret_cast<const void*>(start * 12));
        first += now;
        count -= now;
    }
}

void Renderer::Show() {
    if (_options.visible) SDL_GL_SwapWindow(_window);
}

void Renderer::Finish() {
    glFinish();
}

Pixels Renderer::Read() {
    UseTarget(0);
    Pixels pixels = {int(_pixels.width), int(_pixels.height), {}};
    const size_t row = size_t(pixels.width) * 4;
    std::vector<uint8_t> raw(row * size_t(pixels.height));
    glReadPixels(0, 0, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE, raw.data());
    pixels.bytes.resize(raw.size());
    for (size_t y = 0; y < size_t(pixels.height); y++) {  // GL's first row is the lowest
        std::memcpy(&pixels.bytes[y * row], &raw[raw.size() - (y + 1) * row], row);
    }
    for (size_t i = 3; i < raw.size(); i += 4) pixels.bytes[i] = 255;
    return pixels;
}

bool Renderer::SavePicture(const std::string& file) {
    const Pixels pixels = Read();
    if (file.ends_with(".jpg")) {
        if (stbi_write_jpg(file.c_str(), pixels.width, pixels.height, 4, pixels.bytes.data(), 90)) return true;
        LogError("the picture {} can't be written", file);
        return false;
    }
    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(pixels.width);
    image.height = png_uint_32(pixels.height);
    image.format = PNG_FORMAT_RGBA;
    if (png_image_write_to_file(&image, file.c_str(), 0, pixels.bytes.data(), 0, nullptr)) return true;
    LogError("the picture {} can't be written: {}", file, image.message);
    return false;
}
