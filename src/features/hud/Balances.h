#pragma once
#include "hud/HudPart.h"

namespace dataModel::spec {
struct LevelSpec;
}
namespace model {
class IGameSpecs;
class IMasterControlProgram;
class ZAZSlotsPlayerModel;
}
namespace service {
class IHostPage;
class IStatsService;
}
namespace ui::controls {
class OdometerLabel;
}
namespace view {
class IInterstitialManager;
}

namespace mediator::hud {

// The player's balances and level, and the ways to buy more.
class Balances : public HudPart {
public:
    using HudPart::HudPart;
    void viewLoaded() override;
    void registerListeners() override;

    void showAll();
    void updateChips(double);
    void updateZolts(double);
    void updateBingoBeans(double);
    void updateXp(uint32_t xp);

private:
    ui::controls::OdometerLabel* chipsCounter() const;
    void buyChips();
    void buyZolts();
    void shop(const char* tab);

    Ref<const dataModel::spec::LevelSpec> _levelSpec;
    double _lastChipAmount = 0;

    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<BaseSignal> _newLevel{"CelebrateLevelSignal"};
    InjectOptional<service::IHostPage> _page;
    InjectOptional<service::IStatsService> _profiles;
    InjectOptional<view::IInterstitialManager> _interstitials;
};

}
