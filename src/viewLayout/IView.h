#pragma once
#include "animations/Targets.h"
#include "core/ProcessManager.h"
#include "viewLayout/LayoutBundle.h"

namespace display {
class Container;
}

namespace viewLayout {

class ViewLayout;

// What a layout needs to know of the view that contains it, and of views among its controls.
class IView : public animations::INamedControls, public processes::IProcessOwner {
public:
    virtual std::string viewName() const; // name of the view in statistics
    virtual bool isRow() const { return false; } // true for a row of a list, which isn't a view of its own
    virtual ViewLayout& layout() const = 0;
    virtual const Ref<LayoutBundle>& layoutBundle() const = 0; // also used by views inside this one
    virtual display::Container* getLayer(std::string_view name) const = 0; // null if there is no such layer
    virtual void setContextValues(const Value&) = 0; // the value "layout" selects another layout for this view
    Object* controlNamed(const std::string& name) final;
};

}
