#include "kit/DefaultItemRenderer.h"
#include "display/Image.h"
#include "kit/PartLabel.h"
#include "kit/TextRenderer.h"
#include "reflect/Describe.h"

namespace kit {

using display::DisplayObject;

DefaultItemRenderer::DefaultItemRenderer()
    : _label(make<PartLabel>())
    , _accessoryLabel(make<PartLabel>())
{
    addChild(_label);
    addChild(_accessoryLabel);
}

DefaultItemRenderer::~DefaultItemRenderer() = default;

void DefaultItemRenderer::disposing()
{
    ItemRenderer::disposing();
    _skins.clear();
    _icon = _accessory = nullptr;
    _iconValue = _accessoryValue = {};
}

void DefaultItemRenderer::setSkin(Look look, Ref<DisplayObject> skin)
{
    if (!isDisposed() && _skins.set(look, std::move(skin)))
        invalidate(Dirty::Skin);
}

void DefaultItemRenderer::setPadding(const Padding& padding)
{
    if (_padding.take(padding))
        invalidate(Dirty::Styles);
}

void DefaultItemRenderer::setGap(double gap)
{
    if (std::isfinite(gap) && std::exchange(_gap, gap) != gap)
        invalidate(Dirty::Styles);
}

TextRenderer& DefaultItemRenderer::textRenderer()
{
    return _label->textRenderer();
}

TextRenderer& DefaultItemRenderer::accessoryRenderer()
{
    return _accessoryLabel->textRenderer();
}

void DefaultItemRenderer::touched(const display::TouchEvent& event)
{
    ItemRenderer::touched(event);
    using display::TouchPhase;
    const display::Touch* touch = event.touch(this);
    const bool isDown = touch && (touch->phase() == TouchPhase::Began || touch->phase() == TouchPhase::Stationary);
    const Look look = isDown ? Down : touch && touch->phase() == TouchPhase::Hover ? Hover : Up;
    if (std::exchange(_look, look) != look)
        invalidate(Dirty::State);
}

void DefaultItemRenderer::interrupted()
{
    ItemRenderer::interrupted();
    _look = Up;
}

Value DefaultItemRenderer::part(const std::string& field) const
{
    if (data().kind() == Value::Kind::Map)
        return data()[field];
    return field == labelField ? data() : Value();
}

// Keeps the shown object as long as its value is the same.
void DefaultItemRenderer::show(Ref<DisplayObject>& shown, Value& last, const Value& value, bool isAccessory)
{
    if (value == last)
        return;
    last = value;
    if (shown)
        shown->removeFromParent();
    const Ref<display::Texture> texture
        = value.kind() == Value::Kind::Flag && value.truth() && isAccessory ? more : value.as<display::Texture>();
    shown = texture                                                        ? make<display::Image>(texture)
        : value.kind() == Value::Kind::Object                              ? value.as<DisplayObject>()
        : value.kind() == Value::Kind::Text && !isAccessory && makePicture ? makePicture(std::string(value.text()))
                                                                           : nullptr;
    if (shown)
        addChild(shown);
}

void DefaultItemRenderer::showBackground()
{
    if (isSelected())
        _skins.show(*this, 0, {Selected, Down, Up});
    else
        _skins.show(*this, 0, {size_t(_look), Up});
}

void DefaultItemRenderer::draw()
{
    showBackground();
    show(_icon, _iconValue, part(iconField), false);
    const Value accessory = part(accessoryField);
    show(_accessory, _accessoryValue, accessory, true);
    const Value label = part(labelField);
    _label->setText(label.isNone() ? std::string() : label.toText());
    const bool isText = !_accessory && accessory.isPlain() && accessory.kind() != Value::Kind::Flag;
    _accessoryLabel->setText(isText ? accessory.toText() : std::string());
    for (const Ref<Label>& each : {_label, _accessoryLabel}) {
        each->setEnabled(isEnabled());
        each->validate();
    }

    DisplayObject* end = _accessory ? _accessory.get() : isText ? _accessoryLabel.get() : nullptr;
    const double iconRoom = _icon ? _icon->width() + _gap : 0, endRoom = end ? end->width() + _gap : 0;
    double height = _label->height();
    for (const DisplayObject* each : {_icon.get(), end})
        height = std::max(height, each ? each->height() : 0);
    setMeasuredSize(_padding.width() + iconRoom + _label->width() + endRoom, _padding.height() + height);

    _skins.stretch({0, 0, actualWidth(), actualHeight()});
    auto place = [this](DisplayObject* object, double x) {
        if (object)
            placeAt(*object, x, _padding.top + (actualHeight() - _padding.height() - object->height()) / 2);
    };
    place(_icon.get(), _padding.left);
    place(_label.get(), _padding.left + iconRoom);
    place(end, actualWidth() - _padding.right - endRoom + _gap);
}

void DefaultItemRenderer::describe(Describe<DefaultItemRenderer>& c)
{
    using T = DefaultItemRenderer;
    c.base<ItemRenderer>();
    c.fields<&T::labelField, &T::iconField, &T::accessoryField>();
    c.property<&T::gap, &T::setGap>();
    describePadding(c);
    c.part<&T::textRenderer>("labelProperties");
    c.part<&T::accessoryRenderer>("accessoryLabelProperties");
}

}
