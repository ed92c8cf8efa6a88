#include "base/Log.h"
#include "data/Amf.h"
#include "device/LifeCycle.h"
#include "device/Script.h"
#include "server/BaseService.h"
#include "server/IsInteractive.h"
#include "server/PlayerEventModel.h"
#include "server/ServiceHub.h"
#include "support/game/ServerTest.h"

using namespace service;
using dataModel::Response;

namespace {

// A service that records its answers in `heard`: "path status", or the content of a raw answer.
class Clerk : public BaseService {
public:
    explicit Clerk(bool queues = false, bool repeats = false)
    {
        queuesRequests = queues;
        repeatsRequests = repeats;
    }
    void ask(const std::string& path, Terms terms = {}, Fields fields = {{"a", 1}})
    {
        post(path, std::move(fields), &Clerk::answered, std::move(terms));
    }
    void leave() { post("leave", &Clerk::left); }

    std::vector<std::string> heard;
    std::function<void(Clerk&, const Value&)> onAnswer;
    using BaseService::refusals, BaseService::retry, BaseService::retryPending, BaseService::tryRetry;

private:
    void answered(const Value& answer, const Response& response)
    {
        heard.push_back(currentRequest() + " "
            + (answer.kind() == Value::Kind::Bytes ? std::string(answer.bytes().text()) : response.status + response.message));
        if (onAnswer)
            onAnswer(*this, answer);
    }
    void left(const dataModel::LeaveResponse& response)
    {
        for (const auto& [currency, balance] : response.currencies)
            heard.push_back(currency + " " + std::to_string(int(balance)));
    }
};

class RequestTest : public ServerTest {
protected:
    RequestTest()
    {
        hub();
        kernel.injector.get<BaseSignal>("InitialDataBarrier").dispatch();
    }
    Ref<Clerk> clerk(bool queues = false, bool repeats = false) { return kernel.injector.make<Clerk>(queues, repeats); }
    ServiceHub& hub() { return get<ServiceHub>(); }
    // Answers one request after the other; the last answer is repeated.
    void answer(std::vector<net::WireAnswer> answers)
    {
        server->answerWith([answers = std::move(answers), next = size_t(0)](
                               const net::WireRequest&) mutable { return answers[std::min(next++, answers.size() - 1)]; });
    }
};

using Texts = std::vector<std::string>;

}

TEST_F(RequestTest, FailuresAreRepeatedUntilThePlayerMustReload)
{
    auto clerk = this->clerk(false, true);
    answer({fails(500)});
    clerk->ask("slots/sit");
    kernel.seconds(1.9);
    EXPECT_EQ(asked().size(), 1u);
    kernel.seconds(19);
    EXPECT_EQ(asked().size(), 11u) << "first and ten times more, two seconds apart";
    EXPECT_EQ(std::ranges::count(asked(), asked()[0]), 11) << "all with the same number";
    ASSERT_EQ(popups.size(), 1u);
    EXPECT_EQ(popups[0]->buttonSignal->name(), "ReloadClientSignal");
    EXPECT_FALSE(clerk->isProcessing());

    answer({says(R"({"status":"OK"})")});
    clerk->ask("lost");
    kernel.seconds(3);
    EXPECT_EQ(asked().size(), 11u) << "a halted service sends nothing";
    hub().startAllServices();
    clerk->ask("slots/sit");
    kernel.seconds(1);
    EXPECT_EQ(clerk->heard, Texts{"slots/sit OK"});
    EXPECT_NE(asked()[11], asked()[0]) << "a new request has a new number";
}

TEST_F(RequestTest, PatienceEnds)
{
    const struct {
        const char* name;
        Terms terms;
        bool isCovered;
        double until; // when the request has ended
        size_t popups;
        int reloads;
        bool halts;
    } cases[] = {
        {"usually", {}, false, 60, 1, 0, true},
        {"a poll", {.patience = 80000}, false, 80, 1, 0, true},
        {"behind the splash screen", {}, true, 60, 0, 1, true},
        {"nobody minds", {.mayFail = true}, false, 60, 0, 0, false},
    };
    answer({{.after = INFINITY}});
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        auto clerk = this->clerk();
        get<model::IsInteractive>().preloader = each.isCovered;
        popups.clear();
        const int reloads = count("ReloadClientSignal");
        clerk->ask("get", each.terms);
        kernel.step(100); // the device sleeps: an answer that is there already is read after its return
        kernel.seconds(each.until - 0.5);
        EXPECT_TRUE(clerk->isProcessing());
        kernel.seconds(1);
        EXPECT_FALSE(clerk->isProcessing());
        EXPECT_EQ(popups.size(), each.popups);
        EXPECT_EQ(count("ReloadClientSignal") - reloads, each.reloads);
        EXPECT_EQ(clerk->halt, each.halts);
    }
}

// A phone that changes its network loses the answers that are under way, though the server is still there.
TEST_F(RequestTest, LostAnswersDoNotEndTheGame)
{
    hub().contextId = "mine";
    const net::WireAnswer fine = says(R"({"status":"OK"})"), late = says(R"({"status":"OK"})", 63), lost{.after = INFINITY};
    for (const bool isLostAgain : {false, true}) {
        auto talk = clerk(false, true), table = clerk();
        answer({late, fine, isLostAgain ? lost : fine});
        talk->ask("chat", {.isCarriedThrough = true});
        table->ask("poll");
        kernel.seconds(70);
        EXPECT_TRUE(popups.empty());
        EXPECT_EQ(talk->heard, isLostAgain ? Texts{} : Texts{"chat OK"}) << "once";
        EXPECT_EQ(asked().back(), asked()[asked().size() - 3]) << "with the same number";
        kernel.seconds(60);
        EXPECT_EQ(popups.size(), isLostAgain ? 1u : 0u) << "it never comes";
    }
}

TEST_F(RequestTest, EndedSessionsBeginAgainForAllServices)
{
    auto one = clerk(), other = clerk();
    count("ReloadClientSignal");
    Scope scope;
    kernel.injector.get<BaseSignal>("ReloadClientSignal").add(scope.bind([&] { hub().stopAllServices(); }));
    answer({fails(401)});
    one->ask("one");
    other->ask("other");
    kernel.seconds(5);
    EXPECT_EQ(count("ReloadClientSignal"), 1);
    EXPECT_EQ(asked().size(), 2u) << "nothing is sent without a session";
    EXPECT_TRUE(clerk()->halt) << "nor by services that are made meanwhile";

    answer({says(R"({"status":"OK"})")});
    hub().startAllServices();
    kernel.injector.get<BaseSignal>("ReauthSuccessSignal").dispatch();
    kernel.seconds(1);
    EXPECT_EQ(asked().size(), 2u) << "what met the end is forgotten";
    one->ask("one");
    kernel.seconds(1);
    EXPECT_EQ(one->heard, Texts{"one OK"});
    EXPECT_TRUE(popups.empty());

    hub().stopAllServices(); // the client logs in again after a long pause
    EXPECT_TRUE(clerk()->halt);
}

// In the middle of a game nothing may get lost, so for the game it is as if the line were slow.
TEST_F(RequestTest, PausedServicesSendEverythingAfterTheNewLogin)
{
    Scope scope;
    kernel.injector.get<BaseSignal>("ReloadClientSignal").add(scope.bind([&] { hub().pauseAllServices(); }));
    for (const bool isSameSession : {true, false}) {
        SCOPED_TRACE(isSameSession);
        hub().contextId = "mine";
        auto table = clerk(false, true), chat = clerk(true, true);
        answer({fails(401), says(R"({"status":"OK"})")});
        const size_t before = asked().size();
        table->ask("bet");
        kernel.seconds(1);
        auto bar = clerk(false, true);
        bar->ask("drink");
        chat->ask("hello");
        chat->ask("there");
        kernel.seconds(100); // the player looks for a better line
        EXPECT_EQ(asked().size(), before + 1) << "nothing is sent without a session";
        hub().contextId = isSameSession ? "mine" : "another client's";
        hub().startAllServices();
        kernel.seconds(1);
        EXPECT_EQ(table->heard, isSameSession ? Texts{"bet OK"} : Texts{}) << "there the player has no seat any more";
        EXPECT_EQ(bar->heard, isSameSession ? Texts{"drink OK"} : Texts{});
        EXPECT_EQ(chat->heard.size(), isSameSession ? 2u : 1u);
        EXPECT_EQ(std::ranges::count(asked(), asked()[before]), isSameSession ? 2 : 1) << "with the same number";
        EXPECT_EQ(asked().size(), before + 1 + (isSameSession ? 4 : 1)) << "each once";
        EXPECT_TRUE(popups.empty());
    }
}

TEST_F(RequestTest, UnavailableServersAreAskedOn)
{
    auto clerk = this->clerk();
    answer({fails(503), fails(503), says(R"({"status":"OK"})")});
    clerk->ask("x");
    kernel.seconds(5);
    EXPECT_EQ(clerk->heard, Texts{"x OK"});
    EXPECT_EQ(popups.size(), 1u) << "one popup for an error that comes again";

    popups.clear();
    answer({fails(503)});
    clerk->ask("poll", {.mayFail = true});
    kernel.seconds(5);
    get<model::IsInteractive>().preloader = true;
    clerk->ask("start");
    kernel.seconds(5);
    EXPECT_TRUE(popups.empty()) << "nobody misses the one, nobody would see the other's";
}

// The player record that is requested after a renewed login isn't a repeat of the refused request.
TEST_F(RequestTest, RenewedSessionsSendNothingTwice)
{
    auto clerk = this->clerk();
    answer({fails(401), says(R"({"status":"OK"})", 1)});
    clerk->ask("bet");
    kernel.seconds(1);
    hub().stopAllServices();
    hub().startAllServices();
    clerk->ask("record");
    kernel.injector.get<BaseSignal>("ReauthSuccessSignal").dispatch();
    kernel.seconds(3);
    EXPECT_EQ(asked().size(), 2u);
    EXPECT_EQ(clerk->heard, Texts{"record OK"});
}

TEST_F(RequestTest, NewRequestsTakeThePlaceOfTheOldOrWait)
{
    Texts dropped;
    setLogSink([&](Level, std::string_view line) {
        if (line.starts_with("Dropping"))
            dropped.emplace_back(line);
    });
    for (bool queues : {false, true}) {
        auto clerk = this->clerk(queues);
        answer({says(R"({"status":"OK"})", 1)});
        clerk->ask("first");
        kernel.seconds(0.5);
        clerk->ask("second");
        clerk->ask("third");
        kernel.seconds(5);
        EXPECT_EQ(clerk->heard, queues ? (Texts{"first OK", "second OK", "third OK"}) : Texts{"third OK"});
        EXPECT_EQ(
            std::exchange(dropped, {}), queues ? Texts{} : (Texts{"Dropping first for second", "Dropping second for third"}));

        // Waiting requests continue when the services start again, unless the player has logged out.
        for (const bool leaves : {false, true}) {
            clerk->heard.clear();
            clerk->ask("first");
            clerk->ask("second");
            hub().stopAllServices();
            kernel.seconds(5);
            if (leaves)
                get<model::LoginModel>().logout();
            hub().startAllServices();
            kernel.seconds(5);
            EXPECT_EQ(std::ranges::count(clerk->heard, "second OK"), queues && !leaves) << leaves;
            dropped.clear();
        }
    }
    setLogSink({});
}

TEST_F(RequestTest, ActsThatFailAreRepeatedAfterTheNextRequest)
{
    for (const double before : {0.5, 1.5}) { // when the next request comes, the act is under way or waits to be repeated
        auto clerk = this->clerk(false, true);
        answer({fails(500, 1), says(R"({"status":"OK"})", 1)});
        clerk->ask("buy", {.isCarriedThrough = true});
        kernel.seconds(before);
        clerk->ask("look");
        kernel.seconds(3);
        EXPECT_EQ(clerk->heard, (Texts{"look OK", "buy OK"})) << before;

        clerk->heard.clear();
        answer({fails(500, 1), says(R"({"status":"OK"})", 1)});
        for (const char* volume : {"0", "1"}) {
            clerk->ask("save", {.isCarriedThrough = true, .mayBeReplaced = true}, {{"volume", volume}});
            kernel.seconds(before);
        }
        kernel.seconds(3);
        EXPECT_TRUE(asked().back().starts_with("/save volume=1")) << "the later wish counts";
    }
}

TEST_F(RequestTest, LateAnswersCountForThePlayerWhoAsked)
{
    struct {
        const char *asked, *now;
        Texts heard;
    } cases[] = {{"", "7", {" OK"}}, {"7", "7", {" OK"}}, {"7", "8", {}}, {"7", "", {}}};
    answer({says(R"({"status":"OK"})", 1)});
    for (const auto& each : cases) {
        auto clerk = this->clerk();
        get<model::LoginModel>().userId = each.asked;
        clerk->ask("x");
        kernel.seconds(0.5);
        clerk->abort();
        get<model::LoginModel>().userId = each.now;
        kernel.seconds(1);
        EXPECT_EQ(clerk->heard, each.heard) << each.asked << " " << each.now;
    }
}

TEST_F(RequestTest, AnswersAreReadInEveryForm)
{
    auto clerk = this->clerk();
    const Bytes binary = amf::write(Value::map({{"status", "OK"}, {"message", "binary"}}));
    answer({says(R"({"status":"FAIL","message":" no"})"), {{.headers = {{"Content-Type", BaseService::AMF}}, .body = binary}},
        says("17"), says("raw {"), says(R"({"currencies":{"CHIPS":5,"ZOLTS":7}})")});
    for (const char* path : {"json", "amf", "number"}) {
        clerk->ask(path);
        kernel.seconds(0.1);
    }
    clerk->ask("raw", {.isRaw = true});
    kernel.seconds(0.1);
    clerk->leave();
    kernel.seconds(0.1);
    EXPECT_EQ(clerk->heard, (Texts{"json FAIL no", "amf OKbinary", "number ", "raw raw {", "CHIPS 5", "ZOLTS 7"}));
    EXPECT_EQ(asked().back(), "/leave dummy=999");
    EXPECT_NE(hub().getRecentQueries().find("leave [36]\n{\"currencies\""), std::string::npos) << hub().getRecentQueries();
}

// An unreadable answer is requested again, and so is one that the service itself rejects.
TEST_F(RequestTest, UselessAnswersAreAskedForAgain)
{
    auto clerk = this->clerk(false, true);
    answer({says("{\n\n!"), says(R"({"status":"RETRY"})"), says(R"({"status":"FAIL"})"), says(R"({"status":"OK"})")});
    clerk->onAnswer = [](Clerk& clerk, const Value& answer) {
        if (answer["status"] == "RETRY")
            clerk.retry({{"rev", 12}});
        else if (answer["status"] == "FAIL")
            clerk.tryRetry();
        EXPECT_EQ(clerk.retryPending(), answer["status"] != "OK");
    };
    clerk->ask("x", {}, {{"rev", 11}});
    kernel.seconds(1);
    EXPECT_TRUE(clerk->heard.empty());
    kernel.seconds(10);
    EXPECT_EQ(clerk->heard, (Texts{"x RETRY", "x FAIL", "x OK"}));
    ASSERT_EQ(asked().size(), 4u);
    EXPECT_EQ(asked()[0], asked()[1]);
    EXPECT_NE(asked()[1].substr(9), asked()[2].substr(9)) << "a new number for a new request";
    EXPECT_TRUE(asked()[2].starts_with("/x rev=12&rrid="));
    EXPECT_EQ(asked()[2], asked()[3]);
    EXPECT_FALSE(clerk->isProcessing());
}

// Repeated requests wait longer each time, so that they don't overload the server.
TEST_F(RequestTest, RefusedRequestsWaitLongerEachTime)
{
    auto clerk = this->clerk();
    answer({says(R"({"status":"RETRY"})")});
    clerk->onAnswer = [](Clerk& clerk, const Value& answer) {
        if (answer["status"] == "RETRY")
            clerk.retry();
    };
    clerk->ask("x");
    kernel.seconds(0.1);
    EXPECT_EQ(asked().size(), 1u);
    kernel.seconds(1);
    EXPECT_EQ(asked().size(), 3u) << "a quarter of a second, then half of one";
    kernel.seconds(29);
    EXPECT_EQ(asked().size(), 10u);
    EXPECT_EQ(clerk->refusals("x"), 10);
    answer({says(R"({"status":"OK"})")});
    kernel.seconds(6);
    EXPECT_EQ(clerk->refusals("x"), 0);

    std::vector<net::WireAnswer> unsteady(7, fails(500));
    unsteady.push_back(says(R"({"status":"RETRY"})"));
    unsteady.insert(unsteady.end(), 7, fails(500));
    unsteady.push_back(says(R"({"status":"OK"})"));
    answer(unsteady);
    clerk->ask("x");
    kernel.seconds(40);
    EXPECT_TRUE(popups.empty()) << "the server was there in between";

    answer({says(R"({"status":"RETRY"})"), {.after = INFINITY}});
    clerk->ask("poll", {.patience = 80000});
    kernel.seconds(75);
    EXPECT_TRUE(clerk->isProcessing()) << "the server may also answer the repeated poll late";
}

TEST_F(RequestTest, RefusedActsAreTold)
{
    auto reader = clerk(), actor = clerk(false, true);
    answer({says(R"({"status":"FAIL","message":"Sold out"})")});
    reader->ask("look");
    actor->ask("poll", {.isQuiet = true});
    kernel.seconds(1);
    EXPECT_TRUE(popups.empty()) << "nobody has asked for these";
    answer({says(R"({"status":"FAIL","message":"Sold out"})", 1), fails(500)});
    actor->ask("buy", {.isCarriedThrough = true});
    actor->ask("look"); // waits to be repeated when the refusal comes
    kernel.seconds(1.5);
    ASSERT_EQ(popups.size(), 1u);
    EXPECT_EQ(popups[0]->message, "Sold out");
}

TEST_F(RequestTest, ErrorsOfFeaturesEndTheirAnswerOnly)
{
    auto clerk = this->clerk(true);
    answer({says(R"({"status":"OK"})")});
    clerk->onAnswer = [](Clerk&, const Value&) { throw std::runtime_error("a feature fails"); };
    clerk->ask("first");
    clerk->ask("second");
    kernel.seconds(1);
    EXPECT_EQ(clerk->heard, (Texts{"first OK", "second OK"}));
    EXPECT_EQ(kernel.takeReported(), (Texts{"a feature fails", "a feature fails"}));

    Scope scope;
    kernel.injector.get<BaseSignal>("PendingResetSignal").add(scope.bind([] { throw std::runtime_error("a listener fails"); }));
    answer({says(R"({"sessionVersion":"1"})"), says(R"({"sessionVersion":"2"})"), says("{}")});
    for (const char* path : {"first", "second", "third"})
        clerk->ask(path);
    kernel.seconds(1);
    EXPECT_FALSE(clerk->isProcessing());
    EXPECT_EQ(clerk->heard.size(), 5u);
    EXPECT_EQ(kernel.takeReported(), (Texts{"a feature fails", "a listener fails", "a feature fails", "a feature fails"}));
}

TEST_F(RequestTest, EnvelopesAreHeardByAll)
{
    auto clerk = this->clerk();
    hub().contextId = "mine";
    get<model::LoginModel>().userId = "7";
    count("PendingResetSignal");
    count("GameInteractiveSignal");
    answer({says(R"({"status":"OK","contextId":"mine","sessionVersion":"1.2.3"})"),
        says(R"({"status":"OK","playerEvents":[{"_type":"x.PlayerEvent"},{"_type":"x.Unknown"},5],"sessionVersion":"1.2.4"})"),
        says(R"({"status":"OK","playerEvents":[{"_type":"x.PlayerEvent"}]})", 0.2), says(R"({"status":"OK"})"),
        says(R"({"status":"OK"})"), says(R"({"status":"OK","contextId":"other"})")});
    bool hasEvents = false;
    clerk->onAnswer = [&](Clerk&, const Value& answer) { hasEvents |= answer.has("playerEvents"); };

    clerk->ask("x");
    kernel.seconds(0.1);
    EXPECT_EQ(count("PendingResetSignal"), 0) << "the first version is taken as it is";
    clerk->ask("x");
    kernel.seconds(0.1);
    EXPECT_EQ(count("PendingResetSignal"), 1);
    auto& events = get<model::PlayerEventModel>();
    EXPECT_EQ(events.getNextPlayerEvent()->eventType(), "PlayerEvent");
    EXPECT_FALSE(events.hasNextPlayerEvent());
    EXPECT_FALSE(hasEvents);

    clerk->ask("replaced");
    clerk->ask("replaced too");
    clerk->ask("x");
    kernel.seconds(0.3);
    EXPECT_EQ(clerk->heard, (Texts{"x OK", "x OK", "x OK"}));
    EXPECT_TRUE(events.getNextPlayerEvent()) << "a friend's letter is sent only once";

    clerk->ask("x");
    kernel.seconds(0.1);
    ASSERT_EQ(popups.size(), 1u) << "the game was opened elsewhere";
    EXPECT_EQ(popups[0]->title, "NB:UI.reopened_title");
    EXPECT_EQ(popups[0]->buttonSignal->name(), "LogoutSignal");
    EXPECT_TRUE(clerk->halt);
    EXPECT_EQ(count("GameInteractiveSignal"), 1);
}

TEST_F(RequestTest, SuspendedPlayersSeeWhyOnce)
{
    auto clerk = this->clerk();
    answer({says(R"({"status":"OK","banned":true})")});
    for (int i = 0; i < 3; ++i) {
        clerk->ask("poll");
        kernel.seconds(1);
    }
    const auto& journal = get<device::Script>().journal();
    EXPECT_EQ(std::ranges::count(journal, "browser.open", &device::Script::Entry::act), 1);
}

// In the background answers aren't handled, and no timeout ends.
TEST_F(RequestTest, AnswersWaitForThePlayersReturn)
{
    auto clerk = this->clerk();
    auto& life = get<device::LifeCycle>();
    answer({says(R"({"status":"OK","message":" claimed"})", 1), says(R"({"status":"OK"})", 1)});
    clerk->ask("claim", {.isCarriedThrough = true});
    clerk->ask("x");
    life.deactivate();
    kernel.seconds(100);
    EXPECT_TRUE(clerk->heard.empty());
    life.activate();
    kernel.seconds(0.1);
    EXPECT_EQ(clerk->heard, (Texts{"x OK claimed", "x OK"}));
    EXPECT_TRUE(popups.empty());
}

TEST_F(ServerTest, PopupsWaitForTheirLayouts)
{
    auto& hub = get<ServiceHub>();
    hub.show({"first", "{UI.some}", "x"});
    hub.show({"second", "message"});
    EXPECT_TRUE(popups.empty());
    kernel.injector.get<BaseSignal>("InitialDataBarrier").dispatch();
    ASSERT_EQ(popups.size(), 1u);
    EXPECT_EQ(popups[0]->title, "second");
    hub.show({"third", "message"});
    EXPECT_EQ(popups.size(), 2u);
}
