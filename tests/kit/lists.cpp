#include "base/Log.h"
#include "display/Quad.h"
#include "kit/Button.h"
#include "kit/ChangeEvent.h"
#include "kit/GroupedList.h"
#include "kit/List.h"
#include "kit/ListSource.h"
#include "support/TestScreen.h"
#include <set>

using namespace kit;

namespace {

int rowsMade = 0, rowsLeft = 0, timesDrawn = 0;

// A row as high as its item's number, or 20 points.
class TestRow : public ItemRenderer {
public:
    TestRow()
    {
        ++rowsMade;
        on("removedFromStage", scope().bind([] { ++rowsLeft; }));
    }
    std::string shown;

protected:
    void draw() override
    {
        ++timesDrawn;
        shown = data().isNone() ? "" : data().toText();
        setMeasuredSize(100, data()["height"].numberOr(20));
    }
};

class Lists : public testing::Test {
protected:
    Lists() { rowsMade = rowsLeft = timesDrawn = 0; }

    // Five rows are visible at a time.
    Ref<List> add(Ref<ListSource> source)
    {
        auto list = make<List>();
        list->setSize(100, 100);
        list->setInteractionMode(InteractionMode::Both);
        list->setItemRendererFactory([] { return make<TestRow>(); });
        list->setDataProvider(std::move(source));
        list->on("change", scope.bind([this, list = list.get()](const ChangeEvent& event) {
            said += std::to_string(list->selectedIndex()) + (event.byPlayer ? " " : "* ");
        }));
        screen.stage().addChild(list);
        screen.frames(1);
        return list;
    }
    static Ref<ListCollection> numbers(int count)
    {
        std::vector<Value> items;
        for (int i = 0; i < count; ++i)
            items.emplace_back(i);
        return make<ListCollection>(std::move(items));
    }
    // The visible rows' texts from top to bottom.
    static std::string seen(List& list)
    {
        std::string text;
        for (double y = 0; y < list.actualHeight(); y += 10) {
            for (auto* hit = list.hitTest({50, y + 5}); hit; hit = hit->parent())
                if (auto* row = dynamic_cast<TestRow*>(hit)) {
                    if (!text.ends_with(row->shown + " "))
                        text += row->shown + " ";
                }
        }
        return text;
    }
    std::string heard()
    {
        screen.frames(1);
        return std::exchange(said, {});
    }

    TestScreen screen;
    Scope scope;
    std::string said;
};

}

TEST_F(Lists, AFewRowsShowAnyNumberOfItems)
{
    auto list = add(numbers(100'000));
    EXPECT_EQ(seen(*list), "0 1 2 3 4 ");
    EXPECT_EQ(list->maxVerticalScrollPosition(), 2'000'000 - 100);
    for (double position : {20., 30., 50., 1'000'000., 1'999'900., 0.}) {
        list->setVerticalScrollPosition(position);
        screen.frames(1);
        EXPECT_TRUE(seen(*list).starts_with(std::to_string(int(position / 20)) + " ")) << seen(*list);
    }
    for (int i = 0; i < 10; ++i)
        screen.hand.drag({50, 90}, {50, 10}, {.frames = 3});
    screen.seconds(5);
    EXPECT_GT(list->verticalScrollPosition(), 1000);
    EXPECT_LE(rowsMade, 9);
    EXPECT_EQ(rowsLeft, 0);
    const int drawn = timesDrawn;
    list->setVerticalScrollPosition(list->verticalScrollPosition() + 20);
    screen.frames(1);
    EXPECT_EQ(timesDrawn, drawn + 1) << "one row has another item";

    list->setDataProvider(numbers(2));
    screen.frames(1);
    EXPECT_EQ(seen(*list), "0 1 ");
    EXPECT_EQ(list->listDataViewPort().numActiveRenderers(), 2);
    EXPECT_EQ(list->listDataViewPort().numChildren(), rowsMade);
    EXPECT_TRUE(list->listDataViewPort().renderer(2).data().isNone()) << "it keeps no item that nobody sees";
    EXPECT_EQ(rowsLeft, 0);
}

TEST_F(Lists, ShowNoRowThatHasGone)
{
    class Plain : public ItemRenderer {
    public:
        Plain() { setSize(100, 20), addChild(make<display::Quad>(100, 20)); }
    };
    auto items = numbers(3);
    auto list = add(items);
    list->setItemRendererFactory([] { return make<Plain>(); });
    screen.seconds(1);
    screen.display->draw();
    EXPECT_FALSE(screen.display->draw());
    items->removeAt(2);
    screen.services->validateAll();
    EXPECT_TRUE(screen.display->draw());
    items->add(7);
    screen.services->validateAll();
    EXPECT_TRUE(screen.display->draw());
}

TEST_F(Lists, ATapSelectsUnlessItScrolled)
{
    auto list = add(numbers(50));
    screen.hand.tap({50, 30});
    EXPECT_EQ(heard(), "1 ");
    EXPECT_TRUE(list->rowFor(1)->isSelected());
    screen.hand.tap({50, 30});
    EXPECT_EQ(heard(), "");

    auto button = make<Button>();
    button->setSize(20, 20);
    button->on("triggered", scope.bind([this] { said += "! "; }));
    list->rowFor(2)->addChild(button);
    screen.hand.tap({10, 50});
    EXPECT_EQ(heard(), "! 2 ") << "on a control inside it too";

    screen.hand.drag({50, 90}, {50, 62});
    screen.seconds(5);
    EXPECT_EQ(heard(), "");
    screen.hand.press({50, 90});
    list->scrollTo(unset, 200);
    screen.hand.release({50, 90});
    EXPECT_EQ(heard(), "") << "it moved away under the finger";
    screen.hand.tap({50, 10});
    EXPECT_EQ(heard(), "10 ");

    list->setSelectable(false);
    screen.hand.tap({50, 30});
    EXPECT_EQ(heard(), "");
    list->setSelectable(true);
    list->setAllowMultipleSelection(true);
    for (double y : {30, 50, 30, 70})
        screen.hand.tap({50, y});
    EXPECT_EQ(heard(), "11 12 12 13 ");
    EXPECT_EQ(list->selectedIndices(), (std::vector{10, 12, 13}));
    list->setAllowMultipleSelection(false);
    EXPECT_EQ(list->selectedIndices(), std::vector{13});

    list->setVerticalScrollPosition(260);
    heard();
    screen.hand.press({50, 30});
    list->setDataProvider(make<ListCollection>(std::vector<Value>(50, "new")));
    screen.frames(1);
    screen.hand.release({50, 30});
    EXPECT_EQ(heard(), "14 ") << "although the list was filled again under the finger";
}

TEST_F(Lists, HeadingsOfGroupsAreNeverSelected)
{
    auto list = make<GroupedList>();
    list->setSize(100, 100);
    list->setItemRendererProperties(Value::map({{"width", 100}, {"height", 20}}));
    list->setDataProvider(make<ListCollection>(
        Value::list({Value::map({{"header", "Fruit"}, {"children", Value::list({"Apple", "Fig"})}, {"footer", "Two"}})})));
    list->setAllowMultipleSelection(true);
    screen.stage().addChild(list);
    screen.frames(2);
    for (double y : {10, 30, 50, 70})
        screen.hand.tap({50, y});
    EXPECT_EQ(list->selectedIndices(), (std::vector{1, 2}));
    list->setAllowMultipleSelection(false);
    screen.hand.tap({50, 10});
    EXPECT_EQ(list->selectedIndices(), std::vector{2});
}

// A row that ticks its item and removes the list's selection, so that the next tap can remove the tick.
TEST_F(Lists, ARowMayTickItsItemInstead)
{
    static std::set<int> ticked;
    ticked.clear();
    struct TickRow : TestRow {
        void setSelected(bool selected) override
        {
            if (selected == isSelected())
                return;
            const int item = data().toInt32();
            if (selected && !ticked.erase(item))
                ticked.insert(item);
            TestRow::setSelected(selected);
            if (owner())
                owner()->setSelectedIndex(-1);
        }
    };
    auto list = add(numbers(50));
    list->setItemRendererFactory([] { return make<TickRow>(); });
    list->on("change", scope.bind([&] { said += std::to_string(ticked.size()) + ", "; }));
    screen.frames(1);
    screen.hand.tap({50, 30});
    EXPECT_EQ(heard(), "1 1, -1* 1, ");
    screen.hand.tap({50, 30});
    EXPECT_EQ(heard(), "1 0, -1* 0, ");
    EXPECT_EQ(rowsLeft, 6) << "the rows of the other kind";
}

TEST_F(Lists, TheSelectionGoesWithItsItem)
{
    auto list = add(nullptr);
    list->setSelectedIndex(3);
    auto items = numbers(6);
    list->setDataProvider(items);
    EXPECT_EQ(heard(), "3* ");
    EXPECT_EQ(list->selectedItem(), Value(3));
    const int drawn = timesDrawn;
    items->addAt("new", 0);
    EXPECT_EQ(heard(), "4* ");
    EXPECT_EQ(seen(*list), "new 0 1 2 3 ");
    EXPECT_EQ(timesDrawn, drawn + 1) << "the rows have gone with their items as well";
    EXPECT_TRUE(list->rowFor(4)->isSelected());
    items->removeAt(4);
    EXPECT_EQ(heard(), "-1* ");
    list->setSelectedIndex(5);
    list->setDataProvider(numbers(6));
    EXPECT_EQ(heard(), "5* ");
    list->setDataProvider(numbers(5));
    EXPECT_EQ(heard(), "-1* ");
    EXPECT_EQ(list->verticalScrollPosition(), 0) << "none of it moves the list";
}

TEST_F(Lists, DrawWhatIsNewAndNothingElse)
{
    struct Growing : ListSource {
        int length() const override { return count; }
        Value at(int index) const override { return index; }
        int count = 3;
    };
    auto source = make<Growing>();
    auto list = add(source);
    int drawn = timesDrawn;
    source->updateItemAt(1);
    source->updateItemAt(2000);
    screen.frames(1);
    EXPECT_EQ(timesDrawn, ++drawn);
    list->invalidate();
    screen.frames(1);
    EXPECT_EQ(timesDrawn, drawn += 3);
    source->count = 4;
    list->invalidate();
    screen.frames(1);
    EXPECT_EQ(seen(*list), "0 1 2 3 ");
    source->count = 1;
    list->setVerticalScrollPosition(5);
    screen.frames(1);
    EXPECT_EQ(seen(*list), "0 ");
}

TEST_F(Lists, WhatOneReadsStaysWhenRowsAboveTurnOutHigher)
{
    auto items = make<ListCollection>();
    for (int i = 0; i < 100; ++i)
        items->add(Value::map({{"height", i < 50 ? 70 : 20}, {"number", i}}));
    auto layout = make<VerticalLayout>();
    layout->setHasVariableItemDimensions(true);
    layout->setTypicalItemHeight(20);
    auto list = add(items);
    list->setLayout(layout);
    list->scrollToIndex(60);
    screen.frames(2);
    auto top = [&](int index) { return list->rowFor(index)->toStage({}).y; };
    for (int i = 0; i < 30; ++i) {
        const int first = list->listDataViewPort().renderer(0).index();
        int highest = first;
        for (int j = 0; j < list->listDataViewPort().numActiveRenderers(); ++j) {
            const int index = list->listDataViewPort().renderer(j).index();
            if (top(index) >= 0 && (top(highest) < 0 || index < highest))
                highest = index;
        }
        const double before = top(highest);
        list->setVerticalScrollPosition(list->verticalScrollPosition() - 15);
        screen.frames(1);
        EXPECT_NEAR(top(highest), before + 15, 1e-6) << highest;
    }
}

TEST_F(Lists, RestAtOnceHoweverMuchRowsDifferInHeight)
{
    static bool isLoaded = false;
    struct Loading : TestRow {
        void draw() override
        {
            TestRow::draw();
            if (!isLoaded)
                setMeasuredSize(100, 0);
        }
    };
    auto items = make<ListCollection>();
    for (int i = 0; i < 150; ++i)
        items->add(Value::map({{"height", i == 0 ? 200 : 10}}));
    auto layout = make<VerticalLayout>();
    layout->setHasVariableItemDimensions(true);
    std::string lines;
    setLogSink([&](Level, std::string_view line) { lines += line; });
    lines.clear(); // of earlier tests
    auto list = add(items);
    list->setLayout(layout);
    list->setItemRendererFactory([] { return make<Loading>(); });
    screen.frames(2);
    isLoaded = true;
    list->invalidate();
    screen.frames(1);
    for (int i = 0; i < 3; ++i) { // the end is where it is expected only once the last rows are known
        list->setVerticalScrollPosition(list->maxVerticalScrollPosition());
        screen.frames(1);
    }
    setLogSink(nullptr);
    EXPECT_EQ(lines, "");
    EXPECT_TRUE(list->rowFor(149));
    EXPECT_LT(rowsMade, 20);
}

TEST_F(Lists, ARowThatFailsLeavesTheOthersAlone)
{
    struct Failing : TestRow {
        void draw() override
        {
            if (data() == Value(1))
                throw std::runtime_error("no 1");
            TestRow::draw();
        }
    };
    auto list = add(numbers(8));
    auto layout = make<VerticalLayout>();
    layout->setHorizontalAlign(HorizontalRowAlign::Justify);
    list->setLayout(layout);
    list->setItemRendererFactory([] { return make<Failing>(); });
    list->setWidth(300);
    screen.frames(1);
    EXPECT_EQ(screen.takeReported(), std::vector<std::string>{"no 1"});
    EXPECT_EQ(list->rowFor(4)->y(), 80);
    EXPECT_EQ(list->rowFor(4)->actualWidth(), 300);
    EXPECT_EQ(list->maxHorizontalScrollPosition(), 0);
    screen.hand.tap({250, 70});
    EXPECT_EQ(heard(), "3 ");
}

TEST_F(Lists, NeverHaveMoreThanTwoHundredRows)
{
    auto list = add(numbers(5000));
    list->setItemRendererProperties(Value::map({{"height", 0.01}, {"nothing", 1}}));
    screen.frames(2);
    EXPECT_EQ(rowsMade, 200);
}
