#include "device/Script.h"
#include "data/Json.h"
#include "device/Alerts.h"
#include "device/Browser.h"
#include "device/Clipboard.h"
#include "device/LifeCycle.h"
#include "device/NativeLog.h"
#include "device/Panels.h"
#include "device/Pictures.h"
#include "support/TestDevice.h"

using namespace device;

namespace {

using Told = std::vector<std::string>;

class ScriptTest : public TestDevice {
protected:
    Script& script = get<Script>();
    Scope scope;
    Told told;

    void ask(std::string act)
    {
        script.ask({.name = act,
                       .usual = outcome("usual"),
                       .panel = {.title = act, .buttons = {"Yes", "No"}},
                       .answers = {outcome("yes"), outcome("no")}},
            scope.bind([this](const Value& answer) { told.push_back(answer["answer"].toText()); }));
    }
};

}

TEST_F(ScriptTest, AnswersComeFromTheScriptThenThePlayerThenTheUsualWay)
{
    script.load(json::read(R"({"buy": [{"answer": "first", "after": 0.5}, {"answer": "second"}, {"answer": "never"}],
        "share": {"answer": "scripted"}, "at": [{"seconds": 2, "raise": "push.message", "text": "Free spins!"}]})"));
    script.raised.add(scope.bind(
        [this](const std::string& event, const Value& fields) { told.push_back(event + " " + fields["text"].toText()); }));
    for (int call = 0; call < 4; ++call)
        ask("buy");
    ask("share");
    EXPECT_EQ(told, Told()) << "no call answers inside itself";
    kernel.frames(1);
    EXPECT_EQ(told, Told({"second", "usual", "scripted"}));
    kernel.seconds(1);
    EXPECT_EQ(told.back(), "first");
    kernel.seconds(1.1);
    EXPECT_EQ(told.back(), "push.message Free spins!");

    script.askPlayer(&get<Panels>());
    told.clear();
    ask("share");
    ask("other");
    kernel.frames(1);
    EXPECT_EQ(told, Told({"scripted"}));
    get<Panels>().pressEscape();
    kernel.frames(1);
    EXPECT_EQ(told, Told({"scripted", "no"}));
    EXPECT_EQ(script.journal().size(), 7u);
    EXPECT_EQ(script.journal().back().act, "other");
}

TEST_F(ScriptTest, AnAlertStaysUntilItIsPressedOrReplaced)
{
    Alerts& alerts = get<Alerts>();
    auto pressed = [this](std::string which) {
        return scope.bind([this, which](int button) { told.push_back(which + std::to_string(button)); });
    };
    alerts.show("Connection Error", "", {"Retry"}, pressed("first "));
    alerts.show("Connection Error", "", {"Retry", "Quit"}, pressed("second "));
    kernel.seconds(10);
    EXPECT_EQ(told, Told());
    script.once("alert", Value::map({{"answer", 1}}));
    kernel.frames(1);
    EXPECT_EQ(told, Told({"second 1"}));
}

TEST_F(ScriptTest, PanelsComeOneAtATimeAndGoWithWhoeverAsked)
{
    Panels& panels = get<Panels>();
    auto owner = std::make_unique<Scope>();
    auto pressed = [this](int button, int choice) { told.push_back(std::to_string(button) + " " + std::to_string(choice)); };
    panels.show({.title = "video", .buttons = {"Close"}, .lasts = 5}, scope.bind(pressed));
    panels.show({.title = "orphan", .buttons = {"OK"}}, owner->bind(pressed));
    panels.show({.title = "ad", .lasts = 2}, scope.bind(pressed));
    panels.press(0);
    kernel.seconds(4);
    panels.press(0);
    EXPECT_EQ(panels.shown()->title, "video") << "the bar holds the button back";
    kernel.seconds(1);
    panels.press(0, 3);
    EXPECT_EQ(panels.shown()->title, "orphan");
    owner.reset();
    EXPECT_EQ(panels.shown()->title, "ad");
    kernel.seconds(2.1);
    EXPECT_EQ(panels.shown(), nullptr);
    EXPECT_EQ(told, Told({"0 3", "0 0"}));
}

TEST_F(ScriptTest, TheScriptDecidesOverTheGamesLife)
{
    LifeCycle& life = get<LifeCycle>();
    life.deactivated.add(scope.bind([this] { told.push_back("deactivated"); }));
    life.invoked.add(scope.bind([this](const Invocation& one) { told.push_back(one.reason); }));
    script.load(json::read(R"({"at": [{"seconds": 1, "raise": "life.deactivate"}, {"seconds": 3, "raise": "life.activate"},
        {"seconds": 4, "raise": "life.invoke", "reason": "notification", "arguments": ["Hi"]}]})"));
    kernel.seconds(2);
    EXPECT_FALSE(life.isActive());
    kernel.seconds(3);
    EXPECT_TRUE(life.isActive()) << "the script goes on while the game rests";
    EXPECT_EQ(told, Told({"standard", "deactivated", "notification"}));
}

TEST_F(ScriptTest, SmallPortsAnswerWithoutAPlayer)
{
    Browser& browser = get<Browser>();
    EXPECT_TRUE(browser.open("https://x.example/"));
    EXPECT_TRUE(browser.open("market://details?id=x"));
    EXPECT_FALSE(browser.open("http://x.example/"));
    EXPECT_FALSE(browser.open("javascript:alert(1)"));

    home.write("app/sandbox/pictures/a.png", "PNG");
    auto picked = scope.bind(
        [this](const std::string& status, const Bytes& picture) { told.push_back(status + " " + std::string(picture.text())); });
    get<Pictures>().pickFromLibrary(picked);
    script.once("pictures.pick", outcome("CANCELED"));
    get<Pictures>().pickFromLibrary(picked);
    kernel.frames(1);
    EXPECT_EQ(told, Told({"OK PNG", "CANCELED "}));

    get<NativeLog>().write("login\nauthToken=abc");
    EXPECT_EQ(script.journal().back().fields["text"], Value("login authToken=***"));
    get<Clipboard>().set("copied");
    EXPECT_EQ(get<Clipboard>().text(), "copied");
}
