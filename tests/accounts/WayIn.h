#pragma once
#include "player/ZAZSlotsPlayerModel.h"
#include "server/LoginModel.h"
#include "support/game/Start.h"
#include "support/game/TestGame.h"

// The game from its start to the logged in player, without its screens.
class WayIn : public TestGame {
public:
    explicit WayIn(const TestHome* device = nullptr);

    template <class T> T& get(std::string_view name = {}) { return injector.get<T>(name); }
    BaseSignal& signal(std::string_view name) { return get<BaseSignal>(name); }
    void start() { _start.begin(); }
    void logOut();
    int count(std::string_view signal) const; // dispatches since the start
    std::vector<std::string> takeRequests(); // since the last call: "user/login kesId=1001&..."

    model::ZAZSlotsPlayerModel& player() { return get<model::ZAZSlotsPlayerModel>(); }

private:
    void watch(BaseSignal&);

    Scope _scope;
    std::map<std::string, int, std::less<>> _counts;
    Start _start;
    size_t _takenRequests = 0;
};
