#include "display/Stage.h"
#include "support/TestKernel.h"
#include <gtest/gtest.h>

using namespace display;

namespace {

// Records the events of objects in a tree, and the callbacks for objects that enter and leave it.
class TreeTest : public testing::Test {
protected:
    TestKernel kernel;
    Ref<Stage> stage = make<Stage>();
    Scope scope;
    std::string story;
    std::function<void(const std::string&)> then = [](const std::string&) {};

    void SetUp() override { stage->setName("stage"); }

    void tell(const DisplayObject& object, std::string_view what)
    {
        std::string line = object.name() + ":" + std::string(what);
        story += (story.empty() ? "" : " ") + line;
        then(line);
    }
    std::string read() { return std::exchange(story, {}); }

    // Records when it is added and removed.
    Ref<Container> object(const char* name, std::initializer_list<Ref<DisplayObject>> children = {})
    {
        auto object = make<Container>();
        object->setName(name);
        for (const Ref<DisplayObject>& child : children)
            object->addChild(child);
        for (EventType type : {EventType::AddedToStage, EventType::RemovedFromStage}) {
            object->on(type, scope.bind([this, type](Event& event) {
                tell(*event.target(), type == EventType::AddedToStage ? "in" : "out");
            }));
        }
        return object;
    }
    void watch(Entry entry, std::string name)
    {
        stage->watch(entry, scope.bind([=, this](DisplayObject& object) { tell(object, name + "+"); }),
            scope.bind([=, this](DisplayObject& object) { tell(object, name + "-"); }));
    }
};

}

TEST_F(TreeTest, ObjectsComeAndGoInOneOrder)
{
    watch(Entry::Control, "control"); // the order of calls doesn't matter
    watch(Entry::Theme, "theme");
    watch(Entry::Mediator, "mediator");
    watch(Entry::Members, "members");
    EXPECT_THROW(watch(Entry::Theme, "other"), std::logic_error);
    auto b = object("b"), a = object("a", {b});
    a->on(EventType::Added, scope.bind([&](Event& event) { tell(*event.target(), "added"); }));
    a->on(EventType::Removed, scope.bind([&](Event& event) { tell(*event.target(), event.target()->stage() ? "leaves" : "?"); }));
    stage->addChild(a);
    EXPECT_EQ(read(), "a:added a:theme+ b:theme+ a:members+ a:mediator+ a:control+ a:in b:members+ b:mediator+ b:control+ b:in");
    a->removeFromParent();
    EXPECT_EQ(read(), "a:leaves a:out a:members- a:mediator- a:control- b:out b:members- b:mediator- b:control-");

    // A child added during its parent's setup is completely set up when addChild() returns.
    then = [&](const std::string& line) {
        if (line != "a:control+")
            return;
        a->addChild(object("late"));
        story += " |";
    };
    stage->addChild(a);
    EXPECT_NE(
        read().find("a:control+ late:added late:theme+ late:members+ late:mediator+ late:control+ late:in | a:in"), story.npos);
}

TEST_F(TreeTest, ListenersMayChangeTheTreeMeanwhile)
{
    struct Case {
        const char* what;
        const char* when;
        std::function<void()> act;
        const char* coming;
        const char* going;
    };
    Ref<Container> a, b, c, d, elsewhere;
    for (const Case& test : std::vector<Case>{
             {"nobody does anything", "", [] {}, "a:in b:in c:in d:in", "a:out b:out c:out d:out"},
             {"the leaving one is removed again", "a:out", [&] { a->removeFromParent(); }, "a:in b:in c:in d:in",
                 "a:out b:out c:out d:out"},
             {"the leaving one is added elsewhere", "b:out",
                 [&] {
                     stage->addChild(a);
                     story += " |";
                 },
                 "a:in b:in c:in d:in", "a:out b:out c:out d:out a:in b:in c:in d:in |"},
             {"one removes itself as it comes", "a:in", [&] { a->removeFromParent(); }, "a:in a:out", ""},
             {"one removes a child on its way", "b:in", [&] { a->removeFromParent(); }, "a:in b:in a:out b:out", ""},
             {"a sibling is removed", "b:in", [&] { d->removeFromParent(); }, "a:in b:in c:in", "a:out b:out c:out"},
             {"a sibling is added", "b:in", [&] { a->addChildAt(object("new"), 0); }, "a:in b:in new:in c:in d:in",
                 "a:out new:out b:out c:out d:out"},
             {"a sibling is added to the leaving", "b:out", [&] { a->addChildAt(object("new"), 0); }, "a:in b:in c:in d:in",
                 "a:out b:out c:out d:out"},
             {"a child moves away while its parent leaves", "b:out", [&] { elsewhere->addChild(d); }, "a:in b:in c:in d:in",
                 "a:out b:out d:out d:in c:out"},
             {"the leaving one is disposed of", "b:out", [&] { a->dispose(); }, "a:in b:in c:in d:in", "a:out b:out c:out d:out"},
             {"one disposes of its parent as it comes", "c:in", [&] { a->dispose(); }, "a:in b:in c:in a:out b:out c:out", ""},
         }) {
        c = object("c"), b = object("b", {c}), d = object("d"), a = object("a", {b, d}), elsewhere = object("elsewhere");
        stage->addChild(elsewhere);
        read();
        bool hasActed = false;
        then = [&](const std::string& line) {
            if (line == test.when && !std::exchange(hasActed, true))
                test.act();
        };
        stage->addChild(a);
        EXPECT_EQ(read(), test.coming) << test.what;
        a->removeFromParent();
        EXPECT_EQ(read(), test.going) << test.what;
        then = [](const std::string&) {};
        stage->removeChildren(0, -1, true);
        read();
    }
}

TEST_F(TreeTest, AThrowingListenerDoesNotStopTheTree)
{
    auto b = object("b"), a = object("a", {b});
    then = [](const std::string& line) {
        if (line == "a:in" || line == "a:out")
            throw std::runtime_error(line);
    };
    EXPECT_THROW(stage->addChild(a), std::runtime_error);
    EXPECT_EQ(read(), "a:in b:in");
    EXPECT_THROW(a->removeFromParent(), std::runtime_error);
    EXPECT_EQ(read(), "a:out b:out");
    EXPECT_EQ(a->parent(), nullptr);
}

TEST_F(TreeTest, DisposingTakesAllWithIt)
{
    auto b = object("b"), a = object("a", {b});
    stage->addChild(a);
    read();
    Weak<DisplayObject> watched(b);
    a->dispose();
    a->dispose();
    EXPECT_EQ(read(), "a:out b:out");
    EXPECT_TRUE(b->isDisposed() && !watched && stage->numChildren() == 0);
    a->setX(5);
    EXPECT_EQ(a->x(), 0) << "a disposed one ignores its setters";
    EXPECT_EQ(stage->addChild(a), nullptr);
    EXPECT_EQ(a->addChild(make<Container>()), nullptr);
    stage->removeFromParent(true);
    EXPECT_FALSE(stage->isDisposed());

    // The last reference is released within a listener of the object's own child.
    auto dialog = object("dialog", {object("button")});
    dialog->childAt(0)->on("triggered", scope.bind([&](Event& event) {
        event.target()->parent()->removeFromParent();
        dialog = nullptr;
    }));
    dialog->on("triggered", scope.bind([&](Event& event) { tell(*event.currentTarget(), "heard"); }));
    stage->addChild(dialog);
    read();
    dialog->childAt(0)->dispatch("triggered", {}, true);
    EXPECT_EQ(read(), "dialog:out button:out dialog:heard");
}

TEST_F(TreeTest, ChildrenKeepTheirOrder)
{
    auto a = object("a"), b = object("b"), c = object("c");
    auto group = object("group", {a, b, c});
    auto order = [&] {
        std::string names;
        for (int i = 0; i < group->numChildren(); ++i)
            names += group->childAt(i)->name();
        return names;
    };
    for (auto& [act, wanted] : std::vector<std::pair<std::function<void()>, const char*>>{
             {[&] { group->addChild(a); }, "bca"},
             {[&] { group->addChildAt(a, -5); }, "abc"},
             {[&] { group->setChildIndex(*a, 1); }, "bac"},
             {[&] { group->swapChildren(*b, *c); }, "cab"},
             {[&] { group->swapChildrenAt(0, 7); }, "cab"},
             {[&] { group->sortChildren([](auto& one, auto& other) { return one.name() < other.name(); }); }, "abc"},
             {[&] { group->sortChildren([](auto&, auto&) { return false; }); }, "abc"},
             {[&] { group->removeChildren(1, 1); }, "ac"},
             {[&] { group->removeChildren(1); }, "a"},
             {[&] { group->addChildAt(b, 99); }, "ab"},
         }) {
        act();
        EXPECT_EQ(order(), wanted);
    }
    EXPECT_EQ(group->childByName("b"), b.get());
    EXPECT_EQ(group->childByName("c"), nullptr);
    EXPECT_EQ(group->childIndex(*c), -1);
    EXPECT_EQ(group->removeChild(*c), nullptr);
    EXPECT_TRUE(group->contains(*group) && group->contains(*b) && !group->contains(*c));
}

TEST_F(TreeTest, NoObjectLiesInItselfAndNoTreeIsEndless)
{
    auto b = object("b"), a = object("a", {b});
    EXPECT_THROW(b->addChild(a), std::invalid_argument);
    EXPECT_THROW(a->addChild(a), std::invalid_argument);
    EXPECT_THROW(a->addChild(stage), std::invalid_argument);
    Ref<Container> top = object("top"), deepest = top;
    for (int levels = 1; levels < deepestTree; ++levels) {
        auto next = make<Container>();
        deepest->addChild(next);
        deepest = next;
    }
    EXPECT_THROW(deepest->addChild(a), std::invalid_argument);
    EXPECT_THROW(stage->addChild(top), std::invalid_argument);
    EXPECT_EQ(top->stage(), nullptr);
}

TEST_F(TreeTest, EveryFrameIsHeardOnTheStage)
{
    auto a = object("a");
    a->on("enterFrame", scope.bind([&](Event& event) { tell(*event.target(), event.data().toText()); }));
    stage->enterFrame(1);
    stage->addChild(a);
    stage->enterFrame(2);
    a->removeFromParent();
    stage->enterFrame(3);
    stage->addChild(a);
    stage->enterFrame(4);
    a->off("enterFrame");
    stage->enterFrame(5);
    EXPECT_EQ(read(), "a:in a:2 a:out a:in a:4");
}
