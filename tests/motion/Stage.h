#pragma once
#include "base/Geometry.h"
#include "reflect/Describe.h"
#include "support/TestKernel.h"
#include "time/Timeline.h"

// An object to animate.
struct Thing : Object {
    double x = 0, y = 0, alpha = 1, rotation = 0;
    bool visible = true;
    Color color = 0xFFFFFF;
    std::string name;
    static void describe(Describe<Thing>& c)
    {
        using T = Thing;
        c.fields<&T::x, &T::y, &T::alpha, &T::rotation, &T::visible, &T::color, &T::name>();
    }
};

// Animations stepped by the test, and a list of their callbacks.
class Motion : public testing::Test {
protected:
    void SetUp() override { thing = make<Thing>(); }
    void TearDown() override { scope.close(); }

    void step(double seconds) { kernel.animator.advance(seconds); }
    void frames(int count)
    {
        for (int i = 0; i < count; ++i)
            step(1. / 60);
    }
    auto hear(std::string event)
    {
        return scope.bind([this, event] { heard += heard.empty() ? event : " " + event; });
    }
    void hearAll(Animation& animation, const std::string& name)
    {
        animation.onStart = hear(name + "+");
        animation.onComplete = hear(name + ".");
        animation.onReverseComplete = hear(name + "<");
        animation.onEnd = scope.bind([this, name](Animation&, bool finished) {
            if (!finished)
                heard += (heard.empty() ? "" : " ") + name + "!";
        });
    }
    std::string takeHeard() { return std::exchange(heard, {}); }

    TestKernel kernel;
    Scope scope;
    Ref<Thing> thing;
    std::string heard;
};
