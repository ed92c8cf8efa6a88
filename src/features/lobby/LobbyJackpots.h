#pragma once
#include "core/ProcessManager.h"
#include "games/LobbyButtonData2.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <map>

namespace model {
struct JackpotThemeStateModel;
}
namespace service {
class ThemeService;
}

namespace mediator {

// Lets the jackpots on a lobby's tiles grow. They start with the server's amounts of two minutes ago, so they never exceed the
// real ones.
class LobbyJackpots : public Scoped {
public:
    using Tile = dataModel::LobbyButtonData2;
    using Tiles = std::vector<Ref<Tile>>;
    enum Machines { Slots, VideoPoker };
    void follow(Tiles, Machines = Slots); // replaces the previous tiles

    static double rate(double a, double b); // chips per second; a and b are a minute apart
    // The rate to reach the server's amount of a minute ago.
    static double growth(const model::JackpotThemeStateModel&, double shown);

private:
    void ask();
    void slotsArrived();
    void videoPokerArrived();
    template <class States> void arrived(const States*);
    void begin(Tile&, const model::JackpotThemeStateModel&);
    void goOn(Tile&, const model::JackpotThemeStateModel&);

    Tiles _tiles;
    Machines _machines = Slots;
    bool _hasBegun = false, _isAsking = false;
    std::map<const Tile*, Date> _lastWins; // the last win known for each tile
    Call _asking;

    Inject<processes::ProcessManager> _processes;
    Inject<service::ThemeService> _themes;
    Inject<BaseSignal> _jackpotsArrived{"JackpotDataRecievedSignal"};
};

}
