#include "app/Features.h"

std::span<features::Install* const> features::all()
{
    static constexpr Install* rooms[] = {installCore, installMachines, installGames, installServer, installUi, installAnimations,
        installViewLayout, installResources, installSounds, installView, installPopups, ALL_FEATURES};
    return rooms;
}
