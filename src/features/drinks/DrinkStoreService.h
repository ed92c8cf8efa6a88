#pragma once
#include "doors/Drinks.h"
#include "server/BaseService.h"

namespace model {
class DrinksModel;
class GenericToasterModel;
class IMasterControlProgram;
class SlotsBankModel;
class ZAZSlotsPlayerModel;
}
namespace sounds {
class ISoundManager;
}

namespace service {

class IPlayerService;

// Buys drinks. What the server has charged comes with the next player record.
class DrinkStoreService : public BaseService, public IDrinkStoreService {
public:
    void buyDrink(int32_t specId, const std::string& currencyType) override;
    // The player pays for somebody else's drink.
    void treat(const dataModel::spec::DrinkSpec&, const dataModel::PlayerIdentity& recipient);
    void getDrinkStates() override; // at most every 30 seconds
    void refresh(); // requests the player record; waits while the reels spin, because the record contains the result of the spin

protected:
    void postConstruct() override;

private:
    void served(const Value& answer, const dataModel::Response&);
    void treated(const dataModel::spec::DrinkSpec&, const dataModel::PlayerIdentity& recipient, const Value& answer,
        const dataModel::Response&);

    std::optional<double> _spinningSince;
    bool _isRefreshDue = false;

    Inject<model::DrinksModel> _drinks;
    Inject<model::GenericToasterModel> _toasters;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::SlotsBankModel> _bank;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<BaseSignal> _reelsStarted{"SlotsReelsStarted"}, _reelsStopped{"SlotsReelsStopped"};
    Inject<IPlayerService> _players;
    Inject<sounds::ISoundManager> _sounds;
};

}
