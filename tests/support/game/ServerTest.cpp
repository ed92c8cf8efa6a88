#include "support/game/ServerTest.h"
#include "app/Features.h"
#include "net/Net.h"
#include "server/IsInteractive.h"
#include "support/game/Silence.h"

ServerTest::ServerTest()
{
    auto transport = std::make_unique<net::ScriptedTransport>(kernel);
    server = transport.get();
    net::installNet(kernel, std::move(transport));
    features::installCore(kernel);
    installSilence(kernel);
    kernel.injector.value("https://game.example/", "serverUrl");
    kernel.injector.value("1.2.3", "appVersion");
    kernel.injector.value(kernel.time.epochMilliseconds(), "gameStartTime");
    features::installServer(kernel);
    get<model::IsInteractive>().preloader = false;
    kernel.injector.get<signals::DisplayMessagePopupSignal>().add(
        _scope.bind([this](dataModel::MessagePopupContent& popup) { popups.push_back(&popup); }));
}

net::WireAnswer ServerTest::says(std::string_view json, double after)
{
    return {{.status = 200, .headers = {{"Content-Type", "application/json"}}, .body = Bytes(std::string(json))}, after};
}

std::vector<std::string> ServerTest::asked() const
{
    std::vector<std::string> asked;
    for (const net::WireRequest& request : server->requests())
        asked.push_back(request.address.target + (request.body.isEmpty() ? "" : " " + std::string(request.body.text())));
    return asked;
}

int ServerTest::count(std::string_view signal)
{
    auto [found, isNew] = _counts.emplace(signal, 0);
    if (isNew)
        kernel.injector.get<BaseSignal>(found->first).add(_scope.bind([&count = found->second] { ++count; }));
    return found->second;
}
