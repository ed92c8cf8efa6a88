#pragma once
#include "app/FeatureList.h"
#include <span>

class Kernel;

// What each room brings into the game: its classes, services, views, and commands for named signals.
namespace features {

using Install = void(Kernel&);

// All rooms, each behind what it stands on. Display and controls of the platform are there before.
std::span<Install* const> all();

// What several features stand on.
Install installCore, installMachines, installGames, installServer, installUi, installAnimations, installViewLayout,
    installResources, installSounds, installView, installPopups;

// Logging in and out, and who hands out the server's news, without the screens that installAccounts and installEvents add.
Install installLogin, installEventQueues;

// installQuests for src/features/quests, and so on. The build reads them from rooms.txt.
Install ALL_FEATURES;

}
