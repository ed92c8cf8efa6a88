#include "Stage.h"
#include <random>

namespace {

// Animations of every kind, nested, repeated and turned at random; the same seed makes the same ones.
class Grove {
public:
    Grove(unsigned seed, Scope& scope)
        : _random(seed)
        , _scope(scope)
    {
        int roots = 1 + pick(3);
        for (int i = 0; i < roots; ++i) {
            // Each tree has its own things; within one they meet.
            for (int j = 0; j < 2; ++j)
                things.push_back(make<Thing>());
            Ref<Animation> root = grow(3, true);
            root->play();
            _roots.push_back(root);
        }
    }

    void advance(Animator& animator, double seconds) { animator.advance(seconds); }

    std::vector<std::string> events;
    std::vector<Ref<Thing>> things;
    std::map<std::string, int> ends;

private:
    int pick(int below) { return int(_random() % below); }
    double seconds() { return pick(3) ? pick(12) * 0.1 : pick(1000) * 0.00137; }

    Ref<Animation> grow(int depth, bool isRoot)
    {
        Ref<Animation> made;
        if (depth == 0 || pick(3) == 0) {
            Thing& target = *things[things.size() - 1 - pick(2)];
            double to = pick(100);
            TweenSettings settings{.ease = pick(2) ? ease::linear : ease::quadInOut, .paused = true};
            settings.immediateRender = pick(2);
            const char* property = pick(2) ? "x" : "y";
            switch (pick(4)) {
            case 0:
                made = Tween::from(target, seconds(), {{property, to}}, std::move(settings));
                break;
            case 1:
                made = Tween::to(target, seconds(), {{property, "+=10"}, {"alpha", to / 100}}, std::move(settings));
                break;
            default:
                made = Tween::to(target, seconds(), {{property, to}}, std::move(settings));
            }
        } else {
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
            made = timeline;
        }
        if (pick(3) == 0)
            made->delay = seconds();
        if (pick(3) == 0)
            made->repeat = isRoot && pick(3) == 0 ? -1 : pick(3);
        if (pick(3) == 0)
            made->repeatDelay = seconds();
        made->yoyo = pick(3) == 0;
        made->reversed = pick(6) == 0;
        if (pick(4) == 0)
            made->timeScale = pick(2) ? 0.5 : 3;
        listen(*made);
        return made;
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
    std::vector<Ref<Animation>> _roots;
    int _count = 0;
};

std::string difference(const Grove& one, const Grove& other)
{
    for (size_t i = 0; i < std::max(one.events.size(), other.events.size()); ++i) {
        std::string first = i < one.events.size() ? one.events[i] : "nothing";
        std::string second = i < other.events.size() ? other.events[i] : "nothing";
        if (first != second)
            return "event " + std::to_string(i) + ": " + first + " or " + second;
    }
    for (size_t i = 0; i < one.things.size(); ++i) {
        for (double Thing::*property : {&Thing::x, &Thing::y, &Thing::alpha}) {
            double first = (*one.things[i]).*property, second = (*other.things[i]).*property;
            if (!(std::abs(first - second) < 0.01))
                return "thing " + std::to_string(i) + ": " + std::to_string(first) + " or " + std::to_string(second);
        }
    }
    return "";
}

}

TEST_F(Motion, OneLongStepEqualsManyShortOnes)
{
    int wrong = 0;
    for (unsigned seed = 0; seed < 4000 && wrong < 5; ++seed) {
        Scope scope;
        std::vector<std::unique_ptr<Grove>> groves;
        std::vector<std::unique_ptr<Kernel>> kernels;
        for (double frame : {5.0, 0.25, 1. / 60}) {
            kernels.push_back(std::make_unique<Kernel>(time, 1));
            groves.push_back(std::make_unique<Grove>(seed, scope));
            int count = int(std::lround(5 / frame));
            for (int i = 0; i < count; ++i)
                kernels.back()->animator.advance(frame);
        }
        for (int other : {1, 2}) {
            std::string found = difference(*groves[0], *groves[other]);
            if (!found.empty())
                ++wrong;
            EXPECT_EQ(found, "") << "tree " << seed << ", steps " << other;
        }
        scope.close();
        groves.clear();
        while (!kernels.empty())
            kernels.pop_back();
    }
}
