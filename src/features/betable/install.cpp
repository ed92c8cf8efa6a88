#include "Kernel.h"
#include "betable/BetableAuthCommand.h"
#include "betable/BetablePlayerModel.h"
#include "betable/Messages.h"
#include "doors/PropertyChangedSignal.h"

namespace features {

void installBetable(Kernel& k)
{
    k.classes.add<data::betable::body::SessionCreate, data::betable::body::WalletGet>();
    k.injector.singleton<model::BetablePlayerModel>();
    k.injector.singleton<signals::PropertyChangedSignal>("BetablePlayerModelChanged");
    k.injector.singleton<BaseSignal>("BetableAuthCompleteSignal");
    k.commands.map<signals::command::BetableAuthCommandSignal, command::BetableAuthCommand>();
}

}
