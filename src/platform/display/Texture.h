#pragma once
#include "base/Error.h"
#include "base/Object.h"
#include "base/Scope.h"
#include "display/Bitmap.h"

namespace display {

// Thrown if the GPU refuses something. The code tells callers to free memory or to request a new context.
class GpuError : public Error {
public:
    enum Code { BufferFailed = 3672, OutOfMemory = 3691 };
    GpuError(Code, std::string message);
    Code code() const { return _code; }

private:
    Code _code;
};

struct TextureOptions {
    double scale = 1; // pixels per point
    bool mipmaps = false;
    bool keepBitmap = false; // fills itself again after the GPU context was lost
};

// A picture for the GPU, or a part of one. New pixels are loaded into the same object, so its users can keep it. Without pixels
// (released, lost, no display open) it draws nothing but keeps its size.
class Texture : public Object {
public:
    static Ref<Texture> fromBitmap(const Bitmap&, const TextureOptions& = {});
    static Ref<Texture> empty(int pixelWidth, int pixelHeight, const TextureOptions& = {}); // transparent
    // A part shares the pixels. If the whole texture is filled with another size later, the part scales with it.
    Ref<Texture> part(const Rect& pixels) const;

    double width() const { return pixelSize().width / scale(); } // in points
    double height() const { return pixelSize().height / scale(); }
    int pixelWidth() const;
    int pixelHeight() const;
    double scale() const;
    bool isPart() const { return bool(_whole); }
    bool hasMipmaps() const { return whole()._hasMipmaps; }

    // The next four functions apply to the whole texture, also if they are called on a part.
    void upload(const Bitmap&, double scale); // of any size
    void replace(int x, int y, const Bitmap&); // replaces some of the pixels; those beyond the edge are left out
    void release(); // frees the GPU's memory but keeps the size
    bool isOpaque() const { return whole()._isOpaque; } // no pixel is translucent

    // Called after the GPU has lost the pixels: the texture is transparent until it is filled again.
    Callback<> onRestore;

    // Used for drawing.
    Rect region() const { return _region; } // the part's place in the whole, from 0 to 1
    const Texture& whole() const { return _whole ? *_whole : *this; }
    uint32_t name() const { return whole()._name; } // on the GPU, 0 without pixels
    uint32_t version() const { return whole()._version; } // increases with each change of the pixels

protected:
    friend class TextureMemory;
    template <class T, class... A> friend Ref<T>(::make)(A&&...);
    Texture(int pixelWidth, int pixelHeight, const TextureOptions&);
    Texture(Texture& whole, const Rect& region);
    ~Texture() override;
    void disposing() override;

private:
    Texture& whole() { return _whole ? *_whole : *this; }
    Size pixelSize() const { return {whole()._pixelWidth * _region.width, whole()._pixelHeight * _region.height}; }
    void fill(const Bitmap* pixels);
    void touch();
    void drop();

    const Ref<Texture> _whole; // only set in a part
    const Rect _region{0, 0, 1, 1};
    int _pixelWidth = 0, _pixelHeight = 0;
    double _scale = 1;
    const bool _hasMipmaps = false, _keepsBitmap = false;
    bool _isOpaque = false;
    bool _isReleased = false;
    Bitmap _kept;
    uint32_t _name = 0, _version = 0;
    uint64_t _order = 0; // of creation
};

}
