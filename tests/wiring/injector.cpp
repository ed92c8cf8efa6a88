#include "support/TestKernel.h"
#include "wiring/Signal.h"
#include <gtest/gtest.h>

namespace model {

std::vector<std::string> events;

struct IScore {
    virtual ~IScore() = default;
    virtual int score() const = 0;
};

class Player : public Scoped {
public:
    int chips = 5;
};

class SlotsPlayer : public Player, public IScore {
public:
    int score() const override { return chips * 2; }
};

class Moon;

class Sun : public Object {
public:
    int light = 3;
    void postConstruct() override;
    void disposing() override { events.push_back("sun"); }
    Inject<Moon> moon;
};

class Moon : public Object {
public:
    void postConstruct() override
    {
        if (isHasty)
            light = sun->light;
    }
    void disposing() override { events.push_back("moon"); }
    static inline bool isHasty = false;
    Inject<Sun> sun;
    int light = 0;
};

void Sun::postConstruct()
{
    moon->light = moon->sun->light;
}

}

namespace {

using namespace model;

std::string messageOf(const std::function<void()>& action)
{
    try {
        action();
    } catch (const InjectionError& error) {
        return error.what();
    }
    return "none";
}

}

TEST(Injection, OneObjectAnswersUnderAllItsNames)
{
    Injector injector;
    injector.bind<Player, SlotsPlayer>();
    injector.bind<IScore, SlotsPlayer>("score");
    injector.singleton<SlotsPlayer>();
    injector.bind<Player, SlotsPlayer>();
    SlotsPlayer& one = injector.get<SlotsPlayer>();
    EXPECT_EQ(&injector.get<Player>(), &one);
    EXPECT_EQ(&injector.get<IScore>("score"), &one);
    EXPECT_EQ(injector.get<IScore>("score").score(), 10);
    EXPECT_FALSE(injector.has<IScore>());
    EXPECT_EQ(injector.find<Player>("score"), nullptr);
    injector.singleton<SlotsPlayer>();
    EXPECT_THROW(injector.singleton<Player>(), InjectionError) << "somebody has it already";
}

TEST(Injection, FillsMembersOfTheWholeFamily)
{
    struct Base : Scoped {
        Inject<Player> player;
        Inject<double> start{"start"};
    };
    struct View : Base {
        InjectOptional<IScore> score;
        Inject<BaseSignal> reload{"Reload"}, other{"Other"};
        Inject<std::string> url{"url"};
        std::string seen;
        void postConstruct() override { seen = reload->name() + " " + *url; }
    };
    Injector injector;
    injector.singleton<Player>();
    injector.singleton<BaseSignal>("Reload");
    injector.singleton<BaseSignal>("Other");
    injector.value(1.5, "start");
    injector.value(true, "start");
    injector.value("first", "url");

    Ref<View> view = injector.make<View>();
    EXPECT_EQ(view->player.get(), &injector.get<Player>());
    EXPECT_EQ(*view->start, 1.5) << "one for each type";
    EXPECT_FALSE(view->score);
    EXPECT_EQ(view->seen, "Reload first");
    EXPECT_NE(view->reload.get(), view->other.get());

    injector.value("second", "url");
    injector.bind<IScore, SlotsPlayer>();
    Ref<View> later = make<View>();
    EXPECT_THROW(later->player->chips, InjectionError) << "not filled yet";
    injector.fill(*later);
    injector.fill(*later);
    EXPECT_EQ(later->seen, "Reload second");
    EXPECT_EQ(*view->url, "first") << "values are taken when an object is made";
    EXPECT_TRUE(later->score);
}

TEST(Injection, PartnersMayNeedEachOther)
{
    events.clear();
    {
        Injector injector;
        injector.singleton<Sun>();
        injector.singleton<Moon>();
        EXPECT_EQ(injector.get<Sun>().moon->light, 3);
        EXPECT_EQ(injector.get<Moon>().sun.get(), &injector.get<Sun>());
    }
    EXPECT_EQ(events, (std::vector<std::string>{"sun", "moon"})) << "whoever was ready last ends first";
}

TEST(Injection, ErrorsNameTheCulprit)
{
    struct Lobby : Object {
        Inject<Player> player{"guest"};
    };
    Injector injector;
    injector.singleton<Sun>();
    injector.singleton<Moon>();
    injector.singleton<Lobby>();
    injector.value(3, "guest");

    std::string message = messageOf([&] { injector.get<Lobby>(); });
    for (const char* part : {"Lobby wants model::Player \"guest\"", "nobody registered", "int \"guest\""})
        EXPECT_NE(message.find(part), message.npos) << message;
    EXPECT_EQ(messageOf([&] { injector.get<Player>("x"); }), "nobody registered model::Player \"x\"");

    injector.value(Ref<Player>(), "guest");
    EXPECT_EQ(messageOf([&] { injector.get<Lobby>().player->chips = 1; }), "a model::Player was used before one was injected");

    events.clear();
    Moon::isHasty = true;
    EXPECT_EQ(messageOf([&] { injector.get<Sun>(); }), "model::Moon uses model::Sun while that one is still being made");
    EXPECT_EQ(events, (std::vector<std::string>{"moon", "sun"})) << "what failed does not go on";
    Moon::isHasty = false;
    EXPECT_EQ(injector.get<Sun>().moon->light, 3) << "the next request tries again";
}
