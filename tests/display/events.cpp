#include "display/Container.h"
#include "display/Touch.h"
#include "support/TestKernel.h"
#include <gtest/gtest.h>

using namespace display;

namespace {

class Shop : public Container {
public:
    void open(DisplayObject& button)
    {
        listen(button, "triggered", &Shop::buy);
        listen(button, "triggered", &Shop::buy);
    }
    void close(DisplayObject& button) { ignore(button, "triggered"); }
    void buy() { ++bought; }
    int bought = 0;
};

class EventsTest : public testing::Test {
protected:
    TestKernel kernel;
    Scope scope;
    std::string heard;

    // Three nested objects.
    Ref<Container> outer = make<Container>(), middle = make<Container>(), inner = make<Container>();
    void SetUp() override
    {
        outer->addChild(middle);
        middle->addChild(inner);
    }
    auto hear(const char* what)
    {
        return scope.bind([this, what] { heard += what; });
    }
    std::string send(EventTarget& target, bool bubbles = true)
    {
        heard.clear();
        target.dispatch("change", 7, bubbles);
        return heard;
    }
};

}

TEST_F(EventsTest, TypesAreTextsThatCompareAsNumbers)
{
    EXPECT_EQ(EventType("touch"), EventType::Touch);
    EXPECT_EQ(EventType(EventType::Close).name(), "close");
    EXPECT_EQ(EventType("lobby.touch"), EventType(std::string("lobby.") + "touch"));
    EXPECT_EQ(EventType("lobby.touch").name(), "lobby.touch");
    EXPECT_NE(EventType("lobby.touch"), EventType("lobby.change"));
}

TEST_F(EventsTest, EventsGoThroughTheParentsOfTheirMoment)
{
    inner->on("change", hear("i"));
    outer->on("change", hear("o"));
    outer->on("complete", hear("?"));
    EXPECT_EQ(send(*inner), "io");
    EXPECT_EQ(send(*inner, false), "i");
    EXPECT_EQ(send(*middle), "o");

    auto seen = middle->on("change", scope.bind([&](Event& event) {
        EXPECT_EQ(event.target(), inner.get());
        EXPECT_EQ(event.currentTarget(), middle.get());
        EXPECT_EQ(event.data(), 7);
        middle->removeFromParent(); // the event's path is already fixed
    }));
    EXPECT_EQ(send(*inner), "io");
    EXPECT_EQ(send(*inner), "i");
    outer->addChild(middle);
    seen.disconnect();

    middle->on("change", scope.bind([](Event& event) { event.stop(); }));
    middle->on("change", hear("m"));
    EXPECT_EQ(send(*inner), "im");
    inner->on("change", scope.bind([](Event& event) { event.stopNow(); }));
    inner->on("change", hear("?"));
    EXPECT_EQ(send(*inner), "i");
}

TEST_F(EventsTest, ListenersComeAndGoMeanwhile)
{
    Connection last;
    inner->once("change", scope.bind([&] {
        heard += "1";
        // A new listener doesn't get the current event, so a click that opens a dialog doesn't also reach the dialog.
        outer->on("change", hear("late"));
        last.disconnect();
    }));
    last = inner->on("change", hear("?"));
    outer->on("change", hear("o"));
    EXPECT_EQ(send(*inner), "1o");
    EXPECT_EQ(send(*inner), "olate");
    EXPECT_TRUE(outer->hasListeners("change") && !inner->hasListeners("change") && !outer->hasListeners("complete"));

    outer->off("change");
    inner->on("change", scope.bind([&] { outer->dispose(); }));
    inner->on("change", hear("?"));
    outer->on("change", hear("?"));
    EXPECT_EQ(send(*inner), "") << "listeners of the disposed hear nothing";
}

TEST_F(EventsTest, AListenerIsAMemberOfWhoeverWaits)
{
    auto shop = make<Shop>();
    shop->open(*inner);
    inner->dispatch("triggered");
    EXPECT_EQ(shop->bought, 1) << "the same function listens once";
    inner->on("triggered", hear("other"));
    shop->close(*inner);
    inner->dispatch("triggered");
    EXPECT_EQ(shop->bought, 1);
    EXPECT_EQ(std::exchange(heard, {}), "other");
    shop->open(*inner);
    shop->dispose();
    inner->dispatch("triggered");
    EXPECT_EQ(shop->bought, 1);
    heard.clear();

    // A listener can take a subclass of Event, and then only gets events of that class.
    inner->on("keyDown", scope.bind([&](const KeyEvent& event) { heard += char(event.code); }));
    KeyEvent key({.code = 'A'});
    inner->dispatch(key);
    inner->dispatch("keyDown");
    EXPECT_EQ(heard, "A");
}

TEST_F(EventsTest, WhatAListenerThrowsEndsTheEvent)
{
    inner->on("change", scope.bind([] { throw std::runtime_error("broken"); }));
    outer->on("change", hear("?"));
    EXPECT_THROW(send(*inner), std::runtime_error);
    EXPECT_EQ(heard, "");
}
