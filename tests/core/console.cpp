#include "core/ConsoleModel.h"
#include "support/game/CoreKernel.h"

namespace {

class Tools : public Scoped {
public:
    explicit Tools(model::ConsoleModel& console)
    {
        console.registerCommand("give", bind(&Tools::give), "[amount] [to]");
        console.registerCommand("fail", bind([] { throw std::runtime_error("no luck"); }));
    }
    std::string given;

private:
    void give(int amount, const std::optional<std::string>& to) { given = std::to_string(amount) + to.value_or(" to nobody"); }
};

class Console : public testing::Test {
protected:
    Console() { kernel.zone = 90; }
    // The lines without time, frame number and frame rate.
    std::vector<std::string> takeLines()
    {
        std::vector<std::string> lines;
        for (const auto& line : console.consoleHistory())
            lines.push_back(line.text.substr(line.text.find_first_of("EWMDIT")));
        console.clearLog();
        return lines;
    }
    using Lines = std::vector<std::string>;

    CoreKernel kernel;
    model::ConsoleModel& console = model::ConsoleModel::instance();
};

}

TEST_F(Console, StampsEachLine)
{
    kernel.frames(20, 0.04);
    log(Level::WARNING, "two <lines>\nsessionId=secret&x=1");
    const auto& history = console.consoleHistory();
    ASSERT_EQ(history.size(), 2);
    EXPECT_EQ(history[0].text, "13:56:40   21 25 WARNING: two <lines>");
    EXPECT_EQ(history[1].text.find("secret"), std::string::npos);
    EXPECT_TRUE(console.currentLog().starts_with(
        "<font size=\"20pt\" color=\"#ffd27f\">13:56:40   21 25 WARNING: two &lt;lines></font>\n<font"))
        << console.currentLog();
}

TEST_F(Console, KeepsTheLastLines)
{
    for (int i = 1; i <= 1001; ++i)
        console.logDebug(std::to_string(i));
    Lines lines = takeLines();
    EXPECT_EQ(lines.size(), 999);
    EXPECT_EQ(lines[0], "DEBUG: 3");
}

TEST_F(Console, LeavesOutWhatNobodyWants)
{
    int changes = 0;
    Scope scope;
    console.onLogChange.add(scope.bind([&] { ++changes; }));
    console.filter("!noise \\d+");
    console.logMessage("noise 5\nmusic");
    EXPECT_EQ(console.getFilter(), "!noise \\d+");
    EXPECT_THROW(console.filter("("), std::exception);
    console.filter("^mus");
    console.logMessage("noise\nmusic");
    console.unfilter();
    EXPECT_FALSE(console.getFilter());

    console.untrackLogType("debug");
    console.untrackLogLabel("/GET");
    changes = 0;
    console.logDebug("unseen");
    console.logMessage("posts common/get");
    EXPECT_EQ(changes, 0);
    EXPECT_EQ(console.untrackedHistory().size(), 2);
    console.trackLogType("DEBUG");
    console.logDebug("seen");
    EXPECT_EQ(takeLines(), (Lines{"MESSAGE: music", "MESSAGE: music", "DEBUG: seen"}));
}

TEST_F(Console, RunsCommands)
{
    auto tools = make<Tools>(console);
    const struct {
        const char* line;
        const char* given;
        Lines lines;
    } cases[] = {
        {"GIVE 5 all", "5all", {}},
        {"give x", "0 to nobody", {}},
        {"give", "", {"ERROR: give: Error: Expected 1 words, got 0."}},
        {"give  5 all", "", {"ERROR: give: Error: Expected 2 words, got 3."}},
        {"Fail", "", {"ERROR: Fail: Error: no luck"}},
        {"take 5", "", {"WARNING: processLine: No such command \"take\""}},
        {"help gi", "",
            {"MESSAGE: Keyboard shortcuts: ", "MESSAGE: [SHIFT]-TAB - Cycle through autocompleted commands.",
                "MESSAGE: Up/Down Arrow - Cycle through history.",
                "MESSAGE: ", "MESSAGE: Commands:", "MESSAGE:    give - [amount] [to]"}},
    };
    for (const auto& [line, given, lines] : cases) {
        console.processLine(line);
        EXPECT_EQ(std::exchange(tools->given, ""), given) << line;
        EXPECT_EQ(takeLines(), lines) << line;
    }

    auto others = make<Tools>(console);
    EXPECT_EQ(takeLines(),
        (Lines{"WARNING: registerCommand: Replacing existing command \"give\".",
            "WARNING: registerCommand: Replacing existing command \"fail\"."}));
    EXPECT_EQ(console.getCommandList().size(), 7);
    console.unregisterCommand("Give");
    console.unregisterCommand("give");
    EXPECT_EQ(takeLines(), Lines{"WARNING: unregisterCommand: Could not find command \"give\" to unregister."});

    console.registerCommand("exception", Scope().bind([] {}));
    EXPECT_THROW(console.processLine("exception"), std::exception);
}
