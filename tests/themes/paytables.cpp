#include "slots/family/FamilyPaytable.h"
#include "themes/AtTheme.h"
#include "ui/controls/LocLabel.h"

// All pages of the paytables, compared with the numbers that the server uses.
TEST(FamilyPaytables, TellWhatTheHousePays)
{
    struct Pay {
        const char* label; // a label or a group of labels
        int index;
        const char* text;
    };
    struct Machine {
        int id;
        const char* name;
        std::vector<Pay> pays;
        int litCells; // on the drawings of all lines
    };
    const Machine machines[] = {
        {4111, "meadow", {{"matchPayoutLabel", 0, "300"}, {"matchPayoutLabel", 29, "4"}}, 20 * 5},
        {4114, "pictures", {{"4PayoutLabel", 0, "200"}, {"4PayoutLabel", 15, "2"}, {"3PayoutLabel", 17, "6"}}, 20 * 5},
        {4115, "brass",
            {{"SevenValue", -1, "50"}, {"Anchor3Anchor2Anchor1Value", -1, "4"}, {"ScatterValue", -1, "3"},
                {"Wild2XSmallValue", 0, "1000"}, {"Wild2XLargeValue", -1, "10,000"}},
            5 * 3},
        {4116, "bun boat", {{"wildValue", -1, "200"}, {"kelpValue", -1, "4"}}, 10 * 3},
        {4117, "sleepwalkers", {{"matchPayoutLabel", 0, "1000"}, {"matchPayoutLabel", 3, "500"}, {"matchPayoutLabel", 32, "8"}},
            20 * 5},
    };
    for (const Machine& machine : machines) {
        for (const auto& [device, screen] : themeScreens) {
            SCOPED_TRACE(std::string(machine.name) + " on a " + device);
            AtTheme game("pays " + std::string(machine.name) + " " + device, screen);
            game.sitDown(machine.id);
            const bool isPhone = std::string_view(device) == "phone";
            game.tap(game.window()->getControl(isPhone ? "phonePaytableButton" : "helpAndPaytableButton"));
            auto shown = [&] { return game.get<view::PopupManager>().getPopupByClass<view::FamilyPaytableView>(); };
            ASSERT_TRUE(game.waitFor([&] { return shown() && shown()->isLoaded(); }, 20));
            EXPECT_FALSE(game.mediator().gate().isOpen());
            const view::FamilyPaytableView& dialog = *shown();

            for (const Pay& pay : machine.pays) {
                auto* label = pay.index < 0 ? dialog.getLocLabel(pay.label) : dialog.getLocLabelFromGroup(pay.label, pay.index);
                ASSERT_TRUE(label) << pay.label;
                EXPECT_EQ(label->plainText(), pay.text) << pay.label << pay.index;
            }
            int lit = 0;
            for (int i = 0; i < dialog.getControlGroupLength("paylineSymbol"); ++i)
                lit += dialog.getControlFromGroup("paylineSymbol", i)->visible();
            EXPECT_EQ(lit, machine.litCells);

            const int pages = dialog.getControlGroupLength("page");
            for (int i = 0; i < pages; ++i) {
                EXPECT_TRUE(dialog.getControlFromGroup("page", i)->visible()) << i;
                game.seconds(0.5);
                game.look(std::to_string(i));
                game.tap(dialog.getButton("rightArrowButton"));
            }
            EXPECT_TRUE(dialog.getControlFromGroup("page", 0)->visible()) << "behind the last one comes the first";
            game.tap(dialog.getButton("leftArrowButton"));
            EXPECT_TRUE(dialog.getControlFromGroup("page", pages - 1)->visible());
            game.tap(dialog.getButton("exitButton"));
            EXPECT_FALSE(shown());
            EXPECT_TRUE(game.waitFor([&] { return game.mediator().gate().isOpen(); }, 3));
        }
    }
}
