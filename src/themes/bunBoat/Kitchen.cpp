#include "bunBoat/Kitchen.h"
#include "animations/AnimationUtil.h"
#include "base/Random.h"
#include "core/MathUtil.h"
#include "display/Touch.h"
#include "texts/LocUtil.h"
#include "ui/controls/ZAZParticleSystem.h"

namespace view {

using animations::AnimationUtil;
using ui::controls::ZAZParticleSystem;

std::optional<BunPlan> BunPlan::read(const data::betable::SlotsOutcome& outcome)
{
    const auto* result = dynamic_cast<const dataModel::bonus::BurgerBuilderOutcome*>(outcome.bonusResult.get());
    if (!result || !result->recipe || result->recipe->toppings.empty())
        return {};
    BunPlan plan{.name = result->recipe->name, .bet = isSet(result->bet) ? result->bet : 0};
    plan.total = result->recipe->totalPayout * plan.bet;
    for (const std::vector<int32_t>& entry : result->recipe->toppings) {
        if (entry.size() < 3 || entry[0] < Bun || entry[0] > Bacon)
            return {};
        plan.finds.push_back({entry[0], std::max(0, entry[1]) * plan.bet, std::max(0, entry[2])});
    }
    return plan;
}

ZodizuVadodurezaduZizeraBonusGameView::ZodizuVadodurezaduZizeraBonusGameView(BunPlan plan, double totalBet)
    : BonusBoard("ZodizuVadodurezaduZizera", "zodizuVadodurezaduZizeraBonusLayout.json", totalBet)
    , _plan(std::move(plan))
{
}

void ZodizuVadodurezaduZizeraBonusGameView::registerResources(resources::ResourceBundle& bundle)
{
    const std::string sheets = "images2/SlotThemes/ZodizuVadodurezaduZizera/Slots_ZodizuVadodurezaduZizera_";
    for (const char* name : {"BonusGame", "BonusGameBurst", "BonusGamePicks", "BonusIntros", "UI"})
        bundle.addTextureAtlas(name, sheets + name + ".jxr");
}

void ZodizuVadodurezaduZizeraBonusGameView::layoutComplete()
{
    BonusBoard::layoutComplete();
    _data = layout().getDataModel<dataModel::bonus::BurgerBuilderData>("burgerBuilderData");
    _burger = getControl<display::Container>("burgerContainer");
    playMusic("bonusMusic");
    play("splashIntro", bind([this] { introComplete.dispatch(); }));
}

double ZodizuVadodurezaduZizeraBonusGameView::payOf(int topping) const
{
    const auto index = size_t(topping);
    return _data && index < _data->toppingPayouts.size() ? _data->toppingPayouts[index]->payout * _plan.bet : 0;
}

int ZodizuVadodurezaduZizeraBonusGameView::layers() const
{
    return _burger ? _burger->numChildren() - 1 : 0;
}

// Puts a layer on top of the burger. Its picture overlaps the one below by the margins bottomPx and topPx.
void ZodizuVadodurezaduZizeraBonusGameView::addTopping(int layer)
{
    constexpr double pause = 0.55, noPause = 0, staysUp = -1;
    constexpr double baconCaption = 195, bunCaption = 266; // distance of the captions above the layer
    const std::string style = "topping" + std::to_string(layer);
    raiseShield(true);
    playSound(style);
    const Ref<display::DisplayObject> topping = _burger ? add(style, *_burger) : nullptr;
    if (!topping || !_data || size_t(layer) >= _data->toppingPositions.size())
        return raiseShield(false);
    const auto& place = *_data->toppingPositions[size_t(layer)];
    const double y = _burger->height() - _top - topping->height() + place.bottomPx;
    _top += topping->height() - place.bottomPx - place.topPx;
    topping->setY(y);
    if (place.containerDrop <= 0)
        return pour(topping, layer);

    const auto landing = [this, drop = place.containerDrop](
                             double seconds) { return Callback<>(bind([this, drop, seconds] { land(drop, seconds); })); };
    if (layer == FirstSlice || layer > OtherSlices) {
        playOn(*topping, "toppingDrop");
        showCaption("baconText", y - baconCaption);
        play("showBaconText", landing(pause));
        play("hideBaconText");
    } else if (layer == DoubleBun || layer == TripleBun) {
        const char* caption = layer == DoubleBun ? "doubleDeckerX2" : "tripleDeckerX3";
        playOn(*topping, "toppingDrop");
        sparkle(true);
        playSound(layer == DoubleBun ? "double" : "triple");
        showCaption(caption, y - bunCaption);
        if (auto* text = getControl(caption, true))
            playOn(*text, "showDeckerText", landing(pause));
        else
            land(place.containerDrop, pause);
    } else {
        if (layer == TopBun)
            sparkle(true);
        playOn(*topping, "toppingDrop", landing(layer == TopBun ? pause : layer == Award ? staysUp : noPause));
    }
}

void ZodizuVadodurezaduZizeraBonusGameView::showCaption(const char* name, double y)
{
    if (auto* caption = getControl(name, true)) {
        caption->setY(std::max(0., y));
        caption->setVisible(true);
    }
}

void ZodizuVadodurezaduZizeraBonusGameView::land(double drop, double pause)
{
    constexpr double burst = 0.4; // seconds
    _burger->setY(_burger->y() + drop);
    if (layers() == 1) {
        if (auto* sparks = getControl<ZAZParticleSystem>("foundBunPlatePS", true))
            sparks->start(burst);
    }
    const auto ready = [this, pause] {
        sparkle(false);
        if (pause >= 0)
            raiseShield(false);
    };
    if (pause > 0)
        later(pause, ready);
    else
        ready();
}

// The sauce's bottle moves to the top of the burger; the layer appears while it pours.
void ZodizuVadodurezaduZizeraBonusGameView::pour(const Ref<display::DisplayObject>& sauce, int topping)
{
    constexpr double untilHeard = 0.5, untilSeen = 1, untilReady = 1.2; // seconds
    constexpr const char* bottles[] = {"mustard", "mayo", "ketchup", "bbq"};
    const bool isChili = topping == BunPlan::Chili;
    sauce->setVisible(false);
    if (auto* bottle = getControl(isChili ? "chili" : bottles[std::clamp(topping - 1, 0, 3)], true)) {
        const Point top = bottle->parent()->fromStage(_burger->toStage({sauce->x(), sauce->y()}));
        bottle->setY(top.y - bottle->height());
        AnimationUtil::animate(bottle, "animation");
    }
    later(untilHeard, [this, isChili] { playSound(isChili ? "chiliSound" : "sauceSound"); });
    later(untilSeen, [sauce] { sauce->setVisible(true); });
    later(untilReady, [this] { raiseShield(false); });
}

void ZodizuVadodurezaduZizeraBonusGameView::sparkle(bool starts)
{
    for (int i = 0; i < getControlGroupLength("addBunPS"); ++i) {
        if (auto* sparks = getFromGroup<ZAZParticleSystem>("addBunPS", i, true))
            starts ? sparks->start() : sparks->stop();
    }
}

}

namespace mediator {

using animations::AnimationUtil;
using display::EventType;
using ui::controls::ZAZParticleSystem;
using view::BunPlan;
using Kitchen = view::ZodizuVadodurezaduZizeraBonusGameView;

namespace {

display::DisplayObject* partOf(display::DisplayObject& face, const char* name)
{
    auto* container = dynamic_cast<display::Container*>(&face);
    return container ? view::BaseView::findChildByNameR(name, *container) : nullptr;
}

void showPart(display::DisplayObject& face, const char* name)
{
    view::setShown(partOf(face, name), true);
}

void showValue(display::DisplayObject& face, double chips)
{
    showPart(face, "pickValueImage");
    view::write(partOf(face, "pickValue"), util::LocUtil::numberToCurrency(std::round(chips), false, false, 4));
}

}

void ZodizuVadodurezaduZizeraBonusGameMediator::layoutComplete()
{
    const BunPlan& plan = view().plan();
    writeIfThere("burgerName", util::i18n::Translation::forceGet("Slots", plan.name).value_or(plan.name));
    writeIfThere("totalWonTally", util::LocUtil::numberToCurrency(plan.total, false, false));
    _faces = getControl<display::Container>("picks");
    for (int i = 0; i < getControlGroupLength("pick"); ++i) {
        auto* cover = getControlFromGroup("pick", i);
        _covers.push_back(cover);
        listen(*cover, EventType::Touch, display::atTap([this, cover] {
            if (cover->visible())
                lift(*cover);
        }));
    }
    if (!_faces || _covers.size() < plan.finds.size()) // too few covers to finish the game
        return void(later(0, [this] { view().removeFromParent(true); })); // the machine shows the prize
    startBlinking();
    listenOnce(view().introComplete, [this] {
        auto* splash = getControl("bonusGameSplashHitArea", true);
        if (!splash)
            return view().play("intro");
        view().whenTouched(splash, bind([this, splash] {
            if (!splash->touchable())
                return;
            splash->setTouchable(false);
            view().play("intro");
            view().playSound("touchScreen");
        }));
    });
}

// Covers

void ZodizuVadodurezaduZizeraBonusGameMediator::startBlinking()
{
    constexpr double pace = 0.6; // seconds
    _blinking = every(pace, [this] { blink(); });
}

void ZodizuVadodurezaduZizeraBonusGameMediator::blink()
{
    constexpr size_t atOnce = 3;
    std::vector<display::DisplayObject*> covers = _covers;
    util::VectorUtil::shuffle(covers, random());
    for (size_t i = 0; i < std::min(atOnce, covers.size()); ++i)
        AnimationUtil::animate(covers[i], "blink");
}

Ref<display::DisplayObject> ZodizuVadodurezaduZizeraBonusGameMediator::turn(display::DisplayObject& cover, int topping)
{
    cover.setVisible(false);
    Ref<display::DisplayObject> face = view().add("pick" + std::to_string(topping), *_faces);
    if (face) {
        const Point place = _faces->fromStage(cover.parent()->toStage({cover.x(), cover.y()}));
        face->setX(place.x);
        face->setY(place.y);
    }
    return face;
}

void ZodizuVadodurezaduZizeraBonusGameMediator::lift(display::DisplayObject& cover)
{
    constexpr double untilBlinking = 1, untilAward = 0.5, untilFire = 1, untilOthers = 2; // seconds
    const std::vector<BunPlan::Find>& finds = view().plan().finds;
    if (_found >= finds.size())
        return;
    view().playSound("pick");
    _blinking.cancel();
    const size_t index = _found++;
    const BunPlan::Find& find = finds[index];
    const Ref<display::DisplayObject> face = turn(cover, find.topping);
    if (face && find.multiplier > 1)
        showPart(*face, find.multiplier == 2 ? "x2" : "x3");

    if (_hasBun)
        showPrompt(false);
    else if (find.multiplier == 0)
        AnimationUtil::animate(face.get(), "findABun");
    else
        findBun(face ? *face : cover);
    if (find.multiplier > 0)
        pay(face, index);

    if (_found < finds.size()) {
        _blinking = later(untilBlinking, [this] { startBlinking(); });
        if (find.topping == BunPlan::Bun)
            stampCovers(finds[_found].multiplier);
        return;
    }
    _prompt.cancel();
    if (view().layers() != 2)
        return showOthers();
    later(untilAward, [this] { view().addTopping(Kitchen::Award); });
    later(untilFire, [this] { AnimationUtil::animate(getControl("bunBurgerAward", true), "animation"); });
    later(untilOthers, [this] { showOthers(); });
}

// The first bun is found: a light flies from its cover to the plate.
void ZodizuVadodurezaduZizeraBonusGameMediator::findBun(display::DisplayObject& face)
{
    constexpr double burst = 0.4, flight = 0.5; // seconds
    constexpr Point plate{256, 500};
    _hasBun = true;
    view().playSound("startYourBurger");
    for (int i = 0; i < _faces->numChildren(); ++i)
        AnimationUtil::animate(_faces->childAt(i), "hideFindABun");
    setShownIfThere("findABunSign", false);
    setShownIfThere("pickATopping", true);
    setShownIfThere("burgerBuilderBackground", true);
    view().play("makeRoom"); // the cook steps aside

    auto* kitchen = getControl("BonusGame", true);
    if (!kitchen)
        return;
    const Point middle = kitchen->fromStage(face.parent()->toStage({face.x() + face.width() / 2, face.y() + face.height() / 2}));
    if (auto* sparks = getControl<ZAZParticleSystem>("foundBunPickPS", true)) {
        sparks->setX(middle.x);
        sparks->setY(middle.y);
        sparks->start(burst);
    }
    auto* light = getControl("foundBunTrailSprite", true);
    auto* trail = getControl<ZAZParticleSystem>("foundBunTrailPS", true);
    if (!light || !trail)
        return;
    const auto follow = [trail, light] { trail->setEmitterXY(light->x(), light->y()); };
    light->setX(middle.x);
    light->setY(middle.y);
    follow();
    trail->start(flight);
    localProcessManager().tweens.addUntracked(AnimationUtil::arcTo(
        *light, flight, middle, plate, {.ease = ease::cubicIn, .onUpdate = bind(follow)}, {.easeType = ease::cubicIn}));
}

// Shows or hides the prompt. When hidden, it returns if the player hesitates.
void ZodizuVadodurezaduZizeraBonusGameMediator::showPrompt(bool isTime)
{
    constexpr double patience = 6; // seconds
    setShownIfThere("pickATopping", isTime);
    setShownIfThere("doubleDeckerX2", false);
    setShownIfThere("tripleDeckerX3", false);
    _prompt.cancel();
    if (!isTime)
        _prompt = later(patience, [this] { showPrompt(true); });
}

void ZodizuVadodurezaduZizeraBonusGameMediator::stampCovers(int multiplier)
{
    if (multiplier != 2 && multiplier != 3)
        return;
    for (auto* cover : _covers) {
        if (cover->visible())
            AnimationUtil::animate(cover, multiplier == 2 ? "x2" : "x3");
    }
    view().playSound("bell");
    setShownIfThere("x2Stamp", multiplier == 2);
    setShownIfThere("x3Stamp", multiplier == 3);
}

// Adding to the burger

void ZodizuVadodurezaduZizeraBonusGameMediator::pay(const Ref<display::DisplayObject>& face, size_t index)
{
    const std::vector<BunPlan::Find>& finds = view().plan().finds;
    const BunPlan::Find& find = finds[index];
    if (find.topping == BunPlan::Bacon) {
        const double slice = view().payOf(BunPlan::Bacon);
        return addSlice(face, 1, slice > 0 ? int(std::min(find.pay / slice + 0.001, 1e6)) : 0, find.multiplier);
    }
    if (face)
        showValue(*face, find.pay);
    view().setWinAmount(view().winAmount() + find.pay * find.multiplier);
    int layer = find.topping;
    if (layer == BunPlan::Bun) {
        const int next = index + 1 < finds.size() ? finds[index + 1].multiplier : -1;
        layer = next < 0 ? Kitchen::TopBun : next == 2 ? Kitchen::DoubleBun : next == 3 ? Kitchen::TripleBun : Kitchen::BottomBun;
    }
    view().addTopping(layer);
}

// Adds the slices one after the other; the last one pays for all.
void ZodizuVadodurezaduZizeraBonusGameMediator::addSlice(
    const Ref<display::DisplayObject>& face, int slice, int slices, int multiplier)
{
    constexpr double pace = 1; // seconds
    const double value = view().payOf(BunPlan::Bacon);
    if (face)
        showValue(*face, slice * value);
    view().addTopping(slice == 1 ? Kitchen::FirstSlice : Kitchen::Award + slice);
    view().playSound("baconSizzle");
    if (slice < std::min(slices, Kitchen::mostSlices)) {
        later(pace, [this, face, slice, slices, multiplier] { addSlice(face, slice + 1, slices, multiplier); });
        return;
    }
    view().setWinAmount(view().winAmount() + value * slices * multiplier);
    later(pace, [this] { view().raiseShield(false); });
}

// The end

void ZodizuVadodurezaduZizeraBonusGameMediator::showOthers()
{
    constexpr double untilOutro = 2; // seconds
    for (auto* cover : _covers) {
        if (!cover->visible())
            continue;
        const int topping = int(random().whole(BunPlan::Bun, BunPlan::Bacon));
        if (const auto face = turn(*cover, topping)) {
            AnimationUtil::animate(face.get(), "showChoice");
            showValue(*face, view().payOf(topping));
        }
    }
    view().playSound("andHeresUrBurger");
    later(untilOutro, [this] {
        view().play("outro", bind([this] { view().finish(); }));
        view().stopMusic();
        view().playSound("outro");
        view().playSound("orderUp");
    });
}

}
