#pragma once
#include "base/Value.h"

namespace resources {

// Converts paths on the content hosts to addresses.
class IUrlBuilder {
public:
    virtual ~IUrlBuilder() = default;
    virtual std::string buildUrl(std::string_view path, const Value& params = {}, int retry = 0) = 0;

    // The addresses of the hosts, separated by blanks, each ending in "/".
    virtual std::string assetUrls() const = 0;
    virtual void setAssetUrls(std::string_view) = 0;
};

}
