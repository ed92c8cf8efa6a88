#include "app/Background.h"
#include "core/IStatsController.h"
#include "device/LifeCycle.h"
#include "media/Sound.h"
#include "records/GameType.h"
#include "server/LoginModel.h"
#include "server/ServiceHub.h"
#include "viewLayout/ILayoutDataModel.h"
#include "wiring/Injector.h"

namespace context {

namespace {

class Background : public Scoped {
public:
    static constexpr double longestSession = 120; // seconds

protected:
    void postConstruct() override
    {
        listen(_life->deactivated, &Background::leave);
        listen(_life->activated, &Background::comeBack);
    }

private:
    void leave()
    {
        if (*_platform == enums::ClientPlatform::ANDROID) {
            _volume = _mixer->masterVolume();
            _mixer->setMasterVolume(0);
        }
        _backgrounded->dispatch();
        _leftAt = epochNow(); // the kernel's clock stops while the device sleeps
        _stats->event({"Client", "backgrounded"});
    }

    void comeBack()
    {
        if (const auto volume = std::exchange(_volume, {}))
            _mixer->setMasterVolume(*volume);
        const double away = (epochNow() - _leftAt) / 1000;
        _stats->event({"Client", "foregrounded"});
        later(0, [this] { // the player may log out before
            if (!_login->userId.empty())
                _loadPlayer->dispatch();
        });
        _foregrounded->dispatchAsync();
        if (away > longestSession && _layoutData->initialDataBarrierHit()) // otherwise the game is still starting, and goes on
            timeout(0, [this] { _hub->renewSession(); });
    }

    std::optional<double> _volume; // the volume before the game was muted
    double _leftAt = 0; // epoch milliseconds

    Inject<device::LifeCycle> _life;
    Inject<media::Mixer> _mixer;
    Inject<model::LoginModel> _login;
    Inject<model::ILayoutDataModel> _layoutData;
    Inject<service::IStatsController> _stats;
    Inject<service::ServiceHub> _hub;
    Inject<std::string> _platform{"platform"};
    Inject<BaseSignal> _backgrounded{"AppBackgroundedSignal"}, _foregrounded{"AppForegroundedSignal"},
        _loadPlayer{"LoadPlayerSignal"};
};

}

Ref<Scoped> watchBackground(Injector& injector)
{
    return injector.make<Background>();
}

}
