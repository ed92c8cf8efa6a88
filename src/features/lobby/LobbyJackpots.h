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

// Lets the jackpots of a lobby's machines grow as the server tells: from where they stood two minutes ago, never ahead of it.
class LobbyJackpots : public Scoped {
public:
    using Tile = dataModel::LobbyButtonData2;
    using Tiles = std::vector<Ref<Tile>>;
    enum Machines { Slots, VideoPoker };
    void follow(Tiles, Machines = Slots); // instead of those before

    static double rate(double a, double b); // chips in a second, of two values a minute apart
    static double growth(const model::JackpotThemeStateModel&, double shown); // towards where it stood a minute ago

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
    std::map<const Tile*, Date> _lastWins; // that each tile has shown
    Call _asking;

    Inject<processes::ProcessManager> _processes;
    Inject<service::ThemeService> _themes;
    Inject<BaseSignal> _jackpotsArrived{"JackpotDataRecievedSignal"};
};

}
