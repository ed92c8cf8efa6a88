#include "slots/SlotsBankModel.h"
#include "core/ConsoleModel.h"
#include "doors/Accounts.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "server/LoginModel.h"
#include "server/ServiceHub.h"

namespace model {

void SlotsBankModel::postConstruct()
{
    BaseGameModel::postConstruct();
    for (BaseSignal* another : {&_login->onLogout, &_login->onPlayerReplaced})
        listen(*another, [this] {
            _knowsPlayer = false;
            awaitRecord(); // the machine that the player leaves may still ask, and hear of the old one
        });
    listen(*_loggedInAgain, [this] {
        if (!_services->isSameSession()) // otherwise the answer that is still awaited tells of new spins
            awaitRecord();
    });
    listen(*_spinFailed, [this] { awaitRecord(); });
}

void SlotsBankModel::resetGame()
{
    BaseGameModel::resetGame();
    _players = {};
}

BaseGameModel::Company SlotsBankModel::company() const
{
    Company company;
    std::ranges::copy_if(_players, std::back_inserter(company), [](const auto& each) { return bool(each); });
    return company;
}

void SlotsBankModel::addPlayer(int32_t seat, Ref<SlotMachinePlayer> player)
{
    if (!isSeat(seat) || !player)
        return;
    _players[size_t(seat)] = player;
    addPlayerSignal.dispatch(*player);
}

void SlotsBankModel::removePlayer(int32_t seat)
{
    removePlayerSignal.dispatch(seat);
    if (isSeat(seat))
        _players[size_t(seat)] = nullptr;
}

void SlotsBankModel::spinOutcome(int32_t seat, double endingChips, double payout, const std::string& symbol, uint32_t result)
{
    if (SlotMachinePlayer* player = playerAt(seat))
        player->chips = endingChips;
    spinOutcomeSignal.dispatch(seat, payout, symbol, result);
}

std::optional<SlotsBankModel::Entry> SlotsBankModel::ownEntry() const
{
    const SlotMachinePlayer* player = playerAt(_player->seatNumber());
    return player ? std::optional(Entry{player->tournamentClass, player->tournamentEntryId}) : std::nullopt;
}

void SlotsBankModel::dealTournamentChips(double chips)
{
    for (const auto& player : _players) {
        if (player)
            spinOutcome(player->seatNumber, chips, 0, {}, dataModel::action::SpinAction::RESULT_LOSE);
    }
}

void SlotsBankModel::awaitRecord()
{
    if (_playerService)
        listenOnce(_playerService->onReady(), [this] { _knowsPlayer = false; });
}

void SlotsBankModel::meetPlayer()
{
    const dataModel::slots::SlotsPlayer* player = _player->slotsPlayer.get();
    if (!player || std::exchange(_knowsPlayer, true))
        return;
    _freeSpins = player->cloneFreeSpinData();
    _socialSpins = player->cloneSocialSpinCounts();
    _donors.clear();
}

SlotsBankModel::FreeSpins& SlotsBankModel::getFreeSpins(int32_t specId)
{
    meetPlayer();
    Ref<FreeSpins>& spins = _freeSpins[specId];
    if (!spins)
        spins = make<FreeSpins>();
    return *spins;
}

int32_t SlotsBankModel::getSocialSpinCount(int32_t specId)
{
    meetPlayer();
    return _socialSpins[specId];
}

void SlotsBankModel::setSocialSpinCount(int32_t specId, int32_t count)
{
    meetPlayer();
    _socialSpins[specId]
        = std::min(count, _specs->getLiveConfigInt("maxSocialSpins", dataModel::slots::SlotsPlayer::MAX_SOCIAL_SPINS));
}

void SlotsBankModel::incrementSocialSpinCount(int32_t specId, int32_t amount)
{
    setSocialSpinCount(specId, clampToInt32(double(getSocialSpinCount(specId)) + amount));
}

void SlotsBankModel::decrementSocialSpinCount(int32_t specId)
{
    if (getSocialSpinCount(specId) > 0)
        --_socialSpins[specId];
}

SlotsBankModel::Donors& SlotsBankModel::getSocialSpinDonors(int32_t specId)
{
    meetPlayer();
    return _donors[specId];
}

void SlotsBankModel::startSlotsBankUpdate()
{
    _console->logDebug("Start polling slots bank.");
    _polling = every(SLOTS_BANK_UPDATE_DELAY, &SlotsBankModel::updateSlotsBank);
}

void SlotsBankModel::stopSlotsBankUpdate()
{
    _console->logDebug("Stop polling slots bank.");
    _polling.cancel();
}

void SlotsBankModel::updateSlotsBank()
{
    if (enableSignals)
        _getSlotsBank->dispatch();
}

}
