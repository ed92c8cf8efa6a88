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

// Requests of slot machines to the game server, which decides all spins. The result of a spin arrives with
// BetableSlotsBetResponseSignal, a failure with SlotsBetFailure.
class ISlotsService {
public:
    using Paylines = std::vector<std::vector<int32_t>>; // for each payline its row on each reel

    virtual ~ISlotsService() = default;
    virtual bool isReady() const = 0; // false: spins are not possible yet

    // Take a seat. To leave it, use ILeavableGame. With a friend the player enters that player's tournament, otherwise the next
    // one.
    virtual void sit(int32_t specId) = 0;
    virtual void sitWithFriend(const std::string& friendId, int32_t specId) = 0;
    virtual void sitAtTournament(int32_t specId, const std::string& friendId = {}) = 0;
    virtual void sitAtPremiumTournament(int32_t specId, int32_t entryId, const std::string& friendId = {}) = 0;
    virtual void sitAtTokenTournament(int32_t specId, const std::string& friendId = {}) = 0;
    virtual void tournamentRematch() = 0;
    Signal<> sitSuccessfulSignal; // the player has a seat

    virtual void bet(double lineBet, const Paylines&, double bankId) = 0;
    virtual void freeSpin(double bankId) = 0;
    virtual void socialSpin(double bankId) = 0;
    virtual void setResponseClass(const Class&) = 0; // the record class that spin results are read into
    virtual bool isProcessing() const = 0;
    virtual void abort() = 0;

    // Asks for the other players at the machine, and tells the server that the player is still there.
    virtual void getSlotsBank() = 0;
    virtual void keepAlive() = 0;
    virtual void startAutoKeepAlive() = 0; // calls are counted: each start needs a stop
    virtual void stopAutoKeepAlive() = 0;

    // Sends the result of a skill game within a machine; skillGameSignal brings its payout.
    virtual void skillGameRequest(const Value& fields) = 0;
    Signal<const Value&> skillGameSignal;
};

}

namespace model {

// Free spins that friends have given the player, for each machine ("social spins").
class ISlotsBankModel {
public:
    using Donors = std::vector<Ref<const dataModel::PlayerIdentity>>;
    virtual ~ISlotsBankModel() = default;
    virtual Donors& getSocialSpinDonors(int32_t specId) = 0; // friends whose gift has not been shown yet
    virtual int32_t getSocialSpinCount(int32_t specId) = 0; // unused social spins
    virtual void incrementSocialSpinCount(int32_t specId, int32_t amount = 1) = 0;
    BaseSignal onUpdateSocialSpinCount{"SlotsBankModel_onUpdateSocialSpinCount"}; // whoever changes a count must dispatch it
};

}
