#pragma once

class Kernel;

namespace service {

class BaseService;
class GameSpecService;
class IPlayerService;
class IQLVService;
class IStatsController;
class ServerUrlBuilder;
class ServiceHub;
class StatsController;

// The way to the game server and what comes from there before any feature: specs, telemetry, error reports. Behind core, device
// and network.
void installServices(Kernel&);

// The player: his accounts and logins, his record, and what happens to him. Behind the services, the translations and the views.
// The start publishes "platform", "subPlatform", "zazDevice" and "appStoreUrl" before the first login, and holds the barriers
// between the signals of the way in.
void installAccounts(Kernel&);

// Friends, and what lobbies ask for. Behind the player's accounts.
void installCompany(Kernel&);

// The player's account at the real-money service. Its services are there for who makes them; nobody does yet.
void installBetable(Kernel&);

}
