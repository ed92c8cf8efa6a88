#pragma once
#include "core/IStatsController.h"
#include "server/BaseService.h"

namespace display {
class DisplayObject;
}
namespace model {
class PreloaderProgressTracker;
}
namespace processes {
class ProcessManager;
}
namespace util {
class ErrorManager;
}

namespace service {

// Collects statistics and sends them in batches. Also measures the latency, and synchronises the game's clock with the server's.
class StatsController : public BaseService, public IStatsController {
public:
    // Steps of the start-up, for reached(): stats->reached(StatsController::LOAD_FUNNEL_LOGIN)
    static constexpr const char *LOAD_FUNNEL_CLIENTEMBED_HIT = "client_embed", *LOAD_FUNNEL_TRANSLATIONS = "translations",
                                *LOAD_FUNNEL_STATIC_DATA = "static_data", *LOAD_FUNNEL_LAYOUT_DATA = "layout_data",
                                *LOAD_FUNNEL_LOGIN = "login", *LOAD_FUNNEL_PLAYER_DATA = "player_data",
                                *LOAD_FUNNEL_SHOW_LOBBY = "show_lobby";

    static inline const Counter LATENCY{"Client", "latency"}, SCREEN_DIMENSIONS{"Client", "screen_dimensions"},
        DEVICE_PROFILE{"Client", "device_profile"}; // the last two need a label

    void startReports(); // call it after each login
    void event(const Counter&, uint32_t value = 1, double time = 0) override;
    void reached(const char* step); // reports the time since the launch

    double startTime; // epoch milliseconds; the login's answer replaces it with the server's time
    double elapsedSinceLaunch() const; // milliseconds since startTime
    double latency() const { return _latency; } // milliseconds for one direction

    // Counts the touches of a control, and how often the mouse rests on it for two seconds, until `screen` leaves the stage.
    // Without a screen, until the control itself leaves it.
    void setupControlCounters(display::DisplayObject&, const std::string& name, const std::string& container = {},
        display::DisplayObject* screen = nullptr);

protected:
    void postConstruct() override;

private:
    void sendWhatWaits();
    void sendReport();
    void reported();
    void askTime();
    void timeArrived(const Value& answer);

    Inject<double> _gameStartTime{"gameStartTime"};
    Inject<util::ErrorManager> _errors;
    Inject<model::PreloaderProgressTracker> _preloader;
    Inject<processes::ProcessManager> _processes;
    Value _samples = Value::list();
    double _timeAskedAt = 0;
    Date _clockWhenAsked; // the server's time, as far as the game knew it
    double _latency = 0;
    bool _isStarted = false;
    bool _isTimeDue = false; // the time will be asked after the current request
    bool _knowsTime = false;
};

}
