#include "desktop/KitServer.h"
#include "desktop/StandIns.h"
#include "device/OfferWall.h"
#include "device/Script.h"
#include "wiring/Inject.h"
#include "wiring/Injector.h"

namespace device {

namespace {

class SandboxOfferWall final : public OfferWall {
public:
    void registerTouchpoint(const std::string& name, const std::string& code) override;
    void check(const std::string& name) override { _script->write("wall.check", Value::map({{"name", name}})); }
    void setUser(const std::string& sid) override;
    void setLevel(int level) override { _script->write("wall.setLevel", Value::map({{"level", level}})); }
    void open(const std::string& name) override;

private:
    void taken(const Value& answer);

    Inject<Script> _script;
    Inject<KitServer> _server;
    std::string _sid;
};

void SandboxOfferWall::registerTouchpoint(const std::string& name, const std::string& code)
{
    _script->write("wall.registerTouchpoint", Value::map({{"name", name}, {"code", code}}));
}

void SandboxOfferWall::setUser(const std::string& sid)
{
    _sid = sid;
    _script->write("wall.setUser", Value::map({{"sid", sid}}));
}

void SandboxOfferWall::open(const std::string& name)
{
    Act act{.name = "wall.open", .fields = Value::map({{"name", name}})};
    act.usual = Value::map({{"answer", "closed"}, {"after", 1}});
    act.panel = {.title = name, .text = "Two offers are open to you.", .buttons = {"A survey: 200", "A trial: 1000", "Close"}};
    act.answers = {Value::map({{"answer", "taken"}, {"amount", 200}}), Value::map({{"answer", "taken"}, {"amount", 1000}}),
        outcome("closed")};
    _script->ask(std::move(act), bind([this](const Value& answer) {
        taken(answer);
        closed.dispatch();
    }));
}

void SandboxOfferWall::taken(const Value& answer)
{
    if (answer["answer"] != Value("taken"))
        return;
    size_t colon = _sid.find(':');
    _server->reward(_sid.substr(0, colon), _sid.ends_with(":B") ? "ZOLTS" : "CHIPS", answer["amount"].numberOr(0));
}

}

void installOfferWall(Injector& injector)
{
    injector.bind<OfferWall, SandboxOfferWall>();
}

}
