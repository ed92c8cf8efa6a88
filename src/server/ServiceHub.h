#pragma once
#include "base/Bytes.h"
#include "core/Serialization.h"
#include "records/Response.h"
#include "server/AnswerOrder.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <deque>

namespace device {
class Browser;
}
namespace dataModel {
struct MessagePopupContent;
}
namespace model {
class LoginModel;
class PlayerEventModel;
class VersionModel;
struct IsInteractive;
}
namespace signals {
struct DisplayMessagePopupSignal;
}
namespace util {
class ErrorManager;
}

namespace service {

class BaseService;
class ServerUrlBuilder;

// What all services of the game server share: they stop and start together, read answers in one way, and know which of
// several running clients the server speaks to.
class ServiceHub : public Scoped {
public:
    ServiceHub();

    void stopAllServices(); // requests that are under way or wait are forgotten
    void startAllServices(); // after a new login
    bool processingUnauthorized() const { return _isUnauthorized; } // the session is over, and the client logs in again

    std::string contextId; // of this client, from the login's answer; empty before it
    util::Serialization serializer{util::Serialization::Lenient, &random()}; // of all answers
    double getNextRrid() { return ++_lastRrid; }
    AnswerOrder order;

    std::string getRecentQueries() const; // the last five answers, for the developers' clipboard

    // For BaseService.
    void add(BaseService&);
    void keepQuery(const std::string& request, size_t bytes, const Bytes& answer);
    Ref<const dataModel::Response> readEnvelope(const BaseService&, Value& answer); // takes the player's events out of it
    void processPlayerEvents(Value& answer);
    void checkContext(BaseService&, const std::string& request, const dataModel::Response&);
    void logInAgain(); // once for all services
    void stopActions() { stopProcessingActions->dispatch(); }
    bool isCovered() const; // by the splash or loading screen
    const std::string& userId() const;

    // A popup that the player cannot miss; texts may be references to translations. Before the layouts are there it waits.
    struct Notice {
        std::string title, message, argument = {}, button = {}; // without a button it just stands there
        BaseSignal* pressed = nullptr;
        bool useKes = false;
    };
    void show(const Notice&);
    void showNow(const Notice&);

    Inject<BaseSignal> stopProcessingActions{"StopProcessingActions"}, reloadClient{"ReloadClientSignal"},
        reauthSuccess{"ReauthSuccessSignal"};
    Inject<util::ErrorManager> errors;

protected:
    void postConstruct() override;

private:
    void hearEnvelope(const BaseService&, const Value& answer, const dataModel::Response&);
    void showSuspension(const BaseService&);

    struct Query {
        std::string request;
        size_t bytes;
        Bytes answer; // none for binary ones
    };
    static constexpr size_t mostQueries = 5;

    Inject<BaseSignal> _logout{"LogoutSignal"}, _gameInteractive{"GameInteractiveSignal"}, _initialData{"InitialDataBarrier"};
    Inject<signals::DisplayMessagePopupSignal> _displayMessagePopup;
    Inject<model::LoginModel> _login;
    Inject<model::PlayerEventModel> _playerEvents;
    Inject<model::VersionModel> _versions;
    Inject<model::IsInteractive> _isInteractive;
    Inject<ServerUrlBuilder> _urls;
    InjectOptional<device::Browser> _browser;

    std::vector<Weak<BaseService>> _services;
    std::deque<Query> _queries; // the newest first
    std::unique_ptr<Notice> _waitingNotice;
    std::vector<Weak<dataModel::MessagePopupContent>> _shownNotices; // as long as their popups are up
    std::string _systemNotice;
    double _lastRrid;
    bool _isUnauthorized = false;
    bool _hasInitialData = false;
    bool _isSuspensionShown = false; // once for each login
};

}
