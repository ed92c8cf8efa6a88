#pragma once
#include "display/DisplayObject.h"
#include "viewLayout/LayoutEntry.h"
#include "viewLayout/LayoutGroup.h"

namespace viewLayout {

// A control that was created from an entry of a layout.
struct ConfigurableControl {
    const LayoutEntry& config;
    std::string id; // unique: copies get a new one
    Ref<display::DisplayObject> control;
    ConfigurableControl* parent = nullptr; // null at the top level
    int nesting = 0, order = 0; // order of creation
    double depth = 0; // among its siblings; higher ones are in front
    int originalNumChildren = 0; // number of all descendants when it was created

    kit::Control* kitControl = nullptr; // null if the control isn't a kit::Control
    bool isLabel = false;
    ui::controls::LayoutGroup* group = nullptr;
    ui::controls::GroupDirection direction = ui::controls::GroupDirection::None;

    // Space that the children need: in points, and as a share of the whole. Groups only count it along their direction.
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
