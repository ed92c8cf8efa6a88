#include "slots/AutoSpinPicker.h"
#include "display/Stage.h"
#include "display/Touch.h"
#include "slots/AutoSpinSelectorView.h"

namespace mediator {

void AutoSpinPicker::toggle(view::BaseView& machine, display::DisplayObject& button, bool isAbove)
{
    if (_list)
        return close();
    _list = make<view::AutoSpinSelectorView>(isAbove ? &button : nullptr);
    machine.addChild(_list);
    _list->once(display::EventType::RemovedFromStage, bind([this] { close(); }));
    _otherTaps = listen(*machine.stage(), display::EventType::Touch, [this, &button](const display::TouchEvent& event) {
        constexpr auto ended = display::TouchPhase::Ended;
        if (event.touch(nullptr, ended) && !event.touch(_list.get(), ended) && !event.touch(&button, ended))
            close();
    });
}

void AutoSpinPicker::close()
{
    _otherTaps.disconnect();
    if (_list)
        std::exchange(_list, nullptr)->removeFromParent(true);
}

void AutoSpinPicker::disposing()
{
    close();
}

}
