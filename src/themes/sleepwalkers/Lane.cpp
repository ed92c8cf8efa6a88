#include "sleepwalkers/Lane.h"
#include "animations/AnimationUtil.h"
#include "base/Random.h"
#include "core/MathUtil.h"
#include "display/Image.h"
#include "display/Touch.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZFrameClip.h"

namespace view {

using animations::AnimationUtil;
using dataModel::bonus::ZombieEscapeOutcome;

namespace {

struct Sound {
    LanePlan::Weapon weapon;
    const char *name, *crate, *fire;
    double untilHeard, untilWake; // seconds
    bool takesMiddle; // wakes the middle of a row; otherwise its left end
    const char* animation;
    double pace; // seconds between two sleepwalkers of a row
};
constexpr Sound sounds[] = {
    {LanePlan::Bell, "pistol", "cratePickPistol", "pistolFire", 0.8, 0.8, true, "zombieDeath", 0},
    {LanePlan::Clock, "shotgun", "cratePickShotgun", "shotgunFire", 0.8, 0.8, true, "zombieDeath", 0},
    {LanePlan::Drum, "machineGun", "cratePickM16", "m16Fire", 0.2, 0.5, false, "zombieDeath", 0.2},
    {LanePlan::Horn, "flameThrower", "cratePickFLamethrower", "flamethrowerFire", 0.2, 1, false, "zombieFireDeath", 0.2},
};
const Sound& soundOf(LanePlan::Weapon weapon)
{
    return *std::ranges::find(sounds, weapon, &Sound::weapon);
}

constexpr size_t mostRows = 5; // the nearest row is one step before the lamp

}

std::optional<LanePlan> LanePlan::read(const data::betable::SlotsOutcome& outcome)
{
    const auto* result = dynamic_cast<const ZombieEscapeOutcome*>(outcome.bonusResult.get());
    if (!result || !result->isPlayable() || result->rounds.size() > size_t(crates))
        return {};
    LanePlan plan{.total = result->totalPayout, .isOverrun = result->result == ZombieEscapeOutcome::OUTCOME_OVERRUN};
    for (const auto& each : result->rounds) {
        const auto& pick = *each->pick;
        Round round{.find = {Weapon(pick.weaponType), std::max(1, pick.multiplier), ZombieEscapeOutcome::pictureOf(pick)},
            .entering = std::min(each->entering(), mostInRow),
            .award = double(each->pickAward)};
        for (const auto& kill : each->kills) {
            if (kill)
                round.wakes.push_back({kill->amount, std::max(1, kill->multiplier)});
        }
        plan.rounds.push_back(std::move(round));
    }
    for (size_t i = plan.rounds.size(); i < result->pickBoard.size(); ++i)
        plan.others.push_back(result->pickBoard[i] ? ZombieEscapeOutcome::pictureOf(*result->pickBoard[i]) : "");
    return plan;
}

ZoruvuVodaruvoBonusGameView::ZoruvuVodaruvoBonusGameView(LanePlan plan, double totalBet)
    : BonusBoard("ZoruvuVodaruvo", "zombieBonusLayout.json", totalBet)
    , _plan(std::move(plan))
{
}

void ZoruvuVodaruvoBonusGameView::registerResources(resources::ResourceBundle& bundle)
{
    const std::string sheets = "images2/SlotThemes/ZoruvuVodaruvo/Slots_ZoruvuVodaruvo_";
    bundle.addTextureAtlas("Zombies", sheets + "BonusZombie.jxr");
    bundle.addTextureAtlas("BonusGame", sheets + "BonusGame.jxr");
    bundle.addTextureAtlas("UI", sheets + "UI.jxr");
}

void ZoruvuVodaruvoBonusGameView::layoutComplete()
{
    BonusBoard::layoutComplete();
    _lane = getControl<display::Container>("zombies");
    play("splashIntro");
    playSound("doorSlam");
    playMusic("ebLoop");
}

// Rows

ZoruvuVodaruvoBonusGameView::Place ZoruvuVodaruvoBonusGameView::placeOf(size_t row)
{
    static constexpr Place places[] = {{200, 0.18}, {270, 0.28}, {345, 0.4}, {425, 0.5}, {560, 0.68}, {690, 0.9}};
    return places[std::min(row, mostRows)]; // rows don't go past the lamp
}

std::vector<double> ZoruvuVodaruvoBonusGameView::spaceOut(size_t count, double scale) const
{
    constexpr double figure = 250; // width at full size
    const double each = scale * figure, lane = _lane->width() / _lane->scaleX();
    const double start = std::trunc((lane - double(count) * each) / 2);
    std::vector<double> places;
    for (size_t i = 0; i < count; ++i)
        places.push_back(std::trunc(start + each / 2 + double(i) * each));
    return places;
}

void ZoruvuVodaruvoBonusGameView::addRow(int sleepers)
{
    constexpr double fade = 0.5; // seconds
    constexpr int waves = 11; // after these, the label announces the last ones
    std::vector<Sleeper> row;
    if (sleepers > 0) {
        std::vector<int> looks(LanePlan::mostInRow);
        std::iota(looks.begin(), looks.end(), 1);
        util::VectorUtil::shuffle(looks, random());
        const Place place = placeOf(0);
        const std::vector<double> places = spaceOut(size_t(sleepers), place.scale);
        for (size_t i = 0; i < size_t(sleepers); ++i) {
            const Sleeper sleeper = add("zombie" + std::to_string(looks[i]), *_lane);
            if (!sleeper)
                continue;
            _lane->setChildIndex(*sleeper, 0); // behind the other rows
            sleeper->setX(places[i]);
            sleeper->setY(place.y);
            sleeper->setScaleX(random().uniform() > 0.5 ? -place.scale : place.scale);
            sleeper->setScaleY(place.scale);
            sleeper->setAlpha(0);
            processManager().tweens.addUntracked(Tween::to(*sleeper, fade, {{"alpha", 1}}));
            row.push_back(sleeper);
        }
        playSound("zombiesAppear");
    }
    _rows.insert(_rows.begin(), std::move(row));

    if (auto* label = getLocLabel("waveLabel", true)) {
        if (sleepers > 0) {
            label->setData({++_waves});
            label->setVisible(true);
        } else if (_waves == waves) {
            ++_waves;
            label->setText("{ZoruvuVodaruvo.bonus_2}");
        }
    }
    if (localSoundManager())
        localSoundManager()->stopSoundBySoundId("zombiesAmbient");
    playSound("zombiesAmbient");
}

bool ZoruvuVodaruvoBonusGameView::isLastBeforeTheLamp() const
{
    return _rows.size() >= mostRows && !_rows.back().empty();
}

void ZoruvuVodaruvoBonusGameView::warnOfTheLast()
{
    if (!isLastBeforeTheLamp())
        return;
    play("warning");
    playSound("finalRowWarning");
}

void ZoruvuVodaruvoBonusGameView::advance(const Callback<>& complete)
{
    constexpr double time = 2; // seconds
    constexpr int hops = 3;
    for (size_t i = 0; i < _rows.size(); ++i) {
        const Place place = placeOf(i + 1);
        const std::vector<double> places = spaceOut(_rows[i].size(), place.scale);
        for (size_t at = 0; at < _rows[i].size(); ++at)
            hop(_rows[i][at], {places[at], place.y}, place.scale, hops);
    }
    const bool comesNearer = !_rows.empty() && !_rows.back().empty();
    if (comesNearer)
        playSound(isLastBeforeTheLamp() ? "zombieOverrun" : "zombiesAdvance");
    clock().after(comesNearer ? time : 0, complete);
}

// The sleepwalker disappears, and appears mirrored a part of the way nearer; this is repeated `hops` times.
void ZoruvuVodaruvoBonusGameView::hop(const Sleeper& sleeper, Point to, double scale, int hops)
{
    constexpr double pause = 0.5, fade = 0.2; // seconds
    later(pause, [this, sleeper, to, scale, hops] {
        const double facing = sleeper->scaleX() < 0 ? 1 : -1;
        const double size = sleeper->scaleY() + (scale - sleeper->scaleY()) / hops;
        sleeper->setX(hops == 1 ? to.x : sleeper->x() + std::trunc((to.x - sleeper->x()) / hops));
        sleeper->setY(hops == 1 ? to.y : sleeper->y() + std::trunc((to.y - sleeper->y()) / hops));
        sleeper->setScaleX(facing * size);
        sleeper->setScaleY(size);
        sleeper->setAlpha(0);
        processManager().tweens.addUntracked(Tween::to(*sleeper, fade, {{"alpha", 1}}));
        if (hops > 1)
            later(fade, [this, sleeper, to, scale, hops] { hop(sleeper, to, scale, hops - 1); });
    });
}

// Waking

void ZoruvuVodaruvoBonusGameView::wake(const LanePlan::Round& round, const Callback<>& complete)
{
    const Sound& sound = soundOf(round.find.weapon);
    int inRow = 0, heard = 0;
    struct Woken {
        Sleeper sleeper;
        const LanePlan::Wake* wake;
        double delay;
    };
    std::vector<Woken> woken;
    for (const LanePlan::Wake& each : round.wakes) {
        while (!_rows.empty() && _rows.back().empty()) // skip rounds without new sleepwalkers
            _rows.pop_back();
        if (_rows.empty())
            break;
        std::vector<Sleeper>& row = _rows.back();
        const auto who = row.begin() + (sound.takesMiddle ? ptrdiff_t(row.size() - 1) / 2 : 0);
        const double delay = inRow++ * sound.pace;
        woken.push_back({*who, &each, delay});
        row.erase(who);
        if (!sound.takesMiddle && inRow > heard) {
            heard = inRow;
            later(delay, [this] { playSound("zombieKill"); });
        }
        if (row.empty()) {
            _rows.pop_back();
            inRow = 0;
        }
    }
    if (woken.empty())
        return void(clock().after(0, complete));
    if (sound.takesMiddle)
        playSound("zombieKill");
    for (const Woken& each : woken) {
        const Callback<> then = &each == &woken.back() ? complete : Callback<>();
        const auto start = [this, who = each.sleeper, wake = *each.wake, animation = sound.animation, then] {
            wakeOne(who, wake, animation, then);
        };
        if (each.delay > 0)
            later(each.delay, start);
        else
            start();
    }
}

void ZoruvuVodaruvoBonusGameView::wakeOne(
    const Sleeper& sleeper, const LanePlan::Wake& wake, const char* animation, const Callback<>& complete)
{
    constexpr double head = 400; // height above the feet, at full size
    const double scale = sleeper->scaleY();
    if (const auto amount = add("zombieKillLabel", *_lane)) {
        if (auto* label = dynamic_cast<ui::controls::LocLabel*>(amount.get())) {
            label->setText(wake.multiplier > 1 ? "{ZoruvuVodaruvo.bonus_zombie_kill_2}" : "{ZoruvuVodaruvo.bonus_zombie_kill_1}");
            label->setData({wake.chips, wake.multiplier});
        }
        amount->setX(sleeper->x());
        amount->setY(sleeper->y() - head * scale);
        amount->setScaleX(scale);
        amount->setScaleY(scale);
        playOn(*amount, "killLabelFadeOut", bind([amount] { amount->removeFromParent(true); }));
    }
    AnimationUtil::animate(sleeper.get(), animation, bind([sleeper, complete] {
        sleeper->removeFromParent(true);
        if (complete)
            complete();
    }));
}

}

namespace mediator {

using animations::AnimationUtil;
using display::EventType;
using view::LanePlan;

void ZoruvuVodaruvoBonusGameMediator::layoutComplete()
{
    for (int i = 1; i <= LanePlan::crates; ++i) {
        if (auto* crate = getControl("Crate" + std::to_string(i), true)) {
            _crates.push_back(crate);
            listen(*crate, EventType::Touch, display::atTap([this, crate] {
                if (_isOpen && crate->visible())
                    open(*crate);
            }));
        }
    }
    if (_crates.size() < view().plan().rounds.size() || !getControl("zombies")) // too few crates to finish the game
        return void(later(0, [this] { view().removeFromParent(true); })); // the machine shows the prize
    auto* doors = getControl("doors", true);
    if (!doors)
        return start();
    view().whenTouched(doors, bind([this, doors] {
        if (!doors->touchable())
            return;
        doors->setTouchable(false);
        view().playSound("touchScreen");
        view().play("intro", bind([this] { start(); }));
    }));
}

void ZoruvuVodaruvoBonusGameMediator::start()
{
    showHighlight(true);
    view().addRow(view().plan().rounds[0].entering);
}

// Crates

void ZoruvuVodaruvoBonusGameMediator::showHighlight(bool isOn)
{
    constexpr Color bright = 0xFFFFFF, dim = 0x888888;
    _isOpen = isOn;
    for (const char* sign : {"PickACrate_Right", "CrateArrow_Right", "PickACrate_Left", "CrateArrow_Left"})
        setShownIfThere(sign, isOn);
    for (int i = 0; i < getControlGroupLength("crateGlow"); ++i)
        getControlFromGroup("crateGlow", i)->setVisible(isOn);
    for (int i = 0; i < getControlGroupLength("crate"); ++i) {
        auto* crate = getControlFromGroup("crate", i);
        crate->setTouchable(isOn);
        if (auto* image = dynamic_cast<display::Image*>(crate))
            image->setColor(isOn ? bright : dim);
    }
    if (auto arrows = std::exchange(_arrows, nullptr))
        arrows->kill();
    if (!isOn)
        return;
    _arrows = view().playAnimation("pickACrateAnimation");
    view().playSound("cratesPickable");
}

Ref<display::DisplayObject> ZoruvuVodaruvoBonusGameMediator::reveal(display::DisplayObject& crate, const std::string& style)
{
    crate.setVisible(false);
    Ref<display::DisplayObject> found = view().add(style, *crate.parent());
    if (found) {
        found->setX(crate.x());
        found->setY(crate.y());
    }
    return found;
}

void ZoruvuVodaruvoBonusGameMediator::burst(const display::DisplayObject& crate)
{
    if (!_burst) {
        _burst = Ref(dynamic_cast<ui::controls::ZAZFrameClip*>(view().add("crateExplode", *crate.parent()).get()));
        listen(_burst.get(), EventType::Complete, [this] { _burst->removeFromParent(); });
    }
    if (!_burst)
        return;
    crate.parent()->addChild(_burst);
    _burst->setX(crate.x() + crate.width() / 2);
    _burst->setY(crate.y() + crate.height() / 2);
    _burst->stop();
    _burst->play();
}

void ZoruvuVodaruvoBonusGameMediator::open(display::DisplayObject& crate)
{
    const LanePlan::Find& find = view().plan().rounds[_round].find;
    const view::Sound& sound = view::soundOf(find.weapon);
    showHighlight(false);
    burst(crate);
    reveal(crate, find.picture);
    view().playSound(sound.crate);
    if (find.multiplier > 1)
        view().playSound(std::to_string(find.multiplier) + "X");
    showFind(find);

    AnimationUtil::animate(getControl("weapon" + std::to_string(find.weapon), true), "default");
    later(sound.untilHeard, [this, &sound] { view().playSound(sound.fire); });
    later(sound.untilWake, [this] { fire(); });
}

void ZoruvuVodaruvoBonusGameMediator::showFind(const LanePlan::Find& find)
{
    setShownIfThere("playbarTitle", false);
    setShownIfThere("lastSelectedText", true);
    for (const view::Sound& each : view::sounds)
        setShownIfThere(std::string("playbar_") + each.name, each.weapon == find.weapon);
    for (const int multiplier : {2, 3, 5})
        setShownIfThere("playbar_weapon" + std::to_string(multiplier) + "X", multiplier == find.multiplier);
}

// Rounds

void ZoruvuVodaruvoBonusGameMediator::fire()
{
    const LanePlan::Round& round = view().plan().rounds[_round];
    for (const LanePlan::Wake& wake : round.wakes)
        _won += wake.chips * wake.multiplier;
    view().setWinAmount(_won, 0.01);
    view().wake(round, bind([this] {
        ++_round;
        view().advance(bind([this] { moved(); }));
    }));
}

void ZoruvuVodaruvoBonusGameMediator::moved()
{
    constexpr double untilPick = 0.5; // seconds
    if (_round >= view().plan().rounds.size())
        return end();
    view().addRow(view().plan().rounds[_round].entering);
    later(untilPick, [this] {
        view().warnOfTheLast();
        showHighlight(true);
    });
}

// The end

void ZoruvuVodaruvoBonusGameMediator::end()
{
    const LanePlan& plan = view().plan();
    showOthers();
    if (!plan.isOverrun) {
        double awards = 0;
        for (const LanePlan::Round& round : plan.rounds)
            awards += round.award;
        if (const auto& sounds = view().localSoundManager())
            sounds->stopSoundBySoundId("zombiesAmbient");
        writeIfThere("victoryEnd_vicotryBonusText", numberText(std::max(0., plan.total - awards)));
        view().setWinAmount(plan.total, 0.01);
    }
    view().playSound(plan.isOverrun ? "zombieWin" : "humanWin");
    view().play(plan.isOverrun ? "overrunEndOutro" : "victoryEndOutro", bind([this] {
        writeIfThere("payoutFrameText", numberText(view().plan().total));
        view().play("outro", bind([this] { view().finish(); }));
        view().stopMusic();
        view().playSound("ebOutro");
    }));
}

void ZoruvuVodaruvoBonusGameMediator::showOthers()
{
    constexpr double faint = 0.3;
    size_t next = 0;
    for (auto* crate : _crates) {
        if (!crate->visible() || next >= view().plan().others.size())
            continue;
        if (const auto found = reveal(*crate, view().plan().others[next++]))
            found->setAlpha(faint);
    }
}

}
