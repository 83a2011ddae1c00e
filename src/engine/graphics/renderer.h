// Renderer: owns the window and draws a DrawList with OpenGL ES 2 or desktop OpenGL 2.1. Nothing else calls GL. Main
// thread only.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/graphics/draw_list.h"

struct SDL_Window;

struct WindowOptions {
    std::string title;
    int width = 1080, height = 1920;
    bool visible = true;   // false: headless, draws off-screen for Read
    bool desktop = false;  // use OpenGL 2.1 even if OpenGL ES 2 is available
};

struct Pixels {  // premultiplied RGBA, top row first
    int width = 0, height = 0;
    std::vector<uint8_t> bytes;
};

struct DrawData {  // the renderer's input for one frame; see DrawList
    Size screen;
    std::span<const Vertex> vertices;
    std::span<const Command> commands;
    std::span<const Circle> holes;

    static DrawData Of(const DrawList& list) { return {list.Screen(), list.Vertices(), list.Commands(), list.Holes()}; }
};

class Renderer {
public:
    // Null, with an error in the log, if the window or GL context can't be created.
    static std::unique_ptr<Renderer> Open(const WindowOptions& options);
    ~Renderer();

    SDL_Window* Window() const { return _window; }
    Size Screen() const;  // current size in pixels
    void Resize(int width, int height);

    // Textures are integer handles. SetPixels uploads a rectangle of one mip level; level 0 is the full size.
    enum class Format { Color, Coverage };  // Coverage: one byte a pixel
    int AddTexture(Format format, int width, int height, int levels = 1);
    void SetPixels(int texture, int level, int x, int y, int width, int height, const uint8_t* pixels);
    // Returns a larger colour texture with the pixels of `texture`, which is deleted. Pass -1 to start empty.
    int GrowTexture(int texture, int oldWidth, int oldHeight, int width, int height, bool mipmaps);
    void RemoveTexture(int texture);
    int TextureChanges() const { return _textureChanges; }  // counts every change of a texture's pixels
    int LargestTexture() const { return _largestTexture; }
    const char* InterfaceName() const { return _options.desktop ? "OpenGL2" : "OpenGLES2"; }
    bool HasTextureArrays() const;
    bool SupportsNpotMipmaps() const { return _mipmapsOfAnySize; }  // for sizes that aren't powers of two

    // `glyphPages` maps glyph page indices to textures. The frame's lower left corner is at `corner` of the window.
    // `margins`, if given, has the window's size and is drawn first.
    void Draw(const DrawData& frame, const Color& clearColor, const std::vector<int>& glyphPages,
              const DrawData& margins = {}, Point corner = {});
    void Show();    // swaps buffers
    void Finish();  // waits until all of it is drawn, for measurements
    Pixels Read();
    bool SavePicture(const std::string& file);  // screenshot as PNG, or JPEG for ".jpg"; call before Show

    // Recreates the GL context after a loss; all textures are invalid. Texture owners detect this by a change of
    // Starts(), which is unique across renderers.
    bool Restart();
    int Starts() const { return _starts; }

private:
    struct Texture {
        unsigned name = 0;
        Format format = Format::Color;
    };
    struct Target {
        unsigned framebuffer = 0, texture = 0;
        int lastUse = 0;  // frame
    };

    Renderer() = default;
    bool MakeWindow();
    bool Start();
    bool MakePrograms();
    Target MakeTarget(Size size) const;
    void UseTarget(size_t depth);
    void KeepTargets(size_t count);
    void Clear(Size window, Size frame, const Color& clearColor);
    void DrawCommands(const DrawData& frame, const std::vector<int>& glyphPages, Point corner);
    void DrawQuads(size_t first, size_t count);

    WindowOptions _options;
    SDL_Window* _window = nullptr;
    void* _context = nullptr;
    int _starts = 0, _largestTexture = 0, _textureChanges = 0;
    bool _mipmapsOfAnySize = false;
    Size _pixels, _screen;       // of the window, and of the frame that opacity groups cover
    Size _view;                  // last value of the `view` uniform
    unsigned _programs[5] = {};  // by Program
    int _holes = 0;              // uniform location in Program::Holes
    unsigned _buffers[2] = {};   // vertices, indices
    size_t _chunk = 0;           // the vertex chunk that the indices refer to
    std::vector<Texture> _textures;
    std::vector<int> _free;
    int _frame = 0;
    std::vector<Target> _targets;  // render targets by group depth; when headless, the first is the screen
};
