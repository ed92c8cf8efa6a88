#pragma once
#include "app/FeatureList.h"
#include <span>

class Kernel;

// The install function of each room. It registers the room's classes, services, views, and commands for named signals.
namespace features {

using Install = void(Kernel&);

// All rooms: the shared ones, then the features and machines, each after those that it depends on. The platform's display and
// controls must be installed before.
std::span<Install* const> all();

// Shared rooms
Install installCore, installMachines, installGames, installServer, installUi, installAnimations, installViewLayout,
    installResources, installSounds, installView, installPopups;

// Login and the queues of server events, without the screens that installAccounts and installEvents add.
Install installLogin, installEventQueues;

// One function for each folder in src/features and src/themes, for example installQuests. The build generates this list from
// rooms.txt.
Install ALL_FEATURES;

}
