#pragma once
#include <string>
#include <string_view>

namespace house {

std::string newSecret(); // 32 hexadecimal digits

// Passwords and tokens are stored as hashes only.
std::string lockedPassword(std::string_view password); // salted, so it differs each time; empty for an empty password
bool opens(std::string_view password, std::string_view locked);
std::string lockedToken(std::string_view token); // a plain hash: use it only for long random secrets

}
