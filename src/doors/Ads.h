#pragma once
#include "base/Object.h"

namespace dataModel::spec {
struct CrossPromoSpec;
}

namespace service {

// Invites players to try the makers' other games.
class ICrossPromoService {
public:
    virtual ~ICrossPromoService() = default;
    // By chance, for the view that shows it next. None: there is nothing to promote to this player.
    virtual Ref<const dataModel::spec::CrossPromoSpec> nextInterstitial() = 0;
};

}
