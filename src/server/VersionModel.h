#pragma once
#include "records/Version.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <optional>

namespace service {
class ServiceHub;
}

namespace model {

struct IsInteractive;

// Watches the version of the game server. When it changes, the client reloads at the next safe moment.
class VersionModel : public Scoped {
public:
    // The reload comes 10 to 55 seconds after its announcement: a random part of the second number is added to the first.
    static constexpr int MIN_RELOAD_DELAY_SECONDS = 10, MAX_RELOAD_DELAY_SECONDS = 45;

    void setSessionVersion(const dataModel::Version&); // called for each answer
    const std::optional<dataModel::Version>& sessionVersion() const { return _sessionVersion; }

    // Games call this at points where they can stop, and don't continue while it returns true. The first call starts the reload.
    bool pendingReset();
    bool resetCountdown() const { return _resetCountdown; } // the same, without starting it

protected:
    void postConstruct() override;

private:
    void reloaded();

    Inject<BaseSignal> _pendingReset{"PendingResetSignal"}, _reloadClient{"ReloadClientSignal"},
        _reauthSuccess{"ReauthSuccessSignal"}, _loginSuccess{"LoginSuccessSignal"};
    Inject<service::ServiceHub> _hub;
    Inject<IsInteractive> _isInteractive;
    std::optional<dataModel::Version> _sessionVersion;
    bool _resetCountdown = false;
    bool _isAnnounced = false; // the player was told, and the reload is scheduled
    Call _reload;
};

}
