#pragma once
#include "Kernel.h"
#include "slots/PlaySlotsCommand.h"

namespace features {

// The view of machines whose spec names this theme, blanks left out. Without a mediator it can only be looked at.
template <class View> void offerTheme(Kernel& k, const std::string& theme)
{
    k.injector.value(
        view::MakeSlotMachineView([](const dataModel::spec::SlotMachineSpec& machine, bool skipSplash) -> Ref<view::BaseView> {
            return make<View>(machine, skipSplash);
        }),
        "view.slots." + theme + "View");
}

// And how it is played: installTheme<view::AztecsView, mediator::AztecsMediator>(k, "Aztecs") in the install function of the
// theme's room.
template <class View, class Mediator> void installTheme(Kernel& k, const std::string& theme)
{
    offerTheme<View>(k, theme);
    k.mediators.map<View, Mediator>();
}

}
