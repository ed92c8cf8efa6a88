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

// The player as he goes through the inn: his picture, his purses, and what he drinks.
class PlayerProfileDisplayView : public BaseView {
public:
    PlayerProfileDisplayView();
    void showDrinks(); // the first two of those that are open
    static void describe(Describe<PlayerProfileDisplayView>&);

protected:
    void layoutComplete() override;

private:
    void showPurses();

    Inject<model::ZAZSlotsPlayerModel> _own;
    InjectOptional<IInterstitialManager> _offers;
    InjectOptional<model::IDrinksModel> _drinks;
    InjectOptional<service::IStatsService> _profiles;
};

}
