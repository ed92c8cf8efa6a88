#pragma once
#include "kit/Control.h"
#include "kit/Direction.h"
#include "kit/Forward.h"
#include <functional>

namespace kit {

// A row or column of buttons with the same size, created from data: ["Yes", {"label": "No", "isEnabled": false}]. The data of
// "triggered" is the item of the pressed button.
class ButtonGroup : public Control {
public:
    const Value& dataProvider() const { return _items; }
    void setDataProvider(Value items);
    const Value& buttonProperties() const { return _properties; } // a map of properties that every button gets
    void setButtonProperties(Value);
    Direction direction() const { return _direction; }
    void setDirection(Direction);
    double gap() const { return _gap; }
    void setGap(double);
    void setSkins(std::function<void(Button&)>); // called for each button, because a skin can't be in two buttons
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
