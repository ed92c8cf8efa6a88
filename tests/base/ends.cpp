#include "base/Object.h"
#include "base/Scope.h"
#include <gtest/gtest.h>

namespace {

std::vector<std::string> events;

class Ending : public Object {
public:
    explicit Ending(std::string name)
        : name(std::move(name))
    {
    }
    ~Ending() override { events.push_back(name + " freed"); }
    void disposing() override
    {
        events.push_back(name + " disposing");
        if (whenDisposing)
            whenDisposing();
    }
    std::string name;
    std::function<void()> whenDisposing;
};

struct Row : Record {
    ~Row() override { events.push_back("row freed"); }
};

class Ends : public testing::Test {
protected:
    void SetUp() override { events.clear(); }
    void TearDown() override { freeReleasedObjects(); }
};

using Events = std::vector<std::string>;

}

TEST_F(Ends, TheLastRefMayGoInsideTheObjectsOwnHandler)
{
    Ref<Ending> dialog = make<Ending>("dialog");
    Weak<Ending> watched = dialog;
    Ending* raw = dialog.get();
    dialog = nullptr;
    EXPECT_TRUE(raw->isDisposed());
    EXPECT_EQ(watched.get(), nullptr);
    EXPECT_EQ(events, Events({"dialog disposing"})) << "its memory stays until the end of the frame";
    freeReleasedObjects();
    EXPECT_EQ(events, Events({"dialog disposing", "dialog freed"}));
}

TEST_F(Ends, DisposingRunsOnceWhateverHappensInside)
{
    Ref<Ending> object = make<Ending>("a");
    Weak<Ending> watched = object;
    object->whenDisposing = [&] {
        EXPECT_TRUE(object->isDisposed());
        EXPECT_EQ(watched.get(), object.get()) << "still there for those who clean up";
        object->dispose();
        object = nullptr;
    };
    object->dispose();
    EXPECT_FALSE(watched);
    freeReleasedObjects();
    EXPECT_EQ(events, Events({"a disposing", "a freed"}));
}

TEST_F(Ends, AnObjectTakenHoldOfWhileItEndsStaysUntilItIsLetGo)
{
    Ref<Ending> object = make<Ending>("a");
    Ref<Ending> kept;
    object->whenDisposing = [&, raw = object.get()] { kept = raw; };
    object = nullptr;
    freeReleasedObjects();
    EXPECT_EQ(events, Events({"a disposing"}));
    Ending* raw = kept.get();
    kept = nullptr;
    Ref<Ending> again = raw; // released, but its memory isn't freed yet
    freeReleasedObjects();
    EXPECT_EQ(events, Events({"a disposing"}));
    again = nullptr;
    freeReleasedObjects();
    EXPECT_EQ(events, Events({"a disposing", "a freed"}));
}

TEST_F(Ends, ARecordIsFreedAtOnce)
{
    Ref<const Row> row = make<Row>();
    Weak<const Row> watched = row;
    row = nullptr;
    EXPECT_EQ(events, Events({"row freed"}));
    EXPECT_FALSE(watched);
}

TEST_F(Ends, ObjectsAreMadeAndNeverBuiltInPlace)
{
    EXPECT_THROW(Ending("on the stack"), std::logic_error);
    struct Holder : Object {
        Ending member{"member"};
    };
    EXPECT_THROW(make<Holder>(), std::logic_error);
}

TEST_F(Ends, AScopeEndsWhatWaitsInOrder)
{
    struct Listener : Waiting {
        Listener(Kind kind, std::string name)
            : Waiting(kind)
            , name(std::move(name))
        {
        }
        void ended() override { events.push_back(name); }
        std::string name;
    };
    Scope scope;
    int calls = 0;
    Callback<int, std::string> callback = scope.bind([&](int number) { calls += number; });
    callback.atClose([] { events.push_back("told"); });
    Shared<Waiting> call(new Listener(Waiting::Timed, "call"));
    Shared<Waiting> listener(new Listener(Waiting::Listener, "listener"));
    Shared<Waiting> gone(new Listener(Waiting::Listener, "gone"));
    for (auto& waiting : {call, listener, gone})
        waiting->join(callback.era());
    gone->end();
    callback(2, "left out");
    {
        Callback<> answered = scope.bind([] {});
        answered.atClose([] { events.push_back("nobody holds this callback any more"); });
    }
    Callback<> next;
    Callback<> atEnd = scope.bind([] {});
    atEnd.atClose([&] { next = scope.bind([&] { calls = 100; }); });
    scope.clear();
    EXPECT_EQ(events, Events({"gone", "listener", "call", "told"}));
    callback(2, "");
    EXPECT_EQ(calls, 2);
    next();
    EXPECT_EQ(calls, 100) << "bound while the scope was cleared: belongs to what follows";
    scope.close();
    EXPECT_FALSE(next);
    Callback<> late = scope.bind([] { FAIL(); });
    bool told = false;
    late.atClose([&] { told = true; });
    late();
    EXPECT_TRUE(told);
}
