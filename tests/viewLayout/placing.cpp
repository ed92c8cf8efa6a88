#include "kit/ScrollContainer.h"
#include "viewLayout/LayoutScreen.h"

using kit::Button;
using kit::Label;

TEST(Placing, FollowsTheKeysOfAnEntry)
{
    const struct {
        const char *keys, *why;
        Rect place;
    } cases[] = {
        {R"("x": 5, "y": "7", "width": 20, "height": 10)", "plain", {5, 7, 20, 10}},
        {R"("width": "50%", "height": "25%")", "shares", {0, 0, 512, 192}},
        {R"("left": 10, "right": 14, "top": 8, "bottom": 10)", "edges", {10, 8, 1000, 750}},
        {R"("right": 24, "bottom": 18, "width": 100, "height": 50)", "far edges", {900, 700, 100, 50}},
        {R"("horizontalCenter": 10, "verticalCenter": 0, "width": 24, "height": 68)", "middle", {510, 350, 24, 68}},
        {R"("width": 320, "aspectRatio": "16x9")", "ratio", {0, 0, 320, 180}},
        {R"("height": 100, "aspectRatio": 2)", "ratio as a number", {0, 0, 50, 100}},
        {R"("width": 10, "height": 10, "scale": "50%")", "fitted", {0, 0, 384, 384}},
        {R"("_type": "ui.controls.LayoutGroup", "width": 20, "height": 10, "scale": "50%", "scaleMode": "vertical")",
            "fitted in height", {0, 0, 768, 384}},
        {R"("width": 20, "height": 10, "scale": "0.5")", "no number", {0, 0, 20, 10}},
        {R"("_type": "ui.controls.LayoutGroup", "width": 20, "height": 10, "pivot": 0.5, "left": 0, "top": 0)", "pivot",
            {10, 5, 20, 10}},
        {R"("width": 20, "height": 10, "pivotX": 0.5, "horizontalCenter": 0)", "pivot in the middle", {512, 0, 20, 10}},
        {R"json("x": "(layout.width / 2 - 12)", "width": "{wide}", "height": 10)json", "expressions", {500, 0, 77, 10}},
        {R"json("x": "@(wide + 3)", "y": "@(min(wide, 9))", "width": 20, "height": 10)json", "bound", {80, 9, 20, 10}},
        {R"("x": "nowhere", "width": 20, "height": 10)", "a text that is no number", {0, 0, 20, 10}},
    };
    LayoutScreen screen;
    screen.view->layout().setContextValue("wide", 77);
    for (const auto& [keys, why, place] : cases) {
        screen.show(R"({"controls": [{"id": "box", "_type": "display.Quad", )" + std::string(keys) + "}]}");
        EXPECT_EQ(screen.place("box"), place) << why;
    }

    screen.show(R"({"simple": 2, "controls": [{"id": "box", "_type": "display.Quad", "width": 4, "horizontalCenter": 0}]})");
    EXPECT_EQ(screen.place("box").x, 0); // a simple layout isn't placed a second time
    screen.show(R"({"simple": 0, "controls": [{"id": "box", "_type": "display.Quad", "width": 4, "horizontalCenter": 0}]})");
    EXPECT_EQ(screen.place("box").x, 510);
    screen.show(R"({"simple": 0, "controls": [
        {"id": "box", "_type": "display.Quad", "width": 4, "height": 20, "horizontalCenter": 0, "rotation": 1.5}]})");
    EXPECT_EQ(screen.place("box").x, 510) << "turned there";
}

TEST(Placing, SharesTheRoomOfAGroup)
{
    const struct {
        Value heights[3];
        double found[3];
    } cases[] = {
        {{100, "100%", 50}, {100, 420, 50}},
        {{"100%", "100%", 0}, {285, 285, 0}},
        {{"50%", "100%", 0}, {190, 380, 0}},
    };
    LayoutScreen screen;
    for (const auto& [heights, found] : cases) {
        Value column = json::read(R"({"id": "column", "_type": "ui.controls.LayoutGroup", "direction": "vertical", "height": 600,
            "width": 50, "paddingTop": 10, "paddingBottom": 10, "gap": 5})");
        Value children = Value::list();
        for (const Value& height : heights)
            children.add(Value::map({{"id", "child"}, {"group", "children"}, {"_type", "ui.controls.LayoutGroup"}, {"width", 10},
                {"height", height}}));
        column.set("children", children);
        screen.show(json::write(Value::map({{"controls", Value::list({column})}})));
        for (int i = 0; i < 3; ++i)
            EXPECT_NEAR(screen.control("children[" + std::to_string(i) + "]").height(), found[i], 0.01)
                << heights[0].toText() << i;
    }
}

TEST(Placing, ReportsWhatFailsAndShowsTheRest)
{
    for (int mode : {0, 1}) {
        LayoutScreen screen;
        int completed = 0;
        Scope scope;
        screen.view->layout().layoutCompleteSignal.add(scope.bind([&] { ++completed; }));
        screen.show("{\"simple\": " + std::to_string(mode)
            + R"(, "controls": [{"id": "box", "_type": "display.Quad", "aspectRatio": "wide", "width": 5}]})");
        EXPECT_EQ(completed, 1);
        EXPECT_EQ(screen.takeReported(), std::vector<std::string>{"Error in layoutInstantiatedControls."});
    }
}

TEST(Placing, ShareOfAScrollContainerIsOneOfWhatIsSeen)
{
    LayoutScreen screen;
    screen.show(R"({"controls": [{"id": "scroller", "_type": "ScrollContainer", "width": 400, "height": 200, "children": [
        {"id": "far", "group": "children", "_type": "display.Quad", "y": 900, "width": 10, "height": 100},
        {"id": "half", "group": "children", "_type": "display.Quad", "width": "50%", "height": "50%", "right": 0}]}]})");
    EXPECT_EQ(screen.place("half"), Rect(200, 0, 200, 100));
    auto* scroller = screen.view->layout().getControl<kit::ScrollContainer>("scroller");
    ASSERT_TRUE(scroller);
    EXPECT_EQ(scroller->numChildren(), 2);
    EXPECT_EQ(scroller->maxVerticalScrollPosition(), 800);
}
