#include "ui/ControlScreen.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZList.h"
#include "ui/controls/ZAZQuad.h"

using namespace ui::controls;

// A timeline in the layout sets up a page; its expressions use the view's values.
TEST(Layouts, CallWhatControlsOffer)
{
    ControlScreen screen;
    screen.show(R"json({
        "controls": [
            {"id": "frame", "_type": "ui.controls.LayoutGroup", "width": 200, "height": 100, "leaveChildrenAlone": true, "children": [
                {"id": "picture", "_type": "ui.controls.ZAZImage", "width": 4}]},
            {"id": "balance", "_type": "ui.controls.LocLabel", "text": "{UI.chips}"},
            {"id": "win", "_type": "ui.controls.LocLabel", "visible": false},
            {"id": "mask", "_type": "ui.controls.ZAZQuad", "width": 10, "height": 10},
            {"id": "rows", "_type": "ui.controls.ZAZVerticalList", "itemWidth": 50, "itemHeight": 20, "itemsPerPage": 2,
                "dataProvider": ["one", "two", "three", "four", "five"]},
            {"id": "count", "_type": "ui.controls.LocLabel", "plainText": "@(stage + 1)"}
        ],
        "animations": {"opening": {"_type": "Timeline", "tweens": [
            {"function": "setData", "target": "balance", "params": [1234567, "further ones"]},
            {"function": "setShowPlainText", "target": "win", "params": ["{UI.chips}"]},
            {"function": "fillParent", "target": "picture", "params": [0.5, 0.5]},
            {"function": "setPositions", "target": "mask", "params": [0, 0, 30, 5, 0, 20, 30, 25]},
            {"function": "setTint", "target": "mask", "params": ["0xFF0000", 0.5]},
            {"function": "scrollList", "target": "rows", "params": [0, 1]},
            {"function": "pageForward", "target": "rows", "params": [true], "delay": 0.2},
            {"function": "x", "target": "balance", "params": ["(setVariable('stage', 4))"]},
            {"function": "y", "target": "balance", "params": ["(reposition('count')+colorLabel('mask','Blue')+7)"]}
        ]}}
    })json");
    const auto opening
        = screen.view->layout().animation.playAnimation("opening", animations::Targets(*screen.view), {}, screen.view->layout());
    ASSERT_TRUE(opening);
    screen.seconds(0.6);
    EXPECT_EQ(screen.control<LocLabel>("balance").plainText(), "1,234,567 chips");
    EXPECT_EQ(screen.control<LocLabel>("win").plainText(), "{UI.chips}");
    EXPECT_TRUE(screen.control("win").visible());
    EXPECT_EQ(screen.place("picture"), (Rect{75, 25, 50, 50}));
    EXPECT_EQ(screen.control<ZAZQuad>("mask").corner(3), (Point{30, 25})) << "though the view has a mask, too";
    EXPECT_EQ(screen.control<ZAZList>("rows").verticalScrollPosition(), 40);
    EXPECT_EQ(screen.control("balance").x(), 4);
    EXPECT_EQ(screen.control<LocLabel>("count").plainText(), "5") << "who reads it hears of it";
}
