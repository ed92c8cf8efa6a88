#pragma once
#include "doors/Store.h"
#include "wiring/Inject.h"

namespace model {
class ExperimentModel;
class IGameSpecs;
class PlayerModel;
}

namespace util {

// Calculates what a package gives to this player. Nothing is cached, because specs, tier and sales may change.
class PackageUtil : public Object, public IPackageUtil {
public:
    // The parts of an amount. The total is rounded separately, so it may differ from their sum by one.
    struct Quote {
        double base = 0, vipBonus = 0, saleBonus = 0, total = 0;
    };
    Quote quote(int32_t packageSpecId) const;
    double computePurchaseAmount(int32_t packageSpecId, bool useBonusMultipliers) const override;

private:
    double baseAmount(int32_t packageSpecId) const;

    Inject<model::IGameSpecs> _specs;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::PlayerModel> _player;
};

}
