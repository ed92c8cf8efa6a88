#include "resources/resourceTypes/TextureAtlasResource.h"
#include "base/Error.h"
#include "data/Amf.h"
#include "data/Json.h"
#include "net/Http.h"

namespace resources::resourceTypes {

void TextureAtlasResource::watch(net::Load& load)
{
    listen(load.answered, [this](int, const std::vector<net::Header>& headers) {
        if (net::valueOf(headers, "Content-Type") == "text/html")
            refusePage();
    });
}

void TextureAtlasResource::initContent(const Contents& contents)
{
    const Bytes description = contents.size() > 1 ? contents[1] : Bytes();
    if (urls().size() > 1 && urls()[1].find(".amf") != std::string::npos) {
        ByteReader reader(description);
        _description = amf::read(reader);
    } else {
        _description = readJson(description);
    }
    readPicture(contents[0]);
}

double TextureAtlasResource::textureScale() const
{
    const double scale = _description["scale"].toNumber();
    return scale > 0 && std::isfinite(scale) ? scale : BaseTextureResource::textureScale();
}

void TextureAtlasResource::build()
{
    try {
        _atlas = make<display::TextureAtlas>(_texture, _description);
    } catch (const DataError& error) {
        throw DataError(error.message(),
            Value::map({{"error_message", "TextureAtlasResource.makeAtlas error."}, {"width", _texture->width()},
                {"height", _texture->height()}, {"url0", urls()[0]}, {"url1", urls().size() > 1 ? urls()[1] : ""}}));
    }
}

void TextureAtlasResource::disposing()
{
    _atlas = nullptr;
    BaseTextureResource::disposing();
}

}
