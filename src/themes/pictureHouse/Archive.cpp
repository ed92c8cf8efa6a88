#include "pictureHouse/Archive.h"
#include "animations/AnimationUtil.h"
#include "celebrations/WinSharing.h"
#include "core/IStatsController.h"
#include "display/Touch.h"
#include "kit/Label.h"
#include "kit/TextInput.h"
#include "records/IGameSpecs.h"
#include "texts/LocUtil.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZParticleSystem.h"

namespace view {

using animations::AnimationUtil;
using dataModel::bonus::PickBonusGameOutcome;
using dataModel::bonus::PickGamePrize;
using ui::controls::ZAZParticleSystem;

std::optional<TinsPlan> TinsPlan::read(const data::betable::SlotsOutcome& outcome, double payout)
{
    const auto* game = dynamic_cast<const PickBonusGameOutcome*>(outcome.bonusResult.get());
    if (!game || game->stages.empty() || !game->stages[0] || game->stages[0]->picks.empty())
        return {};
    const auto prizeOf = [](const Ref<const PickGamePrize>& prize) -> Prize {
        if (!prize || !isSet(prize->amount()))
            return {Nothing, 0};
        const Kind kind = prize->type == PickGamePrize::PAYOUT_MULTIPLIER ? Payout
            : prize->type == PickGamePrize::BONUS_MULTIPLIER_ADDITION     ? Multiplier
            : prize->type == PickGamePrize::PICKS                         ? Picks
                                                                          : Nothing;
        return {kind, prize->amount()};
    };
    const auto& stage = *game->stages[0];
    TinsPlan plan{.payout = payout};
    for (const auto& prize : stage.picks)
        plan.picks.push_back(prizeOf(prize));
    for (size_t i = stage.picks.size(); i < stage.choices.size(); ++i)
        plan.others.push_back(prizeOf(stage.choices[i]));
    return plan;
}

VarodoriRadidivBonusGameView::VarodoriRadidivBonusGameView(TinsPlan plan, double totalBet, const SlotMachineSpec& spec)
    : BonusBoard("VarodoriRadidiv", "varodoriRadidivBonusGameLayout.json", totalBet)
    , _plan(std::move(plan))
    , _bet(totalBet)
    , _spec(&spec)
{
}

void VarodoriRadidivBonusGameView::layoutComplete()
{
    BonusBoard::layoutComplete();
    _board = getControl<display::Container>(hasControl("board") ? "board" : "BonusGame");
    writeIfThere("picksLeftAmount", numberText(_picksLeft));
    if (auto* lights = getControl<ZAZParticleSystem>("glowingEyes", true))
        lights->start();
}

// Creates a new curtain in front of everything else.
void VarodoriRadidivBonusGameView::closeCurtain(const Callback<>& complete)
{
    if (_curtain)
        _curtain->removeFromParent(true);
    auto* front = getControl<display::Container>("frameBoard", true);
    _curtain = add("gameIntroStart", front ? *front : *this);
    AnimationUtil::animate(_curtain.get(), "close", complete);
}

void VarodoriRadidivBonusGameView::openCurtain(const Callback<>& complete)
{
    AnimationUtil::animate(_curtain.get(), "open", complete);
}

void VarodoriRadidivBonusGameView::prompt()
{
    if (const auto text = add(_hasPicked ? "chooseAnotherTombstone" : "pickATombstoneText", *_board))
        AnimationUtil::animate(text.get(), "play", bind([text] { text->removeFromParent(true); }));
}

// Tins

Ref<display::DisplayObject> VarodoriRadidivBonusGameView::addAt(
    const char* style, const display::DisplayObject& tin, double burst)
{
    Ref<display::DisplayObject> added = add(style, *_board);
    if (!added)
        return added;
    const auto& place = *tin.parent();
    const Rect box = place.bounds(_board);
    added->setX(box.x + box.width / 2);
    added->setY(box.y + box.height / 2);
    if (auto* sparks = dynamic_cast<ZAZParticleSystem*>(added.get())) {
        sparks->oneShot = true;
        sparks->start(burst);
    }
    return added;
}

void VarodoriRadidivBonusGameView::open(display::DisplayObject& tin, const TinsPlan::Prize& prize, const Callback<>& complete)
{
    _hasPicked = true;
    playOn(tin, "tombstoneFadeOut");
    play("fadeOutPrompt");
    --_picksLeft;
    writeIfThere("picksLeftAmount", numberText(_picksLeft));

    if (prize.kind == TinsPlan::Payout) {
        playSound("pick");
        addAt("tombstoneBurst", tin, 0.5);
        const auto amount = add("winAmountText", *tin.parent());
        write(amount.get(), numberText(prize.amount));
        const auto count = bind([this, amount, prize, complete] {
            const double chips = chipsFor(prize);
            _won += chips;
            setWinAmount(_won, 0.01);
            if (auto* label = dynamic_cast<kit::Label*>(amount.get())) {
                label->setPlainText("+" + util::LocUtil::numberWithGrouping(chips));
                playOn(*amount, "wonChipsFadeIn");
            }
            complete();
        });
        if (amount)
            playOn(*amount, "winAmountFadeIn", count);
        else
            clock().after(0, count);
    } else if (prize.kind == TinsPlan::Multiplier) {
        static constexpr Ghost ghost{
            "multiplyGhostBurst", "greenCircleBurst", "bonusMultiplierGhost", "greenBurst", "greenBurstEnd"};
        fly(tin, ghost, bind([this, prize] {
            const double base = std::trunc(_won / _multiplier);
            _multiplier = std::max(1., std::trunc(_multiplier + prize.amount));
            _won = base * _multiplier;
            setWinAmount(_won, 0.01);
        }),
            complete);
    } else if (prize.kind == TinsPlan::Picks) {
        static constexpr Ghost ghost{"picksGhostBurst", "purpleCircleBurst", "bonusPicksGhost", "purpleBurst", "purpleBurstEnd"};
        fly(tin, ghost, bind([this, prize] { _picksLeft += std::trunc(prize.amount); }), complete);
    } else
        clock().after(0, complete);
}

double VarodoriRadidivBonusGameView::chipsFor(const TinsPlan::Prize& prize) const
{
    constexpr double parts = 50; // prizes are given in fiftieths of the total bet
    return std::trunc(prize.amount * _bet / parts * _multiplier);
}

// A figure steps out of the tin, and a light flies from there to the counter that changes.
void VarodoriRadidivBonusGameView::fly(
    display::DisplayObject& tin, const Ghost& ghost, const Callback<>& shown, const Callback<>& complete)
{
    constexpr double burst = 0.5, circle = 1, light = 3, flight = 2, curve = 0.15;
    playSound("ghostPick");
    addAt(ghost.burst, tin, burst);
    addAt(ghost.circle, tin, circle);
    const auto figure = addAt(ghost.style, tin);
    AnimationUtil::animate(figure.get(), "play", bind([this, &tin, &ghost, figure, shown, complete] {
        if (figure)
            figure->removeFromParent(true);
        shown();
        const auto arrive = bind([this, complete] {
            showCounters();
            complete();
        });
        const auto sparks = addAt(ghost.flight, tin, light);
        const auto* end = getControl(ghost.end, true);
        if (!sparks || !end)
            return void(clock().after(0, arrive));
        processManager().tweens.addUntracked(AnimationUtil::arcToOther(*sparks, *end, flight,
            {.ease = ease::linear, .onComplete = arrive}, {.curvePercent = curve, .easeType = ease::linear}));
    }));
}

void VarodoriRadidivBonusGameView::showCounters()
{
    playSound("pickOrMultUp");
    if (_multiplier > 1)
        writeIfThere("multiplierAmount", numberText(_multiplier) + "x");
    writeIfThere("picksLeftAmount", numberText(_picksLeft));
}

void VarodoriRadidivBonusGameView::showOther(display::DisplayObject& tin, const TinsPlan::Prize* prize)
{
    playOn(tin, "missedTombstoneFadeOut");
    if (!prize || prize->kind == TinsPlan::Nothing)
        return;
    static constexpr std::pair<const char*, const char*> looks[] = {{"winAmountText_gray", "missedAmountFadeIn"},
        {"multiplierUpText", "missedBonusMultiplierFadeIn"}, {"plus3Text_Gray", "missedPickBonusFadeIn"}};
    const auto& [style, animation] = looks[prize->kind];
    const auto text = add(style, *tin.parent());
    if (!text)
        return;
    if (auto* label = dynamic_cast<kit::Label*>(text.get()); label && prize->kind == TinsPlan::Payout)
        label->setPlainText(util::LocUtil::numberWithGrouping(chipsFor(*prize)));
    if (prize->kind != TinsPlan::Payout) {
        text->setX((tin.parent()->width() - text->width()) / 2);
        text->setY((tin.parent()->height() - text->height()) / 2);
    }
    playOn(*text, animation);
}

}

namespace mediator {

using animations::AnimationUtil;
using display::EventType;
using view::TinsPlan;

void VarodoriRadidivBonusGameMediator::layoutComplete()
{
    constexpr double second = 1;
    for (int i = 0; i < getControlGroupLength("TombstoneImage"); ++i) {
        auto* tin = getControlFromGroup("TombstoneImage", i);
        _tins.push_back(tin);
        tin->setTouchable(true);
        listen(*tin, EventType::Touch, display::atTap([this, tin] {
            if (_isOpen && tin->touchable())
                pick(*tin);
        }));
    }
    if (_tins.size() < view().plan().picks.size() || !getControl("BonusGame")) // too few tins to finish the game
        return void(later(0, [this] { view().removeFromParent(true); })); // the machine shows the prize

    listen(getButton("shareOnFacebook", true), EventType::Triggered, [this] { share(true); });
    listen(getButton("dismissButton", true), EventType::Triggered, [this] { share(false); });
    listen(getButton("okFeedCloseButton", true), EventType::Triggered, [this] { share(_shares); });
    listen(getButton("continueButton", true), EventType::Triggered, [this] { leave(); });
    view().whenTouched(getControl("sendFeedTextGroup", true), bind([this] {
        _shares = !_shares;
        setShownIfThere("checkMark", _shares);
        view().playSound("buttonClick");
    }));

    view().playMusic("bonusLoop");
    _ticking = every(second, [this] { tick(); });
    view().closeCurtain(bind([this] {
        if (auto* game = getControl("BonusGame", true))
            game->setAlpha(1);
        view().openCurtain(bind([this] {
            view().prompt();
            view().play("hotDogsAnim");
        }));
    }));
}

void VarodoriRadidivBonusGameMediator::tick()
{
    constexpr int patience = 20; // seconds
    if (++_idle <= patience)
        return;
    _idle = 0;
    view().prompt();
}

void VarodoriRadidivBonusGameMediator::pick(display::DisplayObject& tin)
{
    _idle = 0;
    _isOpen = false;
    tin.setTouchable(false);
    view().open(tin, view().plan().picks[_picked++], bind([this] {
        if (_picked >= view().plan().picks.size())
            return showOthers();
        view().play("fadeInPrompt");
        _isOpen = true;
    }));
}

// The prize

void VarodoriRadidivBonusGameMediator::showOthers()
{
    constexpr double untilPrize = 3; // seconds
    _ticking.cancel();
    const std::vector<TinsPlan::Prize>& others = view().plan().others;
    size_t next = 0;
    for (auto* tin : _tins) {
        AnimationUtil::stop(tin);
        if (!tin->touchable())
            continue;
        view().showOther(*tin, next < others.size() ? &others[next] : nullptr);
        ++next;
    }
    later(untilPrize, [this] { showPrize(); });
}

void VarodoriRadidivBonusGameMediator::showPrize()
{
    const double payout = view().plan().payout;
    view().stopMusic();
    view().playSound("outro");
    view().setWinAmount(payout, 0.01);
    if (auto* coins = getControl<ui::controls::ZAZParticleSystem>("coinSprayEmitter", true))
        coins->start(2);
    const int32_t threshold = dataModel::spec::SlotMachineSpec::scaledThreshold(view().spec().bigWinBonusGameThreshold, *_specs);
    const bool isBig = payout > view().totalBet() * threshold;
    setShownIfThere("payoutFrameUnderlay", isBig);
    writeIfThere("payoutAmount", util::LocUtil::numberWithGrouping(std::trunc(payout)));
    AnimationUtil::animate(getControl("burst", true), "spin");
    auto* frame = getControl("payoutFrameAnimation", true);
    if (isBig) {
        AnimationUtil::animate(frame, "playBigWin");
        showBigPrize();
    } else
        AnimationUtil::animate(frame, "playStandard", bind([this] { leave(); }));
    view().prizeShows.dispatch();
}

void VarodoriRadidivBonusGameMediator::showBigPrize()
{
    const bool isOffered = _sharing->isOffered();
    setShownIfThere("postFeedGroup", isOffered || !hasControl("continueButton")); // one of them leads back to the machine
    setShownIfThere("continueButton", !isOffered);
    const bool hasButtons = isOffered && hasControl("openGraphButtonGroup");
    setShownIfThere("openGraphButtonGroup", isOffered);
    setShownIfThere("okFeedCloseButton", !hasButtons);
    setShownIfThere("sendFeedTextGroup", !hasButtons);
    if (auto* message = getTextInput("messageTextInput", true)) {
        _sharing->askFor(message);
        message->setVisible(true);
    }
    _stats->event(
        {"Viral", "Feed", "big_win_displayed_bonus_game", std::to_string(view().spec().id)}, toUint32(view().plan().payout));
}

void VarodoriRadidivBonusGameMediator::share(bool isWanted)
{
    if (_isLeaving)
        return;
    const double payout = view().plan().payout;
    const Value story
        = Value::map({{"amount", util::LocUtil::numberToCurrency(payout)}, {"machinename", view().spec().getThemeName()},
            {"bonusname", util::i18n::Translation::get("RozaraveDedazad", "bonusGameTitle")}});
    _sharing->publish(
        {.feedId = view().spec().bigWinBonusGameFeedId, .amount = payout, .story = story, .explicitlyShared = isWanted},
        getTextInput("messageTextInput", true));
    leave();
}

// Returns to the machine behind the closed curtain.
void VarodoriRadidivBonusGameMediator::leave()
{
    constexpr double untilGone = 3; // seconds
    if (std::exchange(_isLeaving, true))
        return;
    view().closeCurtain(bind([this] {
        view().setTouchable(false);
        for (const char* id : {"BonusGame", "payoutFrameUnderlay", "payoutFrameAnimation"})
            setShownIfThere(id, false);
        view().giveBack();
        view().openCurtain(bind([this] { later(untilGone, [this] { view().removeFromParent(true); }); }));
    }));
}

}
