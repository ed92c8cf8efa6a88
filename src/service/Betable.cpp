#include "Kernel.h"
#include "command/BetableAuthCommand.h"
#include "data/betable/Messages.h"
#include "model/BetablePlayerModel.h"
#include "service/Forward.h"
#include "signals/GameSignals.h"
#include "signals/command/CommandSignals.h"

void service::installBetable(Kernel& k)
{
    k.classes.add<data::betable::body::SessionCreate, data::betable::body::WalletGet>();
    k.injector.singleton<model::BetablePlayerModel>();
    k.injector.singleton<signals::PropertyChangedSignal>("BetablePlayerModelChanged");
    k.injector.singleton<BaseSignal>("BetableAuthCompleteSignal");
    k.commands.map<signals::command::BetableAuthCommandSignal, command::BetableAuthCommand>();
}
