#include "dataModel/PlayerIdentity.h"
#include "reflect/Describe.h"

namespace dataModel {

void PlayerIdentity::describe(Describe<PlayerIdentity>& c)
{
    using T = PlayerIdentity;
    c.fields<&T::userId>();
}

void TablePlayer::describe(Describe<TablePlayer>& c)
{
    c.base<PlayerIdentity>();
}

}
