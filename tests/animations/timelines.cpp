#include "animations/AnimationTween.h"
#include "animations/AnimationUtil.h"
#include "base/Log.h"
#include "core/ProcessManager.h"
#include "data/Json.h"
#include "display/Container.h"
#include "kit/Control.h"
#include "support/game/CoreKernel.h"

using animations::AnimationTween;
using animations::AnimationUtil;
using animations::Targets;
using animations::Vars;
using display::Container;

namespace {

// Evaluates "(count)" and counts the calls.
class Answers : public Object, public validator::IEvaluator {
public:
    Value evaluate(const Value& value) override { return value == "(count)" ? Value(++count) : value; }
    Value setVariable(std::string_view, const Value& value) override { return value; }
    Value getVariables() const override { return {}; }
    int count = 0;
};

struct Table {
    Ref<AnimationTween> read(const char* definition) { return make<AnimationTween>(json::read(definition), *answers); }
    Ref<Animation> play(const char* definition, const Vars& vars = {})
    {
        return read(definition)->createTween(targets, vars, *answers);
    }

    CoreKernel kernel;
    Ref<Answers> answers = make<Answers>();
    Ref<Container> coin = make<Container>(), card = make<Container>();
    Targets targets{[this](const std::string& name) -> Object* {
        return name == "coin" ? coin.get() : name == "card" ? card.get() : nullptr;
    }};
    Scope scope;
};

}

TEST(Timelines, RefuseWhatIsNoMovement)
{
    Table table;
    const std::pair<const char*, const char*> cases[] = {
        {R"json({"duration": 2, "to": {"x": 100}, "delay": 0.5})json", "Animation data entry missing 'tweenType' or '_type'"},
        {R"json({"_type": "tween"})json", "Unknown tween type (case-sensitive): tween"},
        {R"json({"_type": "Timeline", "tweens": [{"to": {}}]})json", "Animation data entry missing 'tweenType' or '_type'"},
    };
    for (const auto& [definition, message] : cases) {
        try {
            table.read(definition);
            ADD_FAILURE() << definition;
        } catch (const Error& error) {
            EXPECT_EQ(error.message(), message);
        }
    }
    EXPECT_FALSE(table.read(R"json({"_type": "Tween", "stopCurrent": false})json")->stopCurrent());
    const Value text = R"json({"_type": "Timeline", "tweens": [{"_type": "Tween"}, {"_type": "Tween"}]})json";
    EXPECT_TRUE(make<AnimationTween>(text)->stopCurrent()) << "a text is read as JSON";
}

// The coin's position after each definition has played.
TEST(Timelines, MoveTheirTargets)
{
    struct Case {
        const char* definition;
        Vars vars;
        double seconds, x, y;
    } const cases[] = {
        {R"json({"_type": "Tween", "target": "coin", "duration": 0.5, "x": 40})json", {}, 0.5, 40, 0},
        {R"json({"_type": "FullTween", "target": "coin", "to": {"x": 5, "delay": 9}, "delay": 0.5})json", {}, 1.5, 5, 0},
        {R"json({"_type": "Tween", "target": "coin", "to": {"x": 40}})json", Value::map({{"x", 70}}), 1, 70, 0},
        {R"json({"tweenType": "Tween", "_type": "?", "target": "coin", "from": {"x": 40}, "paused": true})json", {}, 0.5, 40, 0},
        {R"json({"_type": "Tween", "target": "coin", "x": "(count)", "y": "[7,7]"})json", {}, 1, 1, 7},
        {R"json({"_type": "Tween", "target": "coin", "duration": "(count)", "x": 10, "ease": "Linear.easeNone"})json", {}, 0.5, 5,
            0},
        {R"json({"_type": "Timeline", "align": "sequence", "target": "?", "tweens": [
            {"_type": "Tween", "target": "coin", "duration": 0.5, "x": 10}, {"_type": "Tween", "target": "nobody", "x": 1},
            {"_type": "Tween", "target": "coin", "duration": 0.5, "y": 20}]})json",
            {}, 0.5, 10, 0},
        {R"json({"_type": "Timeline", "timeScale": 2, "position": 1, "tweens": [
            {"_type": "Tween", "target": "coin", "x": 10}]})json",
            {}, 1, 10, 0},
        {R"json({"_type": "Tween", "target": "coin", "timeScale": 0, "x": 10})json", {}, 1, 10, 0},
        // Calls: the delay of a single call counts twice, and a call with two values isn't a property.
        {R"json({"function": "x", "target": "coin", "params": ["(count)"], "delay": 0.5})json", {}, 0.9, 0, 0},
        {R"json({"function": "x", "target": "coin", "params": ["(count)"], "delay": 0.5})json", {}, 1.1, 1, 0},
        {R"json({"_type": "Timeline", "target": "coin", "tweens": [{"function": "x", "params": [1, 2]},
            {"function": "y", "params": [3], "earlyEval": true}, {"function": "removeFromParent"}, {"label": "a", "time": 1}]})json",
            {}, 0.1, 0, 3},
        {R"json({"_type": "Timeline", "tweens": [{"soundManagerId": "LobbyView", "soundId": "win"}]})json", {}, 0.1, 0, 0},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.definition);
        Table table;
        const Ref<Animation> animation = table.play(each.definition, each.vars);
        table.kernel.seconds(each.seconds);
        EXPECT_NEAR(table.coin->x(), each.x, 0.01);
        EXPECT_NEAR(table.coin->y(), each.y, 0.01);
    }

    Table table;
    EXPECT_FALSE(table.play(R"json({"_type": "Tween", "target": "nobody", "to": {"x": 1}})json"));
    table.play(R"json({"_type": "Tween", "target": ["coin", "card"], "x": 8})json");
    table.kernel.seconds(1);
    EXPECT_EQ(table.coin->x() + table.card->x(), 16);
    // A single object is its own target; without any target the tween waits.
    table.read(R"json({"_type": "Tween", "duration": 0.5, "x": 1})json")->createTween(*table.card);
    int ends = 0;
    Vars vars(table.scope.bind([&] { ++ends; }));
    const Ref<Animation> alone = table.read(R"json({"_type": "Tween", "duration": 0.5, "x": 1})json")->createTween({}, vars);
    table.kernel.seconds(1);
    EXPECT_EQ(table.card->x(), 1);
    EXPECT_EQ(ends, 0);
    alone->play();
    table.kernel.seconds(1);
    EXPECT_EQ(ends, 1);
}

TEST(Timelines, WorkOutTheirCallsInTime)
{
    Table table;
    const auto twice = table.read(R"json({"_type": "FullTimeline", "repeat": 1, "tweens": [
        {"function": "x", "target": "coin", "params": ["(count)"], "delay": 0.5}]})json");
    twice->createTween(table.targets, {}, *table.answers);
    table.kernel.seconds(0.6);
    EXPECT_EQ(table.coin->x(), 1);
    table.kernel.seconds(0.5);
    EXPECT_EQ(table.coin->x(), 2) << "anew at each call";

    const auto early = table.read(R"json({"_type": "FullTimeline", "repeat": 1, "tweens": [
        {"function": "x", "target": "coin", "params": ["(count)"], "delay": 0.5, "earlyEval": true}]})json");
    early->createTween(table.targets, {}, *table.answers);
    table.answers->count = 50;
    table.kernel.seconds(1.1);
    EXPECT_EQ(table.coin->x(), 3) << "once for all";

    // An unknown call is logged.
    std::vector<std::string> told;
    setLogSink([&](Level level, std::string_view text) {
        if (level == Level::WARNING)
            told.emplace_back(text);
    });
    told.clear(); // messages of earlier tests
    for (const char* call :
        {R"json({"function": "dance", "target": "coin"})json", R"json({"function": "x", "target": "coin", "params": [1, 2]})json",
            R"json({"function": "play", "target": "coin"})json"})
        table.play(call);
    table.kernel.seconds(0.1);
    setLogSink(nullptr);
    ASSERT_EQ(told.size(), 2u) << testing::PrintToString(told);
    EXPECT_NE(told[0].find("dance"), std::string::npos);

    // A disposed target isn't called.
    const auto late = table.read(R"json({"_type": "Tween", "duration": 0.5, "x": 9})json");
    late->createTween(*table.card);
    table.card->dispose();
    table.kernel.seconds(1);
    EXPECT_NE(table.card->x(), 9);
}

TEST(AnimationUtils, FlyAndPlace)
{
    Table table;
    auto parent = make<Container>(), other = make<Container>(), mark = make<Container>(), around = make<Container>();
    around->addChild(parent);
    around->addChild(other);
    parent->setX(100);
    parent->setScaleX(2);
    parent->addChild(table.coin);
    other->setY(50);
    other->addChild(mark);
    mark->setX(10);
    mark->setScaleX(3);

    // Halfway, a quadratic curve is halfway to its control point.
    const animations::Arc bent{.curvePercentVariance = 0, .initialAngleOffset = 0.5, .initialAngleVariance = 0};
    const Path path = Path::quadratic({0, 0}, {43.88, 23.97}, {100, 0});
    const Ref<Tween> arc = AnimationUtil::arcTo(*table.coin, 1, {0, 0}, {100, 0}, {.ease = ease::linear}, bent);
    table.kernel.seconds(0.5);
    EXPECT_NEAR(table.coin->x(), path.at(0.5).x, 0.1);
    EXPECT_NEAR(table.coin->y(), path.at(0.5).y, 0.1);
    arc->kill();

    AnimationUtil::doSineWave(*table.coin, 3, {0, 0}, {300, 30}, 2, 20);
    double highest = 0;
    for (int i = 0; i < 180; ++i) {
        table.kernel.frames(1);
        if (std::abs(table.coin->x() - 100) < 2)
            highest = table.coin->y();
    }
    EXPECT_NEAR(highest, 20, 1);
    EXPECT_NEAR(table.coin->x(), 300, 0.01);

    AnimationUtil::moveTo(*table.coin, *mark);
    EXPECT_EQ((Point{table.coin->x(), table.coin->y()}), (Point{-45, 50}));
    EXPECT_EQ(AnimationUtil::getTotalScale(*table.coin).x, 3);

    auto control = make<kit::Control>();
    control->setSize(100, 10);
    control->setScaleX(2);
    EXPECT_EQ(AnimationUtil::setPivotPoint(*control, 0.5, 0.5).pivotX(), 50);

    int ends = 0;
    EXPECT_FALSE(AnimationUtil::animate(parent.get(), "reveal", table.scope.bind([&] { ++ends; })));
    table.kernel.frames(3);
    EXPECT_EQ(ends, 1) << "there was nothing to wait for";
    EXPECT_THROW(AnimationUtil::animate(parent.get(), "reveal", table.scope.bind([&] { ++ends; }), true), Error);
    EXPECT_EQ(AnimationUtil::getProcessManager("global"), &processes::ProcessManager::instance());
    EXPECT_FALSE(AnimationUtil::getProcessManager("view", table.coin.get()));
}
