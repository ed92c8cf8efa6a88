#include "PlayerTest.h"
#include "device/Script.h"
#include "startup/DeviceCommands.h"

using Lines = std::vector<std::string>;

namespace {

class VersionTest : public PlayerTest {
protected:
    VersionTest()
    {
        kernel.commands.map<signals::DisplayNativePopupCommandSignal, command::startup::DisplayNativePopupCommand>();
    }

    device::Script& script = get<device::Script>();
    size_t taken = 0;

    Lines takeActs() // the panels that the player saw, with the number of buttons
    {
        Lines lines;
        const auto& journal = script.journal();
        for (; taken < journal.size(); ++taken) {
            if (journal[taken].act != "log")
                lines.push_back(journal[taken].act + " " + std::to_string(journal[taken].fields["buttons"].size()));
        }
        return lines;
    }
    void press(int button)
    {
        script.once("alert", Value::map({{"answer", button}}));
        kernel.frames(2);
    }
};

}

TEST_F(VersionTest, OldClientsAreSentToTheStore)
{
    // The client's version is 1.2.3.
    const std::pair<const char*, Lines> answers[] = {
        {R"({"status": "OK", "minimumVersion": "1.2.3", "message": "old"})", {}},
        {R"({"status": "FAIL", "minimumVersion": "9", "message": "old"})", {}},
        {R"({"status": "OK"})", {}},
        {R"({"status": "OK", "minimumVersion": "1.10.0", "message": "old", "forceUpdate": true})", {"alert 2"}},
        {R"({"status": "OK", "minimumVersion": "1.2.4", "message": "old", "forceUpdate": "true"})", {"alert 1"}},
    };
    for (const auto& [answer, alerts] : answers) {
        server->answer("/mobileversion", says(answer));
        kernel.injector.get<BaseSignal>("TranslationsLoadedSignal").dispatch();
        kernel.seconds(0.1);
        EXPECT_EQ(takeActs(), alerts) << answer;
    }
    // The message comes back each time it is closed.
    press(0);
    EXPECT_EQ(takeActs(), (Lines{"browser.open 0", "alert 1"}));
}
