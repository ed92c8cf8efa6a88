#pragma once
#include "ads/AdCounters.h"
#include "doors/Ads.h"
#include "doors/Blackjack.h"
#include "doors/Slots.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace dataModel::spec {
struct SlotMachineSpec;
}
namespace model {
class IGameSpecs;
class PlayerModel;
}

namespace service {

// Hears what is played, and when an ad is due has it shown in a moment that is good for it: never over a win, and not while the
// machine plays by itself. Those who show ads build on it.
class AdServiceListener : public Scoped, public IAdService {
public:
    // Each counts one, and is true when an ad is due.
    bool onSpin(); // all reels have stopped
    bool onHand(); // a blackjack table is cleared
    virtual bool onVideoPokerHand(double /*won*/) { return count(&AdCounters::videoPokerHands); }
    virtual bool onTableLeave() { return count(&AdCounters::exits); }

protected:
    void postConstruct() override;
    virtual bool enabled() const; // buyers, beginners and tournaments are left alone
    bool mayBeInterrupted() const; // the same, buyers too
    bool _queued = false; // an ad waits for its moment

private:
    bool count(AdCounters::Trigger AdCounters::*);
    void spinAnswered(const data::betable::SlotsBetResponse&);
    bool isAtTournament() const;

    Ref<const dataModel::spec::SlotMachineSpec> _machine; // of the latest spin
    bool _ignoreSpin = false; // the spin that stops next is no moment for an ad

    Inject<AdCounters> _counters;
    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    InjectOptional<ICrossPromoService> _campaigns;
    InjectOptional<model::ITableModel> _table;
    InjectOptional<signals::BetableSlotsBetResponseSignal> _spinAnswered;
    InjectOptional<BaseSignal> _reelsStopped{"SlotsReelsStopped"}, _leaveTable{"LeaveTableCommandSignal"};
};

}
