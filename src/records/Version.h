#pragma once
#include "base/Value.h"

namespace dataModel {

// A release of the game server, "1.2.3". What is missing or no whole number reads as 0.
struct Version {
    int32_t major = 0, minor = 0, patch = 0;

    Version() = default;
    explicit Version(const Value&);
    std::string toString() const;
    Value jsonValue() const { return toString(); }
    bool operator==(const Version&) const = default;
};

}
