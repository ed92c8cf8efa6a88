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
namespace net {
struct HttpAnswer;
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
struct Request;
struct Session;

// Shared by all services of the game server: stops and starts them together, reads the common part of all answers, and notices
// when the player has opened the game in another client.
class ServiceHub : public Scoped {
public:
    ServiceHub();

    void stopAllServices(); // aborts all current requests
    void pauseAllServices(); // while the login is renewed during a game: its requests wait, and none is lost
    void startAllServices(); // for the login screen, after a new login, or when the game goes on without one
    bool areStopped() const { return _areStopped; }
    bool arePaused() const { return _arePaused; }
    bool isGameStopped() const { return _isGameStopped; } // it can't go on, and a message leads the player out of it
    // Ask it when you hear reauthSuccess. True: the server has kept the seat and the requests of before, and the game goes on.
    bool isSameSession() const { return _isSameSession; }
    bool processingUnauthorized() const { return _isUnauthorized; } // the session has expired, and the client is logging in again
    void renewSession(); // it has expired, or has probably done so

    std::string contextId; // the server's id of this client, from the login's answer; empty before
    util::Serialization serializer{util::Serialization::Lenient, &random()}; // for all answers
    double getNextRrid() { return ++_lastRrid; }
    AnswerOrder order;

    std::string getRecentQueries() const; // the last five answers, for the developers' clipboard
    int getLongestWaitTime() const; // milliseconds for which the oldest request waits for its answer, polls aside

    // These functions are called by BaseService.
    void add(BaseService&);
    // Returns the envelope, and the content without the player's events. Null if the answer is unreadable, which is reported.
    Ref<const dataModel::Response> read(const BaseService&, const Request&, const net::HttpAnswer&, Value& content);
    void hearEvents(const Request&, const net::HttpAnswer&); // if nothing else of the answer counts
    void processPlayerEvents(Value& answer);
    void checkContext(BaseService&, const std::string& request, const dataModel::Response&);
    void stopActions();
    bool isCovered() const; // by the splash or loading screen
    const std::string& userId() const;
    Session session() const;

    // A popup that the player must see. Texts may be translation keys. show() waits until the layouts are loaded, showNow()
    // doesn't.
    struct Notice {
        std::string title, message, argument = {}, button = {}; // without a button the player can't close it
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
    void keepQuery(const std::string& request, size_t bytes, const Bytes& answer);
    Ref<const dataModel::Response> readEnvelope(const std::string& request, Value& answer);
    void hearEnvelope(const std::string& request, const Value& answer, const dataModel::Response&);
    void showSuspension(const std::string& request);

    struct Query {
        std::string request;
        size_t bytes;
        Bytes answer; // empty for binary answers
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
    std::deque<Query> _queries; // newest first
    std::unique_ptr<Notice> _waitingNotice;
    std::vector<Weak<dataModel::MessagePopupContent>> _shownNotices; // while their popups are open
    std::string _systemNotice;
    double _lastRrid;
    bool _isUnauthorized = false, _areStopped = false, _arePaused = false, _isSameSession = false, _isGameStopped = false;
    std::string _pausedContext; // the contextId before the pause
    bool _hasInitialData = false;
    bool _isSuspensionShown = false; // shown once per login
};

}
