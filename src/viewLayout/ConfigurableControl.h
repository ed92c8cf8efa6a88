#pragma once
#include "display/DisplayObject.h"
#include "viewLayout/LayoutEntry.h"
#include "viewLayout/LayoutGroup.h"

namespace viewLayout {

// A control that was made from an entry of a layout.
struct ConfigurableControl {
    const LayoutEntry& config;
    std::string id; // of later copies a new one
    Ref<display::DisplayObject> control;
    ConfigurableControl* parent = nullptr; // none at the top
    int nesting = 0, order = 0; // order of making
    double depth = 0; // among its siblings: a higher one lies above
    int originalNumChildren = 0; // on all levels

    kit::Control* kitControl = nullptr; // the control, if it is one
    bool isLabel = false;
    ui::controls::LayoutGroup* group = nullptr;
    ui::controls::GroupDirection direction = ui::controls::GroupDirection::None;

    // What its children take of its room. A group counts only along its direction.
    struct Taken {
        double length = 0, share = 0;
    };
    Taken width, height;
    Taken& taken(bool isWidth) { return isWidth ? width : height; }
    void take(bool isWidth, double Taken::*member, double amount)
    {
        const auto along = isWidth ? ui::controls::GroupDirection::Horizontal : ui::controls::GroupDirection::Vertical;
        if (isSet(amount) && (!group || direction == along))
            taken(isWidth).*member += amount;
    }
};
using ControlList = std::vector<std::unique_ptr<ConfigurableControl>>;

}
