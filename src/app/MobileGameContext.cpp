#include "app/MobileGameContext.h"
#include "Kernel.h"
#include "app/Background.h"
#include "app/DeepLinks.h"
#include "app/Features.h"
#include "core/ErrorManager.h"
#include "core/FunctionSequencer.h"
#include "core/PreloaderProgressTracker.h"
#include "core/SignalBarrier.h"
#include "device/DeviceInfo.h"
#include "device/MemoryWatch.h"
#include "device/Spinner.h"
#include "device/Window.h"
#include "doors/ActivityIndicatorSignal.h"
#include "doors/Device.h"
#include "doors/SocialNetwork.h"
#include "doors/Tracking.h"
#include "games/IMasterControlProgram.h"
#include "languages/ShippedTexts.h"
#include "lobby/LoadStartTime.h"
#include "player/PlayerModel.h"
#include "records/GameType.h"
#include "server/EncryptedStorage.h"
#include "server/LoginModel.h"
#include "server/MobileServerConnection.h"
#include "server/NetworkMonitorService.h"
#include "server/ServiceHub.h"
#include "startup/DeviceCommands.h"
#include "startup/StartupCommands.h"
#include "texts/I18NManager.h"

namespace context {

using service::MobileServerConnection;
using signals::SignalBarrier;

namespace {

// The address of the server that a developer has chosen on this device; by default the production server.
std::string chosenServer(Injector& injector, const std::string& domain)
{
    const std::string& prefix = *injector.find<std::string>("serverUrlPrefix");
    std::string environment = injector.get<model::IEncryptedStorage>().textOf(model::LocalStorage::SERVER_KEY);
    auto address = MobileServerConnection::connection(prefix, environment, domain);
    if (!address) {
        environment = MobileServerConnection::PROD;
        address = MobileServerConnection::connection(prefix, environment, domain);
    }
    injector.value(environment, "SERVER_ENV");
    return *address;
}

// What is known about this start of the game.
Value startupVars(Kernel& kernel, const std::string& serverUrl)
{
    const auto& device = kernel.injector.get<device::DeviceInfo>();
    const std::string& domain = device.application.domain;
    auto configured = [&](std::string_view name, const char* standard = "") {
        const std::string* text = kernel.injector.find<std::string>(name);
        return text ? *text : standard;
    };
    const double now = kernel.time.epochMilliseconds();
    return Value::map({{"url", serverUrl},
        {"asset_urls", "https://content1." + domain + "/content/ https://content2." + domain + "/content/"}, {"user_id", 0},
        {"bundle_id", device.application.id}, {"client_environment", command::startup::InitializeGameCommand::ENV_MOBILE},
        {"user_agent", device.system}, {"ga_tracking_code", configured("gaTrackingCode")}, {"client_md5", "1"},
        {"app_version", device.application.version}, {"app_store_version", device.application.label},
        {"buy_dialog_timeout", "30"}, {"session_id", configured("sessionId")}, {"locale", device.language},
        {"localize", configured("localize", "true")}, {"fb_canvas_page", configured("fbCanvasPageURL")},
        {"product", configured("product")}, {"start_time", now}, {"mainClientHitTime", now}, {"preloaderHitTime", now}});
}

// Shows the device's own activity indicator while anything is loading.
class ActivityIndicator : public Scoped {
    void postConstruct() override
    {
        if (*_subPlatform != "AMAZON")
            listen(*_signal, &ActivityIndicator::count);
        listen(*_stopActions, [this] { _spinner->hide(); }); // a message says why nothing is loading any more
    }
    void count(bool isShown)
    {
        _waiting = std::max(0, _waiting + (isShown ? 1 : -1));
        if (_waiting == 1 && isShown)
            _spinner->show();
        else if (_waiting == 0)
            _spinner->hide();
    }

    int _waiting = 0;
    Inject<device::Spinner> _spinner;
    Inject<std::string> _subPlatform{"subPlatform"};
    Inject<signals::ActivityIndicatorSignal> _signal;
    Inject<BaseSignal> _stopActions{"StopProcessingActions"};
};

}

MobileGameContext::~MobileGameContext() = default;

void MobileGameContext::disposing()
{
    _steps = nullptr;
    _kernel->injector.get<util::ErrorManager>().gameFields = nullptr;
    Scoped::disposing();
}

void MobileGameContext::startup()
{
    _steps = make<processes::FunctionSequencer>();
    for (auto* install : features::all())
        _steps->addFunction(bind([this, install] { install(*_kernel); }));
    _steps->addFunction(bind([this] { publishValues(*_kernel); }));
    _steps->addFunction(bind(&MobileGameContext::watchDevice));
    _steps->addFunction(bind(&MobileGameContext::init));
    _steps->start();
    model::PreloaderProgressTracker::instance().incrementProgress();
}

void publishValues(Kernel& kernel)
{
    Injector& injector = kernel.injector;
    const auto& device = injector.get<device::DeviceInfo>();
    auto& storage = injector.get<model::IEncryptedStorage>();
    if (device.application.description == "resetEncryptedStorage")
        storage.clearAll();

    const Value vars = startupVars(kernel, chosenServer(injector, device.application.domain));
    injector.value(vars, "startupVars");
    static constexpr std::pair<const char*, const char*> published[]
        = {{"serverUrl", "url"}, {"assetUrls", "asset_urls"}, {"sessionId", "session_id"}, {"clientMd5", "client_md5"},
            {"gaTrackingCode", "ga_tracking_code"}, {"appVersion", "app_version"}, {"buildStamp", "app_version"},
            {"appStoreVersion", "app_store_version"}, {"bundleId", "bundle_id"}, {"userId", "user_id"}};
    for (const auto& [name, key] : published)
        injector.value(vars[key].toText(), name);
    for (const char* none : {"fb_action_ids", "fb_action_types", "browserContextId"}) // only pages that start the game have them
        injector.value("", none);
    injector.value(std::vector<std::string>(), "fb_request_ids");
    injector.value("https://" + vars["fb_canvas_page"].toText(), "facebookCanvasPage");
    injector.value(enums::ClientPlatform::ANDROID, "platform");
    injector.value(vars["start_time"].toNumber(), "gameStartTime");
    for (const char* time : {"mainClientHitTime", "preloaderHitTime"})
        injector.value(vars[time].toNumber(), time);
    injector.value(vars["preloaderHitTime"].truth(), "preloaderHitTime");
    auto loadStart = make<model::LoadStartTime>();
    loadStart->time = kernel.time.now();
    injector.value(loadStart);
    injector.value(false, "usingSoftwareRendering");
    injector.value(false, "appendSessionId");

    auto& guest = injector.get<model::PersistentGuestUtil>();
    guest.init(&storage);
    injector.value(guest.zazDevice(), "zazDevice");

    // A message about a missing network may be shown before the texts are loaded.
    injector.get<service::ShippedTexts>().speakAsDevice();
    const std::string* isStrange = injector.find<std::string>("enable_pseudoloc"); // set in the configuration, for translators
    injector.get<util::i18n::I18NManager>().usePseudoloc = isStrange && *isStrange == "true";
}

void MobileGameContext::watchDevice()
{
    Injector& injector = _kernel->injector;
    const std::string serverUrl = *injector.find<std::string>("serverUrl");
    injector.get<util::ErrorManager>().reportURL = serverUrl + "common/reportError";
    injector.value(std::function<void()>([weak = Weak(this)] {
        if (weak)
            weak->_barriers.armAgain();
    }),
        "resetInitSignals");
    _activityIndicator = injector.make<ActivityIndicator>();
    injector.get<signals::ActivityIndicatorSignal>().dispatch(true, {}); // hidden when the game can be played
    _lifeCycle = watchBackground(injector);
    _deepLinks = followDeepLinks(injector);
    listen(injector.get<device::MemoryWatch>().low,
        [&injector](uint64_t bytes) { injector.get<signals::LowMemorySignal>().dispatch(std::to_string(bytes)); });
    // The first renewal of the GPU context is not reported, only those after it.
    listen(injector.get<device::Window>().contextCreated, [this, isRenewed = false]() mutable {
        if (std::exchange(isRenewed, true))
            signal("ContextLostSignal").dispatch();
    });
    injector.get<util::ErrorManager>().gameFields
        = [&mcp = injector.get<model::IMasterControlProgram>(), &player = injector.get<model::PlayerModel>()] {
              return Value::map(
                  {{"game_type", mcp.getCurrentGameType()}, {"game_spec_id", player.inGame ? player.inGame->gameSpecId : 0}});
          };
    injector.find<service::IAdjustService>(); // the service starts to measure when it is created
    if (auto* launched = injector.find<BaseSignal>("TrackAppLaunchSignal"))
        launched->dispatch();
    _network = &injector.get<service::NetworkMonitorService>();
    _network->start(serverUrl);
}

// The game starts only with a network.
void MobileGameContext::init()
{
    listen(_network->onResult, &MobileGameContext::initialCheck);
    if (_network->hasResult())
        initialCheck();
}

void MobileGameContext::initialCheck()
{
    if (_isRunning) // the message about the missing network may have been open until now
        return;
    if (_network->networkAvailable()) {
        _isRunning = true;
        ignore(_network->onResult);
        listen(_network->onResult, &MobileGameContext::laterCheck);
        listen(_network->onResult, &MobileGameContext::networkChanged);
        // The server was reached before the network monitor noticed it: no reload is needed.
        listen(signal("ReauthSuccessSignal"), [this] { _networkFailed = false; });
        continueInit();
    } else
        showNetworkError(&MobileGameContext::initialCheck);
}

void MobileGameContext::laterCheck()
{
    if (!_network->networkAvailable())
        showNetworkError(&MobileGameContext::laterCheck);
}

void MobileGameContext::showNetworkError(void (MobileGameContext::*retry)())
{
    _kernel->injector.get<signals::DisplayNativeNetworkErrorPopupSignal>().dispatch(bind(retry));
}

BaseSignal& MobileGameContext::signal(std::string_view name) const
{
    return _kernel->injector.get<BaseSignal>(name);
}

void MobileGameContext::networkChanged()
{
    const bool isAvailable = _network->networkAvailable();
    if (!isAvailable || _networkFailed)
        _kernel->injector.get<service::ServiceHub>().renewSession();
    _networkFailed = !isAvailable;
}

void MobileGameContext::continueInit()
{
    Injector& injector = _kernel->injector;
    injector.get<model::LoginModel>().platform = model::LoginModel::PLATFORM_MOBILE;
    // A barrier only counts signals that are dispatched after its creation, so create each one before the loading starts.
    _initialData = make<SignalBarrier>("initialDataBarrier", "InitialDataBarrier",
        std::vector<std::string>{"AssetManifestLoadedSignal", "TextureManifestLoadedSignal", "TranslationsLoadedSignal",
            "LayoutDataLoadedSignal", "GameSpecsLoadedSignal"});
    signal("InitializeGameAssetsSignal").dispatch();
    _barriers.arm();
    injector.find<service::IFacebookService>(); // creating the service may already report that the player is logged in there
    signal("InitializeGameSignal").dispatch();
    model::PreloaderProgressTracker::instance().incrementProgress();
}

LoginBarriers::LoginBarriers() = default;
LoginBarriers::~LoginBarriers() = default;

void LoginBarriers::armLogin()
{
    const std::vector<std::string> ownLogin{"ZAZLoginSuccessSignal", "ZAZAccountActiveSignal"};
    _loginSuccess = make<SignalBarrier>("zazLoginSuccessBarrier", "LoginSuccessSignal", ownLogin);
    _loginToken = make<SignalBarrier>("zazLoginTokenBarrier1", "ZAZLoginTokenSignal", ownLogin);
    // An account that is verified only after its login needs a new token for the next one.
    _loginTokenAgain = make<SignalBarrier>("zazLoginTokenBarrier2", "ZAZLoginTokenSignal",
        std::vector<std::string>{"ZAZLoginTokenSignal", "ZAZAccountVerifiedSignal"});
    _networkLogin = make<SignalBarrier>(
        "mobileLoginBarrier", "MobileLoginBarrier", std::vector<std::string>{"fb_login_success", "MobileFBLoginCommandSignal"});
}

void LoginBarriers::arm()
{
    armLogin();
    _loadPlayer = make<SignalBarrier>("loadPlayerBarrier1", "LoadPlayerSignal",
        std::vector<std::string>{"LoginProcessedSignal", "GameSpecsLoadedSignal", "AppLinkProcessedSignal"});
    _displayLobby = make<SignalBarrier>(
        "displayLobbyBarrier", "InitializeLobbySignal", std::vector<std::string>{"PlayerDataLoadedSignal", "InitialDataBarrier"});
}

void LoginBarriers::armAgain()
{
    armLogin();
    _loadPlayer = make<SignalBarrier>(
        "loadPlayerBarrier2", "LoadPlayerSignal", std::vector<std::string>{"LoginProcessedSignal", "AppLinkProcessedSignal"});
    _displayLobby
        = make<SignalBarrier>("displayLobbyBarrier", "InitializeLobbySignal", std::vector<std::string>{"PlayerDataLoadedSignal"});
}

}
