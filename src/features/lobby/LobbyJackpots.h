#pragma once
#include "core/ProcessManager.h"
#include "games/LobbyButtonData2.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <map>

namespace model {
struct SlotThemeStateModel;
}
namespace service {
class ThemeService;
}

namespace mediator {

// Lets the jackpots of a lobby's slot machines grow as the server tells: from where they stood two minutes ago, never ahead of
// it.
class LobbyJackpots : public Scoped {
public:
    using Tile = dataModel::LobbyButtonData2;
    using Tiles = std::vector<Ref<Tile>>;
    void follow(Tiles); // instead of those before

    static double rate(double a, double b); // chips in a second, of two values a minute apart

private:
    void ask();
    void arrived();
    void begin(Tile&, const model::SlotThemeStateModel&) const;
    void goOn(Tile&, const model::SlotThemeStateModel&);

    Tiles _tiles;
    bool _hasBegun = false, _isAsking = false;
    std::map<const Tile*, Date> _lastWins; // that each tile has shown
    Call _asking;

    Inject<processes::ProcessManager> _processes;
    Inject<service::ThemeService> _themes;
    Inject<BaseSignal> _jackpotsArrived{"JackpotDataRecievedSignal"};
};

}
