#pragma once

class Kernel;

namespace view {

class BaseView;
class PopupManager;
class SharedContext;
class ViewLayerManager;

// What all views stand on. Behind services, resources and the layout engine.
void installViews(Kernel&);

// The layers of the "contextView", dialogs and message popups. Behind the views.
void installPopups(Kernel&);

// Help, pages of the web, and small dialogs that several features open. Behind the player's accounts.
void installDialogs(Kernel&);

// The map of the slot machines, and the frame of all other lobbies. Behind the navigation.
void installMap(Kernel&);

// The bar above all lobbies and games. Behind the player's accounts and the navigation.
void installHud(Kernel&);

// Offers between two activities, the messages of the day, and what comes with a link. Behind company, popups and navigation.
void installInterstitials(Kernel&);

// The login screen, on the services of the player's accounts.
void installLogin(Kernel&);

}
