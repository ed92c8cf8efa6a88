#include "slots/family/BonusBoard.h"
#include "themes/AtTheme.h"
#include "ui/controls/OdometerLabel.h"

namespace {

// A player in a bonus game of the family, who taps everything until the game returns to the machine.
struct AtBoard : AtTheme {
    using AtTheme::AtTheme;
    view::BonusBoard* board() { return find<view::BonusBoard>(); }
    bool isOver() { return window() && !mediator().bonus().isOpen(); }
    static double balanceIn(const view::BaseView& shown)
    {
        const auto* counter = shown.getControl<ui::controls::OdometerLabel>("totalChips", true);
        return counter ? counter->value() : 0;
    }
    void playOn(const char* start, const char* group)
    {
        waitFor([&] { return board() || isOver(); }, 60);
        seconds(2);
        look("splash");
        if (start && board())
            hand.tap(board()->getControl(start));
        seconds(3.5);
        look("board");
        int picks = 0;
        for (int waited = 0; !isOver() && waited < 150; ++waited) {
            const int count = board() ? board()->getControlGroupLength(group) : 0;
            for (int i = 0; i < count; ++i) {
                auto* item = board()->getControlFromGroup(group, (i + picks * 7) % count);
                if (!isSeen(*item) || !item->touchable())
                    continue;
                hand.tap(item);
                ++picks;
                break;
            }
            for (const char* id : {"continueButton", "okFeedCloseButton", "dismissButton"}) { // in the dialog of a large prize
                if (auto* button = board() ? board()->getButton(id, true) : nullptr; button && isSeen(*button))
                    hand.tap(button);
            }
            seconds(1);
            if (waited % 6 == 2)
                look("board " + std::to_string(waited));
        }
        EXPECT_TRUE(isOver());
        EXPECT_TRUE(!board() || balanceIn(*window()) >= balanceIn(*board())) << "it never falls back";
    }
    void play(const char* wish, const char* start, const char* group)
    {
        spin(wish);
        ASSERT_TRUE(waitFor([&] { return board(); }, 60));
        EXPECT_LT(chips(), guest().chips) << "the win is not shown yet";
        playOn(start, group);
        seconds(1);
        look("prize");
        waitUntilFree();
        EXPECT_EQ(chips(), guest().chips);
        EXPECT_TRUE(waitFor([&] { return !board(); }, 5));
        spinToEnd(R"({"lose": true})");
        waitUntilFree();
        EXPECT_EQ(chips(), guest().chips);
    }
};

// Plays each wished game to its end, and once more with missing pictures: the prize must be the same.
void playAll(const char* name, int machine, const char* start, const char* group, std::initializer_list<const char*> wishes)
{
    int round = 0;
    for (const char* wish : wishes) {
        SCOPED_TRACE(wish);
        ++round;
        AtBoard game(name + std::to_string(round), themeScreens[round % 2 ? 0 : 1].second);
        game.sitDown(machine);
        game.play(wish, start, group);
    }
    SCOPED_TRACE("without pictures");
    AtBoard game(std::string(name) + " bare");
    game.sitDown(machine);
    game.spin(R"({"bonus": true})");
    game.casino().plan().mishap({.path = "content/*", .times = -1});
    ASSERT_TRUE(game.waitFor([&] { return game.mediator().bonus().isOpen(); }, 30));
    game.playOn(start, group);
    game.waitUntilFree();
    EXPECT_EQ(game.chips(), game.guest().chips);
    game.takeFaults(); // about missing pictures
}

}

TEST(FamilyBonus, StacksBuns)
{
    playAll("kitchen", 4116, "bonusGameSplashHitArea", "pick", {R"({"bun": 2})", R"({"bun": "plain"})"});
}

TEST(FamilyBonus, WakesTheSleepwalkers)
{
    playAll("lane", 4117, "doors", "crate", {R"({"lane": "OVERRUN"})", R"({"lane": "VICTORY"})"});
}

TEST(FamilyBonus, OpensFilmTins)
{
    playAll("tins", 4114, nullptr, "TombstoneImage", {R"({"tins": [300, "PICKS", "ADDITION"]})"});
}

// "Gift spins have won" also counts the prizes of the bonus games that they bring.
TEST(FamilyBonus, CountsInNeighboursSpins)
{
    constexpr int machine = 4116;
    AtBoard game("given kitchen");
    game.sitDown(machine);
    game.guest().slots.socialSpins[machine] = 3;
    auto& bank = game.get<model::SlotsBankModel>();
    bank.setSocialSpinCount(machine, 3);
    bank.onUpdateSocialSpinCount.dispatch();
    const double before = game.chips();
    game.casino().plan().read(json::read(R"({"spins": [{"bonus": true}, {"lose": true}, {"lose": true}]})"));
    game.window()->getButtonFromGroup("socialSpinsButton", 0)->dispatch(display::EventType::Triggered);
    ASSERT_TRUE(game.waitFor([&] { return game.board(); }, 60));
    game.playOn("bonusGameSplashHitArea", "pick");
    const auto& sum = *game.window()->getControl<ui::controls::OdometerLabel>("socialSpinsWinAmount");
    game.waitFor([&] { return sum.value() > 0; }, 2);
    game.seconds(1.2);
    game.look("sum");
    EXPECT_TRUE(AtTheme::isSeen(sum));
    EXPECT_EQ(sum.value(), game.guest().chips - before);
}
