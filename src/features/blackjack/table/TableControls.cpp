#include "blackjack/table/TableControls.h"
#include "blackjack/TableViewMediator.h"
#include "blackjack/Tutorial.h"
#include "blackjack/table/BetControls.h"
#include "core/ConsoleModel.h"
#include "display/Filters.h"
#include "server/VersionModel.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "wiring/Injector.h"

namespace mediator {

using dataModel::TableData;
using model::TableModel;

namespace {

constexpr const char* controls[] = {"rebetButton", "halfBetButton", "2xBetButton", "minBetButton", "maxBetButton",
    "allInBetButton", "moreBetButton", "hitButton", "standButton", "doubleDownButton", "splitButton", "surrenderButton",
    "acceptInsuranceButton", "declineInsuranceButton"};

constexpr struct {
    const char *control, *button, *sound;
} plays[] = {{"standButton", TableModel::STAND_BUTTON, "stand_1"}, {"hitButton", TableModel::HIT_BUTTON, "Hit_Button_1"},
    {"doubleDownButton", TableModel::DOUBLE_DOWN_BUTTON, "double_down"}, {"splitButton", TableModel::SPLIT_BUTTON, "Split_1"},
    {"surrenderButton", TableModel::SURRENDER_BUTTON, "Surrender_Button_2"}};

}

TableControls::TableControls(TableViewMediator& table)
    : TablePart(table)
{
}

void TableControls::setUp()
{
    listen(_model->onEnabledButtonsChanged, &TableControls::enable);
    listen(_player->tableChips().changed, &TableControls::chipsChanged);
    listen(_model->onChipsChange, &TableControls::chipsChanged);
    for (const auto& each : plays)
        listen(getButton(each.control), display::EventType::Triggered, [this, control = each.control] {
            // Seconds in which a second tap does nothing: the player hasn't seen the new card, or the new hand of a split.
            const double pause = _model->activeHandNumber == _playedHand ? 0.5 : 1;
            if (now() - _playedAt >= pause)
                play(control);
        });
    listen(getButton("acceptInsuranceButton"), display::EventType::Triggered, [this] { insure(true); });
    listen(getButton("declineInsuranceButton"), display::EventType::Triggered, [this] { insure(false); });
    hideAll();
}

void TableControls::logClick(const std::string& what) const
{
    _console->logMessage("[Click] " + what);
}

// Visible buttons

void TableControls::playerSeated(int32_t seat)
{
    if (!_player->completedBlackjackTutorial() && !_model->isInTournament()) {
        for (const auto& [id, control] : std::initializer_list<std::pair<const char*, const char*>>{
                 {TableModel::BET_BUTTON, "minBetButton"}, {TableModel::HIT_BUTTON, "hitButton"},
                 {TableModel::STAND_BUTTON, "standButton"}, {TableModel::DOUBLE_DOWN_BUTTON, "doubleDownButton"},
                 {TableModel::SPLIT_BUTTON, "splitButton"}, {TableModel::INSURE_BUTTON, "declineInsuranceButton"}}) {
            if (auto* button = getButton(control))
                _tutorial->registerTutorialControl(id, *button);
        }
        _tutorial->activateTutorial();
    }
    if (auto* label = getControlFromGroup("pendingBetLabel", seat); label && !label->filter())
        label->setFilter(make<display::DropShadowFilter>(2, 45, 0, 1, 0, 0));
    const bool isPlaying = _model->state() == TableData::PLAY_STATE;
    enable(isPlaying ? _model->activeSeatNumber : seat, isPlaying ? _model->activeHandNumber : 0);
}

void TableControls::enable(int32_t seat, int32_t handNumber)
{
    if (!isOwn(seat) || !_model->getHand(seat, handNumber))
        return;
    // A copy, because an automatic bet changes the hand's list.
    const TableModel::Buttons buttons = _model->getEnabledButtons(seat, handNumber);
    _offered.clear();
    show("pendingBetLabel", seat, false);
    setShown("insurance", false);
    clearSelection();
    if (buttons.empty() && !_player->completedBlackjackTutorial())
        _tutorial->clearCurrentTutorialArrow();
    for (const std::string& button : buttons) {
        if (button == TableModel::BET_BUTTON) {
            if (!_version->pendingReset())
                _table.bets().offer();
        } else if (button == TableModel::INSURE_BUTTON) {
            offerInsurance();
        }
        for (const auto& each : plays) {
            if (button == each.button)
                offer(each.control);
        }
    }
    hideOthers();
    keepChoice();
    _tutorial->refreshCurrentTutorialArrow();
    if (std::ranges::find(buttons, TableModel::BET_BUTTON) != buttons.end()) {
        _tutorial->recommend(TableModel::BET_BUTTON);
        _table.bets().betByItself();
    }
}

void TableControls::offer(const char* control)
{
    _offered.insert(control);
    if (auto* button = getButton(control)) {
        button->setVisible(true);
        button->setEnabled(true);
    }
}

bool TableControls::isOffered(const char* control) const
{
    const auto* button = getButton(control, true);
    return button && button->visible() && button->isEnabled();
}

void TableControls::hideOthers()
{
    for (const char* control : controls) {
        auto* button = getButton(control);
        if (button && !_offered.contains(control))
            button->setVisible(false);
    }
    _table.bets().closeRow();
}

void TableControls::hideAll()
{
    _offered.clear();
    show("pendingBetLabel", _player->seatNumber(), false);
    setShown("insurance", false);
    clearSelection();
    hideOthers();
}

// The player may get chips while choosing a bet for this round or the next one, for example from the shop, and can then bet other
// amounts and pay an insurance.
void TableControls::chipsChanged()
{
    if (auto* accept = getButton("acceptInsuranceButton"); accept && isInsuranceOffered())
        accept->setEnabled(canInsure());
    if (!_offered.contains("minBetButton"))
        return;
    const auto* least = getButton("minBetButton");
    const double place = least ? least->x() : 0;
    _offered.clear();
    _table.bets().offer();
    hideOthers();
    const auto* chosen = std::ranges::find_if(controls, [this](const char* control) { return isSelected(control); });
    if (_model->pendingBet > 0 && chosen != std::end(controls)) { // its button has moved, has gone, or says another amount now
        const bool isSame = std::string_view(*chosen) == "moreBetButton" || _table.bets().amountOf(*chosen) == _model->pendingBet;
        isSame ? select(*chosen) : clearSelection();
    }
    if (least && least->x() != place)
        _tutorial->refreshCurrentTutorialArrow();
}

// Choice before the player's turn

bool TableControls::isSelected(const char* control) const
{
    const auto* button = getButton(control);
    return button && button->isSelected();
}

void TableControls::clearSelection()
{
    for (const char* control : controls) {
        if (auto* button = getButton(control))
            button->setSelected(false);
    }
    setShownIfThere("preSelect", false);
}

// Keeps the choice if it is still allowed.
void TableControls::keepChoice()
{
    const std::string chosen = _model->pendingButton;
    for (const auto& each : plays) {
        if (chosen == each.button && _offered.contains(each.control))
            return select(each.control);
    }
    _model->clearPendingAction();
}

void TableControls::select(const char* control)
{
    constexpr double around = 4;
    clearSelection();
    auto* button = getButton(control);
    auto* frame = getControl("preSelect", true);
    if (!button)
        return;
    button->setSelected(true);
    if (!frame || !frame->parent())
        return;
    const Rect place = button->bounds(frame->parent());
    frame->setWidth(place.width + 2 * around);
    frame->setHeight(place.height + 2 * around);
    frame->setX(place.x - around);
    frame->setY(place.y - around);
    frame->setVisible(true);
}

// Presses

void TableControls::play(const char* control)
{
    const auto found = std::ranges::find_if(plays, [&](const auto& each) { return std::string_view(each.control) == control; });
    const auto* button = getButton(control);
    if (found == std::end(plays) || !button)
        return;
    const bool isFree = isOffered(control) && !_tutorial->isNewBlackjackPlayer();
    if (!isFree && !(_tutorial->isCurrentTutorialArrowControl(*button) && isOffered(control)))
        return;
    playSound(found->sound);
    logClick(found->button);
    if (isOwn(_model->activeSeatNumber)) {
        _playedHand = std::string_view(control) == "splitButton" ? -1 : _model->activeHandNumber;
        _playedAt = now();
        hideAll();
        _injector->get<BaseSignal>(found->button).dispatch();
    } else if (!isSelected(control)) {
        _console->logDebug(std::string(found->button) + " pending for seat " + std::to_string(_player->seatNumber())
            + ".  Active seat is " + std::to_string(_model->activeSeatNumber));
        _model->pendingButton = found->button;
        select(control);
    } else {
        _model->clearPendingAction();
        clearSelection();
    }
    _tutorial->clearCurrentTutorialArrow();
}

// Insurance. A player with a blackjack is offered even money instead, which costs nothing.

bool TableControls::canInsure() const
{
    SeatData* seat = _model->ownSeat();
    const HandData* hand = seat ? seat->getHand(0) : nullptr;
    return hand && (hand->has21() || std::floor(hand->bet / 2) <= seat->chips);
}

void TableControls::offerInsurance()
{
    const HandData* hand = _model->getHand(_player->seatNumber(), 0);
    if (!hand || hand->handValues.empty() || _model->state() == TableData::OUT_STATE || _model->state() == TableData::IDLE_STATE)
        return;
    setShown("insurance", true);
    offer("acceptInsuranceButton");
    if (auto* accept = getButton("acceptInsuranceButton"))
        accept->setEnabled(canInsure());
    offer("declineInsuranceButton");
    if (auto* question = getLocLabel("offerInsuranceLabel", true))
        question->setData({std::floor(hand->bet / 2)});
    setShownIfThere("offerInsuranceLabel", !hand->has21());
    setShownIfThere("offerEvenMoneyLabel", hand->has21());
    playSound("timer_full");
    if (!hand->has21())
        _tutorial->recommend(TableModel::INSURE_BUTTON);
}

bool TableControls::isInsuranceOffered() const
{
    const auto* group = getControl("insurance", true);
    return group && group->visible();
}

void TableControls::insure(bool accept)
{
    logClick(accept ? "Accept Insurance" : "Decline Insurance");
    if (accept && !canInsure())
        return;
    hideAll();
    _tutorial->clearCurrentTutorialArrow();
    _insurance->dispatch(accept);
}

}
