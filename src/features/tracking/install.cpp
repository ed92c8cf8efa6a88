#include "Kernel.h"
#include "base/Numbers.h"
#include "doors/Help.h"
#include "doors/SocialNetwork.h"
#include "player/PlayerModel.h"
#include "slots/machine/MachinePart.h"
#include "tracking/AdjustService.h"
#include "tracking/Trackers.h"

namespace {

double numberOf(const std::string& kesId)
{
    const size_t end = kesId.find_first_not_of("0123456789");
    return end == 0 || kesId.empty() ? unset : readNumber(kesId.substr(0, end));
}

class TrackAppLaunchCommand : public Command {
public:
    void execute()
    {
        _adX->reportAppOpen();
        _kontagent->applicationStart();
    }

private:
    Inject<service::IAdXService> _adX;
    Inject<service::IKontagentService> _kontagent;
};

class TrackInstallCommand : public Command {
public:
    void execute(const std::string& kesId)
    {
        _nanigans->trackEvent(kesId, "install", "main");
        _kontagent->trackApplicationAdded(numberOf(kesId));
    }

private:
    Inject<service::IKontagentService> _kontagent;
    Inject<service::INanigansService> _nanigans;
};

class TrackLoginCommand : public Command {
public:
    void execute(const std::string& kesId)
    {
        _helpshift->setUserIdentifier(kesId);
        _kontagent->sessionStart(kesId);
        _nanigans->trackEvent(kesId, "visit", "dau");
    }

private:
    Inject<service::IHelpshiftService> _helpshift;
    Inject<service::IKontagentService> _kontagent;
    Inject<service::INanigansService> _nanigans;
};

class TrackPurchaseCommand : public Command {
public:
    void execute(const dataModel::TrackPurchaseData& purchase)
    {
        constexpr std::string_view family = "com.zix.wvtslots.";
        std::string name = purchase.packageName;
        if (const size_t at = name.find(family); at != name.npos)
            name.erase(at, family.size());
        // Rounded, because 19.99 * 100 is slightly below 1999.
        const int32_t cents = toInt32(std::round(purchase.packagePriceUSD * 100));
        const double price = purchase.packagePriceInCents / 100;
        _adX->reportAppEvent("sale", numberText(price), purchase.currencyISOCode);
        _kontagent->iapSuccess(purchase.kesId, name, cents);
        _kontagent->trackRevenue(numberOf(purchase.kesId), cents);
        _nanigans->trackEvent(purchase.kesId, "purchase", name, std::to_string(cents));
        _adjust->trackPurchase(uint32_t(std::max(0, cents)), purchase.currencyISOCode);
        if (_network)
            _network->trackPurchase(purchase.packageName, price, purchase.currencyISOCode);
    }

private:
    Inject<service::IAdXService> _adX;
    Inject<service::IAdjustService> _adjust;
    Inject<service::IKontagentService> _kontagent;
    Inject<service::INanigansService> _nanigans;
    InjectOptional<service::IFacebookService> _network;
};

class PassCheckPointCommand : public Command {
public:
    void execute() { _testers->passCheckPoint("gameInteractive"); }

private:
    Inject<service::ITestFlightService> _testers;
};

class TrackLobbyCommand : public Command {
public:
    void execute() { _tapstream->create(_player->playerId); }

private:
    Inject<model::PlayerModel> _player;
    Inject<service::ITapstreamService> _tapstream;
};

// Reports which slot machines are played, and for how long.
class TrackTheme : public mediator::MachinePart {
public:
    explicit TrackTheme(mediator::SlotMachineMediator& machine)
        : MachinePart(machine)
    {
    }
    void setUp() override
    {
        _theme = view().themeName();
        _kontagent->enterTheme(_player->playerId, _theme);
    }

private:
    void disposing() override
    {
        if (!_theme.empty())
            _kontagent->exitTheme(_player->playerId, _theme);
        MachinePart::disposing();
    }
    std::string _theme;
    Inject<model::PlayerModel> _player;
    Inject<service::IKontagentService> _kontagent;
};

// For a service that the build may provide.
template <class I, class Null> void standInFor(Injector& injector)
{
    if (!injector.has<I>())
        injector.bind<I, Null>();
}

}

namespace features {

void installTracking(Kernel& k)
{
    using namespace service;
    k.injector.bind<IAdjustService, AdjustService>();
    standInFor<IAdXService, NullAdXService>(k.injector);
    standInFor<IFiksuService, NullFiksuService>(k.injector);
    standInFor<IHelpshiftService, NullHelpshiftService>(k.injector);
    standInFor<IKontagentService, NullKontagentService>(k.injector);
    standInFor<INanigansService, NullNanigansService>(k.injector);
    standInFor<ITapstreamService, NullTapstreamService>(k.injector);
    standInFor<ITestFlightService, TestFlightService>(k.injector);

    k.commands.map<BaseSignal, TrackAppLaunchCommand>("TrackAppLaunchSignal");
    using TrackAppResumeCommand = CallCommand<&service::IAdXService::reportAppResume>;
    using TrackLogoutCommand = CallCommand<&service::IKontagentService::sessionEnd>;
    k.commands.map<BaseSignal, TrackAppResumeCommand>("TrackAppResumeSignal");
    k.commands.mapOnce<signals::TrackWithKesIdSignal, TrackInstallCommand>("TrackInstallSignal");
    k.commands.map<signals::TrackWithKesIdSignal, TrackLoginCommand>("TrackLoginSignal");
    k.commands.map<signals::TrackWithKesIdSignal, TrackLogoutCommand>("TrackLogoutSignal");
    k.commands.map<signals::TrackPurchaseSignal, TrackPurchaseCommand>();
    k.commands.map<BaseSignal, TrackLobbyCommand>("DisplayLobbySignal");
    k.commands.map<BaseSignal, PassCheckPointCommand>("GameInteractiveSignal");
    mediator::addMachinePart<TrackTheme>(k.injector);
}

}
