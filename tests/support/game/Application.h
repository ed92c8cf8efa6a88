#pragma once
#include "app/VIVizedoRer.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "support/Hand.h"
#include "support/game/Start.h"
#include "support/game/TestGame.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

// The whole game in an invisible window, with a server in the same process.
class Application : public TestGame {
public:
    explicit Application(const TestHome* device = nullptr, Line = InProcess, device::StartOptions = {});
    ~Application();

    void open(); // starts the game, and skips the splash video
    template <class T> T& get(std::string_view name = {}) { return injector.get<T>(name); }
    BaseSignal& signal(std::string_view name) { return get<BaseSignal>(name); }
    model::ZAZSlotsPlayerModel& player() { return get<model::ZAZSlotsPlayerModel>(); }
    house::Guest& guest() { return *casino().guest(player().playerId); } // the same player at the server
    view::PopupManager& popups() { return get<view::PopupManager>(); }
    view::BaseView* dialog(std::string_view name); // null if it isn't shown, or still loads
    view::BaseView* waitForDialog(std::string_view name, double limit = 20);
    view::BaseView* openedDialog(std::string_view name); // the same, when it has also stopped moving

    template <class V> V* find(const char* layer = view::Layer::GAME) // the topmost loaded view of this class
    {
        const display::Container& views = get<view::ViewLayerManager>().layer(layer);
        for (int i = views.numChildren(); i-- > 0;) {
            if (auto* view = dynamic_cast<V*>(views.childAt(i)); view && view->isLoaded())
                return view;
        }
        return nullptr;
    }

    // Records dispatches of these signals for takeHeard(). If called before open(), the test hears them before the game does.
    void watch(std::vector<const char*> signals);
    std::vector<std::string> takeHeard() { return std::exchange(_heard, {}); }
    std::vector<std::string> takeAlerts(); // titles of the system's messages since the last call
    void press(int button); // a button of the message that is shown

    std::string splashText(std::string_view name); // "loadingText", "barrierText"; empty when there is no splash screen
    void keepPicture(const char* name); // writes a picture to the folder in the environment variable SCREENS, if set

    Hand hand{get<device::Input>(), [this] { frames(1); }};

private:
    DrawingPause _pause; // nothing is drawn except for kept pictures
    Ref<app::VIVizedoRer> _application;
    std::vector<std::string> _heard;
    size_t _takenActs = 0;
    Scope _scope;
};
