#include "display/Texture.h"
#include "base/Log.h"
#include "display/TextureMemory.h"
#include "display/Transform.h"
#include "display/gl/Gpu.h"
#include <map>

namespace display {

namespace {

struct Memory {
    std::map<uint64_t, Texture*> textures; // whole ones in order of creation
    uint64_t made = 0;
    int64_t used = 0;
    uint32_t changes = 0;
    std::optional<GpuError> lack;
};

Memory& memory()
{
    static Memory& one = *new Memory; // never deleted, because textures may live until the program ends
    return one;
}

int64_t bytesOf(int width, int height, bool mipmaps)
{
    int64_t bytes = int64_t(width) * height * 4;
    return mipmaps ? bytes * 4 / 3 : bytes;
}

}

GpuError::GpuError(Code code, std::string message)
    : Error(std::move(message), Value::map({{"code", int(code)}}))
    , _code(code)
{
}

Ref<Texture> Texture::fromBitmap(const Bitmap& bitmap, const TextureOptions& options)
{
    auto texture = make<Texture>(bitmap.width(), bitmap.height(), options);
    texture->fill(&bitmap);
    return texture;
}

Ref<Texture> Texture::empty(int pixelWidth, int pixelHeight, const TextureOptions& options)
{
    auto texture = make<Texture>(pixelWidth, pixelHeight, options);
    texture->fill(nullptr);
    return texture;
}

Texture::Texture(int pixelWidth, int pixelHeight, const TextureOptions& options)
    : _pixelWidth(std::max(0, pixelWidth))
    , _pixelHeight(std::max(0, pixelHeight))
    , _scale(options.scale > 0 ? options.scale : 1)
    , _hasMipmaps(options.mipmaps)
    , _keepsBitmap(options.keepBitmap)
    , _order(++memory().made)
{
    memory().textures[_order] = this;
}

Texture::Texture(Texture& whole, const Rect& region)
    : _whole(&whole)
    , _region(region)
{
}

Texture::~Texture()
{
    if (!_whole)
        memory().textures.erase(_order);
}

void Texture::disposing()
{
    if (!_whole) {
        drop();
        _isReleased = true;
        _kept = {};
        memory().textures.erase(_order);
    }
    Object::disposing();
}

Ref<Texture> Texture::part(const Rect& pixels) const
{
    Texture& all = const_cast<Texture&>(whole());
    Size size = pixelSize();
    if (size.width <= 0 || size.height <= 0)
        return make<Texture>(all, Rect{_region.x, _region.y, 0, 0});
    Rect inside = pixels.intersected({0, 0, size.width, size.height});
    return make<Texture>(all,
        Rect{_region.x + inside.x / size.width * _region.width, _region.y + inside.y / size.height * _region.height,
            inside.width / size.width * _region.width, inside.height / size.height * _region.height});
}

int Texture::pixelWidth() const
{
    return int(std::round(pixelSize().width));
}

int Texture::pixelHeight() const
{
    return int(std::round(pixelSize().height));
}

double Texture::scale() const
{
    return whole()._scale;
}

void Texture::upload(const Bitmap& bitmap, double scale)
{
    Texture& all = whole();
    if (all.isDisposed())
        return;
    if (scale > 0 && std::isfinite(scale))
        all._scale = scale;
    bool fits = all._name && bitmap.width() == all._pixelWidth && bitmap.height() == all._pixelHeight;
    all._isReleased = false;
    if (!fits) {
        all.drop();
        all._pixelWidth = bitmap.width();
        all._pixelHeight = bitmap.height();
        return all.fill(&bitmap);
    }
    Gpu::current()->write(all._name, 0, 0, bitmap, all._hasMipmaps);
    all._isOpaque = bitmap.isOpaque();
    if (all._keepsBitmap)
        all._kept = bitmap.clone();
    all.touch();
}

void Texture::replace(int x, int y, const Bitmap& bitmap)
{
    Texture& all = whole();
    int left = std::max(0, x), top = std::max(0, y);
    int right = std::min(all._pixelWidth, x + bitmap.width()), bottom = std::min(all._pixelHeight, y + bitmap.height());
    if (left >= right || top >= bottom || all.isDisposed())
        return;
    bool isCut = right - left < bitmap.width() || bottom - top < bitmap.height();
    Bitmap inside;
    if (isCut) {
        inside = Bitmap(right - left, bottom - top);
        inside.draw(bitmap, Transform::moved(x - left, y - top), false);
    }
    const Bitmap& pixels = isCut ? inside : bitmap;
    if (!all._kept.isEmpty())
        for (int row = 0; row < pixels.height(); ++row)
            std::ranges::copy(pixels.row(row), all._kept.row(top + row).begin() + left);
    if (!all._name)
        return;
    Gpu::current()->write(all._name, left, top, pixels, all._hasMipmaps);
    all._isOpaque = all._isOpaque && pixels.isOpaque();
    all.touch();
}

void Texture::release()
{
    whole().drop();
    whole()._isReleased = true;
    whole()._kept = {};
}

// Allocates storage for the present size. Without pixels it is transparent.
void Texture::fill(const Bitmap* pixels)
{
    if (_keepsBitmap && pixels && pixels != &_kept)
        _kept = pixels->clone();
    Gpu* gpu = Gpu::current();
    if (!gpu || !_pixelWidth || !_pixelHeight)
        return;
    int64_t bytes = bytesOf(_pixelWidth, _pixelHeight, _hasMipmaps);
    if (memory().used + bytes > TextureMemory::limit)
        throw GpuError(GpuError::OutOfMemory, "The textures have used up their memory.");
    _name = gpu->makeTexture({_pixelWidth, _pixelHeight}, _hasMipmaps, pixels);
    _isOpaque = pixels && pixels->isOpaque();
    memory().used += bytes;
    touch();
}

void Texture::touch()
{
    ++_version;
    ++memory().changes;
}

void Texture::drop()
{
    if (!_name)
        return;
    if (Gpu* gpu = Gpu::current())
        gpu->deleteTexture(_name);
    _name = 0;
    memory().used -= bytesOf(_pixelWidth, _pixelHeight, _hasMipmaps);
    touch();
}

int64_t TextureMemory::used()
{
    return memory().used;
}

uint32_t TextureMemory::changes()
{
    return memory().changes;
}

void TextureMemory::lacked(const GpuError& error)
{
    memory().lack = error;
}

std::optional<GpuError> TextureMemory::takeLack()
{
    return std::exchange(memory().lack, {});
}

void TextureMemory::lose()
{
    for (auto& [order, texture] : memory().textures)
        texture->drop();
}

void TextureMemory::restore()
{
    for (auto& [order, texture] : memory().textures) {
        if (texture->_isReleased || texture->_name)
            continue;
        try {
            texture->fill(texture->_kept.isEmpty() ? nullptr : &texture->_kept);
        } catch (const GpuError& error) {
            log(Level::ERROR, error.message());
            lacked(error);
        }
    }
}

void TextureMemory::tellRestored()
{
    std::vector<Weak<Texture>> lost; // collected first, because listeners may create and dispose of textures
    for (auto& [order, texture] : memory().textures)
        if (texture->onRestore && !texture->_isReleased && texture->_kept.isEmpty())
            lost.push_back(texture);
    for (const Weak<Texture>& texture : lost)
        if (texture)
            texture->onRestore();
}

}
