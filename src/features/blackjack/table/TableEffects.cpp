#include "blackjack/table/TableEffects.h"
#include "blackjack/TableViewMediator.h"
#include "blackjack/table/TableCards.h"
#include "display/DrawList.h"
#include "display/Image.h"
#include "display/Stage.h"
#include "texts/I18NManager.h"
#include "texts/Translation.h"
#include "time/Tween.h"
#include "ui/controls/Countdown.h"
#include "ui/controls/ZAZParticleSystem.h"

namespace mediator {

using dataModel::TableData;
using ui::controls::ZAZParticleSystem;
using Messages = signals::DisplayActionMessageSignal;

namespace {

constexpr int lastTicks = 3; // seconds before the time is up

// Sounds are only played for the player's own hand.
struct Message {
    const char *name, *picture, *sound;
    bool isOutcome;
};
constexpr Message messages[]
    = {{Messages::BLACKJACK, "Banners/Blackjack", "blackjack_won_2", true}, {Messages::WIN, "Banners/Win", "regular_win", true},
        {Messages::BUST, "Banners/Bust", "Bust_8", true}, {Messages::LOSE, "Banners/Lose", nullptr, true},
        {Messages::TWENTY_ONE, "Banners/21", "draw_21_1", true}, {Messages::PUSH, "Banners/Push", "Push_1", true},
        {Messages::SURRENDER, "Banners/Surrender", nullptr, true}, {Messages::DOUBLE_DOWN, "Banners/DoubleDown", nullptr, false},
        {Messages::INSURANCE_PAY_OUT, "Banners/Insurance", nullptr, false}, {Messages::SPLIT, "Banners/Split", nullptr, false},
        {Messages::HIT, "Banners/Hit", nullptr, false}, {Messages::STAND, "Banners/Stand", nullptr, false}};

}

TableEffects::TableEffects(TableViewMediator& table)
    : TablePart(table)
{
}

void TableEffects::setUp()
{
    listen(*_cues->message, &TableEffects::showMessage);
    listen(_model->onTimeRemainingChange, &TableEffects::startTimer);
    listen(*_cues->hideTimeRemaining, &TableEffects::stopTimer);
    listen(_model->onStateChange, [this](const std::string& state) {
        if (state == TableData::IDLE_STATE)
            stopTimer();
        _isClear = false;
        keepStage();
        if (_hasPlayed && state == TableData::BET_STATE)
            later(0, [this] { _celebrations->letIn.dispatch(); }); // a drink may be offered in this moment
    });
    keepStage();
}

void TableEffects::roundOver()
{
    _isClear = true;
    keepStage();
}

// Holds back news from the time for bets until the outcome has been shown and the table is cleared. Whoever has just sat down
// plays a round first.
void TableEffects::keepStage()
{
    const char* const round[] = {TableData::BET_STATE, TableData::DEAL_STATE, TableData::INSURANCE_STATE, TableData::PLAY_STATE};
    const auto* own = _model->getHand(_player->seatNumber(), 0);
    const bool isBetOut = _model->state() == TableData::IDLE_STATE && own && (own->hasBet() || !own->cards.empty());
    _hasPlayed |= isBetOut;
    const bool isInRound = isBetOut || std::ranges::find(round, _model->state()) != std::end(round);
    _celebrations->keep(_stage, !_hasPlayed || (isInRound && !_isClear));
}

void TableEffects::tableBuilt()
{
    stopTimer();
}

// Time to act

void TableEffects::startTimer(double seconds)
{
    const bool isAsked = _model->state() == TableData::BET_STATE || _model->state() == TableData::INSURANCE_STATE;
    const int32_t seat = _model->activeSeatNumber > 0 ? _model->activeSeatNumber : isAsked ? _player->seatNumber() : -1;
    auto* timer = isDrawn(seat) ? getFromGroup<ui::controls::TimerPie>("timer", seat) : nullptr;
    if (!timer || !(seconds > 0))
        return;
    stopTimer();
    _timerSeat = seat;
    _timerSeconds = seconds;
    _ticks = 0;
    timer->setVisible(true);
    timer->play(seconds, bind(&TableEffects::stopTimer), bind([this, timer] { tick(timer->progress()); }));
}

void TableEffects::stopTimer()
{
    const int32_t seat = std::exchange(_timerSeat, -1);
    auto* timer = isDrawn(seat) ? getFromGroup<ui::controls::TimerPie>("timer", seat) : nullptr;
    if (!timer)
        return;
    timer->complete(true, true);
    timer->setVisible(false);
}

void TableEffects::tick(double progress)
{
    const int left = int(std::ceil(_timerSeconds * (1 - progress)));
    if (!isOwn(_timerSeat) || left < 1 || left > lastTicks - _ticks)
        return;
    _ticks = lastTicks - left + 1; // seconds that passed in the background don't tick
    playSound("timer-tick");
}

// Messages

// The pictures have English words. Other languages write theirs.
Ref<display::DisplayObject> TableEffects::banner(const std::string& texture) const
{
    const bool isEnglish = !_texts || _texts->getLocale().language == "en";
    const auto word = isEnglish || !layout().hasStyle("banner")
        ? std::nullopt
        : util::i18n::Translation::forceGet("UI", "banner_" + texture.substr(texture.find('/') + 1));
    Ref<display::DisplayObject> banner;
    if (word) {
        banner = view().instantiateStyle("banner", nullptr, false);
        write(banner.get(), *word);
    } else if (const Ref<display::Texture> picture = layout().getTexture(texture)) {
        const auto image = make<display::Image>(picture);
        image->setSmoothing(display::Smoothing::Trilinear);
        banner = image;
    }
    if (banner) {
        banner->setPivotX(banner->width() / 2);
        banner->setPivotY(banner->height() / 2);
        banner->setTouchable(false);
    }
    return banner;
}

void TableEffects::endMessage(const std::string& id, Weak<display::DisplayObject>& banner)
{
    own().tweens.complete(id);
    if (banner)
        banner->removeFromParent(true);
}

void TableEffects::showMessage(int32_t seat, int32_t hand, const std::string& message, bool isOutcome)
{
    if (message == Messages::SHUFFLING || message == Messages::PARTYMODE || message == Messages::TOURNAMENT_STARTED)
        return showTableMessage(message);
    if (!_table.cards().isCurrentHand(seat, hand))
        return;
    if (message == Messages::BLACKJACK)
        sparkle(seat, hand);
    isOutcome = isOutcome || message == Messages::TWENTY_ONE;
    const auto found = std::ranges::find_if(
        messages, [&](const Message& each) { return message == each.name && each.isOutcome == isOutcome; });
    if (found == std::end(messages))
        return;
    if (isOwn(seat) && found->sound)
        playSound(found->sound);
    else if (isDealer(seat) && message == Messages::BLACKJACK)
        playSound("dealer_blackjack");

    auto* anchor = getFromGroup<display::Container>("actionMessage", seat);
    const Ref<display::DisplayObject> banner = this->banner(found->picture);
    if (!anchor || !banner)
        return;
    const std::string id = "actionMessage" + std::to_string(seat);
    endMessage(id, _messages[size_t(seat)]);
    _messages[size_t(seat)] = banner.get();
    anchor->addChild(banner);
    const TweenSettings settings{.ease = ease::quintIn, .onComplete = bind([banner] { banner->removeFromParent(true); })};
    own().tweens.add(id,
        isOutcome ? Tween::to(*banner, 1, {{"scaleX", 2}, {"scaleY", 2}, {"alpha", 0.1}}, settings)
                  : Tween::to(*banner, 0.75, {{"y", "-=25"}, {"alpha", 0.1}}, settings));
}

void TableEffects::showTableMessage(const std::string& message)
{
    const bool isSlow = message != Messages::SHUFFLING;
    if (!isSlow && spec().isShuffledContinuously())
        return;
    const Ref<display::DisplayObject> banner = this->banner("Banners/" + message);
    const auto* stage = view().stage();
    if (!banner || !stage)
        return;
    endMessage("tableActionMessage", _tableMessage);
    _tableMessage = banner.get();
    const Point middle = view().fromStage({stage->width() / 2, stage->height() / 2 - (isSlow ? 100 : 0)});
    const double start = isSlow ? 0.7 : 0.5, end = isSlow ? 2 : 1;
    banner->setX(middle.x);
    banner->setY(middle.y);
    banner->setScaleX(start);
    banner->setScaleY(start);
    view().addChild(banner);
    own().tweens.add("tableActionMessage",
        Tween::to(*banner, isSlow ? 2 : 1, {{"scaleX", end}, {"scaleY", end}, {"alpha", 0.1}},
            {.ease = ease::quintIn, .onComplete = bind([banner] { banner->removeFromParent(true); })}));
}

// Particles

void TableEffects::spray(int32_t seat, const char* style, double seconds)
{
    auto* anchor = isDrawn(seat) ? getFromGroup<display::Container>("actionMessage", seat) : nullptr;
    if (!anchor || !layout().hasStyle(style))
        return;
    constexpr double below = 20;
    if (auto* particles = dynamic_cast<ZAZParticleSystem*>(view().instantiateStyle(style, anchor).get())) {
        particles->setY(below);
        particles->start(seconds);
    }
}

void TableEffects::sparkle(int32_t seat, int32_t hand, const char* style)
{
    if (_table.cards().isCurrentHand(seat, hand))
        spray(seat, style, 0.1);
}

void TableEffects::lightFire(int32_t seat)
{
    auto* card = isDrawn(seat) ? getFromGroup<display::Container>("playerCard", seat) : nullptr;
    if (!card || !layout().hasStyle("fireEffect"))
        return;
    auto& fire = _fires[size_t(seat)];
    if (!fire || fire->isDisposed()) {
        const double width = card->width() / (card->scaleX() != 0 ? card->scaleX() : 1);
        fire = dynamic_cast<ZAZParticleSystem*>(view().instantiateStyle("fireEffect", nullptr, false).get());
        if (!fire)
            return;
        card->addChildAt(fire, 0);
        fire->setX(width / 2);
        fire->setY(60);
    }
    if (fire->numParticles() == 0)
        fire->start();
}

void TableEffects::dampFire(int32_t seat)
{
    if (isDrawn(seat) && _fires[size_t(seat)])
        _fires[size_t(seat)]->stop();
}

void TableEffects::putOutFire(int32_t seat)
{
    if (auto fire = std::exchange(_fires[size_t(seat)], nullptr))
        fire->removeFromParent(true);
}

void TableEffects::rain(int32_t seat, int32_t hand)
{
    constexpr double seconds = 5;
    const auto* card = getControlFromGroup("playerCard", seat);
    if (!card || !_table.cards().isCurrentHand(seat, hand) || !layout().hasStyle("rainEffect"))
        return;
    const Rect place = card->bounds(&view());
    if (auto* particles = dynamic_cast<ZAZParticleSystem*>(view().instantiateStyle("rainEffect", &view()).get())) {
        particles->setX(place.x + place.width / 2);
        particles->start(seconds);
    }
}

}
