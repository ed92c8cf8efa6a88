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

// Who decides the spins of slot machines. What a spin brings comes with BetableSlotsBetResponseSignal.
class ISlotsService {
public:
    using Paylines = std::vector<std::vector<int32_t>>; // each line's row on every reel

    virtual ~ISlotsService() = default;
    virtual void getSlotsBank() = 0;
    virtual void sit(int32_t specId) = 0;
    virtual void sitWithFriend(const std::string& friendId, int32_t specId) = 0;
    virtual void sitAtTournament(int32_t specId) = 0;
    virtual void sitAtPremiumTournament(int32_t specId, int32_t entryId) = 0;
    virtual void sitAtTokenTournament(int32_t specId) = 0;
    virtual void leave() = 0;
    virtual void bet(double amount, const Paylines&, double bankId) = 0;
    virtual void freeSpin(double bankId) = 0;
    virtual void socialSpin(double bankId) = 0;
    virtual std::string accessToken() const = 0; // machines don't spin without one
    virtual bool isProcessing() const = 0;
    virtual void abort() = 0;
    virtual void tournamentRematch() = 0;
    virtual void setResponseClass(const Class&) = 0; // of what a spin brings
    virtual void keepAlive() = 0;
    virtual void startAutoKeepAlive() = 0; // counted
    virtual void stopAutoKeepAlive() = 0;
    virtual void skillGameRequest(const Value& fields) = 0;
    virtual BaseSignal* skillGameSignal() = 0; // these two may be none
    virtual BaseSignal* sitSuccessfulSignal() = 0;
};

}

namespace model {

// What friends leave for the player at the slot machines, by machine.
class ISlotsBankModel {
public:
    using Donors = std::vector<Ref<const dataModel::PlayerIdentity>>;
    virtual ~ISlotsBankModel() = default;
    virtual Donors& getSocialSpinDonors(int32_t specId) = 0; // whose spins the player has not seen yet
    virtual void incrementSocialSpinCount(int32_t specId, int32_t amount = 1) = 0;
    BaseSignal onUpdateSocialSpinCount{"SlotsBankModel_onUpdateSocialSpinCount"}; // for whoever has changed a count to tell
};

}
