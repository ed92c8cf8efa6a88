#pragma once
#include "animations/Targets.h"
#include "core/ProcessManager.h"
#include "viewLayout/LayoutBundle.h"

namespace display {
class Container;
}

namespace viewLayout {

class ViewLayout;

// What a layout needs to know of the view that it builds, and of views among its controls.
class IView : public animations::INamedControls, public processes::IProcessOwner {
public:
    virtual std::string viewName() const; // by which the game's makers know it in their measures
    virtual bool isRow() const { return false; } // of a list in a view: no view of its own
    virtual ViewLayout& layout() const = 0;
    virtual const Ref<LayoutBundle>& layoutBundle() const = 0; // views inside it find its pictures too
    virtual display::Container* getLayer(std::string_view name) const = 0; // none when there is no such layer
    virtual void setContextValues(const Value&) = 0; // a value for "layout" makes it load that one instead of its own
    Object* controlNamed(const std::string& name) final;
};

}
