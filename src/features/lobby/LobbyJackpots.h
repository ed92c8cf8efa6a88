#pragma once
#include "games/LobbyButtonData2.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace model {
class Jackpots;
}
namespace processes {
class ProcessManager;
}
namespace service {
class ThemeService;
}

namespace mediator {

// Asks the server for the jackpots on a lobby's tiles, as long as the lobby is open.
class LobbyJackpots : public Scoped {
public:
    using Tiles = std::vector<Ref<dataModel::LobbyButtonData2>>;
    enum Machines { Slots, VideoPoker };
    void follow(Tiles, Machines = Slots); // replaces the previous tiles

private:
    void ask();
    void slotsArrived();
    void videoPokerArrived();
    template <class States> void arrived(const States*);

    Tiles _tiles;
    Machines _machines = Slots;
    bool _isAsking = false;
    Call _asking;

    Inject<model::Jackpots> _jackpots;
    Inject<processes::ProcessManager> _time;
    Inject<service::ThemeService> _themes;
    Inject<BaseSignal> _jackpotsArrived{"JackpotDataRecievedSignal"};
};

}
