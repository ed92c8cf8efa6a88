#include "Kernel.h"
#include "betable/BetablePlayerModel.h"
#include "betable/Messages.h"
#include "doors/PropertyChangedSignal.h"

namespace features {

void installBetable(Kernel& k)
{
    k.classes.add<data::betable::body::SessionCreate, data::betable::body::WalletGet>();
    k.injector.singleton<model::BetablePlayerModel>();
    k.injector.singleton<signals::PropertyChangedSignal>("BetablePlayerModelChanged");
}

}
