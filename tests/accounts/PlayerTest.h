#pragma once
#include "player/ZAZSlotsPlayerModel.h"
#include "records/BaseSpec.h"
#include "server/GameSpecs.h"
#include "support/game/ServerTest.h"

// The player and his services, with a game server that says what the test wants. Specs are there when the test says so.
class PlayerTest : public ServerTest {
protected:
    PlayerTest();

    void loadSpecs(std::initializer_list<Value> more = {}); // levels begin at 0, 100, 300 and 600
    void take(const Value& record); // as answers do
    void watch(BaseSignal&); // writes its dispatches to `heard`: "onChipsChangedSignal 100"
    std::vector<std::string> takeHeard() { return std::exchange(heard, {}); }
    std::vector<std::string> takeAsked(); // requests since the last time; "rrid" without its number

    model::ZAZSlotsPlayerModel& player;
    std::vector<std::string> heard;
    Scope scope;

private:
    size_t _taken = 0;
};
