#pragma once
#include "kit/Control.h"
#include "kit/Direction.h"
#include "kit/Forward.h"
#include <functional>

namespace kit {

// Buttons of one size, made of data: ["Yes", {"label": "No", "isEnabled": false}]. "triggered" brings the item of the one that
// was pressed.
class ButtonGroup : public Control {
public:
    const Value& dataProvider() const { return _items; }
    void setDataProvider(Value items);
    const Value& buttonProperties() const { return _properties; } // a map, set by name on every button
    void setButtonProperties(Value);
    Direction direction() const { return _direction; }
    void setDirection(Direction);
    double gap() const { return _gap; }
    void setGap(double);
    void setSkins(std::function<void(Button&)>); // gives each button its own, as one picture can lie in one place only
    static void describe(Describe<ButtonGroup>&);

protected:
    void draw() override;

private:
    void fill();

    Value _items, _properties;
    std::function<void(Button&)> _skins;
    Direction _direction = Direction::Vertical;
    double _gap = 0;
};

}
