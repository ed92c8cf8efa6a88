#pragma once
#include "doors/Slots.h"
#include "doors/Tournaments.h"
#include "games/BaseGameModel.h"
#include "machines/SlotMachineSpec.h"
#include "machines/ThemeStates.h"
#include "records/GiftOffer.h"
#include "records/SlotsPlayer.h"
#include "slots/SlotsBankData.h"
#include <array>

namespace service {
class IPlayerService;
class ServiceHub;
}

namespace model {

class IGameSpecs;
class LoginModel;
class ZAZSlotsPlayerModel;

// The bank at which the player sits: up to six players who see each other's wins. Also stores how many free and social spins the
// player has left at each machine.
class SlotsBankModel : public BaseGameModel, public ISlotsBankModel, public ITournamentGame {
public:
    static constexpr size_t MAX_SEATS = 6;
    static constexpr double SLOTS_BANK_UPDATE_DELAY = 1; // seconds
    using SlotMachinePlayer = dataModel::slots::SlotMachinePlayer;
    using FreeSpins = dataModel::slots::FreeSpins;

    const dataModel::spec::SlotMachineSpec* machine() const
    {
        return dynamic_cast<const dataModel::spec::SlotMachineSpec*>(spec.get());
    }
    bool isAtSlotMachine() const { return machine(); }
    int32_t specId() const { return spec ? spec->id : 0; }
    bool isInTournament() const { return machine() && machine()->tournament; }
    std::string currency() const { return machine() ? machine()->currency : "CHIPS"; }
    const SlotThemeStateModel* jackpot() const { return dynamic_cast<const SlotThemeStateModel*>(themeState.get()); }
    Ref<const dataModel::slots::SlotMachineState> machineState; // as the server sent it with the seat
    double lastUpdate = 0; // when the last new revision arrived, epoch milliseconds of this device; 0: ask at once
    void resetGame() override;

    // Seats. An invalid seat number changes nothing, but removePlayer() and spinOutcome() also dispatch their signals for it.
    const std::array<Ref<SlotMachinePlayer>, MAX_SEATS>& players() const { return _players; }
    Company company() const override;
    SlotMachinePlayer* playerAt(int32_t seat) const { return isSeat(seat) ? _players[size_t(seat)].get() : nullptr; }
    void addPlayer(int32_t seat, Ref<SlotMachinePlayer>);
    void removePlayer(int32_t seat);
    void spinOutcome(int32_t seat, double endingChips, double payout, const std::string& symbol, uint32_t result);
    Dictionary<std::string, int32_t> currentPlaces; // places in the tournament, by user id
    void addTournamentPlace(const std::string& userId, int32_t place) { currentPlaces[userId] = place; }
    std::optional<Entry> ownEntry() const override;
    void dealTournamentChips(double) override;

    // Unused spins, by machine. They are loaded from the player record again after each login, and if the server refuses a spin:
    // the player may have used them on another device.
    FreeSpins& getFreeSpins(int32_t specId);
    int32_t getSocialSpinCount(int32_t specId) override;
    void setSocialSpinCount(int32_t specId, int32_t count); // limited by the server's setting "maxSocialSpins"
    void incrementSocialSpinCount(int32_t specId, int32_t amount = 1) override;
    void decrementSocialSpinCount(int32_t specId);
    Donors& getSocialSpinDonors(int32_t specId) override;
    void awaitRecord(); // loads the spins again with the next player record

    Ref<const dataModel::social::GiftOffer> pendingGiftOffer, pendingBuyOffer; // sent by the server with the seat, not shown yet

    // Polls the server for the actions of the other players; each second it looks whether a poll is due. Run it only while a
    // view plays them back.
    void startSlotsBankUpdate();
    void stopSlotsBankUpdate();

    Signal<const SlotMachinePlayer&> addPlayerSignal;
    Signal<int32_t> removePlayerSignal; // seat; dispatched while the player is still in players()
    Signal<int32_t, double, const std::string&, uint32_t> spinOutcomeSignal; // seat, payout, symbol, result
    // They tell that the machine's view is ready, that its splash fades out and the intro begins, and that the player gives a
    // social spin to the others at the bank.
    Signal<> slotsViewLoadedSignal, doIntroSignal, shareSocialSpinsSignal;

protected:
    void postConstruct() override;

private:
    static bool isSeat(int32_t seat) { return seat >= 0 && size_t(seat) < MAX_SEATS; }
    void updateSlotsBank();
    void meetPlayer(); // loads the spins of the player who has logged in

    Inject<IGameSpecs> _specs;
    Inject<LoginModel> _login;
    Inject<ZAZSlotsPlayerModel> _player;
    InjectOptional<service::IPlayerService> _playerService;
    Inject<service::ServiceHub> _services;
    Inject<signals::SlotsBetFailure> _spinFailed;
    Inject<BaseSignal> _getSlotsBank{"GetSlotsBankCommandSignal"}, _loggedInAgain{"ReauthSuccessSignal"};
    std::array<Ref<SlotMachinePlayer>, MAX_SEATS> _players;
    bool _knowsPlayer = false; // the spins below belong to the current player
    Dictionary<int32_t, Ref<FreeSpins>> _freeSpins;
    Dictionary<int32_t, int32_t> _socialSpins;
    Dictionary<int32_t, Donors> _donors;
    Call _polling;
};

}
