#include "Kernel.h"
#include "games/ActionCommands.h"
#include "games/BaseGameData.h"
#include "games/Jackpots.h"
#include "games/LeaveQuestion.h"
#include "games/LobbyMenuSettingsModel.h"
#include "games/SlotsLobbyModel.h"
#include "games/SlotsUtil.h"
#include "games/Travel.h"
#include "records/SeatSummary.h"

namespace features {

void installGames(Kernel& k)
{
    using namespace model;
    k.classes.add<dataModel::BaseGameData, dataModel::SeatSummary, dataModel::TablePlayer>();
    k.classes.add<dataModel::GameSummary, dataModel::AvailableGamesResponse>();
    k.classes.add<dataModel::spec::FeaturedGameSpec, dataModel::spec::LobbyMenuSettings, dataModel::spec::TopMenu,
        dataModel::spec::NewTopMenu>();
    k.injector.singleton<LobbyMenuSettingsModel>();
    k.injector.singleton<Jackpots>();
    k.injector.singleton<SlotsLobbyModel>();
    k.injector.singleton<util::SlotsUtil>();
    k.injector.singleton<ActionModel>();
    k.injector.singleton<games::LeaveQuestion>();
    k.injector.singleton<games::Travel>();
    for (const char* signal : {"LeaveTableCommandSignal", "TournamentEndedSignal"})
        k.injector.singleton<BaseSignal>(signal);

    k.commands.map<BaseSignal, command::action::ProcessActionCommand>("ProcessNextActionSignal");
    k.commands.map<signals::ActionCommandSignal, command::action::DefaultActionCommand>(ActionModel::DEFAULT_ACTION_ID);
}

}
