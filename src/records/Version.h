#pragma once
#include "base/Value.h"

namespace dataModel {

// A version such as "1.2.3". Missing or invalid parts count as 0.
struct Version {
    int32_t major = 0, minor = 0, patch = 0;

    Version() = default;
    explicit Version(const Value&);
    std::string toString() const;
    Value jsonValue() const { return toString(); }
    bool operator==(const Version&) const = default;
};

}
