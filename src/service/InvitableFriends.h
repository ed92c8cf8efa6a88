#pragma once
#include "service/IFacebookService.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace model {
class LoginModel;
}

namespace service {

// Friends at the social network who do not play yet. The player must have allowed the game to see his friends; if he has not, he
// is asked.
class InvitableFriends : public Scoped {
public:
    using Friends = IFacebookService::Friends;
    using Done = Callback<bool, const Friends&>; // false: he does not allow it, or the network does not say
    void load(Done);

private:
    void checkPermission(Callback<bool> done);
    void loadAllowed(Done);

    Inject<IFacebookService> _network;
};

}
