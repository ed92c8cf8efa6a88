#include "resources/Hosts.h"
#include <algorithm>

namespace resources {

namespace {

bool isHashed(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '.';
}

}

std::string hostOf(std::string_view url)
{
    const size_t scheme = url.find("://");
    if (scheme == url.npos)
        return {};
    url.remove_prefix(scheme + 3);
    url = url.substr(0, url.find_first_of("/?#"));
    url.remove_prefix(url.rfind('@') + 1);
    std::string host(url.substr(0, url.find(':')));
    std::ranges::transform(host, host.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
    return host;
}

std::string_view hashedName(std::string_view url)
{
    const size_t query = url.find('?');
    if (query == url.npos)
        return {};
    const std::string_view path = url.substr(0, query), name = path.substr(path.rfind('/') + 1);
    return name.size() < path.size() && std::ranges::all_of(name, isHashed) ? name : std::string_view();
}

}
