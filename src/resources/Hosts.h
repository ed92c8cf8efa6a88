#pragma once
#include <string>
#include <string_view>

namespace resources {

std::string hostOf(std::string_view url); // in lower case; empty for files and paths
inline bool isWithin(std::string_view host, std::string_view domain) // "cdn.vesperoll.example" is within "vesperoll.example"
{
    return !domain.empty() && host.ends_with(domain)
        && (host.size() == domain.size() || host[host.size() - domain.size() - 1] == '.');
}
// The hashed file name in an address of a content host: "d41d8.webp" in "https://host/d41d8.webp?orig=...". It consists of small
// letters, digits and dots. Empty if there is none.
std::string_view hashedName(std::string_view url);

}
