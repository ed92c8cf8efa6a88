#pragma once
#include <cstdint>

namespace service {

// Requests of the lobbies.
class ILobbyService {
public:
    virtual ~ILobbyService() = default;
    virtual void getCurrentBJTournamentTheme() = 0; // both end in "UpdatedTournamentThemeSignal"
    virtual void getCurrentSlotsTournamentTheme() = 0;
    virtual void unlockTheme(int32_t themeId) = 0; // with the premium currency; ends in "RefreshLobbyData" or a message
};

}
