#pragma once
#include "support/TestScreen.h"
#include "support/game/TestGame.h"
#include "view/PopupManager.h"

// The game's own layouts, art and texts on a tablet, with its five layers and nobody logged in.
struct Shown : TestScreen {
    Shown();
    template <class T> T& get(std::string_view name = {}) { return injector.get<T>(name); }
    int count(std::string_view signal); // dispatches since this was first asked
    void tap(display::DisplayObject*); // in its middle
    void keepPicture(const char* name); // in the folder SCREENS, to look at

    house::Casino casino;
    view::PopupManager* popups;
    Scope scope;

private:
    std::map<std::string, int, std::less<>> _counts;
};
