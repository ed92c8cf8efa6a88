#include "support/game/Start.h"
#include "accounts/IQLVService.h"
#include "app/AppConfig.h"
#include "data/Json.h"
#include "device/Files.h"
#include "doors/Accounts.h"
#include "server/GameSpecService.h"
#include "server/IsInteractive.h"
#include "support/game/Silence.h"

Start::Start(TestKernel& game, std::initializer_list<features::Install*> rooms)
    : _game(game)
{
    features::installCore(game);
    installSilence(game);
    const auto config = game.injector.get<device::Files>().read(device::Place::App, "config.json");
    app::readAppConfig(game.injector, json::read(config.value().text()), app::PLATFORM_GOOGLE_PLAY);
    game.injector.value(std::vector<std::string>{"map:4001"}, "availableGames"); // most tests use the map of slot machines
    game.injector.value("GOOGLE_PLAY", "subPlatform");
    for (auto* install : rooms)
        install(game);
    context::publishValues(game);
    game.injector.value(std::function<void()>([this] { _barriers.armAgain(); }), "resetInitSignals");
    game.injector.get<model::IsInteractive>().preloader = false;
}

void Start::begin()
{
    Injector& injector = _game.injector;
    injector.singleton<BaseSignal>("InitializeLobbySignal");
    _barriers.arm();
    injector.get<BaseSignal>("LoadPlayerSignal").add(_scope.bind([&] {
        injector.get<service::IPlayerService>().updatePlayerData(true);
    }));
    auto& specs = injector.get<service::GameSpecService>();
    specs.loadStartupData();
    _game.seconds(0.5);
    specs.loadGameSpecs();
    _game.seconds(0.5);
    injector.get<BaseSignal>("InitialDataBarrier").dispatch();
}

void logIn(TestKernel& game, const char* name, const char* email, const char* password)
{
    auto& accounts = game.injector.get<service::IQLVService>();
    std::string token;
    Scope scope;
    game.injector.get<BaseSignal>("CreationTokenResponse").addOnce(scope.bind([&](const std::string& arrived) {
        token = arrived;
    }));
    accounts.requestCreationToken();
    for (int i = 0; i < 20 && token.empty(); ++i) // over a real line on a busy machine it takes its time
        game.seconds(0.5);
    ASSERT_FALSE(token.empty());
    accounts.createUserAccount(token, name, email, password, false);
    game.seconds(3);
}
