#include "app/Features.h"

std::span<features::Install* const> features::all()
{
    static constexpr Install* rooms[] = {installCore, installMachines, installGames, installServer, installUi, installAnimations,
        installViewLayout, installResources, installSounds, installView, installPopups, ALL_FEATURES};
    // clang-format off
    static constexpr Install* rooms[] = {
        installCore,
        installMachines,
        installGames,
        installServer,
        installLanguages,
        installUi,
        installAnimations,
        installViewLayout,
        installResources,
        installSounds,
        installView,
        installPopups,
        installAccounts,
        installEvents,
        installNavigation,
        installFriends,
        installSharing,
        installPlayerEvents,
        installBetable,
        installLogin,
        installLobby,
        installMap,
        installReels,
        installSlots,
        installChat,
        installBonusGames,
        installCollections,
        installDrinks,
        installHud,
        installStore,
        installClub,
        installLimits,
        installSettings,
        installHelp,
        installOffers,
        installInbox,
        installPrizeWheel,
        installProfiles,
        installQuests,
        installUnlocks,
        installStartup,
    };
    // clang-format on
    return rooms;
}
