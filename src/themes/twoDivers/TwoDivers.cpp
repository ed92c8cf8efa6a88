#include "twoDivers/TwoDivers.h"
#include "animations/AnimationUtil.h"
#include "base/Log.h"
#include "base/Random.h"
#include "display/Filters.h"
#include "display/Touch.h"
#include "doors/Slots.h"
#include "machines/HandBuiltMachines.h"
#include "machines/SlotsBetResponse.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "reels/BaseSymbol.h"
#include "slots/SlotsBankModel.h"
#include "slots/classic/FreeSpins.h"
#include "slots/machine/SlotsControls.h"
#include "time/Tween.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "wiring/Injector.h"
#include <ctime>

namespace view {

using animations::AnimationUtil;
using dataModel::slots::DazeveriMachineState;

namespace {

constexpr const char *pendant = "PendantWild", *shell = "PearlShell";
constexpr const char *gem = "gem", *pearl = "pearl"; // parts of those symbols
constexpr const char *portraits = "characterSelectHeroes", *princess = "characterSelectPrincess",
                     *merman = "characterSelectMerman";

// Lets the player choose a diver before the intro.
class DiversControls : public SlotsControls {
public:
    explicit DiversControls(DazeveriView& machine)
        : SlotsControls(machine)
        , _machine(machine)
    {
    }

private:
    void doIntro(Callback<> complete) override
    {
        _machine.doIntro(complete);
        if (_machine.selectedHero() != DazeveriView::NO_HERO)
            SlotsControls::doIntro(std::move(complete));
    }
    DazeveriView& _machine;
};

}

DazeveriView::DazeveriView(const SlotMachineSpec& machine, bool skipSplash)
    : SlotsWindow(machine, "slots/Dazeveri/kingdomOfDazeveriLayout.json", skipSplash)
{
}

void DazeveriView::registerResources(resources::ResourceBundle& bundle)
{
    SlotsWindow::registerResources(bundle);
    bundle.addTextureAtlas(
        "CharacterSelect", "images2/SlotThemes/Dazeveri/Slots_Dazeveri_CharacterSelect.jxr", {.deferrable = false});
}

Ref<SlotsControls> DazeveriView::makeControls()
{
    return _injector->make<DiversControls>(*this);
}

void DazeveriView::removeFromStage()
{
    endChoice();
    for (const auto& [treasure, trail] : std::exchange(_trailParticles, {}))
        trail->stop();
    _originalPositions.clear();
    _symbolsToRestore.clear();
    SlotsWindow::removeFromStage();
}

// Choice of the diver

void DazeveriView::doIntro(Callback<> complete)
{
    if (_selectedHero == NO_HERO) {
        _afterIntro = std::move(complete);
        return showChoice();
    }
    play("vegetation", "vegetation");
    startBubbles();
}

void DazeveriView::showChoice()
{
    if (std::exchange(_isChoiceShown, true))
        return;
    _slotsService->startAutoKeepAlive(); // the player may take any time
    const Callback<> shown = bind([this] { flashPortraits(); });
    if (!play("characterIntro", "characterIntro", shown))
        flashPortraits();
}

void DazeveriView::flashPortraits()
{
    constexpr double first = 0.5, second = 1;
    if (_selectedHero != NO_HERO)
        return;
    flash(princess, first);
    flash(merman, second);
}

void DazeveriView::flash(const char* portrait, double delay)
{
    constexpr double seconds = 1, pause = 1.5, brightest = 0.35; // brightest keeps the face visible
    auto* image = getControl(portrait, true);
    if (!image)
        return;
    const auto light = ::make<display::ColorMatrixFilter>();
    image->setFilter(light);
    const auto shine = [light](double progress) {
        const double level = 1 - std::abs(2 * progress - 1);
        light->setMatrix(display::ColorMatrix::saturation(level) * display::ColorMatrix::brightness(brightest * level));
    };
    machineClock().tweens.add(portrait,
        Tween::number(0, 1, seconds, bind(shine), {.delay = delay, .ease = ease::linear, .repeat = -1, .repeatDelay = pause}));
}

void DazeveriView::endChoice()
{
    if (!std::exchange(_isChoiceShown, false))
        return;
    _slotsService->stopAutoKeepAlive();
    for (const char* portrait : {princess, merman}) {
        machineClock().tweens.kill(portrait);
        if (auto* image = getControl(portrait, true))
            image->setFilter(nullptr);
    }
}

void DazeveriView::choose(Hero hero)
{
    if (_selectedHero != NO_HERO || hero == NO_HERO)
        return;
    _selectedHero = hero;
    dress();
    endChoice();
    if (auto* group = getControl(portraits, true))
        group->setTouchable(false);
    if (_afterIntro)
        controls().doIntro(std::exchange(_afterIntro, {}));
}

// Shows the reels, the frame and the pendant of the chosen diver.
void DazeveriView::dress()
{
    constexpr double pink = -0.1; // hue, in half turns
    const bool isPrincess = _selectedHero == HERO_PRINCESS;
    reelEngine().setSymbolSetIndex(isPrincess ? 1 : 0, true);
    for (const char* part : {"frameBackgroundImage", "frameForegroundImage", "pendantContainer"})
        setShownIfThere(part + std::string(isPrincess ? "Princess" : "Merman"), true);
    for (const char* group : {"background", "foreground"}) {
        if (auto* scenery = isPrincess ? getControl(group, true) : nullptr)
            scenery->setFilter(::make<display::ColorMatrixFilter>(display::ColorMatrix::hue(pink)));
    }
}

void DazeveriView::startBubbles()
{
    for (int i = 0; i < getControlGroupLength("bubbles"); ++i) {
        playAnimation("bubbleWobble", *getControlFromGroup("bubbles", i));
        blowBubble(i);
    }
}

void DazeveriView::blowBubble(int index)
{
    constexpr double least = 5, more = 5; // seconds
    machineClock().clock().after(least + more * random().uniform(), bind([this, index] {
        AnimationUtil::animate(getControlFromGroup("bubbles", index), "bubble");
        blowBubble(index);
    }));
}

// Treasures

std::string DazeveriView::own(const char* group) const
{
    return (_selectedHero == HERO_PRINCESS ? "princess" : "merman") + std::string(group);
}

display::DisplayObject* DazeveriView::getMultiplierText(int index) const
{
    return getControlFromGroup(own("MultiplierText"), index, true);
}

display::DisplayObject* DazeveriView::getGem(int index) const
{
    return getControlFromGroup(own("PendantGem"), index, true);
}

display::DisplayObject* DazeveriView::getGemHighlight(int index) const
{
    return getControlFromGroup(own("GemSpinHighlights"), index, true);
}

display::DisplayObject* DazeveriView::getPearl(int index) const
{
    return getControlFromGroup(own("Pearl"), index, true);
}

void DazeveriView::spin()
{
    constexpr double untilRestored = 1; // seconds
    SlotsWindow::spin();
    if (auto* bubbles = getControl<ParticleSystem>("spinBubblesEmitter", true))
        bubbles->start();
    restoreMultipliers();
    _pearlCount = _pearlStartCount; // also pearls whose flight was cut short by this spin
    showPearls();
    for (const auto& [treasure, trail] : _trailParticles)
        trail->stop();
    machineClock().clock().after(untilRestored, bind([this] { restoreSymbols(); }));
}

void DazeveriView::restoreMultipliers()
{
    _multiplierCount = 0;
    for (int i = 0; auto* each = getGem(i); ++i) {
        each->setVisible(false);
        if (auto* glow = getGemHighlight(i)) {
            glow->setVisible(false);
            AnimationUtil::stop(glow);
        }
        restoreText(i);
    }
}

void DazeveriView::restoreText(int index) const
{
    auto* text = dynamic_cast<display::Container*>(getMultiplierText(index));
    if (text && (text->scaleX() > 1 || (text->numChildren() && text->childAt(0)->scaleX() > 1)))
        AnimationUtil::animate(text, "restore");
}

void DazeveriView::restoreSymbols()
{
    for (const auto& symbol : std::exchange(_symbolsToRestore, {})) {
        for (const char* part : {gem, pearl})
            setShown(findChildByNameR(part, *symbol), true);
    }
}

// The flights run on spinClock(): a new spin cancels those that haven't started.
void DazeveriView::onSymbolStopped(util::BaseSymbol& symbol)
{
    constexpr double untilGem = 1.5; // seconds
    const std::string name = symbol.spec ? symbol.spec->name : "";
    if (name == pendant)
        spinClock().clock().after(untilGem, bind([this, landed = Ref(&symbol)] { flyGem(*landed); }));
    if (name == shell && _pearlStartCount < MAX_PEARL_COUNT) {
        ++_pearlStartCount;
        spinClock().clock().after(PEARL_DELAY, bind([this, landed = Ref(&symbol)] { flyPearl(*landed); }));
    }
}

void DazeveriView::flyGem(util::BaseSymbol& symbol)
{
    auto* treasure = getGem(_multiplierCount);
    if (!treasure) // the pendant is full
        return;
    const int index = _multiplierCount++;
    playSound(pendant);
    fly(symbol, *treasure, {gem, "trailParticles", 0.75, 0}, bind([this, index] { gemArrives(index); }));
}

void DazeveriView::gemArrives(int index)
{
    if (index != _multiplierCount - 1)
        return;
    AnimationUtil::animate(getMultiplierText(index), "grow");
    if (auto* glow = getGemHighlight(index)) {
        glow->setVisible(true);
        AnimationUtil::animate(glow, "glow");
    }
    for (int lower = 0; lower < index; ++lower) {
        restoreText(lower);
        if (auto* glow = getGemHighlight(lower); glow && glow->visible()) {
            glow->setVisible(false);
            AnimationUtil::stop(glow);
        }
    }
}

void DazeveriView::flyPearl(util::BaseSymbol& symbol)
{
    constexpr double burst = 0.33; // seconds
    auto* treasure = getPearl(_pearlCount);
    if (!treasure)
        return;
    const int index = _pearlCount++;
    playSound("Pearl");
    if (_pearlCount == PEARL_TIER_1 || _pearlCount == PEARL_TIER_2 || _pearlCount == PEARL_TIER_3) {
        playSound("addSpins");
        play("plusFreeSpins", "plusFreeSpinsFadeInOut");
    }
    fly(symbol, *treasure, {pearl, "pearlParticles", 0, 0.001}, bind([this, index] {
        if (auto* sparks = getFromGroup<ParticleSystem>("pearlEffectEmitter", index, true))
            sparks->start(burst);
    }));
}

void DazeveriView::fly(util::BaseSymbol& symbol, display::DisplayObject& treasure, const Flight& flight, Callback<> arrived)
{
    const Place place
        = _originalPositions.try_emplace(&treasure, Place{treasure.x(), treasure.y(), treasure.scaleX(), treasure.scaleY()})
              .first->second;
    if (auto* part = findChildByNameR(flight.part, symbol)) {
        AnimationUtil::moveTo(treasure, *part);
        part->setVisible(false);
        _symbolsToRestore.push_back(&symbol);
    }
    treasure.setVisible(true);
    ParticleSystem* trail = trailOf(treasure, flight.trail);
    const auto follow = [trail = Ref(trail), treasure = &treasure] {
        const Rect box = treasure->bounds(treasure->parent());
        trail->setX(box.x + box.width / 2);
        trail->setY(box.y + box.height / 2);
    };
    if (trail) {
        follow();
        trail->start();
    }
    const Point start{treasure.x(), treasure.y()}, end{place.x, place.y}, way = end - start;
    spinClock().tweens.addUntracked(
        AnimationUtil::arcTo(treasure, flight.seconds + flight.secondsPerPoint * std::hypot(way.x, way.y), start, end,
            {.ease = ease::cubicIn,
                .onUpdate = bind([trail, follow](Animation&) {
                    if (trail)
                        follow();
                }),
                .onComplete = bind([trail, place, treasure = &treasure, arrived = std::move(arrived)](Animation&) {
                    if (trail)
                        trail->stop();
                    arrived();
                    treasure->setX(place.x);
                    treasure->setY(place.y);
                    treasure->setScaleX(place.scaleX);
                    treasure->setScaleY(place.scaleY);
                })},
            {.changes = {{"scaleX", place.scaleX}, {"scaleY", place.scaleY}}}));
}

DazeveriView::ParticleSystem* DazeveriView::trailOf(display::DisplayObject& treasure, const char* style)
{
    Ref<ParticleSystem>& trail = _trailParticles[&treasure];
    if (!trail)
        trail = dynamic_cast<ParticleSystem*>(
            instantiateStyle(style, treasure.parent(), /*useCache=*/false, /*autoReturn=*/false).get());
    if (trail && !trail->parent())
        treasure.parent()->addChild(trail);
    return trail.get();
}

// The string of pearls

int DazeveriView::storedPearls() const
{
    const auto* state = _player->slotsPlayer ? _player->slotsPlayer->themeState.find(spec().id) : nullptr;
    const auto* pearls = state ? dynamic_cast<const DazeveriMachineState*>(state->get()) : nullptr;
    return pearls ? std::clamp<int>(pearls->pearlCount, 0, MAX_PEARL_COUNT) : 0;
}

void DazeveriView::forgetStoredPearls()
{
    if (storedPearls() > 0)
        _player->slotsPlayer->themeState[spec().id] = ::make<DazeveriMachineState>();
}

void DazeveriView::showPearls() const
{
    for (int i = 0; auto* each = getPearl(i); ++i)
        each->setVisible(i < _pearlCount);
}

void DazeveriView::playFreeSpinTransitionInAnimation()
{
    restoreMultipliers();
    SlotsWindow::playFreeSpinTransitionInAnimation();
    _pearlCount = _pearlStartCount = storedPearls();
    showPearls();
}

void DazeveriView::playFreeSpinTransitionOutAnimation()
{
    SlotsWindow::playFreeSpinTransitionOutAnimation();
    forgetStoredPearls();
    _pearlCount = _pearlStartCount = 0;
    showPearls();
}

}

namespace mediator {

using display::EventType;
using view::DazeveriView;

// If prepareChoice() throws, the log says how far it came.
void DazeveriMediator::begin()
{
    OwnMusicMediator::begin();
    listen(*_symbolStopped, [this](util::BaseSymbol& symbol) { view().onSymbolStopped(symbol); });
    int locator = 1;
    try {
        prepareChoice(locator);
    } catch (...) {
        log(Level::DEBUG, "DazeveriMediator locator = " + std::to_string(locator));
        throw;
    }
}

void DazeveriMediator::prepareChoice(int& locator)
{
    constexpr double sea = 1.2;
    auto* background = view().getControl("characterSelectBackground", true);
    locator = 2;
    if (!hasFreeSpins())
        view().forgetStoredPearls();
    locator = 4;
    if (background) {
        background->setScaleX(background->scaleX() * sea);
        background->setScaleY(background->scaleY() * sea);
    }
    locator = 5;
    if (spec().tournament) {
        locator = 6;
        const std::time_t now = std::time_t(epochNow() / 1000);
        return view().choose(now % 2 == 0 ? DazeveriView::HERO_PRINCESS : DazeveriView::HERO_MERMAN);
    }
    _choice = gate().hold("who dives?");
    for (const char* portrait : {"characterSelectPrincess", "characterSelectMerman"})
        listen(view().getControl(portrait, true), EventType::Touch, &DazeveriMediator::onTouchPortrait);
}

void DazeveriMediator::onTouchPortrait(const display::TouchEvent& event)
{
    auto* portrait = event.currentTarget();
    if (event.isTap())
        choose(
            portrait == view().getControl("characterSelectPrincess") ? DazeveriView::HERO_PRINCESS : DazeveriView::HERO_MERMAN);
}

void DazeveriMediator::choose(DazeveriView::Hero hero)
{
    if (!_choice)
        return;
    view().choose(hero);
    view().playSound("themeStart");
    _choice.release();
}

void DazeveriMediator::onKeyUp(const display::KeyEvent& key)
{
    if (!_choice)
        OwnMusicMediator::onKeyUp(key);
}

// Spins

// In free spins the next spin waits until the new pearls have left their shells.
void DazeveriMediator::onReelsStopped(Callback<> settled)
{
    if (freeSpins().isInSeries() && view().awaitsPearls())
        view().machineClock().clock().after(DazeveriView::PEARL_DELAY, std::move(settled));
    else
        settled();
}

bool DazeveriMediator::hasPayout() const
{
    return OwnMusicMediator::hasPayout()
        || (answer && std::ranges::any_of(answer->outcomes, [](const auto& each) { return each && each->outcome == "win"; }));
}

// Leaves time to count the gems: a second for each.
double DazeveriMediator::winCelebrationDelay() const
{
    return OwnMusicMediator::winCelebrationDelay() + (answer ? std::max(0., answer->multiplier - 1.) : 0);
}

void DazeveriMediator::onFreeSpinsButtonClicked()
{
    if (freeSpins().awaitsStart()) // not at a second press
        view().playSound("freeSpinButton");
    OwnMusicMediator::onFreeSpinsButtonClicked();
}

}
