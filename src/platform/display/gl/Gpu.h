#pragma once
#include "display/ImageFiles.h"
#include <array>
#include <optional>
#include <vector>

namespace display {

class DrawList;

// All use of OpenGL. It exists as long as the window's context, which must be current.
class Gpu {
public:
    explicit Gpu(bool isSoftware); // hardware smooths edges with four samples per pixel if it can
    ~Gpu();
    Gpu(const Gpu&) = delete;
    static Gpu* current(); // null without an open display

    int largestTexture() const { return _largestTexture; }
    // Transparent without pixels. Throws GpuError.
    uint32_t makeTexture(PixelSize, bool mipmaps, const Bitmap* pixels = nullptr);
    void write(uint32_t texture, int x, int y, const Bitmap&, bool mipmaps);
    void deleteTexture(uint32_t);

    struct View { // the part of the window that a stage fills; the rest is black
        PixelSize window;
        Rect area;
        Color color;
    };
    void show(const DrawList&, const View&);
    Bitmap picture(const DrawList&, PixelSize, std::optional<Color> background = {});

private:
    struct Program {
        uint32_t name = 0;
        int plane = -1, colors = -1, offset = -1;
        int usedPlane = -2; // indices that the program has now; -2: none
        int usedMatrix = -2;
    };
    struct Target { // an offscreen picture to draw into
        uint32_t frame = 0, colors = 0, masks = 0;
        PixelSize size;
    };
    Program makeProgram(const char* vertex, const char* fragment);
    void makeTarget(Target&, PixelSize, int samples);
    void deleteTarget(Target&);
    void run(const DrawList&, PixelSize, bool isUpsideDown);
    void load(const DrawList&);
    void use(Program&, const DrawList&, int plane, int matrix, const std::array<float, 9>& toScreen);

    int _largestTexture = 0, _largestView = 0;
    int _samples = 0;
    struct Corners { // of one picture; there are several, because the GPU may still be reading the last ones
        uint32_t arrays = 0, buffer = 0;
        size_t size = 0;
    };
    std::array<Corners, 3> _corners;
    size_t _turn = 0;
    uint32_t _indices = 0, _quadIndices = 0, _white = 0, _clearing = 0;
    size_t _quads = 0; // the number of quads that _quadIndices is for
    std::array<uint32_t, 3> _samplers{};
    Program _faded, _tinted, _recolored, _mask;
    Target _smooth, _smoothed, _picture; // _smooth has four samples per pixel, _smoothed has one
};

}
