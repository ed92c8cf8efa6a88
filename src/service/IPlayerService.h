#pragma once
#include <string>

namespace service {

// The player's own data at the game server.
class IPlayerService {
public:
    virtual ~IPlayerService() = default;
    virtual void setLocale(const std::string& localeId) = 0; // the game then starts again in that language
};

}
