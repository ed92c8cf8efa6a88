#include "twentyOne/BJSlotsPaytableView.h"
#include "display/Touch.h"
#include "kit/ListSource.h"
#include "slots/SlotsPaytableView.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZList.h"
#include "viewLayout/LayoutGroup.h"

namespace view {

BJSlotsPaytableView::BJSlotsPaytableView(const dataModel::spec::BJSlotMachineSpec& machine, std::string layout)
    : BaseDialog2View(std::move(layout))
    , _machine(&machine)
{
    setContextText("theme", machine.theme());
    this->layout().collectTexturesDeferrable = false;
}

void BJSlotsPaytableView::registerResources(resources::ResourceBundle& bundle)
{
    const std::string folder = "images2/BlackjackSlots/" + _machine->theme() + "/";
    const resources::LoadOptions needed{.deferrable = false};
    // Also contains the colours of the texts.
    bundle.addTextureAtlas("Paytable", folder + "Slots_" + _machine->theme() + "_Paytable.jxr", needed);
    bundle.addTextureAtlas("UI", folder + "UI.jxr", needed);
}

}

namespace mediator {

using dataModel::spec::BJSlotMachineSpec;

std::vector<BJSlotsPaytableViewMediator::Rule> BJSlotsPaytableViewMediator::rulesOf(const BJSlotMachineSpec& machine)
{
    std::vector<Rule> rules;
    for (int i = 1; i <= 9; ++i)
        rules.push_back({"{UI.BJ_Slots_Rules_" + std::to_string(i) + "}"});

    const double push = machine.getPayoutMultiplier(BJSlotMachineSpec::PAYOUT_PUSH);
    rules.push_back({"{UI.BJ_Slots_Rules_BJ_Pays}", {machine.getPayoutMultiplier(BJSlotMachineSpec::PAYOUT_BLACKJACK)}});
    rules.push_back({"{UI.BJ_Slots_Rules_Win_Pays}", {machine.getPayoutMultiplier(BJSlotMachineSpec::PAYOUT_WIN)}});
    rules.push_back({push > 0 ? "{UI.BJ_Slots_Rules_Push_Pays}" : "{UI.BJ_Slots_Rules_Push_Loss}", {push}});

    const auto* trigger = machine.getPaytableEntryByMatch<dataModel::slots::match::ScatterMatch>();
    if (trigger && !trigger->when->symbols.empty() && !trigger->when->counts.empty()) {
        const int spins = machine.getFreeSpinPayout();
        const bool hasAces = trigger->when->symbols.front().find('A') != std::string::npos;
        rules.push_back({std::string("{UI.BJ_Slots_Rules_Free_Spin") + (spins > 1 ? "s" : "") + (hasAces ? "}" : "_Joker}"),
            {trigger->when->counts.front(), spins}});
    }
    rules.push_back(
        {"{UI.BJ_Slots_Rules_Free_Spin_BJ_Pays}", {machine.getPayoutMultiplier(BJSlotMachineSpec::PAYOUT_BLACKJACK, "FREE")}});

    const bool isMixedAlways = machine.reshufflePercent == 0 || machine.reshufflePercent == 100;
    rules.push_back({isMixedAlways ? "{UI.Rules_Decks_Continuous}" : "{UI.Rules_Decks_Shuffle}",
        {machine.numberOfDecks, machine.reshufflePercent}});
    rules.push_back({"{UI.BJ_Slots_Rules_Player_Hands}", {int32_t(machine.paylines().size())}});
    rules.push_back({machine.dealerHitsSoft ? "{UI.Rules_Dealer_soft}" : "{UI.Rules_Dealer_all}", {machine.dealerHitBelow}});
    rules.push_back({!machine.playerHitsSoft ? "{UI.BJ_Slots_Rules_Player_all}"
            : machine.getSymbolByName("Zh")  ? "{UI.BJ_Slots_Rules_Player_Joker}"
                                             : "{UI.BJ_Slots_Rules_Player_soft}"});
    return rules;
}

void BJSlotsPaytableViewMediator::viewLoaded()
{
    for (int i = 0; i < getControlGroupLength("headlineLabel"); ++i)
        layout().colorControl("headlineLabel", "Paytable/FontColor1", i, 0xFFFFFF);
}

void BJSlotsPaytableViewMediator::registerListeners()
{
    for (const auto& [name, by] : {std::pair("leftPageButton", -1), std::pair("rightPageButton", 1)}) {
        auto* button = getButton(name);
        if (!button)
            continue;
        listen(*button, display::EventType::Triggered, [this, by] {
            playSound("UI_Global_Slots_PageChange");
            turnTo(_page + by);
        });
        listen(*button, display::EventType::Touch,
            [button](const display::TouchEvent& event) { view::growUnderPointer(*button, event); });
    }
    for (int i = 0; i < getControlGroupLength("piButton"); ++i) {
        listen(getButtonFromGroup("piButton", i), display::EventType::Triggered, [this, i] { turnTo(i); });
    }
}

void BJSlotsPaytableViewMediator::layoutComplete()
{
    fillPaylines();
    const std::vector<Rule> rules = rulesOf(view().slotMachineSpec());
    const Color color = layout().getColor("Paytable/FontColor2", 0xFFFFFF);
    for (int i = 0; i < getControlGroupLength("label"); ++i) {
        auto* line = getLocLabelFromGroup("label", i);
        if (!line)
            continue;
        line->setColor(color);
        if (size_t(i) >= rules.size())
            continue;
        line->setText(rules[size_t(i)].text);
        line->setData(rules[size_t(i)].data);
        line->setVisible(true);
        setShown(getControlFromGroup("bullet", i), true);
    }
    const int pages = getControlGroupLength("page");
    for (int i = 0; i < getControlGroupLength("piButton"); ++i)
        getControlFromGroup("piButton", i)->setVisible(i < pages);
    for (const char* group : {"pageNavGroup", "topPageNavGroup"}) {
        if (auto* buttons = getLayoutGroup(group, true))
            buttons->invalidate();
    }
    turnTo(0);
}

void BJSlotsPaytableViewMediator::fillPaylines()
{
    auto* list = getFromGroup<ui::controls::ZAZList>("paylineList", 0);
    if (!list)
        return;
    list->setSelectable(false);
    list->setDataProvider(make<kit::ListCollection>(
        view::paylineRows(view().slotMachineSpec(), layout().getColor("Paytable/FontColor2", 0xFFFFFF))));
}

void BJSlotsPaytableViewMediator::turnTo(int page)
{
    const int pages = getControlGroupLength("page");
    if (pages == 0)
        return;
    _page = (page + pages) % pages;
    for (int i = 0; i < pages; ++i) {
        getControlFromGroup("page", i)->setVisible(i == _page);
        if (auto* button = getButtonFromGroup("piButton", i, true))
            button->setSelected(i == _page);
    }
}

}
