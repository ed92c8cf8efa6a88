#include "sixSails/Crates.h"
#include "animations/AnimationUtil.h"
#include "base/Log.h"
#include "base/Random.h"
#include "display/Filters.h"
#include "display/Touch.h"
#include "resources/resourceTypes/DataResource.h"
#include "resources/resourceTypes/TextureResource.h"
#include "slots/classic/BonusSession.h"
#include "texts/LocUtil.h"
#include "time/Tween.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZParticleSystem.h"

namespace view {

using namespace resources::resourceTypes;
using ui::controls::ZAZParticleSystem;

namespace {

constexpr const char* folder = "images2/SlotThemes/ZazorevoViZevUdedo/BonusGame/";
constexpr const char *dropsConfig = "dropsConfig", *dropsTexture = "dropsTexture";

}

ZazorevoViZevUdedoBonusGameView::ZazorevoViZevUdedoBonusGameView(const SlotsOutcome& outcome)
    : BonusScreen("ZazorevoViZevUdedo", "slots/ZazorevoViZevUdedo/zazorevoViZevUdedoBonusGameLayout.json")
    , _outcome(&outcome)
{
    _showActivity = false; // the ship of the transition is still visible
}

// The particles may load late: the game doesn't wait for them.
void ZazorevoViZevUdedoBonusGameView::registerResources(resources::ResourceBundle& bundle)
{
    bundle.addResource<XMLResource>(dropsConfig, std::string(folder) + "Particles/Drops.pex");
    bundle.addResource<TextureResource>(dropsTexture, std::string(folder) + "Particles/Drops.jxr");
    bundle.addTextureAtlas("BonusItem", std::string(folder) + "Slots_ZazorevoViZevUdedo_BonusItem.jxr", {.deferrable = false});
}

void ZazorevoViZevUdedoBonusGameView::viewLoaded(resources::ResourceBundle&)
{
    const auto make = [this](const char* style) {
        Ref<ZAZParticleSystem> made;
        if (layout().hasStyle(style))
            made
                = dynamic_cast<ZAZParticleSystem*>(instantiateStyle(style, this, /*useCache=*/false, /*autoReturn=*/false).get());
        return made;
    };
    _hover = make("twinkle");
    _click = make("clickTwinkle");
}

void ZazorevoViZevUdedoBonusGameView::layoutComplete()
{
    BonusScreen::layoutComplete();
    if (_hover)
        addChild(_hover); // in front of everything
    const auto* config = resourceBundle().getResource<XMLResource>(dropsConfig);
    const auto* picture = resourceBundle().getResource<TextureResource>(dropsTexture);
    auto* place = getControl<display::Container>("bonusItems");
    if (place && config && config->isLoaded() && picture && picture->isLoaded()) {
        _drops = ::make<ZAZParticleSystem>();
        _drops->configure(config->xml());
        _drops->setTexture(picture->texture());
        _drops->setX(place->width() / 2);
        _drops->setTouchable(false);
        place->addChild(_drops);
        _drops->setProcessManagerName("view");
        _drops->start();
    }
    if (const auto* background = getControl("background"))
        setClipRect(background->bounds(this));
}

}

namespace mediator {

using animations::AnimationUtil;
using dataModel::bonus::PickBonusGameOutcome;
using dataModel::bonus::PickGamePrize;
using display::EventType;
using display::TouchPhase;

namespace {

constexpr const char* items = "bonusItem";

// Log messages for findPickFault().
constexpr const char* faults[] = {"OUTCOME IS NULL", "BONUSRESULTS IS NULL", "BONUSRESULTS CAST FAILED",
    "BONUSRESULTS STAGES IS NULL", "BONUSRESULTS STAGE[0] IS NULL", "PICKS IS NULL"};

}

void ZazorevoViZevUdedoBonusGameMediator::onAddedToStage()
{
    const auto refuse = [](const char* fault) { log(Level::ERROR, std::string("TREASURE BONUS GAME: ") + fault); };
    if (const auto fault = findPickFault(&view().outcome()))
        return refuse(faults[size_t(*fault)]);
    const auto& game = static_cast<const PickBonusGameOutcome&>(*view().outcome().bonusResult);
    const auto& stage = *game.stages[0];
    if (stage.choices.size() < stage.picks.size())
        return refuse("CHOICES IS NULL");
    _bet = isSet(game.bet) ? game.bet : 0;
    _picks = stage.picks;
    _otherChoices.assign(stage.choices.begin() + ptrdiff_t(_picks.size()), stage.choices.end());
    std::erase(_otherChoices, nullptr);
}

void ZazorevoViZevUdedoBonusGameMediator::registerListeners()
{
    listen(*_hide, [this] { view().removeFromParent(true); });
}

std::string ZazorevoViZevUdedoBonusGameMediator::text(const PickGamePrize& prize) const
{
    return util::LocUtil::numberWithGrouping(std::trunc(prize.amount() * _bet));
}

void ZazorevoViZevUdedoBonusGameMediator::layoutComplete()
{
    constexpr double untilNextGlow = 5; // seconds
    placeCrates();
    _hideTransition->dispatch();
    if (_crates.empty()) // nothing to open
        return showEndTransition();
    showProgress();
    writeIfThere("youWonLabel", util::i18n::Translation::get("UI", "slotsBonusClickYouWon"));
    waterWaves();
    sparkles();
    flashBonusItems();
    every(untilNextGlow, [this] { flashBonusItems(); });
}

// Places the crates at random. If the layout has too few places, there are fewer crates.
void ZazorevoViZevUdedoBonusGameMediator::placeCrates()
{
    std::vector<int> free;
    for (int place = 0; place < getControlGroupLength(items); ++place)
        free.push_back(place);
    const size_t count = std::min(free.size(), _picks.size() + _otherChoices.size());
    _picks.resize(std::min(count, _picks.size()));
    _crates.reserve(count);
    for (size_t i = 0; i < count; ++i) {
        const size_t drawn = std::min(free.size() - 1, size_t(random().uniform() * double(free.size())));
        const int place = free[drawn];
        free.erase(free.begin() + ptrdiff_t(drawn));
        auto* item = getControlFromGroup(items, place);
        _crates.push_back({item, place, make<display::ColorMatrixFilter>()});
        Crate& crate = _crates.back();
        item->setName(items + std::to_string(i));
        item->setFilter(crate.glow);
        item->setVisible(true);
        item->setTouchable(true);
        listen(*item, EventType::Touch, [this, &crate](const display::TouchEvent& event) {
            onTouchHover(event, crate);
            if (event.isTap())
                onTouch(crate);
        });
    }
}

// Opening

void ZazorevoViZevUdedoBonusGameMediator::onTouchHover(const display::TouchEvent& event, const Crate& crate)
{
    auto* sparks = view().psHover();
    if (!sparks || crate.isOpen)
        return;
    if (!event.touch(crate.item, TouchPhase::Hover))
        return sparks->stop();
    const Point middle = AnimationUtil::middleOf(*crate.item, view());
    sparks->setEmitterXY(middle.x, middle.y);
    if (sparks->emissionTimeLeft() <= 0)
        sparks->start();
}

void ZazorevoViZevUdedoBonusGameMediator::onTouch(Crate& crate)
{
    constexpr double burst = 0.1, untilOthers = 1; // seconds
    if (crate.isOpen || _pickCount >= _picks.size())
        return;
    crate.isOpen = true;
    showOpen(crate);
    crate.item->setTouchable(false);
    if (const auto& sounds = view().localSoundManager())
        sounds->playSoundFromCollection("bonusPickSounds", "game");
    if (auto* sparks = view().psHover())
        sparks->stop();
    if (auto* sparks = view().psClick()) {
        const Point middle = AnimationUtil::middleOf(*crate.item, view());
        sparks->stop();
        sparks->setEmitterXY(middle.x, middle.y);
        sparks->start(burst);
    }
    const double amount = std::trunc(_picks[_pickCount]->amount() * _bet);
    showPrize(*crate.item, amount);
    _won += amount;
    ++_pickCount;
    showProgress();
    if (_pickCount < _picks.size())
        return;
    for (const Crate& each : _crates)
        each.item->setTouchable(false);
    later(untilOthers, [this] { showOthers(); });
}

// How many crates the player may still open, and what the others have brought.
void ZazorevoViZevUdedoBonusGameMediator::showProgress()
{
    auto *prompt = getControl<ui::controls::LocLabel>("selectItems", true),
         *sum = getControl<ui::controls::LocLabel>("wonSoFar", true);
    const size_t left = _picks.size() - _pickCount;
    if (prompt) {
        prompt->setData({int32_t(left)});
        prompt->setVisible(left > 0);
    }
    if (sum) {
        sum->setData({_won});
        sum->setVisible(_pickCount > 0);
    }
    if (prompt && sum && left == 0) // makes way for the prizes of the other crates
        sum->setY(prompt->y());
}

void ZazorevoViZevUdedoBonusGameMediator::showOpen(const Crate& crate)
{
    crate.item->setVisible(false);
    setShown(getControlFromGroup("openCrate", crate.place, true), true);
}

void ZazorevoViZevUdedoBonusGameMediator::showPrize(const display::DisplayObject& where, double amount)
{
    constexpr double rise = 40, seconds = 1;
    constexpr const char* id = "pickAmountGroup";
    auto* group = getControl(id, true);
    if (!group)
        return;
    localProcessManager().tweens.kill(id);
    writeIfThere("pickAmount", util::LocUtil::numberWithGrouping(amount));
    const Point middle = AnimationUtil::middleOf(where, *group->parent());
    group->setX(middle.x);
    group->setY(middle.y);
    group->setAlpha(1);
    group->setVisible(true);
    localProcessManager().tweens.add(id, Tween::to(*group, seconds, {{"y", middle.y - rise}, {"alpha", 0}}));
}

void ZazorevoViZevUdedoBonusGameMediator::showOthers()
{
    constexpr double rise = 20, seconds = 2;
    size_t next = 0;
    for (Crate& crate : _crates) {
        if (crate.isOpen || next >= _otherChoices.size())
            continue;
        showOpen(crate);
        const PickGamePrize& prize = *_otherChoices[next++];
        auto* label = getFromGroup<ui::controls::LocLabel>("bonusItemLabel", crate.place, true);
        if (!label)
            continue;
        label->setPlainText(text(prize));
        label->setVisible(true);
        localProcessManager().tweens.addUntracked(Tween::to(*label, seconds, {{"y", label->y() - rise}, {"alpha", 0}}));
    }
    later(seconds, [this] { showEndTransition(); });
}

void ZazorevoViZevUdedoBonusGameMediator::showEndTransition()
{
    _endTransition->dispatch();
}

// Water and light

void ZazorevoViZevUdedoBonusGameMediator::waterWaves()
{
    if (auto* water = getControl("waterOverlay", true)) {
        localProcessManager().tweens.addUntracked(
            Tween::to(*water, 5, {{"scaleX", water->scaleX() * 1.2}, {"scaleY", water->scaleY() * 1.2}},
                {.ease = ease::sineInOut, .repeat = -1, .yoyo = true}));
    }
}

// Runs the sparkles in batches. A batch in which none was chosen is the last one.
void ZazorevoViZevUdedoBonusGameMediator::sparkles()
{
    constexpr int most = 8;
    _sparkles = 0;
    for (int i = 0; i < getControlGroupLength("sparkle") && _sparkles < most; ++i) {
        if (random().uniform() > 0.5)
            continue;
        ++_sparkles;
        localProcessManager().tweens.addUntracked(Tween::to(*getControlFromGroup("sparkle", i), 0.2 + 0.2 * random().uniform(),
            {{"alpha", 1}}, {.delay = random().uniform(), .repeat = 1, .yoyo = true, .onComplete = bind([this] {
                                 if (--_sparkles <= 0)
                                     sparkles();
                             })}));
    }
}

// Lets the crates shine one after the other.
void ZazorevoViZevUdedoBonusGameMediator::flashBonusItems()
{
    constexpr double seconds = 1.5, stagger = 0.2, brightest = 0.35; // brightest keeps the crate visible
    for (size_t i = 0; i < _crates.size(); ++i) {
        const auto shine = [glow = _crates[i].glow](double progress) {
            const double level = 1 - std::abs(2 * progress - 1);
            glow->setMatrix(display::ColorMatrix::saturation(level) * display::ColorMatrix::brightness(brightest * level));
        };
        localProcessManager().tweens.addUntracked(
            Tween::number(0, 1, seconds, bind(shine), {.delay = stagger * double(i + 1), .ease = ease::linear}));
    }
}

}
