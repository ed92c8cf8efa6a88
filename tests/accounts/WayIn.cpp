#include "WayIn.h"
#include "accounts/ILoginService.h"
#include "accounts/IQLVService.h"
#include "app/Features.h"
#include "doors/Accounts.h"
#include "server/EncryptedStorage.h"
#include "server/GameSpecService.h"
#include "server/IsInteractive.h"

WayIn::WayIn(const TestHome* device)
    : TestGame(InProcess, device)
{
    features::installCore(*this);
    injector.value(TestGame::server, "serverUrl");
    injector.value("1.0.0", "appVersion");
    injector.value(time.epochMilliseconds(), "gameStartTime");
    injector.value("ANDROID", "platform");
    injector.value("GOOGLE_PLAY", "subPlatform");
    injector.value("https://store.vesperoll.example/vesperoll", "appStoreUrl");
    features::installServer(*this);
    features::installAccounts(*this);
    features::installEvents(*this);
    get<model::IsInteractive>().preloader = false;
    auto& guest = get<model::PersistentGuestUtil>();
    guest.init(&get<model::IEncryptedStorage>());
    injector.value(guest.zazDevice(), "zazDevice");

    for (const char* name : {"ZAZLoginSuccessSignal", "ZAZLoginFailedSignal", "LoginSuccessSignal",
             "DisplayMobileLoginViewSignal", "ZAZNoLoginKesIdSignal", "LoadPlayerSignal", "PlayerDataLoadedSignal"})
        watch(signal(name));
    watch(player().onPlayerInfoChanged);
    watch(player().onXpChanged);
    watch(player().chips.changed);
    watch(player().zolts.changed);

    makeBarriers({"LoginProcessedSignal", "GameSpecsLoadedSignal", "AppLinkProcessedSignal"});
    signal("LoadPlayerSignal").add(_scope.bind([this] { get<service::IPlayerService>().updatePlayerData(true); }));
}

void WayIn::makeBarriers(std::vector<std::string> untilPlayer)
{
    _barriers.clear();
    auto barrier = [this](const char* outgoing, std::vector<std::string> incoming) {
        _barriers.push_back(make<signals::SignalBarrier>(outgoing, outgoing, std::move(incoming)));
    };
    barrier("LoginSuccessSignal", {"ZAZLoginSuccessSignal", "ZAZAccountActiveSignal"});
    barrier("ZAZLoginTokenSignal", {"ZAZLoginSuccessSignal", "ZAZAccountActiveSignal"});
    barrier("LoadPlayerSignal", std::move(untilPlayer));
}

void WayIn::logOut()
{
    get<service::IQLVService>().clearStoredLogin();
    get<service::ILoginService>().logout();
    player().clear();
    get<model::LoginModel>().logout();
    makeBarriers({"LoginProcessedSignal"});
    seconds(1);
}

void WayIn::watch(BaseSignal& signal)
{
    signal.add(_scope.bind([&count = _counts[signal.name()]] { ++count; }));
}

int WayIn::count(std::string_view signal) const
{
    auto found = _counts.find(signal);
    return found == _counts.end() ? 0 : found->second;
}

void WayIn::start()
{
    auto& specs = get<service::GameSpecService>();
    specs.loadStartupData();
    seconds(0.5);
    specs.loadGameSpecs();
    seconds(0.5);
    signal("InitialDataBarrier").dispatch();
}

void WayIn::createAccount(const char* name, const char* email, const char* password)
{
    auto& accounts = get<service::IQLVService>();
    std::string token;
    signal("CreationTokenResponse").addOnce(_scope.bind([&](const std::string& arrived) { token = arrived; }));
    accounts.requestCreationToken();
    seconds(0.5);
    ASSERT_FALSE(token.empty());
    accounts.createUserAccount(token, name, email, password, false);
    seconds(0.5);
}

std::vector<std::string> WayIn::takeRequests()
{
    std::vector<std::string> requests;
    const auto& visits = casino().visits();
    for (; _takenRequests < visits.size(); ++_takenRequests)
        requests.push_back(visits[_takenRequests].path + " " + visits[_takenRequests].fields);
    return requests;
}
