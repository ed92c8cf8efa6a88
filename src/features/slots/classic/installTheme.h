#pragma once
#include "Kernel.h"
#include "slots/PlaySlotsCommand.h"

namespace features {

// Machines whose spec names this theme, blanks left out, are of that class: installTheme<view::AztecsView,
// mediator::AztecsMediator>(k, "Aztecs") in the install function of the theme's room.
template <class View, class Mediator> void installTheme(Kernel& k, const std::string& theme)
{
    k.injector.value(
        view::MakeSlotMachineView([](const dataModel::spec::SlotMachineSpec& machine, bool skipSplash) -> Ref<view::BaseView> {
            return make<View>(machine, skipSplash);
        }),
        "view.slots." + theme + "View");
    k.mediators.map<View, Mediator>();
}

}
