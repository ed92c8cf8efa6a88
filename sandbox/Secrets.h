#pragma once
#include <string>
#include <string_view>

namespace house {

std::string newSecret(); // 32 hexadecimal digits

// How the house keeps what only its guests know: it can tell whether somebody knows it, and no more.
std::string lockedPassword(std::string_view password); // another one each time; empty when there is none
bool opens(std::string_view password, std::string_view locked);
std::string lockedToken(std::string_view token); // for secrets that nobody can guess

}
