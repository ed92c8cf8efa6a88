#include "Kernel.h"
#include "betable/BetableAuthCommand.h"
#include "betable/BetablePlayerModel.h"
#include "betable/Messages.h"
#include "doors/PropertyChangedSignal.h"
#include "reflect/Describe.h"

void dataModel::view::OAuthData::describe(Describe<OAuthData>& c)
{
    using T = OAuthData;
    c.fields<&T::authUrl, &T::tokenUrl, &T::apiKey, &T::apiSecret, &T::redirectUrl>();
}

namespace features {

void installBetable(Kernel& k)
{
    k.classes.add<data::betable::body::SessionCreate, data::betable::body::WalletGet, dataModel::view::OAuthData>();
    k.injector.singleton<model::BetablePlayerModel>();
    k.injector.singleton<signals::PropertyChangedSignal>("BetablePlayerModelChanged");
    k.injector.singleton<BaseSignal>("BetableAuthCompleteSignal");
    k.commands.map<signals::command::BetableAuthCommandSignal, command::BetableAuthCommand>();
}

}
