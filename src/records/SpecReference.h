#pragma once
#include "base/Object.h"

namespace dataModel::spec {

// Refers to a spec by class and id.
struct SpecReference : Record {
    const Class* specClass = nullptr; // null: unknown to this client
    int32_t specId = 0;
    static void describe(Describe<SpecReference>&);
};

}
