#include "resources/resourceTypes/BitmapFontResource.h"
#include "base/Error.h"

namespace resources::resourceTypes {

void BitmapFontResource::initContent(const Contents& contents)
{
    _description = contents.size() > 1 ? contents[1] : Bytes();
    if (_description.text().find_first_not_of(" \t\r\n") == std::string_view::npos)
        throw DataError("The BitmapFontResource '.fnt' is 0 bytes!");
    readPicture(contents[0]);
}

double BitmapFontResource::textureScale() const
{
    return properties["useTextureScale"].flagOr(true) ? BaseTextureResource::textureScale() : 1;
}

void BitmapFontResource::build()
{
    _font = make<display::BitmapFont>(_texture, _description.text());
}

void BitmapFontResource::disposing()
{
    _font = nullptr;
    BaseTextureResource::disposing();
}

}
