#pragma once
#include "base/Value.h"

namespace resources {

// Converts paths on a server to addresses.
class IUrlBuilder {
public:
    virtual ~IUrlBuilder() = default;
    virtual std::string buildUrl(std::string_view path, const Value& params = {}, int retry = 0) = 0;
};

}
