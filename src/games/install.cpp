#include "Kernel.h"
#include "games/ActionCommands.h"
#include "games/BaseGameData.h"
#include "games/SlotsUtil.h"
#include "records/SeatSummary.h"

namespace features {

void installGames(Kernel& k)
{
    using namespace model;
    k.classes.add<dataModel::BaseGameData, dataModel::SeatSummary, dataModel::TablePlayer>();
    k.injector.singleton<util::SlotsUtil>();
    k.injector.singleton<ActionModel>();

    k.commands.map<BaseSignal, command::action::ProcessActionCommand>("ProcessNextActionSignal");
    k.commands.map<signals::ActionCommandSignal, command::action::DefaultActionCommand>(ActionModel::DEFAULT_ACTION_ID);
}

}
