#include "blackjack/table/HandOutcomes.h"
#include "blackjack/TableViewMediator.h"
#include "blackjack/table/TableCards.h"
#include "blackjack/table/TableChips.h"
#include "blackjack/table/TableEffects.h"
#include "blackjack/table/TableSigns.h"
#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "core/ConsoleModel.h"
#include "display/Filters.h"
#include "texts/Translation.h"
#include "time/Timeline.h"
#include "ui/controls/LocLabel.h"
#include "view/ViewLayerManager.h"

namespace mediator {

namespace {

constexpr int longStreak = 4;
constexpr double untilClear = 2.5, clearPatience = 5, messageTime = 2.5, titleTime = 2.45; // seconds

Ref<display::Filter> shadow()
{
    return make<display::DropShadowFilter>(2, 45, 0, 1, 0, 0);
}

}

const char* bigWinTitle(double share)
{
    constexpr struct {
        double above;
        const char* title;
    } titles[] = {{0.75, "{Slots.payout_legendary}"}, {0.5, "{Slots.payout_extraordinary}"}, {0.33, "{Slots.payout_epic}"},
        {0.25, "{Slots.payout_massive}"}, {0.2, "{Slots.payout_huge}"}, {0.1, "{Slots.payout_big}"}};
    for (const auto& each : titles) {
        if (share > each.above)
            return each.title;
    }
    return nullptr;
}

HandOutcomes::HandOutcomes(TableViewMediator& table)
    : TablePart(table)
{
}

void HandOutcomes::setUp()
{
    listen(*_cues->winChips, &HandOutcomes::win);
    listen(*_cues->push, &HandOutcomes::push);
    listen(*_cues->loseChips, &HandOutcomes::lose);
    listen(_model->onClearTable, &HandOutcomes::clear);
    listen(*_frameFinished, [this] { celebrate(false); });
    listen(_model->onStateChange, [this](const std::string& state) {
        if (state == dataModel::TableData::BET_STATE && _model->isInTournament() && _payoutFrame)
            _payoutFrame->hidePayoutFrame(); // the next round of a tournament doesn't wait
    });
}

void HandOutcomes::tableBuilt()
{
    celebrate(false);
    _seatsToClear = 0;
    _cleared = nullptr;
    _clearTimeout.cancel();
}

void HandOutcomes::disposing()
{
    if (auto frame = std::exchange(_payoutFrame, nullptr))
        frame->removeFromParent(true);
    celebrate(false);
    TablePart::disposing();
}

// Hands

void HandOutcomes::win(int32_t seat, int32_t hand, double amount, const std::string& signedData)
{
    if (!isDrawn(seat) || hand < 0 || hand >= MAX_HANDS)
        return;
    auto& chips = _table.chips();
    _table.cards().revealAll(seat, hand, false);
    const auto landed = [&] { return bind([this, seat, hand] { _table.effects().sparkle(seat, hand, "winEffect"); }); };
    if (chips.has(seat, hand, TableChips::DOUBLE_DOWN)) { // each bet gets half, and that half is also what the message shows
        amount = std::trunc(amount / 2);
        chips.win(seat, hand, TableChips::DOUBLE_WIN, amount, landed());
    }
    if (chips.has(seat, hand, TableChips::INITIAL_BET))
        chips.win(seat, hand, TableChips::BET_WIN, amount, landed());
    if (isOwn(seat)) {
        _streak = _streak < 0 ? 1 : _streak + 1;
        if (_streak >= longStreak)
            _table.effects().lightFire(seat);
        showWin(seat, amount, signedData);
    }
    playAnySound("chipSounds");
}

void HandOutcomes::push(int32_t seat, int32_t hand)
{
    _table.cards().revealAll(seat, hand, false);
    if (isOwn(seat))
        _streak = std::max(_streak, 0);
}

void HandOutcomes::lose(int32_t seat, int32_t hand)
{
    _table.cards().revealAll(seat, hand, true);
    _table.chips().loseAll(seat, hand);
    if (!isOwn(seat))
        return;
    _streak = _streak > 0 ? -1 : _streak - 1;
    _table.effects().dampFire(seat);
    if (_streak <= -longStreak)
        _table.effects().rain(seat, hand);
}

// The player's wins

void HandOutcomes::showWin(int32_t seat, double amount, const std::string& signedData)
{
    const double share = _player->lastBetAmount / (_player->tableBalance() - amount);
    const char* title = _player->lastBetAmount >= 0 ? bigWinTitle(share) : nullptr;
    if (title && getLabel("bigWinMessage1", true) && getLabel("bigWinMessage2", true)) {
        showBigWin(title, share > 0.9);
        if (share > 0.5) { // shown after the title
            celebrate(true);
            view().clock().after(titleTime, bind([this, amount, signedData] { showPayoutFrame(amount, signedData); }));
        }
    }

    auto* message = getLocLabel("chipsMessage", true);
    const auto* anchor = getControlFromGroup("actionMessage", seat);
    if (!message || !anchor || !message->parent())
        return;
    auto& tweens = view().processManager().tweens;
    tweens.complete("chipsMessage");
    const auto& moves = _table.settings<dataModel::settings::CardAnimationSettings>("cardAnimationSettings");
    const Point start = message->parent()->fromStage(anchor->toStage({0, 0}));
    const Point end = message->parent()->fromStage({double(moves.chipsPosX), double(moves.chipsPosY)});
    message->setData({amount});
    message->setScaleX(1);
    message->setScaleY(1);
    message->setX(start.x);
    message->setY(start.y);
    if (!message->filter())
        message->setFilter(make<display::GlowFilter>());
    message->setVisible(true);
    tweens.add("chipsMessage",
        Tween::to(*message, messageTime, {{"x", end.x}, {"y", end.y}, {"scaleX", 0.1}, {"scaleY", 0.1}},
            {.ease = ease::quintIn, .onComplete = bind([message] { message->setVisible(false); })}));
}

// The two words fly in one after the other.
void HandOutcomes::showBigWin(const char* title, bool isGlowing)
{
    auto& tweens = view().processManager().tweens;
    tweens.complete("bigWin"); // it may still run for another hand
    auto *first = getLabel("bigWinMessage1"), *second = getLabel("bigWinMessage2");
    first->setText(util::i18n::Translation(title).get()); // the layout may have plain labels for them
    second->setText(util::i18n::Translation("{Slots.payout_win}").get());
    for (auto* word : {first, second}) {
        word->setFilter(isGlowing ? Ref<display::Filter>(make<display::GlowFilter>()) : shadow());
        word->setVisible(true);
    }
    const auto flyIn = [this](const char* id, double delay, double hold) -> Ref<Animation> {
        auto track = Timeline::make({.delay = delay, .paused = true});
        auto* group = getControl(id, true);
        if (!group)
            return track;
        group->setAlpha(0);
        group->setScaleX(4);
        group->setScaleY(4);
        const TweenSettings steady{.ease = ease::linear};
        track->append(Tween::to(*group, 0.3, {{"alpha", 1}, {"scaleX", 0.95}, {"scaleY", 0.95}}, steady))
            .append(Tween::to(*group, 0.2, {{"scaleX", 1.2}, {"scaleY", 1.2}}, steady))
            .append(Tween::to(*group, 0.1, {{"scaleX", 1}, {"scaleY", 1}}, steady))
            .hold(hold);
        return track;
    };
    auto all = Timeline::make({.onComplete = bind([this] {
        for (const char* id : {"bigWinMessage1", "bigWinMessage2"}) {
            if (auto* word = getLabel(id, true)) {
                word->setVisible(false);
                word->setText(" ");
            }
        }
    })});
    all->appendTogether({flyIn("bigWinGroup1", 0, 0), flyIn("bigWinGroup2", 0.85, 1)});
    tweens.add("bigWin", all);
}

void HandOutcomes::showPayoutFrame(double amount, const std::string& signedData)
{
    if (!_payoutFrame || _payoutFrame->removed()) {
        _payoutFrame = make<view::SlotsTemplatePayoutFrameView>();
        // Also if something else removes it.
        listen(*_payoutFrame, display::EventType::RemovedFromStage, [this] { celebrate(false); });
        _layers->layerAddChild(view::Layer::POPUP, _payoutFrame);
    }
    _payoutFrame->initPayoutFrameAndPlay({.amount = std::trunc(amount),
        .isBig = true,
        .type = view::SlotsTemplatePayoutFrameView::Blackjack,
        .ogRewardSignedData = signedData});
}

void HandOutcomes::celebrate(bool isWinShown)
{
    _model->isWinShown = isWinShown;
    _celebrations->keep(_stage, isWinShown);
}

// The end of the round

void HandOutcomes::clear(const Shown& shown)
{
    _cleared = shown;
    _seatsToClear = 0;
    for (int32_t seat = 0; seat < MAX_SEATS; ++seat) {
        if (!_model->getSeat(seat))
            continue;
        ++_seatsToClear;
        later(untilClear, [this, seat] {
            _table.cards().discard(seat, bind(&HandOutcomes::discarded));
            show("timer", seat, false);
            _table.chips().clearSeat(seat);
        });
    }
    _clearTimeout = later(clearPatience, &HandOutcomes::timedOut);
}

void HandOutcomes::discarded()
{
    if (--_seatsToClear == 0)
        cleared();
}

void HandOutcomes::timedOut()
{
    _console->logWarning("Clear table animations taking too long, timeout was reached.");
    motions().tweens.completeAll();
    for (int32_t seat = 0; seat < MAX_SEATS; ++seat)
        _table.chips().clearSeat(seat);
    cleared();
}

void HandOutcomes::cleared()
{
    _seatsToClear = 0;
    _clearTimeout.cancel();
    for (int32_t seat = 0; seat < MAX_SEATS; ++seat)
        _table.cards().clearSeat(seat);
    _table.signs().offerTip();
    _table.effects().roundOver();
    if (const Callback<> shown = std::exchange(_cleared, nullptr))
        shown();
}

}
