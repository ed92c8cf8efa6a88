#include "lampmothMeadow/LampmothMeadow.h"
#include "animations/AnimationUtil.h"
#include "reels/BaseSymbol.h"
#include "wiring/Injector.h"

namespace view {

using animations::AnimationUtil;

namespace {

constexpr int reels = 5;

// Flowers land on the first, third and last reel.
constexpr StagedSparkles::Stage flowers{"flowerReelHighlight", nullptr,
    [](int reel, int lit, int all) { return reel == 0 || (reel == 2 && lit == 1 && all >= 2) || (reel == 4 && all == 3); },
    [](int reel, int lit) { return (reel == 2 && lit == 1) || (reel == 4 && lit <= 2); }};

class FlowerLights : public StagedSparkles {
public:
    explicit FlowerLights(RazeRirezavorView& meadow)
        : StagedSparkles(meadow, flowers, {})
        , _meadow(meadow)
    {
    }

private:
    void lit(display::DisplayObject&, const util::AnticipationInfo& flower) override
    {
        if (auto* symbol = _meadow.reelEngine().getVisibleSymbolDisplayObject(flower.col, flower.row))
            _meadow.reelEngine().animateSymbol(*symbol, "pop");
        _meadow.showNight(flower.col, true);
    }
    void unlit() override
    {
        for (int reel = 0; reel < reels && !_meadow.controls().isShown(SlotsControls::FreeSpins); ++reel)
            _meadow.showNight(reel, false);
    }
    RazeRirezavorView& _meadow;
};

}

RazeRirezavorView::RazeRirezavorView(const SlotMachineSpec& machine, bool skipSplash)
    : FamilySlotsView(machine, "slots/RazeRirezavor/razeRirezavorLayout.json", skipSplash,
        {.atlases = {"Background", "UI", "PhoneUI", "Symbols", "AnimSymbols"}})
{
}

Ref<ReelSparkles> RazeRirezavorView::makeSparkles()
{
    return _injector->make<FlowerLights>(*this);
}

void RazeRirezavorView::showNight(int reel, bool isShown)
{
    setShown(getControlFromGroup("reelBackground", reel, true), !isShown);
    if (auto* night = getControlFromGroup("freeSpinReelBackground", reel, true)) {
        if (isShown || night->visible())
            AnimationUtil::animate(night, isShown ? "start" : "stop");
        night->setVisible(isShown);
    }
}

void RazeRirezavorView::playFreeSpinTransitionInAnimation()
{
    FamilySlotsView::playFreeSpinTransitionInAnimation();
    for (int reel = 0; reel < reels; ++reel)
        setShown(getControlFromGroup("reelBackground", reel, true), false);
    if (auto* text = getControl("freeSpinSplashAnimatedText", true)) {
        text->setVisible(true);
        AnimationUtil::animate(text, "default");
    }
}

void RazeRirezavorView::playFreeSpinTransitionOutAnimation()
{
    FamilySlotsView::playFreeSpinTransitionOutAnimation();
    for (int reel = 0; reel < reels; ++reel)
        showNight(reel, false);
}

void RazeRirezavorView::payoutFrameHides()
{
    FamilySlotsView::payoutFrameHides();
    for (int reel = 0; reel < reels; ++reel)
        showNight(reel, false);
}

}

namespace mediator {

using animations::AnimationUtil;

namespace {

constexpr const char* lantern = "Wild";
constexpr double untilNextGrows = 3; // seconds
constexpr int untilFirst = 5; // frames; by then the reels have moved all other symbols to the front

}

void RazeRirezavorMediator::begin()
{
    FamilySlotsMediator::begin();
    listen(*_symbolStopped, &RazeRirezavorMediator::onSymbolStopped);
}

void RazeRirezavorMediator::splashTouched()
{
    for (int reel = 0; reel < view().reelEngine().numReels(); ++reel)
        view().showNight(reel, true);
    if (auto* text = view().getControl("freeSpinSplashAnimatedText", true)) {
        AnimationUtil::stop(text);
        text->setVisible(false);
    }
    view().play("freespinIntroEnd", "freespinIntroEnd");
}

// Lanterns

void RazeRirezavorMediator::spin()
{
    FamilySlotsMediator::spin();
    removeExpandedWilds();
}

void RazeRirezavorMediator::onSymbolStopped(util::BaseSymbol& symbol)
{
    if (!symbol.spec || symbol.spec->name != lantern)
        return;
    view().playSound("wild" + std::to_string(symbol.reelIndex));
    if (_wildSymbols.empty())
        view().playSound("wildAmbient");
    _wildSymbols.push_back(&symbol);
}

// The lanterns grow one after the other, the last one first. The win is shown when all have grown.
void RazeRirezavorMediator::onReelsStopped(Callback<> settled)
{
    if (_wildSymbols.empty())
        return settled();
    _wildExpandCount = 0;
    _settled = std::move(settled);
    _turns.clear();
    auto& clock = view().machineClock().clock();
    for (size_t i = 0; i < _wildSymbols.size(); ++i)
        _turns.push_back(i ? clock.after(untilNextGrows * double(i), bind([this, i] { onStartExpand(*fromLast(i)); }))
                           : clock.afterFrames(untilFirst, bind([this] { onStartExpand(*fromLast(0)); })));
}

// Lets all remaining lanterns grow now.
bool RazeRirezavorMediator::hurry()
{
    bool isHurried = false;
    for (size_t i = 0; i < _turns.size(); ++i) {
        if (!_turns[i].isPending())
            continue;
        _turns[i].cancel();
        onStartExpand(*fromLast(i));
        isHurried = true;
    }
    return isHurried;
}

void RazeRirezavorMediator::onStartExpand(util::BaseSymbol& wild)
{
    if (display::Container* reel = wild.parent())
        reel->setChildIndex(wild, reel->numChildren() - 1);
    view().playSound("expandWild");
    AnimationUtil::animate(&wild, wild.rowIndex < 2 ? "expandDown" : "expandUp",
        bind([this, wild = Ref<util::BaseSymbol>(&wild)] { onExpandComplete(*wild); }));
}

void RazeRirezavorMediator::onExpandComplete(const util::BaseSymbol& wild)
{
    const int other = wild.rowIndex < 2 ? wild.rowIndex + 1 : wild.rowIndex - 1;
    for (int reel : {wild.reelIndex, wild.reelIndex + 1}) {
        for (int row : {wild.rowIndex, other})
            cover({reel, row});
    }
    if (++_wildExpandCount < _wildSymbols.size())
        return;
    view().localSoundManager()->stopSoundBySoundId("wildAmbient");
    if (const Callback<> settled = std::exchange(_settled, {}))
        settled();
}

void RazeRirezavorMediator::cover(view::Cell cell)
{
    auto& piece = _wildLocation[cell];
    if (piece) {
        AnimationUtil::animate(piece, "play");
        return;
    }
    display::Container& clip = view().clip();
    if (_expandedWilds.size() < _wildLocation.size())
        _expandedWilds.push_back(view().instantiateStyle("expandedWild", &clip, /*useCache=*/false, /*autoReturn=*/false));
    piece = _expandedWilds[_wildLocation.size() - 1].get();
    const util::ReelEngine& reels = view().reelEngine();
    piece->setX(cell.reel * (reels.symbolWidth + reels.hGap));
    piece->setY(cell.row * (reels.symbolHeight + reels.vGap));
    piece->setVisible(true);
    clip.addChild(Ref(piece)); // on top
    AnimationUtil::animate(piece, "play");
}

void RazeRirezavorMediator::removeExpandedWilds()
{
    for (const auto& wild : std::exchange(_wildSymbols, {})) {
        if (wild->stage())
            AnimationUtil::animate(wild.get(), "reset");
    }
    for (const auto& piece : _expandedWilds) {
        piece->setVisible(false);
        AnimationUtil::animate(piece.get(), "stop");
    }
    _wildLocation.clear();
}

}
