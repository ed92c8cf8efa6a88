#include "Access.h"
#include "../Secrets.h"
#include <utility>

namespace house {

bool Access::takesPassword(std::string_view given)
{
    if (!sentPassword.empty() && opens(given, sentPassword))
        password = std::exchange(sentPassword, "");
    return !password.empty() && opens(given, password);
}

bool Access::takesToken(const std::string& device, std::string_view given)
{
    const std::string locked = lockedToken(given);
    const auto own = tokens.find(device), expected = own == tokens.end() ? tokens.find("") : own;
    const auto used = usedTokens.find(device); // is all that the device has if the next one got lost on its way
    const bool isKnown
        = (expected != tokens.end() && locked == expected->second) || (used != usedTokens.end() && locked == used->second);
    if (isKnown)
        usedTokens[device] = locked;
    return isKnown;
}

void Access::giveToken(const std::string& device, std::string_view token)
{
    tokens.erase("");
    tokens[device] = lockedToken(token);
}

}
