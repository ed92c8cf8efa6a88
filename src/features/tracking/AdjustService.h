#pragma once
#include "device/Attribution.h"
#include "doors/Tracking.h"
#include "wiring/Inject.h"

namespace model {
class PlayerModel;
}

namespace service {

class IStatsController;

// Reports what the player does to the network whose ad has brought them to the game.
class AdjustService : public Scoped, public IAdjustService {
public:
    std::optional<std::string> campaignName() const override { return _campaign; }
    void trackBet() override;
    void trackSocialInteraction() override;
    void trackPurchase(uint32_t amountInCents, const std::string& currencyCode) override;

protected:
    void postConstruct() override;

private:
    std::string tokenOf(const std::string& event) const; // the network's token for an event
    void trackMilestone(
        const char* kind, std::initializer_list<const char*> counters, std::initializer_list<uint32_t> milestones);
    void attributed(const std::string& campaign);

    std::optional<std::string> _campaign;

    Inject<device::Attribution> _network;
    Inject<model::PlayerModel> _player;
    Inject<IStatsController> _stats;
    Inject<std::string> _appToken{"adjustAppToken"}, _product{"product"};
    InjectOptional<std::vector<std::string>> _events{"adjustEvents"}; // event and token, for example "bet10:abc123"
};

}
