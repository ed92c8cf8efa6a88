#pragma once
#include "doors/Drinks.h"
#include "server/BaseService.h"

namespace model {
class DrinksModel;
class GenericToasterModel;
class IMasterControlProgram;
class ZAZSlotsPlayerModel;
}
namespace signals {
struct DisplayMessagePopupSignal;
}
namespace sounds {
class ISoundManager;
}

namespace service {

class IPlayerService;

// Orders at the bar. The server serves; what it has charged comes with the player's record.
class DrinkStoreService : public BaseService, public IDrinkStoreService {
public:
    void buyDrink(int32_t specId, const std::string& currencyType) override;
    void treat(const dataModel::spec::DrinkSpec&, const dataModel::PlayerIdentity& recipient); // at the player's expense
    void getDrinkStates() override; // at most every 30 seconds
    void refresh(); // the player's record; not while the reels spin, for it knows how they end

protected:
    void postConstruct() override;

private:
    void served();
    void treated(const dataModel::spec::DrinkSpec&, const dataModel::PlayerIdentity& recipient, const Value& answer,
        const dataModel::Response&);

    std::optional<double> _lastStatesRequest, _spinningSince;
    bool _isRefreshDue = false;

    Inject<model::DrinksModel> _drinks;
    Inject<model::GenericToasterModel> _toasters;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<BaseSignal> _reelsStarted{"SlotsReelsStarted"}, _reelsStopped{"SlotsReelsStopped"};
    Inject<IPlayerService> _players;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    InjectOptional<sounds::ISoundManager> _sounds;
};

}
