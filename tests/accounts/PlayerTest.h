#pragma once
#include "player/ZAZSlotsPlayerModel.h"
#include "records/BaseSpec.h"
#include "server/GameSpecs.h"
#include "support/game/ServerTest.h"

// The player model and the account services, with a game server whose answers the test sets.
class PlayerTest : public ServerTest {
protected:
    PlayerTest();

    void loadSpecs(std::initializer_list<Value> more = {}); // levels begin at 0, 100, 300 and 600 experience
    void take(const Value& record); // updates the player as an answer does
    void watch(BaseSignal&); // records its dispatches in `heard`: "onChipsChangedSignal 100"
    std::vector<std::string> takeHeard() { return std::exchange(heard, {}); }
    std::vector<std::string> takeAsked(); // requests since the last call; the number of "rrid" is removed

    model::ZAZSlotsPlayerModel& player;
    std::vector<std::string> heard;
    Scope scope;

private:
    size_t _taken = 0;
};
