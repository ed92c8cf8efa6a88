#include "data/Json.h"
#include "desktop/KitServer.h"
#include "desktop/SocialGraph.h"
#include "desktop/StandIns.h"
#include "device/DeviceInfo.h"
#include "device/Files.h"
#include "device/Script.h"
#include "device/SocialNetwork.h"
#include "wiring/Inject.h"
#include "wiring/Injector.h"

namespace device {

namespace {

constexpr const char* appName = "Social network";
constexpr const char *sampleFile = "sandbox/social.json", *loginFile = "social.json";

Value listOf(const std::vector<std::string>& texts)
{
    Value list = Value::list();
    for (const std::string& text : texts)
        list.add(text);
    return list;
}

std::string meaningOf(const std::string& permission)
{
    return permission == "email"          ? "See your e-mail address"
        : permission == "user_friends"    ? "See who of your friends plays"
        : permission == "publish_actions" ? "Post in your name when you ask it to"
                                          : permission;
}

class SandboxSocialNetwork final : public SocialNetwork {
public:
    void initialise(const std::string& application, Callback<> done) override;
    std::optional<std::string> accessToken() const override;
    void login(Permissions, const std::vector<std::string>& permissions, Ended) override;
    void logout() override;
    void graph(const std::string& path, const Value& fields, const std::string& method, Callback<const Value&> done) override;
    void shareLink(const Value& content, Ended) override;
    void requestDialog(const Value& content, Ended) override;
    void logPurchase(double price, const std::string& package, const std::string& currency) override;

protected:
    void postConstruct() override;

private:
    Value readFile(Place, const char* path) const;
    bool enter(const Value& answer, const std::vector<std::string>& permissions);
    void keepLogin();
    void send(Act, const Value& content, Ended);

    Inject<Script> _script;
    Inject<Files> _files;
    Inject<DeviceInfo> _device;
    Inject<KitServer> _server; // knows what other players have sent
    SocialGraph _graph;
};

void SandboxSocialNetwork::postConstruct()
{
    _graph = SocialGraph(readFile(Place::App, sampleFile));
    _graph.language = _device->language;
    Value kept = readFile(Place::Data, loginFile);
    _graph.user = kept["user"].textOr("");
    for (const Value& permission : kept["permissions"].items())
        _graph.permissions.push_back(permission.toText());
}

Value SandboxSocialNetwork::readFile(Place place, const char* path) const
{
    std::optional<Bytes> text = _files->read(place, path, 1 << 20);
    try {
        return text ? json::read(text->text()) : Value();
    } catch (const DataError&) {
        report(std::current_exception(), path);
        return {};
    }
}

void SandboxSocialNetwork::keepLogin()
{
    Value login = Value::map({{"user", _graph.user}, {"permissions", listOf(_graph.permissions)}});
    _files->write(Place::Data, loginFile, Bytes(json::write(login)));
}

void SandboxSocialNetwork::initialise(const std::string& application, Callback<> done)
{
    _script->ask({.name = "social.initialise", .fields = Value::map({{"application", application}}), .usual = outcome("ready")},
        bind([done](const Value&) { done(); }));
}

std::optional<std::string> SandboxSocialNetwork::accessToken() const
{
    // The sandbox server reads the person from it.
    return _graph.person(_graph.user).isNone() ? std::nullopt : std::optional("person-" + _graph.user);
}

void SandboxSocialNetwork::login(Permissions kind, const std::vector<std::string>& permissions, Ended done)
{
    Act act{.name = "social.login", .usual = outcome("canceled")};
    act.fields = Value::map({{"publish", kind == Publish}, {"permissions", listOf(permissions)}});
    act.panel.app = appName;
    if (accessToken()) {
        act.panel.title = "May the game do this?";
        for (const std::string& permission : permissions)
            act.panel.quote += (act.panel.quote.empty() ? "" : "\n") + meaningOf(permission);
        act.panel.buttons = {"Allow", "Not now"};
    } else {
        act.panel.title = "Who are you?";
        for (const Value& person : _graph.people().items())
            act.panel.choices.push_back(person["name"].toText());
        act.panel.choosesPeople = true;
        act.panel.buttons = {"Log in", "Cancel"};
    }
    act.answers = {outcome("success"), outcome("canceled")};
    _script->ask(std::move(act), bind([this, permissions, done](const Value& answer) {
        bool success = answer["answer"] == Value("success") && enter(answer, permissions);
        done(success, answer["answer"] == Value("canceled"), answer["text"].textOr(""));
    }));
}

// Who logs in is the one named by the script, or the one chosen from the list.
bool SandboxSocialNetwork::enter(const Value& answer, const std::vector<std::string>& permissions)
{
    if (!accessToken())
        _graph.user
            = answer.has("person") ? answer["person"].toText() : _graph.people()[answer["choice"].toUint32()]["id"].textOr("");
    if (!accessToken())
        return false;
    for (const std::string& permission : permissions) {
        if (std::find(_graph.permissions.begin(), _graph.permissions.end(), permission) == _graph.permissions.end())
            _graph.permissions.push_back(permission);
    }
    keepLogin();
    return true;
}

void SandboxSocialNetwork::logout()
{
    _script->write("social.logout");
    _graph.user.clear();
    _graph.permissions.clear();
    keepLogin();
}

void SandboxSocialNetwork::graph(
    const std::string& path, const Value& fields, const std::string& method, Callback<const Value&> done)
{
    Act act{.name = "social.graph", .usual = outcome("answered")};
    act.fields = Value::map({{"path", path}, {"method", method}, {"fields", fields}});
    _script->ask(std::move(act), bind([this, path, fields, method, done](const Value& answer) {
        if (answer.has("result"))
            done(answer["result"]);
        else if (answer["answer"] == Value("failed"))
            done(socialError(answer["text"].textOr("failed"), "OAuthException", 1));
        else if (method == "GET" && path.ends_with("me/apprequests") && _graph.hasRequests() && accessToken())
            _server->letters(_graph.user, bind([this, path, fields, method, done](const Value& letters) {
                _graph.letters = letters;
                done(_graph.answer(path, fields, method));
            }));
        else {
            if (method == "DELETE" && _graph.hasRequests())
                _server->removeLetter(_graph.user, path);
            done(_graph.answer(path, fields, method));
        }
    }));
}

void SandboxSocialNetwork::shareLink(const Value& content, Ended done)
{
    Act act{.name = "social.share"};
    act.panel = {.title = "Share this with your friends?", .app = appName};
    act.panel.quote = content["title"].textOr("") + "\n" + content["description"].textOr("");
    send(std::move(act), content, std::move(done));
}

void SandboxSocialNetwork::requestDialog(const Value& content, Ended done)
{
    Act act{.name = "social.request"};
    act.panel = {.title = content["title"].textOr("Request"), .app = appName, .quote = content["message"].textOr("")};
    for (const Value& receiver : content["to"].items()) {
        const Value& person = _graph.person(receiver.text());
        act.panel.people.push_back((person.isNone() ? receiver : person["name"]).toText());
    }
    send(std::move(act), content, std::move(done));
}

void SandboxSocialNetwork::send(Act act, const Value& content, Ended done)
{
    act.fields = content;
    act.usual = outcome("success");
    act.panel.buttons = {"Send", "Cancel"};
    act.answers = {outcome("success"), outcome("canceled")};
    _script->ask(std::move(act), bind([done](const Value& answer) {
        done(answer["answer"] == Value("success"), answer["answer"] == Value("canceled"), answer["text"].textOr(""));
    }));
}

void SandboxSocialNetwork::logPurchase(double price, const std::string& package, const std::string& currency)
{
    _script->write("social.purchase", Value::map({{"price", price}, {"package", package}, {"currency", currency}}));
}

}

void installSocialNetwork(Injector& injector)
{
    injector.bind<SocialNetwork, SandboxSocialNetwork>();
}

}
