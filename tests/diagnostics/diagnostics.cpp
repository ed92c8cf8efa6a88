#include "core/ConsoleModel.h"
#include "device/Input.h"
#include "diagnostics/LowFPSSignal.h"
#include "server/ExperimentModel.h"
#include "support/game/Application.h"

namespace {

struct Diagnostics : testing::Test {
    Application game;
    Hand& hand = game.hand;

    void SetUp() override
    {
        game.open();
        game.seconds(2);
        logIn(game);
    }
};

}

TEST_F(Diagnostics, FourFingersSendWhatThePlayerSees)
{
    hand.tap({400, 300}, 4);
    game.seconds(1);
    EXPECT_EQ(game.asked("capture/screenshot"), 0) << "only of those who help";

    game.get<model::ExperimentModel>().setTags({"exp.four_finger_error_logger.on"});
    for (int taps = 1; taps <= 2; ++taps) { // the second one during the flash of the first
        hand.tap({400, 300}, 4);
        game.seconds(0.5);
        EXPECT_EQ(game.asked("capture/screenshot"), taps);
    }
    game.seconds(2);
    const std::vector<std::string> faults = game.takeFaults();
    ASSERT_EQ(faults.size(), 2u);
    EXPECT_NE(faults[0].find("Reporting Console Log"), std::string::npos) << faults[0];
}

TEST_F(Diagnostics, EachMinuteTellsHowFastTheGameDraws)
{
    std::string told;
    auto minute = [&](double elapsed) {
        for (double seconds = 0; seconds < 61; seconds += elapsed)
            game.frames(1, elapsed);
        for (const auto& line : game.get<model::ConsoleModel>().consoleHistory())
            if (const auto at = line.text.find("Reporting FPS"); at != std::string::npos)
                told = line.text.substr(at);
    };
    minute(1 / 30.);
    EXPECT_EQ(told, "Reporting FPS Stat to Server: 30");
}
