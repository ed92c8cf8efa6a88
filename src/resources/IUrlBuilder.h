#pragma once
#include "base/Value.h"

namespace resources {

// Turns paths of a server into addresses.
class IUrlBuilder {
public:
    virtual ~IUrlBuilder() = default;
    virtual std::string buildUrl(std::string_view path, const Value& params = {}, int retry = 0) = 0;
};

}
