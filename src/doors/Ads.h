#pragma once
#include "base/Object.h"
#include "display/Forward.h"
#include <functional>
#include <string>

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

namespace view {

// Tasks of other makers that pay in a currency.
using MakeOfferwallView = std::function<Ref<display::DisplayObject>(const std::string& currency)>; // "OfferwallView"

}
