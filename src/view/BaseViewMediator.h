#pragma once
#include "display/Events.h"
#include "view/BaseView.h"
#include "wiring/MediatorMap.h"

namespace display {
class KeyEvent;
}

namespace model {
class PlayerModel;
}

namespace mediator {

// Creates the overlay that shows the help steps of a layout.
using MakeHelpView = std::function<Ref<display::DisplayObject>(const std::vector<Value>& steps, viewLayout::ViewLayout&)>;

// Base class of all mediators of views. A mediator finds the controls of its view by name, listens to them and to signals of the
// game, and controls the view. All its listeners end when the view leaves the stage.
class BaseViewMediator : public Mediator, public view::ControlGetters<BaseViewMediator> {
public:
    view::BaseView& view() const { return *_view; }
    viewLayout::ViewLayout& layout() const { return _view->layout(); }

protected:
    void postConstruct() override;
    void onRegister() final;
    void onRemove() final;

    // Called in this order. Each is called after the view's own function for the same step, but onRemoveFromStage() before it.
    virtual void onMediatorRegister() { } // the layout isn't loaded yet
    virtual void onAddedToStage() { }
    virtual void viewLoaded() { }
    virtual void registerListeners() { } // all controls are in place
    virtual void internalRegisterListeners() { registerListeners(); } // for base classes that listen to controls themselves
    virtual void layoutComplete() { }
    virtual void onRemoveFromStage() { } // the layout can still be used
    virtual void onMediatorRemove() { }
    virtual void onKeyDown(const display::KeyEvent&) { }
    virtual void onKeyUp(const display::KeyEvent&) { }

    // The name of a button, or of a group whose first button is used. Logs a warning if there is none.
    template <class F> kit::Button* addButtonListeners(std::string_view name, F triggered)
    {
        kit::Button* button = findButton(name);
        listen(button, display::EventType::Triggered, std::move(triggered));
        return button;
    }
    template <class F, class G> kit::Button* addButtonListeners(std::string_view name, F triggered, G touched)
    {
        kit::Button* button = addButtonListeners(name, std::move(triggered));
        listen(button, display::EventType::Touch, std::move(touched));
        return button;
    }

    Value setContextValue(std::string_view name, const Value& value, bool alwaysTell = false)
    {
        return _view->setContextValue(name, value, alwaysTell);
    }
    void setContextText(std::string_view name, const std::string& text) { _view->setContextText(name, text); }
    Value getContextValue(std::string_view name) const { return _view->getContextValue(name); }
    Value incrementContextValue(std::string_view name, double amount = 1) { return _view->incrementContextValue(name, amount); }
    processes::BaseProcessManager& localProcessManager() const { return _view->processManager(); }
    FrameClock& clock() override { return _view->clock(); }
    void logFunctionCall(const char* name) const;

    InjectOptional<model::PlayerModel> player;

private:
    kit::Button* findButton(std::string_view name) const;
    void completed();
    void removed();
    void showHelp();

    Weak<view::BaseView> _view;
    Ref<display::DisplayObject> _helpView;
    InjectOptional<MakeHelpView> _makeHelpView{"helpView"};
};

// For mediators of one class of views.
template <class V> class ViewMediatorOf : public BaseViewMediator {
public:
    V& view() const { return static_cast<V&>(BaseViewMediator::view()); }
};

}
