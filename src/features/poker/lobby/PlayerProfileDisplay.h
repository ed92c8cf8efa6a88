#pragma once
#include "view/BaseView.h"

namespace model {
class IDrinksModel;
class ZAZSlotsPlayerModel;
}
namespace service {
class IStatsService;
}

namespace view {

class IInterstitialManager;
class ViewLayerManager;

// The player's bar in the hold'em lobby: picture, balances and open drinks.
class PlayerProfileDisplayView : public BaseView {
public:
    PlayerProfileDisplayView();
    void showDrinks(); // the first two open ones
    static void describe(Describe<PlayerProfileDisplayView>&);

protected:
    void layoutComplete() override;

private:
    void showPurses();

    Inject<model::ZAZSlotsPlayerModel> _own;
    Inject<ViewLayerManager> _layers;
    InjectOptional<IInterstitialManager> _offers;
    InjectOptional<model::IDrinksModel> _drinks;
    InjectOptional<service::IStatsService> _profiles;
};

}
