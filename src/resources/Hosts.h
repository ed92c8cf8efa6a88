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
// What a content host calls a file, "d41d8.webp" of "https://host/d41d8.webp?orig=...": small letters, digits and dots. Empty
// when the address has no such part.
std::string_view hashedName(std::string_view url);

}
