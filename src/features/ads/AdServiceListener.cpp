#include "ads/AdServiceListener.h"
#include "base/Log.h"
#include "machines/SlotMachineSpec.h"
#include "machines/SlotsBetResponse.h"
#include "player/PlayerModel.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"

namespace service {

bool AdCounters::Trigger::add()
{
    if (cap <= 0 || ++count < cap)
        return false;
    count = 0;
    return true;
}

void AdCounters::setLimits(const Dictionary<std::string, int32_t>& limits)
{
    const std::pair<const char*, int32_t*> caps[] = {{"numberOfSpinsForDisplay", &spins.cap},
        {"numberOfHandsForDisplay", &hands.cap}, {"numberOfVideoPokerHandsForDisplay", &videoPokerHands.cap},
        {"lobbyExitsForDisplay", &exits.cap}, {"levelToReachForDisplay", &minLevel}};
    for (const auto& [name, cap] : caps) {
        if (const int32_t* limit = limits.find(name))
            *cap = *limit;
    }
}

void AdServiceListener::postConstruct()
{
    if (_reelsStopped)
        listen(*_reelsStopped, &AdServiceListener::onSpin);
    if (_leaveTable)
        listen(*_leaveTable, &AdServiceListener::onTableLeave);
    if (_table)
        listen(_table->onClearTable, &AdServiceListener::onHand);
    _counters->setLimits(_specs->settings().adServiceLimits);
    if (_spinAnswered)
        listen(*_spinAnswered, &AdServiceListener::spinAnswered);
    if (_campaigns)
        _campaigns->init();
}

bool AdServiceListener::count(AdCounters::Trigger AdCounters::*trigger)
{
    return enabled() && ((*_counters).*trigger).add();
}

bool AdServiceListener::onSpin()
{
    const bool isDue = count(&AdCounters::spins);
    _queued |= isDue;
    if (_queued && !_ignoreSpin)
        displayInterstitial();
    return isDue;
}

bool AdServiceListener::onHand()
{
    const bool isDue = count(&AdCounters::hands);
    if (isDue)
        displayInterstitial();
    return isDue;
}

bool AdServiceListener::enabled() const
{
    return !_player->buyer && mayBeInterrupted();
}

bool AdServiceListener::mayBeInterrupted() const
{
    return _player->level() >= _counters->minLevel && !(_table && _table->isInTournament()) && !isAtTournament();
}

bool AdServiceListener::isAtTournament() const
{
    return _machine && _machine->tournament;
}

// Called before the reels stop.
void AdServiceListener::spinAnswered(const data::betable::SlotsBetResponse& answer)
{
    _machine = _specs->getSpec<dataModel::spec::SlotMachineSpec>(answer.specId);
    _ignoreSpin = answer.spinPayout() >= 1 || answer.xp > 0 || isAtTournament() || answer.freeSpinsRemaining > 0;
}

}
