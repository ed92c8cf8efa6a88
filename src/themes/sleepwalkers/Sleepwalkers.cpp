#include "sleepwalkers/Sleepwalkers.h"
#include "animations/AnimationUtil.h"
#include "machines/HandBuiltMachines.h"
#include "machines/SlotsBetResponse.h"
#include "reels/BaseSymbol.h"
#include "sleepwalkers/Lane.h"
#include "sleepwalkers/ZombieDrumReel.h"
#include "slots/classic/BonusSession.h"
#include "texts/LocUtil.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "wiring/Injector.h"

namespace view {

using animations::AnimationUtil;

namespace {

// Symbols on the first three reels are always highlighted, those on the last two only while three are still possible.
bool isDue(int reel, int lit, int all)
{
    return reel < 3 || (reel == 3 && lit >= 1 && all >= 2) || (reel == 4 && all >= 3);
}
bool isLost(int reel, int lit)
{
    return (reel == 3 && lit == 1) || (reel == 4 && lit <= 2);
}

constexpr StagedSparkles::Stage clocks{"freespin_anticipation", "freespinSymbolShow", isDue, isLost},
    beds{"greenbacteria", "bonusSymbolShow", isDue, isLost};

class MistSparkles : public StagedSparkles {
public:
    explicit MistSparkles(ZoruvuVodaruvoView& town)
        : StagedSparkles(town, clocks, beds)
        , _town(town)
    {
    }

private:
    void lit(display::DisplayObject&, const util::AnticipationInfo& cell) override
    {
        auto* symbol = _town.reelEngine().getVisibleSymbolDisplayObject(cell.col, cell.row);
        if (!symbol || cell.symbolName != _town.reelEngine().scatterSymbolName)
            return;
        _town.scatterReels[size_t(cell.col)] = true;
        _town.reelEngine().animateSymbol(*symbol, "pop");
    }
    void lost(const Stage& stage) override
    {
        if (stage.style == clocks.style)
            _town.reelEngine().stopAllAnimationSymbols();
    }
    ZoruvuVodaruvoView& _town;
};

}

ZoruvuVodaruvoView::ZoruvuVodaruvoView(const SlotMachineSpec& machine, bool skipSplash)
    : FamilySlotsView(machine, "slots/ZoruvuVodaruvo/zoruvuVodaruvoLayout.json", skipSplash,
        {.atlases = {"UI", "PhoneUI", "Symbols", "AnimSymbols"},
            .spinSounds = 12,
            .cutsLights = true,
            .titlesWithPictures = true})
{
}

Ref<SlotsControls> ZoruvuVodaruvoView::makeControls()
{
    return _injector->make<PlainFamilyControls>(*this);
}

Ref<ReelSparkles> ZoruvuVodaruvoView::makeSparkles()
{
    return _injector->make<MistSparkles>(*this);
}

void ZoruvuVodaruvoView::spin()
{
    _delayStopWindow.cancel();
    scatterReels = {};
    FamilySlotsView::spin();
    if (_infectedSpin)
        hideInfectedSpin();
}

// Infected spins

void ZoruvuVodaruvoView::showInfectedSpin()
{
    constexpr double untilAsleep = 2; // seconds
    _infectedSpin = true;
    play("infectedBonusSpinSplashAnimation", "infectedBonusSpinSplashAnimation");
    _sound = machineClock().clock().after(untilAsleep, bind([this] {
        playSound("InfectedTransform");
        showInfectedHotdog();
    }));
}

void ZoruvuVodaruvoView::showInfectedHotdog()
{
    if (auto* note = getControl("infectedSpinHotdog", true)) {
        AnimationUtil::animate(note, "default");
        note->setVisible(true);
    }
    controls().stopHotdogs();
}

void ZoruvuVodaruvoView::hideInfectedSpin()
{
    _infectedSpin = false;
    _sound.cancel();
    setShownIfThere("infectedBonusSpinBackground", false);
    if (auto* note = getControl("infectedSpinHotdog", true)) {
        AnimationUtil::stop(note);
        note->setVisible(false);
    }
    controls().showHotdog();
}

// In an infected spin the reels stop when the mist's animation is over. A tap starts that time again.
void ZoruvuVodaruvoView::stopWindow(const Answer& answer, bool quickStop)
{
    constexpr double mistTime = 5; // seconds
    if (!_infectedSpin)
        return FamilySlotsView::stopWindow(answer, quickStop);
    _delayStopWindow.cancel();
    if (reelEngine().reelState() == util::ReelEngine::REEL_STATE_STOPPED)
        return;
    _delayStopWindow = machineClock().clock().after(
        mistTime, bind([this, result = Ref<const Answer>(&answer)] { FamilySlotsView::stopWindow(*result, false); }));
}

// Free spins

void ZoruvuVodaruvoView::playFreeSpinTransitionInAnimation()
{
    constexpr double untilSplash = 2; // seconds
    FamilySlotsView::playFreeSpinTransitionInAnimation();
    machineClock().clock().after(untilSplash, bind([this] { showFreespinSplashScreen(); }));
}

void ZoruvuVodaruvoView::showFreespinSplashScreen()
{
    playTheme("FSMusic");
    auto* place = getControl<display::Container>("freespinSplashContainer");
    if (!place || !layout().hasStyle("freespinIntro"))
        return;
    constexpr Point corner{26, 25};
    if (!_freespinSplash)
        _freespinSplash = instantiateStyle("freespinIntro", place, /*useCache=*/false, /*autoReturn=*/false);
    else
        place->addChild(_freespinSplash);
    _freespinSplash->setX(corner.x);
    _freespinSplash->setY(corner.y);
    auto* splash = dynamic_cast<display::Container*>(_freespinSplash.get());
    for (const char* name : {"startText", "wildText", "mpAnimation", "scientistAnimation", "generalAnimation", "girlAnimation"}) {
        if (auto* part = splash ? findChildByNameR(name, *splash) : nullptr)
            AnimationUtil::animate(part, "default");
    }
    constexpr double dim = 0.3;
    for (size_t reel = 0; splash && reel < scatterReels.size(); ++reel) {
        if (auto* symbol = findChildByNameR("freespinSymbol" + std::to_string(reel), *splash))
            symbol->setAlpha(scatterReels[reel] ? 1 : dim);
    }
}

}

namespace mediator {

using animations::AnimationUtil;
using util::ZombieDrumReel;

void ZoruvuVodaruvoMediator::begin()
{
    FamilySlotsMediator::begin();
    listen(*_symbolStopped, &ZoruvuVodaruvoMediator::onSymbolStopped);
}

void ZoruvuVodaruvoMediator::onBetResponse(const Answer& result)
{
    FamilySlotsMediator::onBetResponse(result);
    const bool isInfected = std::ranges::any_of(result.outcomes,
        [](const auto& outcome) { return dynamic_cast<const dataModel::slots::InfectedSpinOutcome*>(outcome.get()); });
    if (isInfected)
        view().showInfectedSpin();
}

void ZoruvuVodaruvoMediator::spin()
{
    FamilySlotsMediator::spin();
    restoreHumanSymbols();
}

// Sleepers

void ZoruvuVodaruvoMediator::onSymbolStopped(util::BaseSymbol& symbol)
{
    if (!symbol.spec || ZombieDrumReel::humanOf(*symbol.spec).empty())
        return;
    const Sleeper sleeper{symbol.spec, symbol.reelIndex, symbol.symbolIndex};
    if (std::ranges::find(_sleepers, sleeper) != _sleepers.end()) // a tall symbol reports each of its rows
        return;
    view().playSound("InfectedSymbolsLand" + std::to_string(symbol.reelIndex));
    view().splat(symbol);
    _sleepers.push_back(sleeper);
}

void ZoruvuVodaruvoMediator::onReelsStopped(Callback<> settled)
{
    constexpr double untilAsleep = 2; // seconds
    constexpr int untilMist = 5; // frames; by then the reels have moved all other symbols to the front
    if (_sleepers.empty())
        return settled();
    auto& clock = view().machineClock().clock();
    clock.afterFrames(untilMist, bind([this] {
        for (const Sleeper& sleeper : _sleepers)
            replace(sleeper, false);
    }));
    clock.after(untilAsleep, std::move(settled));
}

void ZoruvuVodaruvoMediator::replace(const Sleeper& sleeper, bool isAwake)
{
    constexpr int offTheReels = -1; // without a reel, symbols are drawn asleep: see ZombieDrumReel
    util::ReelEngine& reels = view().reelEngine();
    const Ref<util::BaseSymbol> shown = isAwake
        ? reels.getSymbolDisplayObject(ZombieDrumReel::humanOf(*sleeper.symbol), sleeper.reel)
        : reels.getSymbolDisplayObject(sleeper.symbol->name, offTheReels);
    if (!shown)
        return;
    shown->reelIndex = sleeper.reel;
    shown->symbolIndex = sleeper.place;
    reels.replaceVisibleSymbolDisplayObject(shown);
    if (!isAwake)
        makeTransition(*shown);
}

void ZoruvuVodaruvoMediator::makeTransition(const util::BaseSymbol& sleeper)
{
    const std::string& name = sleeper.spec->name;
    const char* style = name == "ZombieGeneral" ? "generalTransition"
        : name == "ZombieNurse"                 ? "girlTransition"
        : name == "ZombieScientist"             ? "scientistTransition"
                                                : "mpTransition";
    if (!view().layout().hasStyle(style) || !sleeper.parent())
        return;
    const Ref<display::DisplayObject> mist = view().instantiateStyle(style, sleeper.parent(), true, /*autoReturn=*/false);
    mist->setX(sleeper.x());
    mist->setY(sleeper.y() + sleeper.height() / 4);
    auto* parts = dynamic_cast<display::Container*>(mist.get());
    if (auto* clip = parts ? view::BaseView::findChildByNameR("movieClip", *parts) : nullptr)
        listenOnce(*clip, display::EventType::Complete, [this, mist = mist.get()] { view().returnStyleInstance(*mist); });
    AnimationUtil::animate(mist.get(), {}, {}, /*all=*/true);
}

// Wakes all sleepers before the next spin.
void ZoruvuVodaruvoMediator::restoreHumanSymbols()
{
    for (const Sleeper& sleeper : std::exchange(_sleepers, {}))
        replace(sleeper, true);
    for (const char* style : {"generalTransition", "girlTransition", "scientistTransition", "mpTransition"}) {
        if (view().layout().hasStyle(style))
            view().returnAllStyleInstances(style);
    }
}

// Free spins

void ZoruvuVodaruvoMediator::freeSpinTransitionInComplete()
{
    if (auto* splash = dynamic_cast<display::Container*>(view().freespinSplash()))
        write(view::BaseView::findChildByNameR("payout", *splash), util::LocUtil::numberWithGrouping(series().totalWinnings));
    FamilySlotsMediator::freeSpinTransitionInComplete();
}

void ZoruvuVodaruvoMediator::splashTouched()
{
    if (auto* splash = view().freespinSplash())
        splash->removeFromParent();
}

// Bonus game

void ZoruvuVodaruvoMediator::displayBonusGame()
{
    auto plan = view::LanePlan::read(*bonus().outcome());
    if (!plan)
        return FamilySlotsMediator::displayBonusGame();
    bonus().show(make<view::ZoruvuVodaruvoBonusGameView>(std::move(*plan), bonus().totalBet()));
}

}
