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
    double getBaseAmount(int32_t packageSpecId) const override;
    double getVIPBonusAmount(int32_t packageSpecId) const override;
    double getSaleBonusAmount(int32_t packageSpecId) const override;
    double computePurchaseAmount(int32_t packageSpecId, bool useBonusMultipliers) const override;

private:
    double boostedAmount(int32_t packageSpecId) const; // with the bonus from the players club

    Inject<model::IGameSpecs> _specs;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::PlayerModel> _player;
};

}
