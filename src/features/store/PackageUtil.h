#pragma once
#include "doors/Store.h"
#include "wiring/Inject.h"

namespace model {
class ExperimentModel;
class IGameSpecs;
class PlayerModel;
}

namespace util {

// Reads everything anew each time: specs, tier and sales may have changed.
class PackageUtil : public Object, public IPackageUtil {
public:
    // What is shown side by side. The total is computed on its own and may differ from the sum by one.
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
