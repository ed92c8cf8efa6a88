#include "app/Features.h"
#include "core/LayoutUtil.h"
#include "data/Amf.h"
#include "data/Json.h"
#include "support/Printing.h"
#include "support/game/CoreKernel.h"
#include "viewLayout/LayoutDataModel.h"
#include "viewLayout/LayoutLibrary.h"

using namespace viewLayout;

namespace {

struct Layouts : CoreKernel {
    LayoutLibrary& library = (features::installViewLayout(*this), injector.get<LayoutLibrary>());
    model::ILayoutDataModel& store = injector.get<model::ILayoutDataModel>();

    Ref<const PreparedLayout> prepare(std::string_view json, const std::string& name = "root")
    {
        return library.prepare(name, json::read(json), store);
    }
    std::string errorOf(std::string_view json)
    {
        try {
            prepare(json);
        } catch (const DataError& error) {
            return error.message();
        }
        return {};
    }
};

// Ids as "card(title,icon(dot))".
std::string idsOf(const std::vector<LayoutEntry>& entries)
{
    std::string ids;
    for (const LayoutEntry& entry : entries) {
        ids += (ids.empty() ? "" : " ") + entry.id;
        if (!entry.children.empty())
            ids += "(" + idsOf(entry.children) + ")";
    }
    return ids;
}

}

TEST(Preparation, GivesEachControlAnIdOfItsOwn)
{
    Layouts layouts;
    const struct {
        const char *json, *ids;
    } cases[] = {
        {R"({"controls": [{"group": "row"}, {"group": "row"}, {"group": "row"}]})", "row row1 row2"},
        {R"({"controls": [{"_type": "ui.controls.ZAZImage"}, {"_type": "ui.controls.ZAZImage"}, {}]})",
            "ZAZImage ZAZImage1 Object"},
        {R"({"styles": {"star": {"_type": "display.Quad"}}, "controls": [{"style": "star"}, {"style": "star"}]})", "star star1"},
        {R"({"styles": {"icon": {"_type": "display.Quad"}, "title": {"style": "icon", "children": [{"id": "icon"}]},
                        "card": {"children": [{"id": "title", "style": "title"}, {"id": "label", "children": [{"id": "dot"}]}]}},
             "controls": [{"id": "card", "style": "card"}, {"id": "card", "style": "card"}]})",
            "card(card_title(card_title_icon) card_label(card_dot)) "
            "card(card_title1(card_title_icon1) card_label1(card_dot1))"},
    };
    for (const auto& [json, ids] : cases)
        EXPECT_EQ(idsOf(layouts.prepare(json)->controls), ids) << json;

    // Expressions in a style refer to the controls of their own instance; "title[1]" overrides the second one.
    auto cards = layouts.prepare(R"json({
        "styles": {"card": {"children": [{"id": "title", "x": 5}, {"id": "line", "x": "(title.x + 10)", "y": "@(title.y)"}]}},
        "controls": [{"id": "card", "style": "card"}, {"id": "card", "style": "card"}],
        "overrides": {"title[1]": {"x": 50}, "nobody": {"x": 1}, "line": {"y": 3}}})json");
    const auto& first = cards->controls[0].children;
    const auto& second = cards->controls[1].children;
    EXPECT_EQ(first[1].config["x"], "(card_title.x + 10)");
    EXPECT_EQ(second[1].config["x"], "(card_title1.x + 10)");
    EXPECT_EQ(second[1].config["y"], "@(card_title1.y)");
    EXPECT_EQ(first[0].config["x"], 5);
    EXPECT_EQ(second[0].config["x"], 50);
    EXPECT_EQ(first[1].config["y"], 3);
    EXPECT_EQ(second[0].group, "title");
}

TEST(Preparation, PutsBasesStylesAndOverridesTogether)
{
    Layouts layouts;
    layouts.store.addLayoutData("a", json::read(R"({"styles": {"btn": {"x": 1, "y": 1}}, "help": [{"message": "1"}, {}, {}]})"));
    layouts.store.addLayoutData(
        "b", json::read(R"({"extends": "c", "styles": {"btn": {"y": 2, "width": 2}}, "help": [{"message": "2"}]})"));
    layouts.store.addLayoutData("c", json::read(R"({"controls": [{"id": "old"}]})"));
    auto layout = layouts.prepare(R"({"extends": ["a", "b"], "styles": {"btn": {"width": 3}},
        "controls": [{"id": "new", "style": "btn,none", "height": 4, "overrides": {"in": {"x": 9}}, "children": [{"id": "in"}]}]})");
    const LayoutEntry& control = layout->controls.at(0);
    EXPECT_EQ(control.config, json::read(R"({"id": "new", "x": 1, "y": 2, "width": 3, "height": 4, "_style": "btn,none"})"));
    EXPECT_EQ(layout->help.size(), 1u);

    auto steps
        = layouts.prepare(R"({"help": {"2": {"message": "c"}, "10": {"message": "b"}, "1": {"message": "a"}, "3": null}})");
    std::string order;
    for (const Value& step : steps->help)
        order += step["message"].text();
    EXPECT_EQ(order, "abc");

    layouts.store.addLayoutData("loop", json::read(R"({"extends": "root2"})"));
    layouts.store.addLayoutData("root2", json::read(R"({"extends": "loop"})"));
    const struct {
        const char *json, *message;
    } faults[] = {
        {R"({"extends": "nowhere"})", "Could not find layout data for extends: nowhere"},
        {R"({"extends": "c", "controls": []})", "\"controls\" section not allowed if using \"extends\" in layout c"},
        {R"({"extends": "loop"})", "Circular extends: root > loop > root2 > loop"},
        {R"({"styles": {"s": {"style": "s"}}})", "Circular style reference for s"},
        {R"({"controls": [{"group": "g"}, {"group": "g"}], "overrides": {"g[-1]": {}}})",
            "Duplicate ids found when trying to override g"},
        {R"({"controls": [{"group": "g"}, {"group": "g"}], "overrides": {"g[7]": {}}})",
            "The group has no control g[7] to override"},
    };
    for (const auto& [json, message] : faults)
        EXPECT_EQ(layouts.errorOf(json), message);

    Value styles = Value::map({{"s0", Value::map({{"x", 1}})}});
    for (int i = 1; i < 60; ++i) {
        const Value below = Value::map({{"style", "s" + std::to_string(i - 1)}});
        styles.set("s" + std::to_string(i), Value::map({{"children", Value::list({below, below})}}));
    }
    EXPECT_EQ(layouts.errorOf(json::write(Value::map({{"styles", styles}}))), "The styles of the layout make too many controls");
}

TEST(Preparation, ReadsKeysForTheDevice)
{
    Layouts layouts;
    layouts.library.setVariants(".phoneWide,.phone,.touch");
    auto layout = layouts.prepare(R"json({"controls": [
        {"id": "a", "width": 100, "width.phone": 50, "width.touch": 60, "x": null, "x.phone": 5, "y": 7, "y.phone": null,
         "left.tablet": 1, "top.touch": "0.5in", "height": "50%", "right": "{space}", "bottom": "(1+2)", "minWidth": "12"}]})json");
    const LayoutEntry& entry = layout->controls[0];
    EXPECT_EQ(entry[Key::Width].number, 50);
    EXPECT_FALSE(entry[Key::X]); // a plain null also hides its variants
    EXPECT_EQ(entry[Key::X].number, 5);
    EXPECT_EQ(entry[Key::Y].number, 7);
    EXPECT_FALSE(entry[Key::Left]);
    EXPECT_EQ(entry[Key::Left].form, Setting::Absent);
    EXPECT_EQ(entry[Key::Top].form, Setting::Inches);
    EXPECT_EQ(entry[Key::Height].form, Setting::Percent);
    EXPECT_EQ(entry[Key::Right].form, Setting::Reference);
    EXPECT_EQ(entry[Key::Bottom].form, Setting::Calculated);
    EXPECT_EQ(entry[Key::MinWidth].number, 12);
}

TEST(Preparation, FindsTheTexturesOfALayoutOnce)
{
    Layouts layouts;
    const char* json = R"({
        "styles": {"button": {"textureId": "{THEME}/Button"}},
        "controls": [{"id": "a", "style": "button", "context": {"THEME": "Gold"}, "children": [{"id": "b", "iconId": "x/y",
            "backgroundTextureId": "{THEME}/Back"}]}, {"id": "c", "textureAtlasId": "Common"}, {"id": "d", "fontId": "Big",
            "fontId.phone": "Small"}]})";
    auto layout = layouts.prepare(json);
    std::string textures;
    for (const TextureReference& each : layout->textures)
        textures += each.text + " ";
    EXPECT_EQ(textures, "{THEME}/Button Gold/Button Gold/Back Common Big Small ");
    EXPECT_EQ(layout->controls[0][Key::TextureId].value, "Gold/Button");

    EXPECT_EQ(layouts.prepare(json), layout); // prepared once, then taken from the cache
    layouts.library.setVariants(".phone");
    EXPECT_NE(layouts.prepare(json), layout);
}

TEST(LayoutStore, ReadsPacks)
{
    Layouts layouts;
    auto pack = [](const std::vector<std::pair<std::string, Value>>& entries) {
        ByteWriter index, objects;
        index.i32(0);
        index.i32(int(entries.size()));
        for (const auto& [name, value] : entries) {
            index.text16(name);
            index.i32(int(objects.position()));
            index.i32(0);
            objects.bytes(amf::write(value));
        }
        Bytes head = index.take();
        ByteWriter whole;
        whole.i32(int(head.size()));
        whole.bytes(head.slice(4, head.size() - 4));
        whole.bytes(objects.take());
        return whole.take();
    };
    model::ILayoutDataModel& store = layouts.store;
    EXPECT_FALSE(store.isReady());
    store.init(pack({{"dialogs/shop", "a"}, {"shop", "b"}, {"twice", 1}, {"twice", 2}, {"slots/Aztecs/flip.json", "c"}}));
    EXPECT_TRUE(store.isReady());
    EXPECT_TRUE(store.hasLayoutData("shop"));
    EXPECT_EQ(store.getLayoutData("shop"), "a");
    EXPECT_EQ(store.getLayoutData("twice"), 2);
    EXPECT_EQ(store.getLayoutData("nobody"), Value());

    store.deleteLayoutsByFilter("Aztecs"); // a pack that isn't read yet
    EXPECT_EQ(store.getLayoutData("slots/Aztecs/flip.json"), "c");
    store.addLayouts(pack({{"slots/Aztecs/flip.json", "d"}}));
    EXPECT_EQ(store.getLayoutData("slots/Aztecs/flip.json"), "c");
    store.deleteLayoutsByFilter("Azt.cs");
    EXPECT_EQ(store.getLayoutData("slots/Aztecs/flip.json"), "d");

    EXPECT_FALSE(store.initialDataBarrierHit());
    layouts.injector.get<BaseSignal>("InitialDataBarrier").dispatch();
    EXPECT_TRUE(store.initialDataBarrierHit());

    Bytes whole = pack({{"a", "1"}});
    EXPECT_THROW(store.addLayouts(whole.slice(0, 12)), DataError);
    EXPECT_THROW(store.addLayouts(whole.slice(0, whole.size() - 3)), DataError);
}

TEST(LayoutTexts, TakeTheValuesOfTheContext)
{
    const Value known = Value::map({{"{COLOR}", 5}, {"{a-b}", "{COLOR}"}, {"{gone}", nullptr}});
    const struct {
        const char *text, *result;
    } cases[] = {{"no keys", "no keys"}, {"{COLOR}_bg", "5_bg"}, {"{UI.settingsON}", "{UI.settingsON}"},
        {"{a-b}{gone}", "{COLOR}{gone}"}, {"{ COLOR}{{COLOR}", "{ COLOR}{5"}, {"{COLOR", "{COLOR"}, {"{}", "{}"}};
    for (const auto& [text, result] : cases) {
        auto find = [&](std::string_view key) -> const Value& { return known[key]; };
        EXPECT_EQ(util::LayoutUtil::contextSubstitution(text, find), result);
    }
}
