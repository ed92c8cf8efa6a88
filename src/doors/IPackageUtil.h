#pragma once
#include <cstdint>

namespace util {

// What a package of the store is worth.
class IPackageUtil {
public:
    virtual ~IPackageUtil() = default;
    virtual int32_t computePurchaseAmount(int32_t packageSpecId, bool useBonusMultipliers) const = 0;
};

}
