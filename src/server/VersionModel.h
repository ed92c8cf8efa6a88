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

// Knows the release of the game server. When a new one goes live, the client reloads at the next safe moment.
class VersionModel : public Scoped {
public:
    static constexpr int MIN_RELOAD_DELAY_SECONDS = 10, MAX_RELOAD_DELAY_SECONDS = 45;

    void setSessionVersion(const dataModel::Version&); // as each answer tells it
    const std::optional<dataModel::Version>& sessionVersion() const { return _sessionVersion; }

    // Games ask where they may stop, and go no further while it answers true. The first to ask starts the reload.
    bool pendingReset();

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
    bool _isAnnounced = false; // to the player, with a reload to follow
    Call _reload;
};

}
