#include "ui/controls/showFace.h"
#include "ui/controls/ZAZImage.h"
#include "viewLayout/ViewLayout.h"

namespace ui::controls {

void showFace(viewLayout::ViewLayout& layout, display::DisplayObject* image, const std::string& url)
{
    auto* picture = dynamic_cast<ZAZImage*>(image);
    if (picture && url == picture->imageUrl() && !url.empty())
        return;
    layout.skinDisplayObject(image, "Common/GenericProfile"); // it may have shown another player before
    if (picture)
        picture->setImageUrl(url);
}

}
