#pragma once
#include "base/Object.h"

namespace dataModel::spec {

// Data that mean a spec name its class and id.
struct SpecReference : Record {
    const Class* specClass = nullptr; // none: this client does not know it
    int32_t specId = 0;
    static void describe(Describe<SpecReference>&);
};

}
