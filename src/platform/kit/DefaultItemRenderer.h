#pragma once
#include "kit/ItemRenderer.h"
#include "kit/Padding.h"
#include "kit/Skins.h"
#include <functional>

namespace kit {

// The row of a list that names none of its own: a picture, a text, and something at its far end. Plain items are the text
// themselves; of a map these are "label", "icon" and "accessory", or what the fields below call them.
class DefaultItemRenderer : public ItemRenderer {
public:
    DefaultItemRenderer();
    std::string labelField = "label", iconField = "icon", accessoryField = "accessory";

    enum Look { Up, Hover, Down, Selected, Heading }; // the last one of a group's beginning and end
    void setSkin(Look, Ref<display::DisplayObject>);
    const Padding& padding() const { return _padding; }
    void setPadding(const Padding&);
    double gap() const { return _gap; }
    void setGap(double);
    TextRenderer& textRenderer();
    TextRenderer& accessoryRenderer();

    // An icon or accessory may be something that is displayed, a texture or an address; an accessory also a text, or true for the
    // mark that says that there is more behind the row.
    std::function<Ref<display::DisplayObject>(const std::string& address)> makePicture;
    Ref<display::Texture> more;

    void touched(const display::TouchEvent&) override;
    static void describe(Describe<DefaultItemRenderer>&);

protected:
    ~DefaultItemRenderer() override;
    void disposing() override;
    void draw() override;
    void interrupted() override;
    virtual Value part(const std::string& field) const; // of its item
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
