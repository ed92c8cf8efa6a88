#pragma once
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

Install installAccounts, installLogin;
Install installBetable;
Install installBonusGames;
Install installClub;
Install installCollections;
Install installDrinks;
Install installEvents, installPlayerEvents;
Install installChat;
Install installFriends;
Install installHelp;
Install installHud;
Install installInbox;
Install installLanguages;
Install installLimits;
Install installLobby, installNavigation;
Install installMap;
Install installOffers;
Install installPrizeWheel;
Install installProfiles;
Install installQuests;
Install installReels, installSlots;
Install installSettings;
Install installSharing;
Install installStartup;
Install installStore;

}
