#include "poker/controls/PreActionButtons.h"
#include "kit/Toggles.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "poker/PokerTableModel.h"
#include "poker/table/TablePanels.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

using namespace constants::poker::PokerEnums;

namespace {

constexpr struct {
    const char* name;
    uint32_t action;
    Signal<> view::TableTalk::*chosen;
} buttons[] = {{"preCheckButton", ACT_CHECK, &view::TableTalk::preCheckButtonSignal},
    {"preCheckFoldButton", ACT_CHECKFOLD, &view::TableTalk::preCheckFoldButtonSignal},
    {"preFoldButton", ACT_FOLD, &view::TableTalk::preFoldButtonSignal},
    {"preCallButton", ACT_CALL, &view::TableTalk::preCallButtonSignal},
    {"preCallAnyButton", ACT_CALLANY, &view::TableTalk::preCallAnyButtonSignal}};

}

void PreActionButtons::setUp()
{
    _group = make<kit::ToggleGroup>();
    _group->setSelectionRequired(false);
    for (const auto& each : buttons) {
        auto* button = _view.getButton(each.name);
        if (!button)
            continue;
        _group->add(*button);
        // The button changes its selection only after this event, so isSelected() is still the old state.
        listen(*button, display::EventType::Triggered, [this, button, &each] {
            (button->isSelected() ? _view.table.talk.resetPreActionSignal : _view.table.talk.*each.chosen).dispatch();
        });
    }
    listen(_view.table.talk.preActionControlsUpdateSignal,
        [this](uint32_t, int enabled, int selected) { update(enabled, selected); });
    update(0, 0);
}

kit::Button* PreActionButtons::buttonFor(uint32_t action) const
{
    const auto* known = std::ranges::find(buttons, action, [](const auto& each) { return each.action; });
    return _view.getButton(known->name);
}

void PreActionButtons::show(bool isShown)
{
    _view.setShown("preActButtons", isShown);
}

void PreActionButtons::update(int enabled, int selected)
{
    for (const auto& each : buttons) {
        auto* button = _view.getButton(each.name);
        if (!button)
            continue;
        const bool isOffered = enabled >= 0 && (uint32_t(enabled) & each.action);
        const bool canCheck = enabled >= 0 && (uint32_t(enabled) & ACT_CHECKFOLD);
        if (enabled >= 0) {
            button->setEnabled(isOffered);
            if (each.action != ACT_CHECK)
                button->setVisible(each.action == ACT_FOLD ? !canCheck : isOffered);
        }
        if (selected >= 0)
            button->setSelected(uint32_t(selected) & each.action);
    }
    auto *either = buttonFor(ACT_CHECKFOLD), *fold = buttonFor(ACT_FOLD);
    if (either && fold && either->isSelected() && !either->isEnabled()) // somebody has bet, so it means "fold" now
        fold->setSelected(true);
    showPrice();
}

void PreActionButtons::showPrice()
{
    auto* call = dynamic_cast<ui::controls::ZAZButton*>(buttonFor(ACT_CALL));
    const auto* own = _model->getPlayer(_player->playerId);
    if (!call || !call->isEnabled() || !own || !_model->getSeatForPlayerId(own->userId))
        return;
    call->setLabel("{Poker.actionControl_CallAmt}");
    call->setData({view::tableAmount(std::min(_model->currentBet - own->bet, own->balance()))});
}

}
