#pragma once
#include "display/Touch.h"
#include "hud/HUD.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"
#include "wiring/Injector.h"

namespace mediator::hud {

// One job of the HUD's mediator, which makes it for the view and goes through its life with it.
class HudPart : public Scoped, public view::ControlGetters<HudPart> {
public:
    explicit HudPart(view::HUD& view)
        : _view(view)
    {
    }
    viewLayout::ViewLayout& layout() const { return _view.layout(); }

    virtual void viewLoaded() { } // time for the values that the layout starts with
    virtual void registerListeners() { }
    virtual void layoutComplete() { }

protected:
    view::HUD& view() const { return _view; }
    void setContextValue(std::string_view name, const Value& value) { _view.setContextValue(name, value); }
    FrameClock& clock() override { return _view.clock(); }

    static constexpr const char* click = "UI_Global_Click_Default";
    void playSound(const char* id)
    {
        if (_sounds)
            _sounds->playSoundFromList(id);
    }

    // All controls of a group, or the one of that id.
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
    template <class F> void whenTouched(const char* group, F function) // as soon as a touch on it ends
    {
        forEach(group, [&](display::DisplayObject& control) {
            listen(control, display::EventType::Touch, [function, &control](const display::TouchEvent& event) mutable {
                if (event.touch(&control, display::TouchPhase::Ended))
                    function();
            });
        });
    }

    // Of another feature, see view/OfferedViews.h.
    template <class Make, class... A> Ref<display::DisplayObject> makeOffered(const char* view, A&&... arguments)
    {
        return view::makeOffered<Make>(*_injector, view, std::forward<A>(arguments)...);
    }
    template <class Make = view::MakeView, class... A>
    void open(const char* dialog, const view::PopupSettings& settings = {}, A&&... arguments)
    {
        _popups->open<Make>(dialog, settings, std::forward<A>(arguments)...);
    }

private:
    view::HUD& _view;
    Inject<Injector> _injector;
    Inject<view::PopupManager> _popups;
    InjectOptional<sounds::SoundManager> _sounds;
};

}
