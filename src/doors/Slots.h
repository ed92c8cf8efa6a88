#pragma once
#include "records/PlayerIdentity.h"
#include "wiring/Signal.h"

class Class;

namespace data::betable {
struct SlotsBetResponse;
}

namespace signals {

struct BetableSlotsBetResponseSignal : Signal<const data::betable::SlotsBetResponse&> { };
struct SlotsBetFailure : Signal<const std::string&> { }; // message

}

// Ways to a slot machine.
namespace signals::command {

struct PlaySlotsCommandSignal : Signal<int> { }; // spec
struct SlotsSitWithFriendCommandSignal : Signal<const std::string&, int> { }; // friend, spec

}

namespace service {

// Who decides the spins of slot machines. What a spin brings comes with BetableSlotsBetResponseSignal, and SlotsBetFailure when
// it brings nothing.
class ISlotsService {
public:
    using Paylines = std::vector<std::vector<int32_t>>; // each line's row on every reel

    virtual ~ISlotsService() = default;
    virtual bool isReady() const = 0; // machines don't spin before

    // To a seat and away from it.
    virtual void sit(int32_t specId) = 0;
    virtual void sitWithFriend(const std::string& friendId, int32_t specId) = 0;
    virtual void sitAtTournament(int32_t specId) = 0;
    virtual void sitAtPremiumTournament(int32_t specId, int32_t entryId) = 0;
    virtual void sitAtTokenTournament(int32_t specId) = 0;
    virtual void tournamentRematch() = 0;
    Signal<> sitSuccessfulSignal; // players leave by ILeavableGame

    virtual void bet(double lineBet, const Paylines&, double bankId) = 0;
    virtual void freeSpin(double bankId) = 0;
    virtual void socialSpin(double bankId) = 0;
    virtual void setResponseClass(const Class&) = 0; // of what a spin brings
    virtual bool isProcessing() const = 0;
    virtual void abort() = 0;

    // What the others at the bank do, and that the player is still there.
    virtual void getSlotsBank() = 0;
    virtual void keepAlive() = 0;
    virtual void startAutoKeepAlive() = 0; // counted: each start wants its stop
    virtual void stopAutoKeepAlive() = 0;

    // A game of skill within a machine tells its result and hears what it is worth.
    virtual void skillGameRequest(const Value& fields) = 0;
    Signal<const Value&> skillGameSignal;
};

}

namespace model {

// What friends leave for the player at the slot machines, by machine.
class ISlotsBankModel {
public:
    using Donors = std::vector<Ref<const dataModel::PlayerIdentity>>;
    virtual ~ISlotsBankModel() = default;
    virtual Donors& getSocialSpinDonors(int32_t specId) = 0; // whose spins the player has not seen yet
    virtual int32_t getSocialSpinCount(int32_t specId) = 0; // that wait for the player
    virtual void incrementSocialSpinCount(int32_t specId, int32_t amount = 1) = 0;
    BaseSignal onUpdateSocialSpinCount{"SlotsBankModel_onUpdateSocialSpinCount"}; // sent by the code that changes a count
};

}
