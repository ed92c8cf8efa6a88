#include "ui/controls/ZAZImage.h"
#include "display/Container.h"
#include "reflect/Describe.h"
#include "resources/ResourceManager.h"
#include "resources/resourceTypes/TextureResource.h"

namespace ui::controls {

using display::Texture;

ZAZImage::ZAZImage(Ref<Texture> texture)
    : LayoutQuad(texture ? std::move(texture) : dummyTexture())
{
    setTouchable(false);
}

Ref<Texture> ZAZImage::dummyTexture()
{
    static Weak<Texture> shared;
    if (shared)
        return shared.get();
    Ref<Texture> made = Texture::empty(4, 4);
    shared = made;
    return made;
}

void ZAZImage::setImageUrl(std::string url, Callback<> loaded)
{
    if (loaded)
        _loaded = std::move(loaded);
    if (url == _imageUrl || isDisposed())
        return;
    _imageUrl = std::move(url);
    _loading.reset();
    if (_imageUrl.empty()) {
        if (_shown && texture() == _shown->texture())
            setTexture(nullptr);
        _shown.reset();
        return;
    }
    const bool isAsset = _imageUrl.find("http") == _imageUrl.npos;
    _loading = resources::ResourceManager::instance().loadResource<Resource>(_imageUrl,
        {.priority = net::Priority::Low, .decorate = isAsset}, bind(&ZAZImage::loaded), bind([this](Resource& missing) {
            if (missing.isLoaded()) // it has failed for another image before, and only tells that
                this->loaded(missing);
        }));
}

void ZAZImage::loaded(Resource& resource)
{
    const auto before = std::exchange(_shown, std::move(_loading));
    const bool hasStandIn = texture() != dummyTexture() && !(before && texture() == before->texture());
    if (!resource.didFail() || !hasStandIn) {
        setTexture(resource.texture());
        if (resizeOnLoad) {
            setWidth(texture()->width());
            setHeight(texture()->height());
        }
    }
    std::exchange(_loaded, {})();
}

void ZAZImage::disposing()
{
    LayoutQuad::disposing();
    _loading.reset();
    _shown.reset();
    _imageUrl.clear();
}

void ZAZImage::showTexture(Ref<Texture> texture)
{
    Image::setTexture(texture ? std::move(texture) : dummyTexture());
}

void ZAZImage::setTexture(Ref<Texture> texture)
{
    if (isDisposed())
        return;
    const Point before = corner(3);
    const double shareX = before.x ? pivotX() / before.x : 0, shareY = before.y ? pivotY() / before.y : 0;
    showTexture(std::move(texture));
    useTextureSize();
    constexpr double least = 0.0001;
    if (std::abs(shareX) > least)
        setPivotX(shareX * corner(3).x);
    if (std::abs(shareY) > least)
        setPivotY(shareY * corner(3).y);
}

void ZAZImage::useTextureSize()
{
    const double width = texture()->width(), height = texture()->height();
    Size size = explicitSize;
    if (!isSet(size.width) && !isSet(size.height))
        size = {width, height};
    else if (!isSet(size.width))
        size.width = height > 0 ? size.height / height * width : 0;
    else if (!isSet(size.height))
        size.height = width > 0 ? size.width / width * height : 0;
    moveCorners(size.width, size.height);
}

bool ZAZImage::resize()
{
    if (maintainAspectRatio)
        useTextureSize();
    return maintainAspectRatio;
}

void ZAZImage::fillParent(double heightShare, double widthShare, double yOffset, double xOffset)
{
    if (!parent())
        return;
    const double width = parent()->width(), height = parent()->height();
    clearExplicitDimensions();
    if (texture()->height() >= texture()->width())
        setHeight(std::trunc(height * heightShare));
    else
        setWidth(std::trunc(width * widthShare));
    setX((width - this->width()) / 2 + xOffset);
    setY((height - this->height()) / 2 + yOffset);
}

void ZAZImage::setTextureOffset(const Crop& crop)
{
    _crop = crop;
    setCornerTexture(0, crop.startU, crop.startV);
    setCornerTexture(1, crop.endU, crop.startV);
    setCornerTexture(2, crop.startU, crop.endV);
    setCornerTexture(3, crop.endU, crop.endV);
}

void ZAZImage::setColorPercent(double percent)
{
    percent = std::clamp(percent, 0., 1.);
    if (!isSet(percent) || percent == _colorPercent)
        return;
    _colorPercent = percent;
    const uint8_t grey = uint8_t(255 * percent);
    setColor(Color::of(grey, grey, grey));
}

namespace {

template <double ZAZImage::Crop::*side> void describeOffset(Describe<ZAZImage>& c, std::string_view name)
{
    c.property(
        name, [](const ZAZImage& image) { return image.textureOffset().*side; },
        [](ZAZImage& image, double offset) {
            ZAZImage::Crop crop = image.textureOffset();
            crop.*side = offset;
            image.setTextureOffset(crop);
        });
}

}

void ZAZImage::describe(Describe<ZAZImage>& c)
{
    using T = ZAZImage;
    c.base<display::Image>();
    describeAdjustments(c);
    c.property(
        "imageUrl", [](const T& image) { return image.imageUrl(); },
        [](T& image, std::string url) { image.setImageUrl(std::move(url)); });
    c.fields<&T::maintainAspectRatio, &T::resizeOnLoad>();
    c.operation("setImageUrl", [](T& image, std::string url) { image.setImageUrl(std::move(url)); });
    c.operation<&T::clearExplicitDimensions>();
    c.operation("setTint", [](T& image, Color color, double amount, std::optional<bool> isCompound) {
        image.setTint(color, amount, isCompound.value_or(true));
    });
    using Share = std::optional<double>;
    c.operation("fillParent", [](T& image, Share height, Share width, double yOffset, double xOffset) {
        image.fillParent(height.value_or(1), width.value_or(1), yOffset, xOffset);
    });
    c.property<&T::colorPercent, &T::setColorPercent>();
    describeOffset<&Crop::startU>(c, "textureOffsetStartU");
    describeOffset<&Crop::startV>(c, "textureOffsetStartV");
    describeOffset<&Crop::endU>(c, "textureOffsetEndU");
    describeOffset<&Crop::endV>(c, "textureOffsetEndV");
}

}
