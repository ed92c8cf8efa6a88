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
class ISlotsService;
}

namespace model {

class IGameSpecs;
class LoginModel;
class ZAZSlotsPlayerModel;

// The bank of the machine that the player is at: up to six sit there and see each other win. It also keeps how many free and
// social spins wait for the player, at any machine.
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
    int32_t specId() const { return spec ? spec->id : 0; }
    bool isInTournament() const { return machine() && machine()->tournament; }
    std::string currency() const { return machine() ? machine()->currency : "CHIPS"; }
    const SlotThemeStateModel* jackpot() const { return dynamic_cast<const SlotThemeStateModel*>(themeState.get()); }
    Ref<const dataModel::slots::SlotMachineState> machineState; // as the player found it
    double lastUpdate = 0; // when something new was last heard; epoch milliseconds of the client
    void resetGame() override;

    // Seats. A number that no seat has is left alone.
    const std::array<Ref<SlotMachinePlayer>, MAX_SEATS>& players() const { return _players; }
    Company company() const override;
    SlotMachinePlayer* playerAt(int32_t seat) const { return isSeat(seat) ? _players[size_t(seat)].get() : nullptr; }
    void addPlayer(int32_t seat, Ref<SlotMachinePlayer>);
    void removePlayer(int32_t seat);
    void spinOutcome(int32_t seat, double endingChips, double payout, const std::string& symbol, uint32_t result);
    Dictionary<std::string, int32_t> currentPlaces; // in the tournament, by user id
    void addTournamentPlace(const std::string& userId, int32_t place) { currentPlaces[userId] = place; }
    std::optional<Entry> ownEntry() const override;
    void dealTournamentChips(double) override;

    // Spins that wait, by machine. They are the player's who is logged in.
    FreeSpins& getFreeSpins(int32_t specId);
    int32_t getSocialSpinCount(int32_t specId) override;
    void setSocialSpinCount(int32_t specId, int32_t count); // up to "maxSocialSpins"
    void incrementSocialSpinCount(int32_t specId, int32_t amount = 1) override;
    void decrementSocialSpinCount(int32_t specId);
    Donors& getSocialSpinDonors(int32_t specId) override;

    Ref<const dataModel::social::GiftOffer> pendingGiftOffer, pendingBuyOffer; // since the player sat down, not shown yet

    // Asks once a second what the others do, while somebody plays it back.
    void startSlotsBankUpdate();
    void stopSlotsBankUpdate();

    Signal<const SlotMachinePlayer&> addPlayerSignal;
    Signal<int32_t> removePlayerSignal; // its seat, where the player still sits
    Signal<int32_t, double, const std::string&, uint32_t> spinOutcomeSignal; // seat, payout, symbol, result
    Signal<> slotsViewLoadedSignal, doIntroSignal, shareSocialSpinsSignal; // between a machine and its splash; to all at the bank

protected:
    void postConstruct() override;

private:
    static bool isSeat(int32_t seat) { return seat >= 0 && size_t(seat) < MAX_SEATS; }
    void updateSlotsBank();
    void meetPlayer(); // what waits for whoever has logged in

    Inject<IGameSpecs> _specs;
    Inject<LoginModel> _login;
    Inject<ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _service;
    std::array<Ref<SlotMachinePlayer>, MAX_SEATS> _players;
    bool _knowsPlayer = false; // whose spins these are
    Dictionary<int32_t, Ref<FreeSpins>> _freeSpins;
    Dictionary<int32_t, int32_t> _socialSpins;
    Dictionary<int32_t, Donors> _donors;
    Call _polling;
};

}
