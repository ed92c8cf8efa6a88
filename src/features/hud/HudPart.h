#pragma once
#include "display/Touch.h"
#include "hud/HUD.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "wiring/Injector.h"

namespace mediator::hud {

// Does one job of the HUD's mediator. It is created with the mediator and disposed with it.
class HudPart : public Scoped, public view::ControlGetters<HudPart> {
public:
    explicit HudPart(view::HUD& view)
        : _view(view)
    {
    }
    viewLayout::ViewLayout& layout() const { return _view.layout(); }

    virtual void viewLoaded() { } // sets initial values for the layout
    virtual void registerListeners() { }
    virtual void layoutComplete() { }

protected:
    view::HUD& view() const { return _view; }
    void setContextValue(std::string_view name, const Value& value) { _view.setContextValue(name, value); }
    FrameClock& clock() override { return _view.clock(); }

    void playSound(const char* id) { _sounds->playSoundFromList(id); }

    // Calls the function for all controls of a group, or for the control with that id.
    template <class F> void forEach(const char* group, F function) const
    {
        for (int i = 0; i < getControlGroupLength(group); ++i)
            function(*getControlFromGroup(group, i));
        if (display::DisplayObject* one = getControlGroupLength(group) == 0 ? getControl(group, true) : nullptr)
            function(*one);
    }
    template <class F> void whenTriggered(const char* group, F function)
    {
        forEach(group, [&](display::DisplayObject& button) { listen(button, display::EventType::Triggered, function); });
    }
    template <class F> void whenTouched(const char* group, F function) // when a touch ends
    {
        forEach(group,
            [&](display::DisplayObject& control) { listen(control, display::EventType::Touch, display::atTouchEnd(function)); });
    }

    // Creates a view of another feature, see view/OfferedViews.h.
    template <class Make, class... A> Ref<display::DisplayObject> makeOffered(const char* view, A&&... arguments)
    {
        return view::makeOffered<Make>(*_injector, view, std::forward<A>(arguments)...);
    }
    template <class Make = view::MakeView, class... A>
    void open(const char* dialog, const view::PopupSettings& settings = {}, A&&... arguments)
    {
        _popups->open<Make>(dialog, settings, std::forward<A>(arguments)...);
    }
    bool isOpen(std::string_view dialog) const { return _popups->isOpen(dialog); }

private:
    view::HUD& _view;
    Inject<Injector> _injector;
    Inject<view::PopupManager> _popups;
    Inject<sounds::ISoundManager> _sounds;
};

}
