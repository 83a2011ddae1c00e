// The window and its pixels: draws a DrawList with OpenGL ES 2 or desktop OpenGL 2.1. Nothing else calls GL; use it
// from the main thread.
#pragma once
#include <SDL.h>

#include <memory>
#include <string>
#include <vector>

#include "engine/graphics/draw_list.h"

struct WindowOptions {
    std::string title;
    int width = 1080, height = 1920;
    bool visible = true;   // else it needs no window system and draws for Read only
    bool desktop = false;  // OpenGL 2.1 even where there is OpenGL ES 2
};

struct Pixels {  // premultiplied red, green, blue, alpha; the first row is the uppermost
    int width = 0, height = 0;
    std::vector<uint8_t> bytes;
};

struct DrawData {  // a frame as the renderer takes it; see DrawList
    Size screen;
    std::span<const Vertex> vertices;
    std::span<const Command> commands;
    std::span<const Circle> holes;

    static DrawData Of(const DrawList& list) { return {list.Screen(), list.Vertices(), list.Commands(), list.Holes()}; }
};

class Renderer {
public:
    // None, with a line in the log, when there is no window or no such context.
    static std::unique_ptr<Renderer> Open(const WindowOptions& options);
    ~Renderer();

    SDL_Window* Window() const { return _window; }
    Size Screen() const;  // in pixels, as it is now
    void Resize(int width, int height);

    // Textures are numbers. Their pixels are set in parts; level 0 is the picture, the next ones are half as large
    // each.
    enum class Format { Color, Coverage };  // Coverage: one byte a pixel
    int AddTexture(Format format, int width, int height, int levels = 1);
    void SetPixels(int texture, int level, int x, int y, int width, int height, const uint8_t* pixels);
    // A colour texture with the pixels of a smaller one, which is removed; -1 for none.
    int GrowTexture(int texture, int oldWidth, int oldHeight, int width, int height, bool mipmaps);
    void RemoveTexture(int texture);
    int TextureChanges() const { return _textureChanges; }  // counts every change of a texture's pixels
    int LargestTexture() const { return _largestTexture; }
    const char* InterfaceName() const { return _options.desktop ? "OpenGL2" : "OpenGLES2"; }
    bool HasTextureArrays() const;
    bool SupportsNpotMipmaps() const { return _mipmapsOfAnySize; }  // levels of textures that are no powers of two

    // The glyph pages are the textures that letters name by their number.
    // The frame's lower left corner lies at `corner` of the window. `margins`, if given, has the window's size and is
    // drawn first.
    void Draw(const DrawData& frame, const Color& ground, const std::vector<int>& glyphPages,
              const DrawData& margins = {}, Point corner = {});
    void Show();    // what was drawn
    void Finish();  // waits until all of it is drawn, for measurements
    Pixels Read();
    bool SavePicture(const std::string& file);  // PNG, or JPEG for ".jpg", of what was drawn last; before Show

    // Phones take everything away now and then: this starts again with no texture at all. Whoever made some sees it by
    // this number, which no other renderer has either.
    bool Restart();
    int Starts() const { return _starts; }

private:
    struct Texture {
        unsigned name = 0;
        Format format = Format::Color;
    };
    struct Target {
        unsigned framebuffer = 0, texture = 0;
    };

    Renderer() = default;
    bool MakeWindow();
    bool Start();
    bool MakePrograms();
    Target MakeTarget(Size size) const;
    void UseTarget(size_t depth);
    void ForgetTargets();
    void Clear(Size window, Size frame, const Color& ground);
    void DrawCommands(const DrawData& frame, const std::vector<int>& glyphPages, Point corner);
    void DrawQuads(size_t first, size_t count);

    WindowOptions _options;
    SDL_Window* _window = nullptr;
    SDL_GLContext _context = nullptr;
    int _starts = 0, _largestTexture = 0, _textureChanges = 0;
    bool _mipmapsOfAnySize = false;
    Size _pixels, _screen;       // of the window, and of the frame that opacity groups cover
    Size _view;                  // that the programs were last told
    unsigned _programs[5] = {};  // by Program
    int _holes = 0;              // where Program::Holes takes them
    unsigned _buffers[2] = {};   // vertices, indices
    size_t _chunk = 0;           // of the vertices that the indices count from
    std::vector<Texture> _textures;
    std::vector<int> _free;
    std::vector<Target> _targets;  // by depth of the opacity group; without a visible window the first is the screen
};
