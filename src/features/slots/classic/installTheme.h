#pragma once
#include "Kernel.h"
#include "slots/PlaySlotsCommand.h"

namespace features {

// Registers the view for machines whose spec has this theme, without blanks, and for blackjack machines without "21". Without a
// mediator the machine is shown but can't be played.
template <class View> void offerTheme(Kernel& k, const std::string& theme)
{
    k.injector.value(
        view::MakeSlotMachineView([](const dataModel::spec::SlotMachineSpec& machine, bool skipSplash) -> Ref<view::BaseView> {
            return make<View>(machine, skipSplash);
        }),
        "view.slots." + theme + "View");
}

// Registers view and mediator. Call it in the install function of the theme's room: installTheme<view::AztecsView,
// mediator::AztecsMediator>(k, "Aztecs").
template <class View, class Mediator> void installTheme(Kernel& k, const std::string& theme)
{
    offerTheme<View>(k, theme);
    k.mediators.map<View, Mediator>();
}

}
