#include "app/Application.h"
#include "view/PopupManager.h"

using house::Mishap;

// Whatever happens to one answer on the way in, the player gets in: by itself, by the button of the message that tells of it, or
// by logging in once more.
TEST(Mishaps, KeepNobodyOutside)
{
    const std::pair<const char*, Mishap::Kind> kinds[]
        = {{"Status", Mishap::Status}, {"Fail", Mishap::Fail}, {"Silence", Mishap::Silence}, {"HangUp", Mishap::HangUp},
            {"Slow", Mishap::Slow}, {"Html", Mishap::Html}, {"Garbled", Mishap::Garbled}, {"Short", Mishap::Short},
            {"Reopened", Mishap::Reopened}, {"Banned", Mishap::Banned}, {"TooOld", Mishap::TooOld}};
    for (const char* path : {"data/startup.json", "translations.json", "mobileversion", "user/login", "common/playerData"}) {
        for (const auto& [name, kind] : kinds) {
            SCOPED_TRACE(std::string(name) + " at " + path);
            Application game;
            game.watch({"InitializeLobbySignal"});
            game.casino().plan().mishap({.path = path, .kind = kind});
            game.open();
            game.frames(600, 0.2);
            if (!game.takeAlerts().empty()) {
                game.press(0);
                game.seconds(5);
            }
            game.logInAsGuest();
            game.frames(600, 0.2);
            if (game.takeHeard().empty()) {
                EXPECT_TRUE(game.get<view::PopupManager>().isModalShown()) << "the player is told";
                game.signal("ReloadClientSignal").dispatch(); // its button
                game.seconds(10);
                game.logInAsGuest();
                game.seconds(10);
                EXPECT_FALSE(game.takeHeard().empty());
            }
            game.takeReported(); // broken answers are, to the house too
            game.takeFaults();
        }
    }
}
