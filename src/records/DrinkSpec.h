#pragma once
#include "records/SharedSpecs.h"

namespace dataModel::spec {

// A drink that brings luck for a while.
struct DrinkSpec : CurrencyPurchasableSpec {
    int32_t maxActionCount = 0; // sips
    static void describe(Describe<DrinkSpec>&);
};

}
