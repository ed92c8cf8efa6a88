#pragma once
#include "support/TestScreen.h"
#include "support/game/Start.h"
#include "support/game/TestGame.h"
#include "view/PopupManager.h"

// A part of the game with its real layouts, art and texts on a tablet, and a server in the same process.
struct Shown : TestScreen {
    Shown();
    void start(); // loads the specs, and begins the login

    template <class T> T& get(std::string_view name = {}) { return injector.get<T>(name); }
    int count(std::string_view signal); // counting starts with the first call
    template <class V> V* find(const char* layer = view::Layer::GAME) // on top of a layer
    {
        display::Container& shown = get<view::ViewLayerManager>().layer(layer);
        return dynamic_cast<V*>(shown.childAt(shown.numChildren() - 1));
    }
    void tap(display::DisplayObject* object) { hand.tap(object); }
    void keepPicture(const char* name); // writes a picture to the folder in the environment variable SCREENS, if set

    house::Casino casino;
    view::PopupManager* popups;
    Scope scope;

private:
    std::map<std::string, int, std::less<>> _counts;
    std::optional<Start> _start;
};
