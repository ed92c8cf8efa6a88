#include "pictureHouse/PictureHouse.h"
#include "animations/AnimationUtil.h"
#include "display/Touch.h"
#include "doors/Accounts.h"
#include "doors/Slots.h"
#include "machines/HandBuiltMachines.h"
#include "machines/SlotsBetResponse.h"
#include "pictureHouse/Archive.h"
#include "pictureHouse/MatineeDrumReel.h"
#include "reels/BaseSymbol.h"
#include "slots/classic/AutoSpins.h"
#include "slots/classic/BonusSession.h"
#include "slots/classic/FreeSpins.h"
#include "slots/family/FamilyPayoutFrame.h"
#include "slots/family/FamilyWinDisplay.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "wiring/Injector.h"

namespace view {

using animations::AnimationUtil;

namespace {

constexpr const char* wildStyles[] = {"wildFrankenstein", "wildDracula", "wildWolfman", "wildMummy"}; // by figure
constexpr const char* figureStyles[] = {"major1Animation", "major2Animation", "major3Animation", "major4Animation"};

// Index of a figure: 2 for "Major3b". -1 for other symbols.
int figureOf(std::string_view name)
{
    const int figure = name.starts_with("Major") && name.size() > 5 ? name[5] - '1' : -1;
    return figure >= 0 && figure < 4 ? figure : -1;
}

constexpr StagedSparkles::Stage reelsOfFilm{"freeSpinAnticipation", "freespinSymbolShow",
    [](int reel, int lit, int all) { return reel < 3 || (reel == 3 && lit >= 1 && all >= 2) || (reel == 4 && all >= 3); },
    [](int reel, int lit) { return (reel == 3 && lit == 1) || (reel == 4 && lit <= 2); }};
constexpr StagedSparkles::Stage tins{"bonusAnticipation", "bonusSymbolShow",
    [](int reel, int lit, int all) { return reel < 2 || (reel == 2 && lit >= 1 && all >= 2) || (reel == 4 && all >= 3); },
    [](int reel, int lit) { return (reel == 2 && lit == 1) || (reel == 4 && lit <= 2); }};

class CinemaSparkles : public StagedSparkles {
public:
    explicit CinemaSparkles(SlotMachineView& view)
        : StagedSparkles(view, reelsOfFilm, tins)
    {
    }

private:
    void lit(display::DisplayObject& light, const util::AnticipationInfo& cell) override
    {
        constexpr double heights[] = {-220, -70, 70, 220}; // by row, relative to the middle
        auto* container = dynamic_cast<display::Container*>(&light);
        if (auto* part = container ? BaseView::findChildByNameR("anticipationAnimation", *container) : nullptr)
            part->setY(part->y() + heights[std::clamp(cell.row, 0, 3)]);
    }
    void takeAway(const Ref<display::DisplayObject>& light) override
    {
        const Callback<> gone = bind([light] { light->removeFromParent(true); });
        if (auto fading
            = _view.layout().animation.playAnimation("anticipationFadeOut", animations::Targets(*light), gone, _view.layout()))
            _view.machineClock().tweens.addUntracked(fading);
        else
            gone();
    }
};

// Shows winning figures as animations.
class CinemaWinDisplay : public FamilyWinDisplay {
public:
    using FamilyWinDisplay::FamilyWinDisplay;
    void clearPaylineHighlights() override
    {
        FamilyWinDisplay::clearPaylineHighlights();
        for (const char* style : figureStyles) {
            if (_view.layout().hasStyle(style))
                _view.returnAllStyleInstances(style);
        }
    }

private:
    void animateWinningSymbols(const Turn& turn, bool isFirstTime) override
    {
        FamilyWinDisplay::animateWinningSymbols(turn, isFirstTime);
        const util::ReelEngine& reels = _view.reelEngine();
        for (const Cell& cell : turn.cells) {
            const util::BaseSymbol* symbol = symbolAt(cell);
            const int figure = symbol && symbol->spec ? figureOf(symbol->spec->name) : -1;
            if (figure < 0 || !_view.layout().hasStyle(figureStyles[figure]))
                continue;
            const char part = symbol->spec->name.back();
            const int above = part >= 'b' && part <= 'd' ? part - 'a' : 0; // number of its rows above this cell
            const Ref<display::DisplayObject> alive
                = _view.instantiateStyle(figureStyles[figure], &_view.clip(), true, /*autoReturn=*/false);
            alive->setX(cell.reel * (reels.symbolWidth + reels.hGap));
            alive->setY((cell.row - above) * (reels.symbolHeight + reels.vGap));
            auto* parts = dynamic_cast<display::Container*>(alive.get());
            if (auto* ribbons = parts ? BaseView::findChildByNameR("ribbons", *parts) : nullptr)
                ribbons->setVisible(symbol->spec->wild);
            AnimationUtil::animate(alive.get(), "highlight");
        }
    }
};

// After free spins the curtain opens when the frame closes, and the machine continues some seconds later. Other big wins keep
// nobody waiting who has closed them.
class CinemaPayoutFrame : public FamilyPayoutFrame {
public:
    explicit CinemaPayoutFrame(VarodoriRadidivView& house)
        : FamilyPayoutFrame(house)
        , _house(house)
    {
    }

private:
    void hide(Callback<> gone) override
    {
        constexpr double behindCurtain = 2; // seconds
        coins().stop();
        const auto* curtain = _house.getControl("curtain", true);
        if (showsBigWin() && !(curtain && curtain->visible()))
            return FamilyPayoutFrame::hide(std::move(gone));
        FamilyPayoutFrame::hide(
            bind([this, gone = std::move(gone)] { _house.openCurtain(bind([this, gone] { later(behindCurtain, gone); })); }));
    }
    VarodoriRadidivView& _house;
};

}

VarodoriRadidivView::VarodoriRadidivView(const SlotMachineSpec& machine, bool skipSplash)
    : FamilySlotsView(
        machine, "slots/VarodoriRadidiv/varodoriRadidivLayout.json", skipSplash, {.cutsLights = true, .titlesWithPictures = true})
{
}

void VarodoriRadidivView::layoutComplete()
{
    FamilySlotsView::layoutComplete();
    if (auto* lights = getControl<ui::controls::ZAZParticleSystem>("glowingEyes", true))
        lights->start();
}

Ref<SlotsControls> VarodoriRadidivView::makeControls()
{
    return _injector->make<PlainFamilyControls>(*this);
}

Ref<PayoutFrame> VarodoriRadidivView::makePayoutFrame()
{
    return _injector->make<CinemaPayoutFrame>(*this);
}

sounds::BaseSoundManager::Name VarodoriRadidivView::startSpinSound()
{
    return localSoundManager()->playSoundFromCollection("spinSounds", "game");
}

Ref<WinDisplay> VarodoriRadidivView::makeWinDisplay()
{
    return make<CinemaWinDisplay>(*this);
}

Ref<ReelSparkles> VarodoriRadidivView::makeSparkles()
{
    return _injector->make<CinemaSparkles>(*this);
}

util::MatineeDrumReel* VarodoriRadidivView::drums() const
{
    return dynamic_cast<util::MatineeDrumReel*>(&reelEngine());
}

Ref<display::DisplayObject> VarodoriRadidivView::addOverlay(const char* style, display::Container& place, Point at)
{
    constexpr double untilFlame = 0.5; // seconds
    if (!layout().hasStyle(style))
        return nullptr;
    const Ref<display::DisplayObject> light = instantiateStyle(style, &place, true, /*autoReturn=*/false);
    light->setX(at.x);
    light->setY(at.y);
    const auto shine = [light](const char* part) {
        auto* parts = dynamic_cast<display::Container*>(light.get());
        return AnimationUtil::animate(parts ? findChildByNameR(part, *parts) : nullptr, "animation");
    };
    if (shine("monsterWildSpine")) // a flame follows
        machineClock().clock().after(untilFlame, bind([shine] { shine("wildSpine"); }));
    else
        shine("wildSpine");
    return light;
}

// Free spins

void VarodoriRadidivView::playFreeSpinTransitionInAnimation()
{
    for (int figure = 0; figure < getControlGroupLength("freeSpinMonsterPickIdle"); ++figure)
        AnimationUtil::animate(getControlFromGroup("freeSpinMonsterPickIdle", figure), "animation");
    FamilySlotsView::playFreeSpinTransitionInAnimation();
}

// The reel set changes later than on other machines, when the player has chosen a figure.
void VarodoriRadidivView::freeSpinTransitionInAnimationComplete()
{
    if (hasControl("numLinesNumber"))
        play("showFreeSpinLines", "showFreeSpinLines");
    freeSpinTransitionInCompleteSignal.dispatch();
}

void VarodoriRadidivView::chooseWild(const std::string& pick)
{
    const int figure = figureOf(pick);
    _wildStyle = figure < 0 ? nullptr : wildStyles[figure];
    if (auto* reels = drums())
        reels->swapWildSymbolImageName = pick;
    reelEngine().setReelSet(FREE_SPINS_REEL_SET);
    useReels(FREE_SPINS_REEL_SET);
}

void VarodoriRadidivView::playFreeSpinTransitionOutAnimation()
{
    constexpr double untilReset = 0.5; // seconds
    FamilySlotsView::playFreeSpinTransitionOutAnimation();
    machineClock().clock().after(untilReset, bind([this] { resetFreeSpinWilds(); }));
}

void VarodoriRadidivView::resetFreeSpinWilds()
{
    if (auto* reels = drums())
        reels->swapWildSymbolImageName.clear();
    reelEngine().refreshReels();
    if (_wildStyle && layout().hasStyle(_wildStyle))
        returnAllStyleInstances(_wildStyle);
}

void VarodoriRadidivView::openCurtain(const Callback<>& complete)
{
    if (!play("hideFreeSpinCurtain", "hideFreeSpinCurtain", complete) && complete)
        complete();
}

}

namespace mediator {

using animations::AnimationUtil;

namespace {

constexpr double untilLight = 1.4, betweenReels = 0.6; // seconds
constexpr const char* turned = "varodoriRadidivBonusSpinWild";

}

void VarodoriRadidivMediator::begin()
{
    FamilySlotsMediator::begin();
    listen(*_symbolStopped, &VarodoriRadidivMediator::onSymbolStopped);
    listen(view().getButton("freeSpinPlayButton", true), display::EventType::Triggered,
        &VarodoriRadidivMediator::onFreeSpinPlayButton);
}

// Ends the display of the last spin's wins.
void VarodoriRadidivMediator::onFreeSpinPlayButton()
{
    if ((freeSpins().isInSeries() && !freeSpins().awaitsStart()) || autoSpins().isSocial())
        view().wins().kill();
}

void VarodoriRadidivMediator::spin()
{
    FamilySlotsMediator::spin();
    if (!std::exchange(_isBonusSpin, false))
        return;
    _figures.clear();
    _wilds.clear();
    if (view().layout().hasStyle(turned))
        view().returnAllStyleInstances(turned);
}

void VarodoriRadidivMediator::onBetResponse(const Answer& result)
{
    FamilySlotsMediator::onBetResponse(result);
    _isBonusSpin = std::ranges::any_of(result.outcomes,
        [](const auto& outcome) { return outcome && !outcome->symbols.empty() && outcome->symbols.front() == "Special"; });
}

void VarodoriRadidivMediator::onSymbolStopped(util::BaseSymbol& symbol)
{
    if (!symbol.spec)
        return;
    if (_isBonusSpin && symbol.spec->image.find("major") != std::string::npos)
        _figures.push_back({symbol.reelIndex, {symbol.x(), symbol.y()}});
    if (freeSpins().isInSeries() && symbol.spec->wild)
        _wilds.push_back({symbol.x(), symbol.y()});
}

// When a series continues after a break, the server knows which cells are lit.
void VarodoriRadidivMediator::rememberLight()
{
    const auto* house = answer ? dynamic_cast<const dataModel::slots::VorevClientState*>(answer->machineState.get()) : nullptr;
    if (!house || !_lit.empty())
        return;
    for (const auto& [row, names] : house->stuckSymbols) {
        for (const auto& [reel, name] : names)
            _wilds.push_back(view().reelEngine().centreOf(reel, row));
    }
}

void VarodoriRadidivMediator::onReelsStopped(Callback<> settled)
{
    if (freeSpins().isInSeries())
        rememberLight();
    if (_isBonusSpin) {
        constexpr int lastReel = 4;
        view().playSound("ghostAppear");
        if (!_figures.empty())
            view().machineClock().clock().after(untilLight, bind([this] { addBonusSpinWilds(lastReel); }));
        if (!view().play("varodoriRadidivBonusSpin", "varodoriRadidivBonusSpin", settled))
            settled();
    } else if (freeSpins().isInSeries() && !_wilds.empty()) {
        view().machineClock().clock().after(untilLight, bind([this, settled = std::move(settled)] {
            addFreeSpinWildSymbols();
            settled();
        }));
    } else {
        settled();
    }
}

// Lights up the figures reel by reel, from right to left.
void VarodoriRadidivMediator::addBonusSpinWilds(int reel)
{
    auto* place = view().getControl<display::Container>("wild");
    if (!place)
        return;
    bool isFirst = true;
    for (const Landed& figure : _figures) {
        if (figure.reel != reel)
            continue;
        if (std::exchange(isFirst, false))
            view().playSound("fsWildStack");
        if (const auto light = view().addOverlay(turned, *place, figure.at))
            light->setName(turned);
    }
    if (reel > 0)
        view().machineClock().clock().after(betweenReels, bind([this, reel] { addBonusSpinWilds(reel - 1); }));
}

void VarodoriRadidivMediator::addFreeSpinWildSymbols()
{
    constexpr double least = 0.45; // part of a cell's height that must be visible
    display::Container* place = view().clip().parent();
    const double lowest = view().clip().height() - least * view().reelEngine().symbolHeight;
    for (const Point& at : _wilds) {
        const bool isLit = std::ranges::any_of(
            _lit, [&](const Point& lit) { return std::abs(lit.x - at.x) < 1 && std::abs(lit.y - at.y) < 1; });
        if (!place || !(at.y > 0 && at.y < lowest) || isLit || !view().currentFreeSpinWildStyle())
            continue;
        _lit.push_back(at);
        if (const auto light = view().addOverlay(view().currentFreeSpinWildStyle(), *place, at))
            light->setName("varodoriRadidivFreeSpinWild");
    }
}

// Choosing the wild figure

void VarodoriRadidivMediator::freeSpinTransitionInComplete()
{
    _hasPicked = false;
    freeSpins().transitionInComplete(/*showsPrompt=*/false);
    const int figures = view().getControlGroupLength("freeSpinMonsterPick");
    for (int figure = 0; figure < figures; ++figure) {
        auto* control = view().getControlFromGroup("freeSpinMonsterPick", figure);
        openToTouches(*control);
        listen(*control, display::EventType::Touch, &VarodoriRadidivMediator::onPickTouch);
    }
    if (figures == 0)
        pick("Major1Wild");
}

void VarodoriRadidivMediator::onPickTouch(const display::TouchEvent& event)
{
    if (event.isTap())
        pick(event.currentTarget()->name());
}

void VarodoriRadidivMediator::pick(const std::string& name)
{
    if (!freeSpins().awaitsStart() || std::exchange(_hasPicked, true))
        return;
    view().playSound("fsTouchScreen");
    _lit.clear();
    _wilds.clear();
    view().chooseWild(name);
    for (int figure = 0; figure < view().getControlGroupLength("freeSpinMonsterPick"); ++figure)
        view().getControlFromGroup("freeSpinMonsterPick", figure)->setTouchable(false);
    for (int idle = 0; idle < view().getControlGroupLength("freeSpinMonsterPickIdle"); ++idle)
        AnimationUtil::stop(view().getControlFromGroup("freeSpinMonsterPickIdle", idle));
    constexpr int places[] = {0, 1, 3, 2}; // index of each figure's animation
    const int chosen = view::figureOf(name);
    if (auto* light = chosen < 0 ? nullptr : view().getControlFromGroup("freeSpinMonsterPickSelected", places[chosen], true)) {
        light->setVisible(true);
        AnimationUtil::animate(light, "animation");
    }
    if (!view().play("freespinIntroEnd", "freespinIntroEnd", bind([this] { startPicked(); })))
        startPicked();
}

void VarodoriRadidivMediator::startPicked()
{
    for (int figure = 0; figure < view().getControlGroupLength("freeSpinMonsterPickSelected"); ++figure) {
        auto* chosen = view().getControlFromGroup("freeSpinMonsterPickSelected", figure);
        AnimationUtil::stop(chosen);
        chosen->setVisible(false);
    }
    freeSpins().start();
}

void VarodoriRadidivMediator::freeSpinTransitionOutComplete()
{
    if (!(series().totalWinnings > 0)) // otherwise the payout frame opens it
        view().openCurtain();
    FamilySlotsMediator::freeSpinTransitionOutComplete();
}

// The archive

void VarodoriRadidivMediator::displayBonusGame()
{
    constexpr double untilCurtain = 2.5; // seconds until the curtain hides the machine
    auto plan = view::TinsPlan::read(*bonus().outcome(), answer ? answer->bonusPayout() : 0);
    if (!plan)
        return FamilySlotsMediator::displayBonusGame();
    auto archive = make<view::VarodoriRadidivBonusGameView>(std::move(*plan), bonus().totalBet(), spec());
    listenOnce(archive->layoutCompleteSignal, [this] { later(untilCurtain, [this] { bonus().hideMachine(); }); });
    _knowsPrize = false;
    listenOnce(archive->prizeShows, [this] {
        _knowsPrize = true;
        bookWin();
        _playerService->updatePlayerDataWhenReady();
    });
    bonus().show(archive, BonusSession::StaysInView);
}

void VarodoriRadidivMediator::displayBonusGameEndTransition()
{
    if (_knowsPrize)
        view().controls().stopBangupSound(); // the balance has counted up in the archive
    bonus().showBonusGameResults(_knowsPrize ? BonusSession::IsKnown : BonusSession::IsTold);
}

}
