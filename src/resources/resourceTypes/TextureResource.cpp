#include "resources/resourceTypes/TextureResource.h"
#include "core/DeviceProfile.h"
#include "core/GraphicsUtil.h"
#include "core/NamedError.h"
#include "resources/resourceTypes/TextureAtlasResource.h"

namespace resources::resourceTypes {

using display::Texture;
using util::GraphicsUtil;

namespace {

bool isWebp(const BaseTextureResource& resource, const Bytes& file)
{
    return file.text().starts_with("RIFF") || resource.urls()[0].find(".webp") != std::string::npos;
}

// Without a picture, the file can't be decoded.
void tellRefusal(
    const BaseTextureResource& resource, const Bytes& file, const std::string& error, const display::Bitmap* picture = nullptr)
{
    const bool isAtlas = dynamic_cast<const TextureAtlasResource*>(&resource);
    const auto& urls = resource.urls();
    Value details = Value::map({{"error_message", error}, {"url0", urls[0]}, {"url1", urls.size() > 1 ? urls[1] : ""}});
    if (picture) {
        details.set("width", picture->width());
        details.set("height", picture->height());
    } else
        details.set("bytes_loaded", double(file.size()));
    report(util::namedError(std::string(isAtlas ? "TextureAtlasResource" : "TextureResource") + ".createTextureFromBitmapData "
                   + (isWebp(resource, file) ? "WebP" : "ByteArray") + " error" + (picture ? "" : " (No BitmapData)"),
               std::move(details)),
        urls[0]);
}

}

void BaseTextureResource::dump()
{
    BaseResource::dump();
    if (_texture)
        _texture->release();
}

double BaseTextureResource::textureScale() const
{
    return util::ViewportUtil::textureScale;
}

double BaseTextureResource::sharpness() const
{
    return GraphicsUtil::useDownsample ? GraphicsUtil::downsample : 1;
}

void BaseTextureResource::useful(Picture& picture)
{
    try {
        show(picture);
    } catch (const display::GpuError& error) {
        tellRefusal(*this, download(0), error.what(), &picture.bitmap);
        GraphicsUtil::lowMemoryCheck(error);
        if (picture.sharpness == sharpness())
            throw;
        afterFrames(1, &BaseTextureResource::reload); // reload it smaller, after the GPU's context was renewed
        return;
    }
    confirmLoaded();
}

void BaseTextureResource::unreadable(const std::string& error)
{
    if (const Bytes file = download(0); isWebp(*this, file))
        tellRefusal(*this, file, error);
}

void BaseTextureResource::show(const Picture& picture)
{
    const display::TextureOptions options{.scale = textureScale(), .mipmaps = properties["mipmaps"].truth()};
    if (!_texture) {
        // Descriptions refer to the unscaled picture.
        _texture = picture.factor == 1 ? Texture::fromBitmap(picture.bitmap, options)
                                       : Texture::empty(int(picture.width), int(picture.height), options);
        try {
            build();
        } catch (...) {
            _texture = nullptr;
            throw;
        }
        _texture->onRestore = bind(&BaseTextureResource::reload);
        if (picture.factor == 1)
            return;
    }
    _texture->upload(picture.bitmap, options.scale * picture.factor);
}

void BaseTextureResource::disposing()
{
    _texture = nullptr; // controls that still show it have their own Ref
    BaseResource::disposing();
}

void TextureResource::initContent(const Contents& contents)
{
    readPicture(contents[0]);
}

bool TextureResource::makeUpForFailure()
{
    try {
        if (!_texture)
            _texture = Texture::empty(64, 64);
    } catch (const display::GpuError& error) {
        GraphicsUtil::lowMemoryCheck(error);
    }
    confirmLoaded();
    return true;
}

}
