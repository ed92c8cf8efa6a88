#include "tideStairs/TideStairs.h"
#include "animations/AnimationUtil.h"
#include "base/Log.h"
#include "base/Random.h"
#include "kit/Label.h"
#include "machines/HandBuiltMachines.h"
#include "machines/SlotsBetResponse.h"
#include "reels/DropReel.h"
#include "slots/classic/AutoSpins.h"
#include "slots/classic/BonusSession.h"
#include "slots/classic/FreeSpins.h"
#include "slots/machine/SlotsControls.h"
#include "slots/machine/WinDisplay.h"
#include "texts/LocUtil.h"
#include "tideStairs/Tiles.h"
#include "time/Tween.h"
#include "ui/controls/ZAZFrameClip.h"
#include "ui/controls/ZAZParticleSystem.h"
#include <numbers>

namespace view {

using animations::AnimationUtil;
using ui::controls::ZAZFrameClip;
using ui::controls::ZAZParticleSystem;

AztecsView::AztecsView(const SlotMachineSpec& machine, bool skipSplash)
    : SlotsWindow(machine, "slots/Aztecs/aztecsLayout.json", skipSplash)
{
}

void AztecsView::registerResources(resources::ResourceBundle& bundle)
{
    SlotsWindow::registerResources(bundle);
    bundle.addTextureAtlas("Wheel", "images2/SlotThemes/Aztecs/Slots_Aztecs_Wheel.jxr");
}

void AztecsView::layoutComplete()
{
    SlotsWindow::layoutComplete();
    if (const auto* container = getControl("prizeWheelContainer", true))
        _wheelHeight = container->y();
}

// Stuck symbols

void AztecsView::playFreeSpinTransitionOutAnimation()
{
    if (auto* reels = dynamic_cast<util::DropReel*>(&reelEngine()))
        reels->clearStickSymbol();
    SlotsWindow::playFreeSpinTransitionOutAnimation();
}

void AztecsView::onSymbolStopped(const util::BaseSymbol& symbol)
{
    auto* ground = getControl<display::Container>("frameForeground", true);
    if (!ground || !symbol.parent())
        return;
    const auto dust = instantiateStyle("dust", ground, /*useCache=*/false, /*autoReturn=*/false);
    auto* emitter = dynamic_cast<ZAZParticleSystem*>(dust.get());
    if (!emitter)
        return;
    const Point foot = ground->fromStage(symbol.parent()->toStage({symbol.x(), symbol.y() + reelEngine().symbolHeight / 2.}));
    emitter->setX(foot.x);
    emitter->setY(foot.y);
    ground->addChild(dust);
    emitter->start();
}

// Water, smoke and hawks

void AztecsView::startAll(const char* emitters, double stagger)
{
    for (int i = 0; i < getControlGroupLength(emitters); ++i) {
        auto* emitter = getFromGroup<ZAZParticleSystem>(emitters, i);
        if (emitter && stagger <= 0)
            emitter->start();
        else if (emitter)
            machineClock().clock().after(stagger * i, bind([emitter] { emitter->start(); }));
    }
}

void AztecsView::startScenery()
{
    constexpr double untilNextCoin = 0.3; // seconds
    if (!*_isSoftware) {
        for (const char* emitters : {"waterfallEmitter", "waterfallMistEmitter", "smokeEmitter", "mistEmitter"})
            startAll(emitters);
    }
    startAll("coinSparkleEmitter", untilNextCoin);
}

void AztecsView::startHawkAnimations()
{
    for (const char* flock : {"hawk1", "hawk2"}) {
        for (int i = 0; i < getControlGroupLength(flock); ++i)
            awaitHawk(*getControlFromGroup(flock, i));
    }
}

void AztecsView::awaitHawk(display::DisplayObject& hawk)
{
    constexpr double rest = 10; // seconds at most
    machineClock().clock().after(HAWK_DURATION + rest * random().uniform(), bind([this, &hawk] {
        fly(hawk);
        awaitHawk(hawk);
    }));
}

void AztecsView::fly(display::DisplayObject& hawk)
{
    constexpr double beyond = 0.01, height = 0.05; // in sizes of the sky
    constexpr double bow = 0.3, dive = 1.17, variance = 0.2, near = 1.4, far = 0.6;
    const auto* sky = getControl("background", true);
    if (!sky)
        return;
    const auto edge = [&](double x) { return Point{x, sky->height() * height * (2 * random().uniform() - 1)}; };
    const Point left = edge(-beyond * sky->width()), right = edge((1 + beyond) * sky->width());
    const bool isLeftwards = random().uniform() < 0.5;
    const double size = random().uniform() < 0.5 ? far : near, side = isLeftwards ? -1 : 1;
    hawk.setScaleX(side);
    hawk.setScaleY(1);
    hawk.setVisible(true);
    machineClock().tweens.addUntracked(
        AnimationUtil::arcTo(hawk, HAWK_DURATION, isLeftwards ? right : left, isLeftwards ? left : right, {.ease = ease::linear},
            {.curvePercent = bow,
                .curvePercentVariance = variance,
                .initialAngleOffset = dive * side,
                .initialAngleVariance = variance,
                .changes = {{"scaleX", size * side}, {"scaleY", size}}}));
}

// The wheel

void AztecsView::shake(double magnitude, double violence)
{
    if (auto* wheel = getControl("prizeWheel", true)) {
        _shaker.intialize(*wheel, magnitude, violence);
        machineClock().clock().add(_shaker);
    }
}

void AztecsView::stopShaking()
{
    _shaker.reset();
    _shaker.leaveClocks();
}

void AztecsView::restWheel()
{
    if (auto* container = getControl("prizeWheelContainer", true))
        container->setY(_wheelHeight);
}

void AztecsView::showPrizeWheel()
{
    controls().hide(useSocialSpins ? SlotsControls::SocialSpins : SlotsControls::Main);
    wins().clearPaylineHighlights();
    if (!play("prizeWheel", "bonusWheelIntro", bind([this] { raisePrizeWheel(); })))
        raisePrizeWheel();
}

void AztecsView::raisePrizeWheel()
{
    constexpr double heavy = 15, quick = 0.025;
    auto* dust = getControl<ZAZParticleSystem>("wheelDust", true);
    const Callback<> raised = bind([this, dust] {
        stopShaking();
        if (dust)
            dust->stop();
        wheelRaisedSignal.dispatch();
    });
    restWheel();
    shake(heavy, quick);
    if (dust && !*_isSoftware)
        dust->start();
    playSound("wheelEnterExit");
    if (!play("prizeWheel", "raisePrizeWheel", raised))
        raised();
}

void AztecsView::lowerPrizeWheel()
{
    constexpr double heavy = 15, quick = 0.025;
    shake(heavy, quick);
    playSound("wheelEnterExit");
    if (!play("prizeWheel", "lowerPrizeWheel", bind([this] { wheelIsDown(); })))
        wheelIsDown();
}

void AztecsView::wheelIsDown()
{
    stopShaking();
    play("prizeWheel", "bonusWheelOutro");
    restWheel();
    if (!controls().isShown(SlotsControls::FreeSpins))
        controls().show(useSocialSpins ? SlotsControls::SocialSpins : SlotsControls::Main);
    _lowerPrizeWheelComplete.dispatch();
}

ZAZFrameClip* AztecsView::getWedgeAnim(int wedge) const
{
    return getFromGroup<ZAZFrameClip>("wedgeMovies", wedge, true);
}

}

namespace mediator {

using dataModel::bonus::PickBonusGameOutcome;
using dataModel::bonus::PickGamePrize;
using dataModel::slots::VorevClientState;

constexpr const char* turning = "wheelSlowlySpinning"; // a sound that all rooms share

// The machine

void AztecsMediator::begin()
{
    OwnMusicMediator::begin();
    listen(*_symbolStopped, [this](util::BaseSymbol& symbol) { view().onSymbolStopped(symbol); });
    listen(view().wheelRaisedSignal, &AztecsMediator::spinWheel);
    view().startScenery();
    view().startHawkAnimations();
    view().playMusic("introMusic");
}

void AztecsMediator::onRemoveFromStage()
{
    _sounds->stopSoundBySoundId(turning);
    OwnMusicMediator::onRemoveFromStage();
}

// Tells the reels which symbols the server keeps in their cells.
void AztecsMediator::stop(bool quickly)
{
    if (auto* reels = dynamic_cast<util::DropReel*>(&view().reelEngine()); reels && answer) {
        reels->stuckSymbols.assign(size_t(spec().windowHeight), std::vector<std::string>(size_t(reels->numReels())));
        if (const auto* state = dynamic_cast<const VorevClientState*>(answer->machineState.get())) {
            for (const auto& [row, names] : state->stuckSymbols) {
                for (const auto& [reel, name] : names) {
                    if (row >= 0 && row < spec().windowHeight && reel >= 0 && reel < reels->numReels())
                        reels->stuckSymbols[size_t(row)][size_t(reel)] = name;
                }
            }
        }
    }
    OwnMusicMediator::stop(quickly);
}

// The wheel

WedgePlan::WedgePlan(const dataModel::bonus::Prizes& choices)
{
    const auto found = std::ranges::find_if(choices, [](const auto& each) { return each && each->type == PickGamePrize::GOTO; });
    if (found != choices.end())
        _goto = int(found - choices.begin());
    _start = (GOTO_WHEEL_POS - _goto + NUMBER_OF_WEDGES) % NUMBER_OF_WEDGES;
}

int WedgePlan::wedgeOf(int choice) const
{
    return (_start + choice + (choice > _goto ? 1 : 0)) % NUMBER_OF_WEDGES;
}

namespace {

// Log messages for findPickFault().
constexpr const char* faults[] = {"_bonusOutcome IS NULL", "_bonusOutcome.bonusResult IS NULL",
    "_bonusOutcome.bonusResult CAST FAILED", "_bonusOutcome.bonusResult.stages is NULL",
    "_bonusOutcome.bonusResult.stages[0] is NULL", "_bonusOutcome.bonusResult.stages[0].picks is NULL"};

}

void AztecsMediator::displayBonusGameStartTransition()
{
    constexpr double untilShown = 1; // seconds
    if (const auto fault = findPickFault(bonus().outcome())) {
        log(Level::ERROR, std::string("VOREV MEDIATOR: ") + faults[size_t(*fault)]);
        return bonus().showBonusGameResults(); // the prize is paid without the wheel
    }
    const auto& game = static_cast<const PickBonusGameOutcome&>(*bonus().outcome()->bonusResult);
    _stage = game.stages[0];
    const WedgePlan plan(_stage->choices);
    for (size_t i = 0; i < _stage->choices.size(); ++i) {
        if (const auto& prize = _stage->choices[i]; prize && prize->type == PickGamePrize::PAYOUT_MULTIPLIER)
            label(*prize, plan.wedgeOf(int(i)), isSet(game.bet) ? game.bet : 0);
    }
    view().useSocialSpins = autoSpins().isSocial();
    view().machineClock().clock().after(untilShown, bind([this] { view().showPrizeWheel(); }));
    view().playMusic("bonusMusic");
    _isMusicOff = true;
}

void AztecsMediator::label(const PickGamePrize& prize, int wedge, double bet) const
{
    constexpr double thousand = 1000, isLong = 100'000;
    constexpr int letters = 4;
    auto* text = view().getLabelFromGroup("wedgeLabels", wedge, true);
    if (!text)
        return;
    double amount = std::trunc(prize.amount() * bet);
    if (amount > isLong)
        amount -= std::fmod(amount, thousand);
    text->setPlainText(util::LocUtil::numberToCurrency(amount, false, false, letters));
    text->setVisible(true);
}

void AztecsMediator::spinWheel()
{
    constexpr double SINGLE_SPIN = 360, DEGREES_PER_WEDGE = 45, INITIAL_SPIN = 180, SECONDS_PER_SPIN = 1;
    constexpr double light = 1, quick = 0.02, delay = 1, degree = std::numbers::pi / 180;
    if (!_stage)
        return;
    const bool leadsOn = _stage->picks[0]->type == PickGamePrize::GOTO;
    const int wedge = leadsOn ? WedgePlan::GOTO_WHEEL_POS + int(random().whole(0, 1)) : WedgePlan(_stage->choices).wedgeOf(0);
    const double turns = double(random().whole(2, 5)), within = double(random().whole(5, 40));
    const double angle = SINGLE_SPIN * turns + INITIAL_SPIN + (WedgePlan::NUMBER_OF_WEDGES - wedge) * DEGREES_PER_WEDGE + within;
    auto* spinner = view().getControl("spinner", true);
    if (!spinner)
        return wheelStops(wedge);
    view().shake(light, quick);
    _sounds->playSoundFromList(turning, "game");
    spinner->setRotation(std::remainder(spinner->rotation(), SINGLE_SPIN * degree)); // always turns the same way
    view().machineClock().tweens.add("spinner",
        Tween::to(*spinner, (turns + 1) * SECONDS_PER_SPIN + double(wedge) / WedgePlan::NUMBER_OF_WEDGES,
            {{"rotation", angle * degree}},
            {.delay = delay, .ease = ease::quartInOut, .onComplete = bind([this, wedge](Animation&) { wheelStops(wedge); })}));
}

void AztecsMediator::wheelStops(int wedge)
{
    if (wedge == WedgePlan::GOTO_WHEEL_POS + 1)
        --wedge;
    _sounds->stopSoundBySoundId(turning);
    view().playSound("bonusPick02");
    auto* clip = view().getWedgeAnim(wedge);
    if (!clip || clip->numFrames() == 0) // its pictures are missing
        return wedgeShown();
    if (wedge == WedgePlan::GOTO_WHEEL_POS)
        showWedge(wedge + 1); // both GOTO wedges light up
    listenOnce(*clip, display::EventType::Complete, [this] { wedgeShown(); });
    showWedge(wedge);
}

void AztecsMediator::showWedge(int wedge)
{
    constexpr double fade = 1; // seconds
    auto* clip = view().getWedgeAnim(wedge);
    if (!clip)
        return;
    clip->setVisible(true);
    clip->setCurrentFrame(0);
    clip->setAlpha(1);
    listenOnce(*clip, display::EventType::Complete, [this, clip] {
        view().machineClock().tweens.addUntracked(Tween::to(*clip, fade, {{"alpha", 0}}, {.ease = ease::quadOut}));
    });
    clip->play();
}

void AztecsMediator::wedgeShown()
{
    constexpr double untilPaid = 1; // seconds
    view().stopShaking();
    if (!_stage || !bonus().isOpen())
        return;
    if (_stage->picks[0]->type == PickGamePrize::GOTO)
        return bonus().begin();
    playUsualMusic();
    later(untilPaid, [this] {
        view().lowerPrizeWheel();
        payOut();
    });
}

// Bonus game with the tiles

// The tiles cover the machine when the wheel is down and they have loaded, whichever comes last.
void AztecsMediator::displayBonusGame()
{
    auto tiles = make<view::AztecsBonusFlipGameView>(*bonus().outcome());
    const auto isOtherDone = std::make_shared<bool>(false);
    for (BaseSignal* done : std::initializer_list<BaseSignal*>{&view()._lowerPrizeWheelComplete, &tiles->layoutCompleteSignal}) {
        listenOnce(*done, [this, isOtherDone] {
            if (std::exchange(*isOtherDone, true))
                bonus().hideMachine();
        });
    }
    view().lowerPrizeWheel();
    bonus().show(std::move(tiles), BonusSession::StaysInView);
}

void AztecsMediator::displayBonusGameEndTransition()
{
    payOut();
    playUsualMusic();
}

void AztecsMediator::onBonusGameBroken()
{
    _stage = nullptr;
    playUsualMusic();
}

void AztecsMediator::payOut()
{
    _stage = nullptr;
    bonus().showBonusGameResults();
}

void AztecsMediator::playUsualMusic()
{
    view().playMusic(freeSpins().isInSeries() ? "freeSpinsMusic" : "mainMusic");
    _isMusicOff = false;
}

}
