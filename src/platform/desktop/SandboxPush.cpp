#include "base/Random.h"
#include "desktop/StandIns.h"
#include "device/DeviceInfo.h"
#include "device/Files.h"
#include "device/LifeCycle.h"
#include "device/Push.h"
#include "device/Script.h"
#include "wiring/Inject.h"
#include "wiring/Injector.h"

namespace device {

namespace {

constexpr const char* registrationFile = "push.id";

class SandboxPush final : public Push {
public:
    std::string registerDevice(const std::string& senderId) override;
    std::string pendingPayload() override;

protected:
    void postConstruct() override { listen(_script->raised, &SandboxPush::hear); }

private:
    void hear(const std::string& event, const Value& fields);
    void answered(const Value& answer);
    void show(const std::string& text);
    std::string registration() const;

    Inject<Script> _script;
    Inject<Files> _files;
    Inject<LifeCycle> _life;
    Inject<DeviceInfo> _info;
};

std::string SandboxPush::registration() const
{
    std::optional<Bytes> id = _files->read(Place::Data, registrationFile, 1024);
    return id ? std::string(id->text()) : std::string();
}

std::string SandboxPush::registerDevice(const std::string& senderId)
{
    Value fields = Value::map({{"sender", senderId}});
    if (std::string id = registration(); !id.empty()) {
        _script->write("push.register", fields);
        return "registrationID:" + id;
    }
    _script->ask({.name = "push.register", .fields = fields, .usual = outcome("registered")}, bind(&SandboxPush::answered));
    return {};
}

void SandboxPush::answered(const Value& answer)
{
    std::string_view result = answer["answer"].text();
    if (result != "registered")
        return (result == "recoverable" ? recoverable : failed).dispatch(answer["code"].textOr("SERVICE_NOT_AVAILABLE"));
    std::string id = "push-" + _info->identifier;
    _files->write(Place::Data, registrationFile, Bytes(id));
    registered.dispatch(id);
}

std::string SandboxPush::pendingPayload()
{
    Invocation launch = _life->launch();
    return launch.reason == "notification" && !launch.arguments.empty() ? launch.arguments[0] : "false";
}

void SandboxPush::hear(const std::string& event, const Value& fields)
{
    if (event == "push.message") {
        std::string text = fields["text"].textOr("");
        message.dispatch(text);
        show(text);
    } else if (event == "push.unregistered") {
        std::string id = registration();
        _files->remove(Place::Data, registrationFile);
        unregistered.dispatch(id);
    }
}

void SandboxPush::show(const std::string& text)
{
    Act act{.name = "push.notice", .fields = Value::map({{"text", text}}), .usual = outcome("ignored")};
    act.panel = {.title = "Notice", .text = text, .buttons = {"Open", "Close"}};
    act.answers = {outcome("opened"), outcome("ignored")};
    _script->ask(std::move(act), bind([this, text](const Value& answer) {
        if (answer["answer"] == Value("opened"))
            _life->invoke({"notification", {text}});
    }));
}

}

void installPush(Injector& injector)
{
    injector.bind<Push, SandboxPush>();
}

}
