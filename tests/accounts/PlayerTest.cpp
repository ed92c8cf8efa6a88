#include "PlayerTest.h"
#include "app/Features.h"
#include "core/PackedSpecs.h"
#include "server/ServiceHub.h"
#include <regex>

PlayerTest::PlayerTest()
    : player([this]() -> model::ZAZSlotsPlayerModel& {
        kernel.injector.value("ANDROID", "platform");
        kernel.injector.value("GOOGLE_PLAY", "subPlatform");
        kernel.injector.value("device-1", "zazDevice");
        kernel.injector.value("https://store.example/game", "appStoreUrl");
        features::installGames(kernel);
        features::installLogin(kernel);
        features::installEventQueues(kernel);
        return get<model::ZAZSlotsPlayerModel>();
    }())
{
}

void PlayerTest::loadSpecs(std::initializer_list<Value> more)
{
    Value specs
        = Value::list({Value::map({{"_type", "LevelSpec"}, {"id", 1}, {"xpToNextLevel", Value::list({7, 100, 200, 300})}})});
    for (const Value& each : more)
        specs.add(each);
    get<model::GameSpecs>().initialize(util::packSpecs(specs));
}

void PlayerTest::take(const Value& record)
{
    get<service::ServiceHub>().serializer.copyFields(record, player);
}

void PlayerTest::watch(BaseSignal& signal)
{
    signal.add(scope.bind([this, &signal](const Arguments& values) {
        constexpr std::string_view prefix = "PlayerModel_";
        std::string line = signal.name().substr(signal.name().starts_with(prefix) ? prefix.size() : 0);
        if (values.size() > 0)
            values.call([&](const Value& value) { line += " " + value.toText(); });
        heard.push_back(line);
    }));
}

std::vector<std::string> PlayerTest::takeAsked()
{
    const std::vector<std::string> all = asked();
    std::vector<std::string> taken(all.begin() + long(_taken), all.end());
    for (std::string& line : taken)
        line = std::regex_replace(line, std::regex("rrid=[0-9]+"), "rrid");
    _taken = all.size();
    return taken;
}
