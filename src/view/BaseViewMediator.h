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

// Makes the overlay that leads the player through the help steps of a layout.
using MakeHelpView = std::function<Ref<display::DisplayObject>(const std::vector<Value>& steps, viewLayout::ViewLayout&)>;

// The base of all mediators of views. It finds the controls of its view by name, listens to them and to the rest of the game, and
// drives the view. Whatever it listens to ends when the view leaves the stage.
class BaseViewMediator : public Mediator, public view::ControlGetters<BaseViewMediator> {
public:
    view::BaseView& view() const { return *_view; }
    viewLayout::ViewLayout& layout() const { return _view->layout(); }

protected:
    void postConstruct() override;
    void onRegister() final;
    void onRemove() final;

    // In the order of the view's life. Each runs after the view's own hook of the same step.
    virtual void onMediatorRegister() { } // the layout is not read yet
    virtual void onAddedToStage() { }
    virtual void viewLoaded() { }
    virtual void registerListeners() { } // all controls are in their places
    virtual void internalRegisterListeners() { registerListeners(); } // for bases that listen to controls themselves
    virtual void layoutComplete() { }
    virtual void onRemoveFromStage() { } // the layout still answers
    virtual void onMediatorRemove() { }
    virtual void onKeyDown(const display::KeyEvent&) { }
    virtual void onKeyUp(const display::KeyEvent&) { }

    // A button, or the first of a group. One that is missing is a warning.
    template <class F> kit::Button* addButtonListeners(std::string_view name, F triggered)
    {
        kit::Button* button = findButton(name);
        if (button)
            listen(*button, display::EventType::Triggered, std::move(triggered));
        return button;
    }
    template <class F, class G> kit::Button* addButtonListeners(std::string_view name, F triggered, G touched)
    {
        kit::Button* button = addButtonListeners(name, std::move(triggered));
        if (button)
            listen(*button, display::EventType::Touch, std::move(touched));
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

// For mediators of one kind of view.
template <class V> class ViewMediatorOf : public BaseViewMediator {
public:
    V& view() const { return static_cast<V&>(BaseViewMediator::view()); }
};

}
