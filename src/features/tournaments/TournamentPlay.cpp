#include "tournaments/TournamentPlay.h"
#include "animations/AnimationUtil.h"
#include "core/ConsoleModel.h"
#include "core/IStatsController.h"
#include "core/TimeUtil.h"
#include "games/GameMessages.h"
#include "kit/Label.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/SlotsBankModel.h"
#include "slots/machine/WinDisplay.h"
#include "time/Tween.h"
#include "tournaments/TournamentManager.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/OdometerLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/showTimeLeft.h"
#include "view/PopupManager.h"
#include "viewLayout/LayoutGroup.h"

namespace mediator {

using dataModel::slots::SlotsBankData;
using util::i18n::Translation;

namespace {

constexpr double lastSpin = 3000, lastRibbons = 11'000; // milliseconds before the end
constexpr double untilNextRanking = 3, moveTime = 0.6; // seconds
constexpr int lastSeconds = 10; // the countdown of these seconds replaces the seats

}

TournamentPlay::TournamentPlay(SlotMachineMediator& machine)
    : MachinePart(machine)
{
}

void TournamentPlay::setUp()
{
    _player->tournamentStarted = false;
    if (!spec().tournament)
        return;
    machine().disableBetSpinControls();
    view().writeIfThere("autoSpinLabel", "");
    if (auto* button = view().getButton("autoSpinButton", true))
        button->setEnabled(false);
    view().setShownIfThere("socialSpinsButtonGroup", false);
    view().setShownIfThere("tournamentBanner", true);
    _wasCounted
        = _bank->state() == SlotsBankData::TOURNAMENT_IN_PROGRESS_STATE; // the player has left this tournament, and comes back
    showOwnSeat();
    listen(*_startIsKnown, &TournamentPlay::soon);
    listen(*_countdown, &TournamentPlay::countDown);
    listen(*_counted, [this] { _wasCounted = true; });
    listen(*_started, &TournamentPlay::started);
    listen(*_remaining, &TournamentPlay::timeRemaining);
    listen(*_ended, &TournamentPlay::ended);
    listen(*_leaveTable, [this] {
        _player->tournamentStarted = false;
        _position = 0; // whoever leaves isn't told a new place any more
        timeRemaining(0);
    });
    listen(*_firstPlace, [this](double winnings) { machine().displayFirstPlace(winnings); });
    listen(_player->tournamentChips.changed, &TournamentPlay::showOwnSeat);
}

// Outside of the machine the player has normal chips again.
void TournamentPlay::disposing()
{
    if (spec().tournament && _player->tableCurrency != "CHIPS") {
        _player->tableCurrency = "CHIPS";
        _player->clearTournamentChips();
    }
    MachinePart::disposing();
}

bool TournamentPlay::allowsBet()
{
    return !spec().tournament || (_player->tournamentStarted && (!_timeLeft || *_timeLeft >= lastSpin));
}

// Before the start

void TournamentPlay::soon(const Value& start)
{
    const std::string left = util::TimeUtil::clockFormat(_manager->millisecondsUntil(start.date()), false);
    _console->logMessage("The tournament begins in " + left);
    showOwnSeat();
    machine().disableBetSpinControls();
}

void TournamentPlay::countDown(double milliseconds)
{
    constexpr int entrance = 4, firstBeep = 5;
    const int seconds = int(milliseconds / 1000);
    if (seconds > entrance && !std::exchange(_hasCountdown, true))
        _popups->open("TournamentCountdownDialogView", {.modal = false});
    view().setContextText("tournamentTimer", util::TimeUtil::clockFormat(milliseconds, false));
    if (auto* clock = view().getControl<ui::controls::OdometerLabel>("tournamentTimer", true))
        ui::controls::showTimeLeft(*clock, milliseconds);
    view().writeIfThere("tournamentProgress", ""); // the end of the last tournament, in the same place
    if (seconds >= 1 && seconds <= firstBeep)
        playCommonSound("tournamentCountdown05-01");
    if (seconds <= 1)
        _bank->lastUpdate = 0; // ask the server at once whether it has begun
}

// During the tournament

void TournamentPlay::started()
{
    _player->tournamentStarted = true;
    _celebrations->keep(_stage, true);
    _timeLeft.reset();
    _position = 0;
    view().setContextValue("isTournamentRunning", true);
    view().wins().kill(view::WinDisplay::Silently); // of the last tournament
    if (spec().dynamicMusic) // the end of the last tournament has stopped it
        sounds().playThemeMusic(sounds::MiniSoundManager::THEME_MUSIC_BASE);
    // Hand-built machines let everybody play who has a seat.
    if (_wasCounted || !spec().isTemplateSlotsSpec() || _popups->isOpen("TournamentCountdownDialogView"))
        machine().enableBetSpinControls();
    else
        tellLate();
    for (const auto& player : _bank->players()) {
        if (!player)
            continue;
        showPlace(player->seatNumber, 0);
        _bank->addTournamentPlace(player->userId, 0);
    }
    if (!_placeTimer.isPending())
        _placeTimer = every(untilNextRanking, &TournamentPlay::rankSeats);
    if (auto* message = view().getControl("playTournamentImage", true)) { // "Go!"
        animations::AnimationUtil::setPivotPoint(*message, 0.5, 0.5);
        view().machineClock().tweens.complete("playTournamentTween");
        view().play("playTournamentTween", "playTournament");
    }
}

void TournamentPlay::tellLate()
{
    _console->logWarning("Player joined after the tournament started");
    _stats->event({"Load", "funnel", "slow_tournament_load", view().themeName()});
    _hideLoading->dispatch();
    games::sendAway(
        *_showPopup, Translation::get("UI", "BaseService_11"), Translation::get("UI", "BaseService_14"), *_leaveTable);
}

void TournamentPlay::timeRemaining(double milliseconds)
{
    _timeLeft = milliseconds;
    const int seconds = int(milliseconds / 1000);
    const std::string left = util::TimeUtil::clockFormat(milliseconds, false);
    view().setContextText("tournamentTimer", left);
    view().setContextValue("isTournamentRunning", milliseconds > 0);
    view().setShownIfThere("tournamentTimer", false);
    view().writeIfThere("tournamentProgress", left);
    if (seconds > lastSeconds)
        return;
    const bool isOver = milliseconds <= 0;
    if (isOver) {
        rankSeats();
        _bank->lastUpdate = 0; // ask the server at once for the results
    }
    view().setShownIfThere(view().seatNames().bar, isOver);
    view().setShownIfThere("tournamentCountdownGroup", !isOver);
    constexpr double dim = 0.2;
    for (int i = 0; i < lastSeconds; ++i) {
        if (auto* number = view().getControlFromGroup("countdownIndex", i, true))
            number->setAlpha(seconds == lastSeconds - i ? 1 : dim);
    }
    if (seconds >= 1)
        playCommonSound(seconds > 1 ? "tournamentRemainingCountdown10-02" : "tournamentRemainingCountdown01");
}

void TournamentPlay::ended()
{
    _player->tournamentStarted = false;
    _celebrations->keep(_stage, false);
    machine().disableBetSpinControls();
    view().setShownIfThere("tooBigButton", false); // the next one begins with new chips
    _bank->getFreeSpins(spec().id).spins = 0;
    sounds().stopMusic();
    _placeTimer.cancel();
}

// Ranking

void TournamentPlay::rankSeats()
{
    struct Place {
        int seat;
        int32_t place;
        bool isOwn;
    };
    std::vector<Place> order;
    for (const auto& player : _bank->players()) {
        if (!player)
            continue;
        const int32_t* known = _bank->currentPlaces.find(player->userId);
        order.push_back({player->seatNumber, known ? *known : 0, player->playerId == _player->playerId});
        showPlace(player->seatNumber, order.back().place);
    }
    std::ranges::stable_sort(order, {}, &Place::place);

    const auto* bar = view().getLayoutGroup(view().seatNames().bar, true);
    const double gap = bar ? bar->gap() : 0;
    for (size_t at = 0; at < order.size(); ++at) {
        auto* group = view().getControlFromGroup(view().seatNames().player, order[at].seat, true);
        if (group)
            Tween::to(*group, moveTime, {{"y", double(at) * (group->height() + gap)}}, {.ease = ease::quadIn});
        if (!order[at].isOwn)
            continue;
        const uint32_t position = uint32_t(at) + 1, before = std::exchange(_position, position);
        if (before && position != before)
            playCommonSound(position < before ? "tournamentMoveUpInStanding" : "tournamentMoveDownInStanding");
    }
}

void TournamentPlay::showPlace(int seat, int32_t place)
{
    auto* ribbon = view().getControlFromGroup("placeRibbon", seat, true);
    if (!ribbon)
        return;
    view().layout().skinControl("placeRibbon", "Common/TourneyRibbon" + std::to_string(place), "texture", seat);
    ribbon->setVisible(!_timeLeft || *_timeLeft >= lastRibbons);
}

void TournamentPlay::showOwnSeat()
{
    auto* label = view().getLocLabelFromGroup(view().seatNames().balance, _player->seatNumber(), true);
    if (label && isSet(_player->tableBalance()))
        label->setData({_player->tableBalance()});
    if (view().getControlFromGroup("socialBarPlayerCard", _player->seatNumber(), true))
        view().layout().skinControl("socialBarPlayerCard", "HUD/Row_Selected", "textures", _player->seatNumber());
}

void TournamentPlay::playCommonSound(const char* sound) const
{
    _commonSounds->playSoundFromList(sound, "game");
}

}
