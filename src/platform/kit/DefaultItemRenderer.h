#pragma once
#include "kit/ItemRenderer.h"
#include "kit/Padding.h"
#include "kit/Skins.h"
#include <functional>

namespace kit {

// The default row of a list: an icon, a text, and an accessory at the far end. A plain item is the text itself. In a map these
// are "label", "icon" and "accessory", or the keys that the fields below name.
class DefaultItemRenderer : public ItemRenderer {
public:
    DefaultItemRenderer();
    std::string labelField = "label", iconField = "icon", accessoryField = "accessory";

    enum Look { Up, Hover, Down, Selected, Heading }; // Heading: the header and the footer of a group
    void setSkin(Look, Ref<display::DisplayObject>);
    const Padding& padding() const { return _padding; }
    void setPadding(const Padding&);
    double gap() const { return _gap; }
    void setGap(double);
    TextRenderer& textRenderer();
    TextRenderer& accessoryRenderer();

    // An icon can be a display object, a texture or an address. An accessory can be a display object, a texture, a text, or true
    // for the texture `more`, which shows that the row leads on.
    std::function<Ref<display::DisplayObject>(const std::string& address)> makePicture;
    Ref<display::Texture> more;

    void touched(const display::TouchEvent&) override;
    static void describe(Describe<DefaultItemRenderer>&);

protected:
    ~DefaultItemRenderer() override;
    void disposing() override;
    void draw() override;
    void interrupted() override;
    virtual Value part(const std::string& field) const; // a value of the item
    virtual void showBackground();

    Skins _skins{5};
    Look _look = Up;

private:
    void show(Ref<display::DisplayObject>& shown, Value& last, const Value&, bool isAccessory);

    const Ref<Label> _label, _accessoryLabel;
    Ref<display::DisplayObject> _icon, _accessory;
    Value _iconValue, _accessoryValue;
    Padding _padding;
    double _gap = 0;
};

}
