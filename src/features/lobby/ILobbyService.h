#pragma once
#include <cstdint>

namespace service {

// What lobbies ask the game server for.
class ILobbyService {
public:
    virtual ~ILobbyService() = default;
    virtual void getCurrentBJTournamentTheme() = 0; // both end in "UpdatedTournamentThemeSignal"
    virtual void getCurrentSlotsTournamentTheme() = 0;
    virtual void unlockTheme(int32_t themeId) = 0; // for the premium currency; ends in "RefreshLobbyData", or in a message
};

}
