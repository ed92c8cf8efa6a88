#include "Stage.h"
#include <random>

namespace {

// Random nested animations of all kinds, some repeated or reversed; a seed always creates the same ones.
class Grove {
public:
    // isPlain: a single tree without repeats and reversals.
    Grove(unsigned seed, Scope& scope, bool isPlain = false)
        : _random(seed)
        , _scope(scope)
        , _isPlain(isPlain)
    {
        int trees = isPlain ? 1 : 1 + pick(3);
        for (int i = 0; i < trees; ++i) {
            // Each tree has its own targets, which its animations share.
            things.push_back(make<Thing>());
            things.push_back(make<Thing>());
            roots.push_back(grow(seed % 8 ? 2 : 3, true));
            roots.back()->play();
        }
    }

    // Each run that began must end exactly once; others at most once.
    std::string unbalanced() const
    {
        std::map<std::string, int> open;
        for (const std::string& event : events) {
            std::string what = event.substr(0, event.find(' ')), name = event.substr(event.find(' ') + 1);
            if (what == "start" && ++open[name] > 1)
                return name + " starts twice";
            if (what == "end" && --open[name] < 0)
                return name + " ends twice";
            if (what == "cut")
                open[name] = 0; // possibly before it began
        }
        for (auto& [name, count] : open) {
            if (count)
                return name + " never ends";
        }
        return "";
    }

    std::vector<std::string> events;
    std::vector<Ref<Thing>> things;
    std::vector<Ref<Animation>> roots;

private:
    int pick(int below) { return int(_random() % below); }
    double seconds() { return pick(3) ? pick(12) * 0.1 : pick(240) / 240.; }

    Ref<Animation> grow(int depth, bool isRoot)
    {
        Ref<Animation> made = !isRoot && (depth == 0 || pick(3) == 0) ? growTween() : growTimeline(depth);
        if (pick(3) == 0)
            made->delay = seconds();
        if (pick(4) == 0)
            made->timeScale = pick(2) ? 0.5 : 2;
        listen(*made);
        if (_isPlain)
            return made;
        if (pick(3) == 0)
            made->repeat = pick(isRoot ? 3 : 8) == 0 ? -1 : pick(3);
        if (pick(3) == 0)
            made->repeatDelay = seconds();
        if (made->repeat < 0) // an endless animation without length runs once a frame, however long the frame is
            made->repeatDelay += 0.05;
        made->yoyo = pick(3) == 0;
        made->reversed = pick(6) == 0;
        return made;
    }

    Ref<Animation> growTween()
    {
        Thing& target = *things[things.size() - 1 - pick(2)];
        double to = pick(100);
        TweenSettings settings{.ease = pick(2) ? ease::linear : ease::quadInOut, .paused = true};
        settings.immediateRender = pick(2);
        const char* property = pick(2) ? "x" : "y";
        switch (pick(4)) {
        case 0:
            return Tween::from(target, seconds(), {{property, to}}, std::move(settings));
        case 1:
            return Tween::to(target, seconds(), {{property, "+=10"}, {"alpha", to / 100}}, std::move(settings));
        default:
            return Tween::to(target, seconds(), {{property, to}}, std::move(settings));
        }
    }

    Ref<Animation> growTimeline(int depth)
    {
        auto timeline = Timeline::make({.paused = true});
        for (int i = pick(5); i >= 0; --i) {
            auto child = grow(depth - 1, false);
            if (pick(2))
                timeline->append(child, pick(3) ? 0 : -0.2);
            else
                timeline->insert(child, seconds());
        }
        if (pick(4) == 0)
            timeline->hold(0.3);
        return timeline;
    }

    void listen(Animation& animation)
    {
        std::string name = std::to_string(_count++);
        auto hear = [&](const char* what) { return _scope.bind([this, event = what + name] { events.push_back(event); }); };
        animation.onStart = hear("start ");
        animation.onComplete = hear("complete ");
        animation.onReverseComplete = hear("reverse ");
        animation.onEnd
            = _scope.bind([this, name](Animation&, bool finished) { events.push_back((finished ? "end " : "cut ") + name); });
    }

    std::mt19937 _random;
    Scope& _scope;
    const bool _isPlain;
    int _count = 0;
};

std::string difference(const std::vector<Ref<Thing>>& one, const std::vector<Ref<Thing>>& other)
{
    for (size_t i = 0; i < one.size(); ++i) {
        for (double Thing::*property : {&Thing::x, &Thing::y, &Thing::alpha}) {
            double first = (*one[i]).*property, second = (*other[i]).*property;
            if (!(std::abs(first - second) < 0.01))
                return "thing " + std::to_string(i) + ": " + std::to_string(first) + " or " + std::to_string(second);
        }
    }
    return "";
}

std::string difference(const Grove& one, const Grove& other)
{
    for (size_t i = 0; i < std::max(one.events.size(), other.events.size()); ++i) {
        std::string first = i < one.events.size() ? one.events[i] : "nothing";
        std::string second = i < other.events.size() ? other.events[i] : "nothing";
        if (first != second)
            return "event " + std::to_string(i) + ": " + first + " or " + second;
    }
    return difference(one.things, other.things);
}

}

TEST_F(Motion, OneLongStepEqualsManyShortOnes)
{
    for (unsigned seed = 0; seed < 2000 && !HasFailure(); ++seed) {
        SCOPED_TRACE("tree " + std::to_string(seed));
        kernel.endFrame();
        Scope scope;
        std::vector<std::unique_ptr<Grove>> groves;
        for (int steps : {1, 16, 120}) {
            groves.push_back(std::make_unique<Grove>(seed, scope));
            for (int i = 0; i < steps; ++i)
                kernel.animator.advance(4. / steps);
            for (auto& root : groves.back()->roots) {
                if (seed % 3 == 0)
                    root->kill();
                else
                    root->complete(seed % 3 == 1 ? Animation::Silent : Animation::Fire);
            }
            EXPECT_EQ(difference(*groves[0], *groves.back()), "") << steps << " steps";
            EXPECT_EQ(groves.back()->unbalanced(), "");
        }
    }
}

TEST_F(Motion, EveryPassShowsTheSamePicture)
{
    for (unsigned seed = 0; seed < 2000 && !HasFailure(); ++seed) {
        SCOPED_TRACE("tree " + std::to_string(seed));
        kernel.endFrame();
        Scope scope;
        Grove grove(seed, scope, true);
        Animation& tree = *grove.roots[0];
        tree.delay = 0;
        double length = tree.totalDuration();
        auto picture = [&] {
            std::vector<Ref<Thing>> copies;
            for (auto& thing : grove.things) {
                copies.push_back(make<Thing>());
                copies.back()->x = thing->x;
                copies.back()->y = thing->y;
                copies.back()->alpha = thing->alpha;
            }
            return copies;
        };
        // At a moment when nothing jumps.
        const double place = length * 0.6180339887;
        step(place / tree.timeScale);
        auto first = picture();
        step(length / tree.timeScale + 1);
        tree.reversed = true;
        tree.play();
        step((length - place) / tree.timeScale);
        EXPECT_EQ(difference(first, picture()), "") << "backwards";
        tree.reversed = false;
        tree.restart();
        step(place / tree.timeScale);
        EXPECT_EQ(difference(first, picture()), "") << "once more";
        tree.complete();
        tree.seek(place);
        EXPECT_EQ(difference(first, picture()), "") << "sought";
    }
}
