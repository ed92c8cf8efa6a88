#include "ControlScreen.h"
#include "base/Log.h"
#include "kit/ListSource.h"
#include "kit/Slider.h"
#include "reflect/Describe.h"
#include "ui/controls/ZAZTiledList.h"
#include "ui/listItem/MultiSelectListItem.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"

using namespace ui::controls;
using ui::listItem::MultiSelectListItem;

namespace sample {

std::string steps;

class NameRow : public ui::listItemRenderer::BaseListItemRenderer {
public:
    NameRow()
        : BaseListItemRenderer("nameRow.json")
    {
    }
    std::string shown() const { return getLabel("name")->text(); }
    using BaseListItemRenderer::isLoaded;
    static void describe(Describe<NameRow>& c) { c.base<BaseListItemRenderer>(); }

protected:
    void viewLoaded(resources::ResourceBundle&) override { steps += "loaded "; }
    void layoutComplete() override { steps += "complete "; }
    void drawDataChange(const Value& data, resources::ResourceBundle&) override
    {
        const auto item = data.as<MultiSelectListItem>();
        const std::string name = data.isNone() ? "-" : item ? item->data.toText() + (item->selected ? "+" : "") : data.toText();
        steps += name + " ";
        getLabel("name")->setText(name);
    }
};

}

namespace {

using sample::NameRow;

class GameLists : public testing::Test {
protected:
    GameLists()
    {
        sample::steps.clear();
        screen.classes.add<NameRow>();
        screen.store().addLayoutData("nameRow.json",
            json::read(R"({"controls": [{"_type": "Label", "id": "name", "x": 5, "y": 0, "width": 80, "height": 20}]})"));
    }
    static Ref<kit::ListCollection> numbers(int count)
    {
        std::vector<Value> items;
        for (int i = 0; i < count; ++i)
            items.emplace_back(i);
        return make<kit::ListCollection>(std::move(items));
    }
    template <class L> Ref<L> add(const Value& properties, int count)
    {
        auto list = make<L>();
        util::Serialization().copyFields(properties, *list);
        util::Serialization().copyFields(properties, *list); // layouts set the properties twice
        list->setDataProvider(numbers(count));
        screen.view->addChild(list);
        screen.frames(2);
        return list;
    }
    NameRow& row(ZAZList& list, int index) { return dynamic_cast<NameRow&>(*list.rowFor(index)); }
    void tap(ZAZList& list, int index) { screen.hand.tap(list.rowFor(index)->toStage({20, 10})); }

    ControlScreen screen;
    Scope scope;
};

}

TEST_F(GameLists, AreAsLargeAsTheirPage)
{
    const struct {
        Ref<ZAZList> list;
        const char* properties;
        Size size;
        double scale;
        int perPage, perRow, perColumn;
    } cases[] = {
        {make<ZAZVerticalList>(), R"({"itemHeight": 100, "gap": 10, "itemsPerPage": 3})", {1, 320}, 1, 3, 0, 0},
        {make<ZAZHorizontalList>(),
            R"({"itemWidth": 50, "itemHeight": 20, "itemsPerPage": 2, "paddingLeft": 3, "listPaddingTop": 4})", {103, 24}, 1, 2,
            0, 0},
        {make<ZAZVerticalList>(), R"({"listWidth": 300, "listHeight": 900, "itemWidth": 100, "itemHeight": 100})", {100, 300}, 3,
            3, 0, 0},
        {make<ZAZTiledRowsList>(), R"({"itemWidth": 100, "itemHeight": 80, "gap": 10, "itemsPerRow": 4, "itemsPerColumn": 2,
            "itemsPerPage": 6})",
            {430, 170}, 1, 0, 4, 2},
        {make<ZAZTiledColumnsList>(), R"({"listWidth": 600, "listHeight": 340, "itemWidth": 150, "itemHeight": 100, "gap": 20,
            "itemsPerColumn": 3})",
            {600, 340}, 1, 0, 4, 3},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.properties);
        util::Serialization().copyFields(json::read(each.properties), *each.list);
        screen.view->addChild(each.list);
        screen.frames(1);
        EXPECT_NEAR(each.list->actualWidth(), each.size.width, 1e-9);
        EXPECT_NEAR(each.list->actualHeight(), each.size.height, 1e-9);
        EXPECT_EQ(each.list->scaleX(), each.scale);
        EXPECT_EQ(each.list->itemsPerPage(), each.perPage);
        if (auto* tiled = dynamic_cast<ZAZTiledList*>(each.list.get())) {
            EXPECT_EQ(tiled->itemsPerRow(), each.perRow);
            EXPECT_EQ(tiled->itemsPerColumn(), each.perColumn);
        }
    }
}

TEST_F(GameLists, TurnTheirPagesByRows)
{
    auto list = add<ZAZVerticalList>(
        json::read(R"({"itemWidth": 100, "itemHeight": 100, "gap": 10, "itemsPerPage": 3, "scrollTweenDuration": 0.5})"), 10);
    list->pageBack();
    EXPECT_FALSE(list->canPageBack());
    for (int i = 0; i < 3; ++i)
        list->pageForward();
    screen.seconds(0.25);
    EXPECT_NEAR(list->verticalScrollPosition(), 150, 20) << "at an even pace";
    screen.seconds(0.5);
    EXPECT_EQ(list->verticalScrollPosition(), 330) << "three steps in one frame are one movement";

    list->pageForward();
    screen.seconds(0.25);
    screen.hand.press({50, 50});
    const double stopped = list->verticalScrollPosition();
    screen.seconds(0.5);
    EXPECT_EQ(list->verticalScrollPosition(), stopped) << "a touch stops it";
    int complete = 0;
    Scope scope;
    list->on("scrollComplete", scope.bind([&] { ++complete; }));
    screen.hand.release({50, 50});
    screen.seconds(1);
    EXPECT_EQ(std::fmod(list->verticalScrollPosition(), 110), 0) << "and lets it come to rest at a row";
    EXPECT_EQ(complete, 1) << "the buttons beside it hear of that";

    list->scrollList(0, 7);
    screen.frames(2);
    EXPECT_FALSE(list->canPageForward());
    list->pageForward(true);
    screen.frames(2);
    EXPECT_EQ(list->verticalScrollPosition(), 770) << "the end";

    static_cast<kit::ListCollection&>(*list->dataProvider()).removeAt(9);
    EXPECT_FALSE(list->canPageBack()) << "other items are read from the beginning";

    // After a drag the list stops at a row, or at its end.
    list->setInteractionMode(kit::InteractionMode::Touch);
    list->scrollTo(0, 0);
    screen.frames(2);
    list->scrollTo(0, 260);
    screen.seconds(1);
    EXPECT_EQ(list->verticalScrollPosition(), 220);
    list->setItemsPerPage(1);
    list->setHeight(350);
    screen.frames(2);
    list->scrollTo(0, list->maxVerticalScrollPosition());
    screen.seconds(1);
    EXPECT_EQ(list->verticalScrollPosition(), list->maxVerticalScrollPosition());
}

TEST_F(GameLists, OfTilesKnowTheirLastLine)
{
    auto list = add<ZAZTiledRowsList>(
        json::read(R"({"itemWidth": 100, "itemHeight": 80, "gap": 10, "itemsPerRow": 4, "itemsPerColumn": 2})"), 17);
    for (const auto& [index, canGoOn] : {std::pair{2, true}, {7, false}}) {
        list->scrollList(0, index);
        EXPECT_EQ(list->canPageForward(), canGoOn) << index;
    }
    screen.frames(2);
    EXPECT_EQ(list->verticalScrollPosition(), 270) << "five lines, of which two are seen";
    EXPECT_TRUE(list->rowFor(12) && list->rowFor(16));
    list->setDataProvider(nullptr);
    EXPECT_FALSE(list->canPageForward());
}

TEST_F(GameLists, OfTilesLoseNoneToTheirBar)
{
    auto list = make<ZAZTiledRowsList>();
    list->setScrollBarDisplayMode(kit::ScrollBarDisplayMode::Fixed);
    list->setVerticalScrollBarFactory([] {
        auto bar = make<kit::SimpleScrollBar>();
        bar->setDirection(kit::Direction::Vertical);
        bar->setMinWidth(14);
        return bar;
    });
    list->setItemWidth(50);
    list->setItemHeight(20);
    list->setItemsPerRow(3);
    list->setItemsPerColumn(2);
    list->setDataProvider(numbers(30));
    screen.view->addChild(list);
    screen.frames(3);
    EXPECT_EQ(list->rowFor(2)->y(), 0);
    EXPECT_EQ(list->rowFor(3)->y(), 20);
    EXPECT_EQ(list->maxHorizontalScrollPosition(), 0);
}

TEST_F(GameLists, ReportAnUnknownKindOfRow)
{
    auto list = add<ZAZVerticalList>(json::read(R"({"itemRendererTypeName": "sample.Nobody", "itemsPerPage": 2})"), 3);
    ASSERT_EQ(screen.takeReported().size(), 1);
}

TEST_F(GameLists, LetALayoutShowTheirItems)
{
    screen.store().addLayoutData("person.json", json::read(R"json({"controls": [
        {"_type": "Label", "id": "name", "text": "@(item.name)", "width": 80, "height": 20},
        {"_type": "Label", "id": "place", "text": "@(parent.index + 1)"},
        {"_type": "display.Quad", "id": "mark", "visible": "@(selected)", "width": "@(item.level * 2)", "height": 1}]})json"));
    const Value people = json::read(R"([{"name": "Ann", "level": 4}, {"name": "(-: {Bo}", "level": 5}, {"name": "Cy"}])");
    auto list = add<ZAZVerticalList>(
        json::read(R"({"itemRendererLayout": "person.json", "itemWidth": 100, "itemHeight": 20, "itemsPerPage": 3})"), 0);
    auto items = make<kit::ListCollection>(people);
    list->setDataProvider(items);
    auto row = [&](int index) -> viewLayout::ViewLayout& {
        return dynamic_cast<ui::listItemRenderer::BaseListItemRenderer&>(*list->rowFor(index)).layout();
    };
    auto name = [&](int index) { return row(index).getControl<kit::Label>("name")->text(); };
    screen.frames(12);
    EXPECT_TRUE(list->rowFor(2)->visible());
    EXPECT_EQ(name(0) + name(1) + name(2), "Ann(-: {Bo}Cy") << "whatever players call themselves";
    EXPECT_EQ(row(1).getControl("mark")->width(), 10);
    EXPECT_EQ(row(2).getControl<kit::Label>("place")->text(), "3");
    list->setSelectedIndex(1);
    items->removeAt(0);
    screen.frames(2);
    EXPECT_EQ(name(0) + name(1), "(-: {Bo}Cy");
    EXPECT_EQ(row(1).getControl<kit::Label>("place")->text(), "2") << "Cy has moved up";
    EXPECT_TRUE(row(0).getControl("mark")->visible());
    EXPECT_FALSE(row(1).getControl("mark")->visible());
}

TEST_F(GameLists, FindTheLayoutOfARowThatHasNoClass)
{
    screen.store().addLayoutData("sailorListItemLayout.json", json::read(R"({"controls": []})"));
    auto list = add<ZAZVerticalList>(json::read(R"({"itemRendererTypeName": "ui.listItemRenderer.SailorListItemRenderer"})"), 1);
    EXPECT_EQ(list->itemRendererLayout(), "sailorListItemLayout.json");
    for (const auto& [type, isOfClass] :
        {std::pair("sample.NameRow", true), {"ui.listItemRenderer.SailorListItemRenderer", false}}) {
        list->setItemRendererTypeName(type);
        screen.frames(1);
        EXPECT_EQ(bool(dynamic_cast<NameRow*>(list->rowFor(0))), isOfClass) << type;
    }
}

TEST_F(GameLists, WaitForNoRowThatNeverComes)
{
    screen.store().addLayoutData("broken.json", json::read(R"({"controls": [{"id": "a"}]})"));
    for (const char* layout : {"broken.json", "nowhere.json"}) {
        auto list = make<ZAZVerticalList>();
        int complete = 0;
        list->onAllItemRenderersLoaded.add(scope.bind([&] { ++complete; }));
        list->setItemRendererLayout(layout);
        list->setItemWidth(100);
        list->setItemHeight(20);
        list->setItemsPerPage(1);
        list->setDataProvider(numbers(1));
        screen.view->addChild(list);
        screen.seconds(3);
        EXPECT_EQ(complete, 1) << layout;
    }
    EXPECT_EQ(screen.takeReported(), std::vector<std::string>{"Control with id \"a\" missing _type"});
}

TEST_F(GameLists, HaveAnEndWhereTheirRowsHoldSuchLists)
{
    const Value list = json::read(R"({"_type": "ui.controls.ZAZVerticalList", "itemRendererLayout": "deep.json",
        "itemWidth": 50, "itemHeight": 10, "itemsPerPage": 3, "dataProvider": [1, 2, 3]})");
    screen.store().addLayoutData("deep.json", Value::map({{"controls", Value::list({list})}}));
    int ends = 0;
    setLogSink([&](Level, std::string_view line) { ends += line == "The layout deep.json lies in itself"; });
    add<ZAZVerticalList>(json::read(R"({"itemRendererLayout": "deep.json", "itemsPerPage": 1})"), 1);
    screen.frames(60);
    setLogSink(nullptr);
    EXPECT_EQ(ends, 27);
}

TEST_F(GameLists, BuildTheirRowsAnewWhenTheyComeBack)
{
    auto list = add<ZAZVerticalList>(
        json::read(R"({"itemRendererTypeName": "sample.NameRow", "itemWidth": 100, "itemHeight": 20, "itemsPerPage": 2})"), 2);
    int complete = 0;
    list->onAllItemRenderersLoaded.add(scope.bind([&] { ++complete; }));
    for (int visit = 0; visit < 3; ++visit) {
        SCOPED_TRACE(visit);
        screen.frames(12);
        EXPECT_EQ(complete, 1);
        EXPECT_TRUE(row(*list, 0).visible());
        EXPECT_EQ(row(*list, 1).shown(), "1");
        EXPECT_EQ(row(*list, 1).numChildren(), 1);
        tap(*list, 1);
        EXPECT_EQ(list->selectedItem(), Value(1)) << "it hears its list as before";
        list->setSelectedIndex(-1);

        list->removeFromParent();
        EXPECT_EQ(row(*list, 1).numChildren(), 0);
        screen.frames(2);
        sample::steps.clear();
        screen.view->addChild(list);
        screen.frames(1);
        EXPECT_FALSE(row(*list, 0).visible()) << "before it has drawn its item";
        if (visit == 1) { // removed before it was complete
            list->removeFromParent();
            screen.frames(5);
            EXPECT_EQ(sample::steps.find("complete"), sample::steps.npos);
            screen.view->addChild(list);
        }
    }
}

TEST_F(GameLists, LieInAView)
{
    screen.store().addLayoutData("nameRow.json", json::read(R"json({"controls": [
        {"_type": "Label", "id": "name", "x": 5, "width": 80, "height": 20},
        {"_type": "display.Quad", "id": "later", "width": "(view.width / 2)", "delayLayout": 1}]})json"));
    screen.view->setWidth(500);
    auto list = add<ZAZVerticalList>(
        json::read(R"({"itemRendererTypeName": "sample.NameRow", "itemWidth": 100, "itemHeight": 20, "itemsPerPage": 2})"), 1);
    screen.frames(20);
    NameRow& row = this->row(*list, 0);
    EXPECT_EQ(row.getControl("view"), screen.view.get());
    EXPECT_EQ(&row.processManager(), &screen.view->processManager());
    EXPECT_FALSE(row.hasControl("later")) << "nobody has asked for it";
    row.layout().createDelayedControls("later");
    EXPECT_EQ(row.getControl("later")->width(), 250);
}

TEST_F(GameLists, TickSeveralItems)
{
    auto list = add<ZAZVerticalList>(
        json::read(R"({"itemRendererTypeName": "sample.NameRow", "itemWidth": 100, "itemHeight": 20, "itemsPerPage": 3})"), 0);
    EXPECT_TRUE(MultiSelectListItem::isAllListItemsSelected(*list));
    std::vector<Value> people;
    for (const char* name : {"Ann", "Bo", "Cy"})
        people.emplace_back(make<MultiSelectListItem>(name));
    list->setDataProvider(make<kit::ListCollection>(std::move(people)));
    screen.frames(12);
    MultiSelectListItem::selectAllListItems(*list);
    screen.frames(1);
    EXPECT_EQ(row(*list, 2).shown(), "Cy+");
    EXPECT_TRUE(MultiSelectListItem::isAllListItemsSelected(*list));

    std::string changes;
    list->on("change", scope.bind([&] { changes += std::to_string(list->selectedIndex()) + " "; }));
    tap(*list, 1);
    EXPECT_EQ(changes, "1 -1 ");
    EXPECT_EQ(MultiSelectListItem::getSelectedListItems(*list).size(), 2);
    tap(*list, 1);
    EXPECT_EQ(MultiSelectListItem::getSelectedListItems(*list).size(), 3) << "the same row again";
    MultiSelectListItem::unselectAllListItems(*list);
    EXPECT_TRUE(MultiSelectListItem::getSelectedListItems(*list).empty());
}
