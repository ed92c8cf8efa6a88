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

// Base of the ad services. Counts what is played, and shows a due ad at a suitable moment: never after a win, and not during free
// spins.
class AdServiceListener : public Scoped, public IAdService {
public:
    // Each of these counts one event, and returns true when an ad is due.
    bool onSpin(); // all reels have stopped
    bool onHand(); // a blackjack table is cleared
    virtual bool onVideoPokerHand(double /*won*/) { return count(&AdCounters::videoPokerHands); }
    virtual bool onTableLeave() { return count(&AdCounters::exits); }

protected:
    void postConstruct() override;
    virtual bool enabled() const; // no ads for buyers, for beginners and in tournaments
    bool mayBeInterrupted() const; // like enabled(), but also true for buyers
    bool _queued = false; // an ad is due, but wasn't shown yet

private:
    bool count(AdCounters::Trigger AdCounters::*);
    void spinAnswered(const data::betable::SlotsBetResponse&);
    bool isAtTournament() const;

    Ref<const dataModel::spec::SlotMachineSpec> _machine; // the machine of the latest spin
    bool _ignoreSpin = false; // no ad after the current spin

    Inject<AdCounters> _counters;
    Inject<model::IGameSpecs> _specs;
    Inject<model::PlayerModel> _player;
    InjectOptional<ICrossPromoService> _campaigns;
    InjectOptional<model::ITableModel> _table;
    InjectOptional<signals::BetableSlotsBetResponseSignal> _spinAnswered;
    InjectOptional<BaseSignal> _reelsStopped{"SlotsReelsStopped"}, _leaveTable{"LeaveTableCommandSignal"};
};

}
