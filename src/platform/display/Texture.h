#pragma once
#include "base/Error.h"
#include "base/Object.h"
#include "base/Scope.h"
#include "display/Bitmap.h"

namespace display {

// The GPU refused. The code tells callers what to do: free memory, or ask for a new context.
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
    bool keepBitmap = false; // fills itself again after a loss of the GPU context
};

// A picture that the GPU can draw, or a part of one. It is for life: new pixels go into the same object, and everyone who
// shows it keeps it. Without pixels (released, lost, no display open) it draws nothing and still knows its size.
class Texture : public Object {
public:
    static Ref<Texture> fromBitmap(const Bitmap&, const TextureOptions& = {});
    static Ref<Texture> empty(int pixelWidth, int pixelHeight, const TextureOptions& = {}); // transparent
    // Shares the pixels. It keeps its place as a share of the whole, whatever size that is filled with later.
    Ref<Texture> part(const Rect& pixels) const;

    double width() const { return pixelSize().width / scale(); } // in points
    double height() const { return pixelSize().height / scale(); }
    int pixelWidth() const;
    int pixelHeight() const;
    double scale() const;
    bool isPart() const { return bool(_whole); }
    bool hasMipmaps() const { return whole()._hasMipmaps; }

    // The next four concern the whole texture, also when called on a part.
    void upload(const Bitmap&, double scale); // of any size
    void replace(int x, int y, const Bitmap&); // some of the pixels; what lies beyond the edge is left out
    void release(); // frees the GPU's memory, keeps size and users
    bool hasPixels() const { return name(); }
    bool isOpaque() const { return whole()._isOpaque; } // nothing shows through any pixel

    // The GPU lost the pixels; the texture is transparent until somebody fills it again.
    Callback<> onRestore;

    // For those who draw.
    Rect region() const { return _region; } // the part's place in the whole, from 0 to 1
    const Texture& whole() const { return _whole ? *_whole : *this; }
    uint32_t name() const { return whole()._name; } // on the GPU, 0 without pixels
    uint32_t version() const { return whole()._version; } // another one after each change of the pixels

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

    const Ref<Texture> _whole; // of a part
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
