#include "base/Error.h"
#include "records/IDataModel.h"
#include "reflect/Describe.h"
#include "viewLayout/LayoutLibrary.h"
#include "viewLayout/LayoutScreen.h"

using kit::Button;
using kit::Label;
using viewLayout::ViewLayout;

namespace sample {

struct Settings : Record, dataModel::IDataModel {
    std::string speed = "2";
    double limit = 0;
    static void describe(Describe<Settings>& c) { c.fields<&Settings::speed, &Settings::limit>(); }
};

// Counts how often its property is set.
struct Spy : display::Quad {
    int value = 0, writes = 0;
    static void describe(Describe<Spy>& c)
    {
        c.base<display::Quad>();
        c.property(
            "value", [](const Spy& spy) { return spy.value; },
            [](Spy& spy, int value) {
                spy.value = value;
                ++spy.writes;
            });
    }
};

}

namespace {

struct Engine : LayoutScreen {
    Engine() { classes.add<sample::Settings, sample::Spy>(); }
    ViewLayout& layout = view->layout();
    Scope scope;
};

std::string namesOf(const display::Container& container)
{
    std::string names;
    for (int i = 0; i < container.numChildren(); ++i)
        names += (i ? " " : "") + container.childAt(i)->name();
    return names;
}

}

TEST(Layouts, BuildTheirControlsInOrder)
{
    Engine screen;
    std::string events;
    screen.layout.viewResourcesLoadedSignal.add(screen.scope.bind([&] { events += "resources "; }));
    screen.layout.layoutCompleteSignal.add(screen.scope.bind([&] { events += "complete"; }));
    screen.layout.setContextValue("which", 2);
    screen.view->layout().loadViewLayoutFromJson(json::read(R"json({"controls": [
        {"id": "top", "_type": "display.Quad", "depth": 9},
        {"id": "box", "_type": "ui.controls.LayoutGroup", "children": [{"id": "inner", "_type": "Label", "text": "{which}nd"}]},
        {"id": "under", "_type": "display.Quad", "depth": 0, "name": "below"},
        {"id": "gone", "_type": "display.Quad", "includeInLayout": "(1 > 2)"},
        {"id": "between", "_type": "display.Quad", "depth": 3},
        {"id": "star", "group": "stars", "_type": "display.Quad", "repeat": 3, "width": "(this.groupIndex + 1)"}]})json"),
        nullptr, screen.store());
    EXPECT_EQ(screen.view->numChildren(), 0);
    screen.layout.addControlsAsChildren();
    screen.layout.viewResourcesLoadedSignal.dispatch();
    screen.frames(1);
    EXPECT_EQ(events, "resources ");
    screen.frames(1);
    EXPECT_EQ(events, "resources complete");

    const auto& stars = screen.layout;
    EXPECT_TRUE(namesOf(*screen.view).starts_with("below box star "));
    EXPECT_TRUE(namesOf(*screen.view).ends_with("top"));
    EXPECT_EQ(screen.view->childIndex(screen.control("between")), 3); // each star counts as one child
    EXPECT_EQ(screen.control<Label>("inner").text(), "2nd");
    EXPECT_EQ(stars.getControlGroupLength("stars"), 3);
    EXPECT_EQ(screen.layout.getControl("stars[which]"), stars.getControlFromGroup("stars", 2));
    EXPECT_EQ(screen.layout.getControl("stars"), screen.layout.getControl("star"));
    EXPECT_EQ(screen.layout.getControl("view"), screen.view.get());
    EXPECT_EQ(stars.getControlFromGroup("stars", 2)->width(), 3);
    EXPECT_FALSE(screen.layout.hasControl("gone"));
}

// A player's name can look like a reference to a value, and must not be replaced.
TEST(Layouts, ReadOnlyTheirOwnTextsForValues)
{
    Engine screen;
    screen.layout.setContextValue("score", 77);
    screen.layout.context.setUnread("name", "{score}");
    screen.show(R"json({"controls": [
        {"id": "a", "_type": "Label", "text": "{name}: {score}"},
        {"id": "b", "_type": "Label", "text": "@(name)"}]})json");
    EXPECT_EQ(screen.control<Label>("a").text(), "{score}: 77");
    EXPECT_EQ(screen.control<Label>("b").text(), "{score}");
}

TEST(Layouts, WriteAgainWhatIsBound)
{
    Engine screen;
    auto card = make<display::Quad>(1, 1);
    screen.layout.setContextValues(Value::map({{"score", 2}, {"name", "Ann"}, {"card", card}}));
    screen.show(R"json({"data": {"settings": {"_type": "sample.Settings", "speed": "7", "limit": "(score * 10)"}},
        "controls": [
        {"id": "a", "_type": "Label", "text": "@('Score:' + score)", "alpha": "@(score / 10)", "rotation": "@(score)"},
        {"id": "b", "_type": "Label", "text": "@({score} * 2)", "visible": "@(score > 3)"},
        {"id": "c", "_type": "display.Quad", "width": 10, "height": 5},
        {"id": "d", "_type": "display.Quad", "x": 7, "height": "@(c.height * 2)", "width": "@(settings.speed + c.right)"},
        {"id": "e", "_type": "display.Quad", "alpha": "@(card.alpha)"},
        {"id": "spy", "_type": "sample.Spy", "value": "@(score * 1 + c.width)"}]})json");
    auto& context = screen.layout.context;
    auto& spy = screen.control<sample::Spy>("spy");
    Label &a = screen.control<Label>("a"), &b = screen.control<Label>("b");
    EXPECT_EQ(a.text(), "Score:2");
    EXPECT_EQ(a.rotation(), 2); // although it is measured without rotation
    EXPECT_FALSE(b.visible());
    EXPECT_EQ(screen.layout.getDataModel<sample::Settings>("settings")->limit, 20);

    spy.writes = 0;
    screen.layout.setContextValue("score", 5);
    EXPECT_EQ(spy.value, 15); // 5 + 10
    EXPECT_EQ(spy.writes, 1);
    EXPECT_EQ(a.text(), "Score:5");
    EXPECT_EQ(a.alpha(), 0.5);
    EXPECT_TRUE(b.visible());
    EXPECT_EQ(b.text(), "4"); // "{name}" is read once and not bound
    screen.layout.setContextValue("score", "5");
    EXPECT_EQ(spy.writes, 1);

    display::DisplayObject &c = screen.control("c"), &d = screen.control("d");
    EXPECT_TRUE(context.hasControlBindings());
    EXPECT_EQ(d.height(), 10);
    context.updateControlBindings();
    EXPECT_EQ(spy.writes, 1); // nothing has changed
    c.setHeight(20);
    context.updateControlBindings();
    EXPECT_EQ(d.height(), 40);
    c.setWidth(20);
    context.updateControlBindings();
    EXPECT_EQ(spy.value, 25);
    EXPECT_EQ(spy.writes, 2);
    card->setAlpha(0.5);
    context.updateControlBindings();
    EXPECT_EQ(screen.control("e").alpha(), 0.5);
    context.removeBindings(c);
    c.setHeight(5);
    context.updateControlBindings();
    EXPECT_EQ(d.height(), 40);
}

TEST(Layouts, TriggerWhatWaitsForTheirValues)
{
    Engine screen;
    std::string calls;
    auto add = [&](const char* expression, const char* name) {
        screen.layout.addContextTrigger(expression, screen.scope.bind([&calls, name] { calls += name; }));
    };
    add("(a > 3)", "a");
    add("(a)", "t");
    add("levelChanged", "l");
    add("{b}", "b");
    auto set = [&](const char* name, Value value, bool force = false) {
        calls.clear();
        screen.layout.context.set(name, value, force);
        return calls;
    };
    EXPECT_EQ(set("a", 2), "t");
    EXPECT_EQ(set("a", 4), "at");
    EXPECT_EQ(set("a", "4"), "");
    EXPECT_EQ(set("a", 4, true), "at");
    EXPECT_EQ(set("a", 0), "t");
    EXPECT_EQ(set("a", false), ""); // false equals 0
    EXPECT_EQ(set("b", 1), "");
    EXPECT_EQ(set("{b}", 2), "b");

    calls.clear();
    screen.layout.context.broadcast("levelChanged");
    screen.layout.context.broadcast("levelChanged");
    EXPECT_EQ(calls, "ll");
    EXPECT_EQ(screen.layout.getContextValue("levelChanged"), 1);
    screen.layout.context.pulse("a", true);
    screen.layout.context.pulse("a", true);
    EXPECT_EQ(calls, "lltt");
    EXPECT_TRUE(screen.layout.getContextValue("a").isNone());

    screen.layout.setContextValue("sum", "(a + 1)");
    EXPECT_EQ(screen.layout.getContextValue("sum"), 1);
    screen.layout.context.setUnread("chat", "(");
    EXPECT_EQ(screen.layout.getContextValue("chat"), "(");
    screen.layout.context.setTags({}); // a player without tags
    EXPECT_EQ(screen.layout.evaluate("(exp.poker.on == false)"), true);
    EXPECT_EQ(screen.layout.getContextValue("exp.poker.on"), false);
    screen.layout.context.setTags({"exp.poker.on"});
    EXPECT_EQ(screen.layout.evaluate("(exp.poker.on)"), true);
    EXPECT_EQ(screen.layout.evaluate("(exp.poker.off)"), false);
    EXPECT_EQ(screen.layout.evaluate("50%"), 0.5);
    EXPECT_EQ(screen.layout.evaluate("(getContextValue('sum') + hasControl('x'))"), 1);
    screen.scope.clear();
    EXPECT_EQ(set("a", 9), "");
}

TEST(Layouts, MakeSomeControlsLater)
{
    Engine screen;
    screen.show(R"json({"controls": [
        {"id": "first", "_type": "display.Quad"},
        {"id": "tab", "_type": "ui.controls.LayoutGroup", "delayLayout": -1, "children": [{"id": "inTab", "_type": "display.Quad", "x": 3}]},
        {"id": "soon", "_type": "display.Quad", "delayLayout": "2"},
        {"id": "later", "_type": "display.Quad", "delayLayout": "2"},
        {"id": "last", "group": "tab", "_type": "display.Quad"}]})json");
    EXPECT_EQ(namesOf(*screen.view), "first last");
    EXPECT_EQ(screen.control("tab").name(), "last"); // the first one of the group that exists
    screen.frames(2);
    EXPECT_EQ(namesOf(*screen.view), "first last");
    screen.frames(1);
    EXPECT_EQ(namesOf(*screen.view), "first soon last");
    screen.frames(8);
    EXPECT_EQ(namesOf(*screen.view), "first later soon last");

    int completed = 0;
    for (int i = 1; i <= 2; ++i) {
        screen.layout.createDelayedControls("tab", screen.scope.bind([&] { ++completed; }));
        EXPECT_EQ(screen.control("inTab").x(), 3);
        screen.frames(1);
        EXPECT_EQ(completed, i);
    }
    EXPECT_EQ(namesOf(*screen.view), "first tab later soon last");
    EXPECT_EQ(screen.control("tab").name(), "tab");

    screen.layout.setContextValue("isDay", true);
    screen.show(R"json({"controls": [
        {"id": "sky", "_type": "display.Container", "children": [
            {"id": "cloud", "_type": "display.Quad"}, {"id": "kite", "_type": "display.Quad"}]},
        {"id": "bird", "_type": "display.Quad", "delayLayout": -1, "layer": "sky"},
        {"id": "sun", "_type": "display.Quad", "delayLayout": -1, "includeInLayout": "(isDay)"}]})json");
    screen.layout.createDelayedControls("bird");
    EXPECT_EQ(namesOf(screen.control<display::Container>("sky")), "cloud kite bird");
    screen.layout.setContextValue("isDay", false);
    screen.layout.createDelayedControls("sun");
    EXPECT_FALSE(screen.layout.hasControl("sun"));

    screen.show(R"json({"controls": [{"id": "nest", "_type": "ui.controls.LayoutGroup", "delayLayout": -1, "children": [
        {"id": "egg", "_type": "display.Quad", "delayLayout": -1}, {"id": "cuckoo", "_type": "nobody.Knows"}]}]})json");
    EXPECT_THROW(screen.layout.createDelayedControls("nest"), DataError);
    screen.layout.createDelayedControls("egg"); // its parent has failed
    EXPECT_TRUE(screen.layout.hasControl("egg"));

    screen.show(R"json({"controls": [{"_type": "ButtonGroup", "children": [
        {"id": "line", "_type": "display.Quad", "width": 7, "delayLayout": -1}]}]})json");
    screen.layout.createDelayedControls("line");
    screen.frames(2);
    EXPECT_EQ(screen.control("line").width(), 7); // the group only arranges buttons
}

TEST(Layouts, MakeInstancesOfTheirStyles)
{
    Engine screen;
    screen.show(R"json({"styles": {"chip": {"_type": "ui.controls.LayoutGroup", "width": 50, "children": [
        {"id": "value", "_type": "Label", "text": "{chip}"}, {"id": "dot", "_type": "display.Quad", "width": 7},
        {"_type": "display.Quad", "x": "(dot.width + 3)"}]}}, "controls": [{"id": "value", "_type": "display.Quad"}]})json");
    auto* before = screen.layout.getControl("value");
    Ref<display::DisplayObject> chip = screen.layout.instantiateStyle("chip", nullptr, Value::map({{"chip", 100}}));
    EXPECT_EQ(chip->parent(), nullptr);
    EXPECT_EQ(chip->name(), "chip");
    EXPECT_EQ(chip->width(), 50);
    const auto& parts = dynamic_cast<display::Container&>(*chip);
    EXPECT_EQ(dynamic_cast<Label&>(*parts.childAt(0)).text(), "100");
    EXPECT_EQ(parts.childAt(2)->x(), 10); // beside the dot of this chip
    EXPECT_FALSE(screen.layout.hasControl("dot"));
    EXPECT_EQ(screen.layout.getControl("value"), before);
    EXPECT_THROW(screen.layout.instantiateStyle("nobody"), DataError);
}

TEST(Layouts, RefuseWhatMakesNoControl)
{
    const struct {
        const char *control, *message;
    } cases[] = {
        {R"({"id": null, "_type": "Label"})", "Control with null id."},
        {R"({"id": "a"})", "Control with id \"a\" missing _type"},
        {R"({"id": "a", "_type": "model.PlayerModel"})", "Control with id \"a\" has an unknown _type \"model.PlayerModel\""},
    };
    Engine screen;
    for (const auto& [control, message] : cases) {
        try {
            screen.show("{\"controls\": [" + std::string(control) + "]}");
            ADD_FAILURE() << control;
        } catch (const DataError& error) {
            EXPECT_EQ(error.message(), message);
        }
    }
    EXPECT_FALSE(screen.layout.loadViewLayoutFromJson({}, nullptr, screen.store()));
}

// Endless structures in a layout must end.
TEST(Layouts, HaveAnEnd)
{
    Engine screen;
    screen.layout.setContextValue("n", 1);
    screen.show(R"json({"controls": [
        {"id": "a", "_type": "Label", "text": "@(setContextValue('n', n + 1))"},
        {"id": "b", "_type": "Label", "text": "@(setContextValue('m', n + 1))"},
        {"id": "c", "_type": "Label", "text": "@(setContextValue('n', m + 1))"}]})json");
    screen.layout.context.trigger("(setContextValue('t', t + 1))").add(screen.scope.bind([] {}));
    for (const char* name : {"n", "m", "t"})
        screen.layout.setContextValue(name, 100);
    EXPECT_GT(screen.layout.getContextValue("n").toNumber(), 1);

    const char* grove = R"json({"controls": [{"id": "a", "_type": "ui.controls.LayoutGroup", "repeat": 9999, "children": [
        {"id": "b", "_type": "ui.controls.LayoutGroup", "repeat": 9999, "children": [{"id": "c", "_type": "Label"}]}]}]})json";
    EXPECT_THROW(screen.show(grove), DataError);

    screen.show(R"json({"styles": {"card": {"_type": "ui.controls.LayoutGroup", "children": [
        {"id": "late", "_type": "display.Quad", "delayLayout": 1, "width": 7}]}}, "controls": []})json");
    const Ref<display::DisplayObject> card = screen.layout.instantiateStyle("card");
    screen.view->addChild(card);
    screen.frames(20);
    EXPECT_EQ(dynamic_cast<display::Container&>(*card).numChildren(), 1) << "an instance is complete at once";
}
