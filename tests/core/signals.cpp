#include "core/CountedSignal.h"
#include "core/PreloaderProgressTracker.h"
#include "core/ProgressTrackerModel.h"
#include "core/SignalBarrier.h"
#include "doors/PropertyChangedSignal.h"
#include "support/TestKernel.h"

TEST(Signals, CountUpToTheirThreshold)
{
    TestKernel kernel;
    signals::CountedSignal signal(3, "loaded");
    Scope scope;
    std::vector<int> heard;
    signal.add(scope.bind([&](int which) {
        heard.push_back(which);
        if (which == 3)
            signal.dispatch(30); // starts counting again
    }));
    for (int i = 1; i <= 5; ++i)
        signal.dispatch(i);
    EXPECT_EQ(heard, (std::vector{3, 5}));

    signal.dispatch(6);
    EXPECT_EQ(signal.remaining(), 2);
    signal.threshold = 1;
    signal.dispatch(7);
    signal.threshold = 0;
    signal.dispatch(8);
    EXPECT_EQ(heard, (std::vector{3, 5, 7, 8}));
    signal.threshold = 2;
    signal.dispatchAsync(9);
    signal.dispatch(10);
    EXPECT_EQ(heard.size(), 4);
    kernel.frames(1);
    EXPECT_EQ(heard.back(), 9);
}

TEST(Signals, NameTheChangedProperties)
{
    const struct {
        Value changed;
        bool isMeant;
    } cases[] = {{"chips", true}, {Value::list({"xp", "chips"}), true}, {"xp", false}, {Value::list(), false}, {nullptr, false}};
    for (const auto& [changed, isMeant] : cases)
        EXPECT_EQ(signals::PropertyChangedSignal::contains("chips", changed), isMeant);
}

TEST(Barriers, FireOnceWhenAllHasCome)
{
    TestKernel kernel;
    for (const char* name : {"A", "B", "C", "Done"})
        kernel.injector.singleton<BaseSignal>(name);
    auto signal = [&](const char* name) -> BaseSignal& { return kernel.injector.get<BaseSignal>(name); };
    std::string missing;
    int done = 0;
    Scope scope;
    model::PreloaderProgressTracker::instance().setBarrierTrackerFunction(
        scope.bind([&](const std::string& text) { missing = text; }));
    signal("Done").add(scope.bind([&] { ++done; }));

    signal("A").dispatch(); // before the barrier exists, so it doesn't count
    auto barrier = make<signals::SignalBarrier>("Login", "Done", std::vector<std::string>{"A", "B", "C"});
    EXPECT_EQ(missing, "");
    signal("A").dispatch();
    signal("A").dispatch();
    EXPECT_EQ(missing, "Login - B,C\n");
    signal("C").dispatch();
    EXPECT_EQ(done, 0);
    signal("B").dispatch();
    EXPECT_EQ(missing, "");
    signal("B").dispatch();
    EXPECT_EQ(done, 1);

    // Another object dispatches the barrier's signal first.
    barrier = make<signals::SignalBarrier>("Login", "Done", std::vector<std::string>{"A", "B"});
    signal("A").dispatch();
    signal("Done").dispatch();
    EXPECT_EQ(missing, "");
    signal("B").dispatch();
    EXPECT_EQ(std::exchange(done, 1), 2);

    // A barrier can wait for the signal that it dispatches. A replaced barrier no longer reacts.
    barrier = make<signals::SignalBarrier>("Token", "Done", std::vector<std::string>{"Done", "B"});
    barrier = make<signals::SignalBarrier>("Token", "Done", std::vector<std::string>{"Done", "B"});
    signal("Done").dispatch();
    signal("B").dispatch();
    EXPECT_EQ(done, 3);
    EXPECT_THROW(make<signals::SignalBarrier>("Wrong", "Done", std::vector<std::string>{"Unknown"}), InjectionError);
}

TEST(Progress, AddsLoadedBytesToTheSteps)
{
    TestKernel kernel;
    auto tracker = make<model::ProgressTrackerModel>();
    Signal<double, double> loader;
    std::vector<std::pair<double, double>> shown;
    Scope scope;
    tracker->progressTrackerSignal.add(scope.bind([&](double done, double all) { shown.emplace_back(done, all); }));

    using Data = model::ProgressTrackerData;
    tracker->resetProgress(Data::TOTAL_PROGRESS_SLOTS, Data::TOTAL_LOAD_PROGRESS_SLOTS);
    tracker->trackLoaderProgress(loader);
    loader.dispatch(50, 100);
    loader.dispatch(80, 200); // the total has grown
    loader.dispatch(0, 0);
    EXPECT_EQ(std::exchange(shown, {}), (std::vector<std::pair<double, double>>{{0, 120}, {54, 120}}));
    for (int i = 0; i < 12; ++i)
        tracker->incrementProgress();
    EXPECT_EQ(shown.back(), std::pair(120., 120.));
    EXPECT_FALSE(loader.hasListeners());
}
