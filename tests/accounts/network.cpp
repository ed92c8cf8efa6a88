#include "PlayerTest.h"
#include "app/Features.h"
#include "core/ProcessManager.h"
#include "core/StringUtil.h"
#include "data/Hash.h"
#include "data/Json.h"
#include "device/Script.h"
#include "doors/Friends.h"
#include "doors/Sharing.h"
#include "doors/SocialNetwork.h"
#include "popups/GenericToasterModel.h"
#include "records/PublishFeedData.h"
#include "records/ViralData.h"
#include "records/ViralSpecs.h"
#include "server/ExperimentModel.h"
#include "server/ServiceHub.h"
#include "sharing/OpenGraphUtil.h"

using Lines = std::vector<std::string>;
using dataModel::PendingReward;

namespace {

// A player who has logged in with the social network.
class NetworkTest : public PlayerTest {
protected:
    NetworkTest()
    {
        home.write("app/sandbox/social.json", R"({"people": [{"id": "1", "name": "Ada Byron", "first_name": "Ada"}]})");
        kernel.injector.value("vesperoll", "appNameSpace");
        kernel.injector.value(Lines{"8"}, "fb_request_ids");
        features::installFriends(kernel);
        features::installSharing(kernel);
        kernel.injector.singleton<model::GenericToasterModel>();
        server->answerWith([](const net::WireRequest&) { return says("{}", 0.1); });
        loadSpecs({json::read(R"({"_type": "ViralRequestSpec", "id": 1, "requestType": "invite"})"),
            json::read(R"({"_type": "ViralRequestSpec", "id": 2, "requestType": "sendFreeChips", "validDurationDays": 1})"),
            json::read(R"({"_type": "ViralRequestSpec", "id": 14, "requestType": "requestKey", "validDurationDays": 1})"),
            json::read(R"({"_type": "ViralFeedSpec", "id": 13})"),
            json::read(R"({"_type": "ViralFeedSpec", "id": 197, "openGraphStoryName": "land", "openGraphObjectName": "win"})")});
        get<service::IViralService>();
        get<model::LoginModel>().userId = "1";
        logIn();
    }
    void logIn()
    {
        script().once("social.login", Value::map({{"answer", "success"}, {"person", "1"}}));
        network().login();
        kernel.seconds(0.5);
        takeAsked();
        takeHeard();
    }
    void networkSays(const char* json) // the answer to the next request
    {
        script().once("social.graph", Value::map({{"result", json::read(json)}}));
    }
    Lines takePaths()
    {
        Lines paths;
        for (const std::string& line : takeAsked())
            paths.push_back(line.substr(1, line.find_first_of("? ", 1) - 1));
        return paths;
    }
    Lines asked(const char* method) // requests to the network
    {
        Lines paths;
        for (const auto& entry : script().journal()) {
            if (entry.act == "social.graph" && entry.fields["method"] == Value(method))
                paths.push_back(entry.fields["path"].toText());
        }
        return paths;
    }
    device::Script& script() { return get<device::Script>(); }
    service::IFacebookService& network() { return get<service::IFacebookService>(); }
    service::IViralService& viral() { return get<service::IViralService>(); }
    template <class T> const T& kind(int id) { return *get<model::GameSpecs>().getSpec<T>(id); }
    void watchAll(std::vector<const char*> names)
    {
        for (const char* name : names)
            watch(kernel.injector.get<BaseSignal>(name));
    }
};

std::string payload(const char* record)
{
    return "seal." + hash::base64(Bytes(std::string(record)));
}

}

TEST_F(NetworkTest, AnswersComeInManyShapes)
{
    watchAll({"fb_friends_loaded", "fb_app_requests_loaded"});
    const struct {
        const char* answer;
        size_t friends, heard;
    } cases[]
        = {{R"([{"id": "2"}])", 1, 1}, {R"({"data": [{"id": "2"}, {"id": "3"}]})", 2, 1}, {R"({"error": {"code": 1}})", 2, 0}};
    for (const auto& each : cases) {
        script().always("social.graph", Value::map({{"result", json::read(each.answer)}}));
        const auto before = std::ranges::count(asked("GET"), "me/friends");
        network().loadFriends();
        kernel.seconds(5);
        EXPECT_EQ(network().friends().size(), each.friends) << each.answer;
        EXPECT_EQ(takeHeard().size(), each.heard) << each.answer;
        EXPECT_EQ(std::ranges::count(asked("GET"), "me/friends") - before, each.heard ? 1 : 4) << "three more attempts";
    }

    Value requests = Value::list();
    for (const Value& id : {Value("7_1"), Value(9), Value("../me"), Value("8_1")})
        requests.add(Value::map({{"id", id}, {"data", payload(R"({"specId": 1})")}}));
    script().always("social.graph", Value::map({{"result", requests}}));
    network().loadAppRequests();
    kernel.seconds(0.1);
    EXPECT_EQ(network().pendingRequests().size(), 2u) << "one with a broken id does not hide the others";
    network().deleteRequest("../me");
    network().deleteRequest("7_1");
    kernel.seconds(0.1);
    EXPECT_EQ(network().pendingRequests().size(), 1u);
    EXPECT_EQ(asked("DELETE"), Lines{"7_1"});

    get<model::ExperimentModel>().setTags({"exp.request_hiding.on"});
    network().loadAppRequests();
    kernel.seconds(0.1);
    ASSERT_EQ(network().pendingRequests().size(), 1u) << "only the one by which the player has come";
    EXPECT_EQ(network().pendingRequests()[size_t(0)]["id"], Value("8_1"));
}

TEST_F(NetworkTest, ListsFriendsWhomTheServerDoesNotKnow)
{
    server->answer("/common/getFriends", says("null"));
    networkSays(R"([{"id": "2"}])");
    get<service::IFriendService>().getFriends();
    kernel.seconds(1);
    EXPECT_EQ(takePaths(), (Lines{"common/getFriends", "friends/set"}));
}

TEST_F(NetworkTest, PermissionsAreGrantedOrNot)
{
    Lines told;
    auto tell = [&](const char* what) {
        return scope.bind([&told, what](bool isGranted) { told.push_back(std::string(what) + (isGranted ? " yes" : " no")); });
    };
    for (const char* answer : {"success", "canceled"}) {
        script().once("social.login", Value::map({{"answer", answer}}));
        network().loginWithPublishPermissions({"publish_actions"}, tell("publish"));
        kernel.seconds(0.1);
        script().once("social.login", Value::map({{"answer", answer}}));
        network().loginWithReadPermissions({"user_friends"}, tell("read"));
        kernel.seconds(0.1);
    }
    EXPECT_EQ(told, (Lines{"publish yes", "read yes", "publish no", "read no"}));
    EXPECT_TRUE(network().isLoggedIn()) << "a refusal doesn't log the player out";

    // A login also returns the permissions granted before.
    watchAll({"fb_login_success", "fb_login_fail", "FacebookAppPermissionErrorSignal", "fb_friends_loaded"});
    script().once("social.login", Value::map({{"answer", "failed"}, {"text", "APPLICATION_TURNED_OFF"}}));
    network().login();
    kernel.seconds(0.1);
    EXPECT_EQ(takeHeard(), (Lines{"fb_login_fail", "FacebookAppPermissionErrorSignal"}));
    EXPECT_EQ(popups.size(), 1u);
    for (const char* answer : {R"({"id": "1", "name": "Ada"})", "[]",
             R"([{"permission": "email", "status": "declined"}, {"permission": "user_friends", "status": "granted"}])",
             R"([{"id": "2"}])"})
        networkSays(answer);
    logIn();
    EXPECT_EQ(player.permissions, Lines{"user_friends"});
    EXPECT_TRUE(network().hasPermission("user_friends"));
    EXPECT_EQ(network().friends().size(), 1u);
    network().logout();
    EXPECT_FALSE(network().hasPermission("user_friends"));
}

TEST_F(NetworkTest, InvitableFriendsComeOrDoNot)
{
    Lines told;
    auto load = [&] {
        network().loadInvitableFriends(scope.bind([&](bool isKnown, const service::IFacebookService::Friends& friends) {
            told.push_back(isKnown ? "friends" : "nobody knows");
            for (const auto& each : friends)
                told.push_back(each->networkUserId + " " + each->firstName() + "/" + each->lastName + "/" + each->imageUrl);
        }));
        kernel.seconds(0.1);
    };
    networkSays(R"({"data": [{"id": "a1", "name": "Bo van Dyke", "picture": {"data": {"url": "x.png"}}}, {"name": "Nobody"},
        {"id": "a2", "name": "Cy"}]})");
    load();
    networkSays(R"({"error": {"message": "not now"}})");
    load();
    get<model::LoginModel>().setSn("guest");
    load();
    EXPECT_EQ(told, (Lines{"friends", "a1 Bo/Dyke/x.png", "a2 Cy//", "nobody knows", "nobody knows"}));
}

TEST_F(NetworkTest, RequestsAreSortedOut)
{
    const double now = get<processes::ProcessManager>().serverNow().milliseconds;
    auto request = [&](const char* id, const std::string& data) { return Value::map({{"id", id}, {"data", data}}); };
    auto made = [&](int specId, double hoursAgo) {
        return payload(
            json::write(Value::map({{"specId", specId}, {"senderId", "2"}, {"created_ts", now - hoursAgo * 3'600'000}})).c_str());
    };
    const Value list = Value::list({request("1", made(2, 1)), request("2", made(2, 25)),
        request("3", payload(R"({ "specId": 2 })") + "\n"), request("4", made(99, 1)), request("5", made(1, 1)),
        request("6", "{}"), request("7", payload("{half")), request("8", made(14, 1))});
    script().once("social.graph", Value::map({{"result", list}}));
    network().loadAppRequests();
    kernel.seconds(0.5);
    Lines listed;
    for (const auto& each : viral().requests())
        listed.push_back(each->id + " " + each->type);
    EXPECT_EQ(listed, (Lines{"1 sendFreeChips", "3 sendFreeChips", "8 requestKey"}));
    EXPECT_EQ(asked("DELETE"), (Lines{"2", "4", "6", "7"})) << "what is old, unknown or broken; invitations stay";

    // Only the server decides what a gift is worth; a refused one changes nothing.
    player.updateCurrency("CHIPS", 100);
    player.chips.set(100);
    server->answer("/common/acceptRequest", says(R"({"acceptList": [
        {"request": {"id": "1"}, "result": "FAIL", "specId": 2, "appData": 50},
        {"request": {"id": "3"}, "result": "SUCCESS", "specId": 2, "appData": 7},
        {"request": {"id": "8"}, "result": "SUCCESS", "specId": 14, "appData": 900}]})"));
    server->answer("/common/playerData", says(R"({"status": "OK", "player": {"chips": 107}})"));
    int results = 0;
    get<signals::RequestSignal>().add(scope.bind([&] { ++results; }));
    viral().acceptRequests(viral().requests());
    kernel.seconds(0.5);
    EXPECT_EQ(player.chips, 107);
    EXPECT_EQ(results, 2) << "keys are told otherwise";
    EXPECT_TRUE(viral().requests().empty());
    EXPECT_TRUE(std::ranges::any_of(
        server->requests(), [](const auto& sent) { return sent.body.text().find("viralRecordData") != std::string_view::npos; }));
}

TEST_F(NetworkTest, NothingThatWaitsIsLostOrLeftBehind)
{
    auto reward = make<dataModel::AdminPendingReward>();
    auto claim = [&](double created) {
        reward->created = {created};
        viral().acceptPendingReward(*reward);
    };
    auto claimed = [&] {
        Lines times;
        for (const std::string& line : takeAsked()) {
            if (const size_t at = line.find("%22created%22%3A"); at != line.npos)
                times.push_back(line.substr(at + 16, 1));
        }
        return times;
    };
    for (double each : {1, 2, 3})
        claim(each);
    kernel.seconds(1);
    EXPECT_EQ(claimed(), (Lines{"1", "3", "2"})) << "one after the other, the latest of those that wait first";

    // The game reloads while two requests wait.
    for (double each : {4, 5, 6})
        claim(each);
    auto& hub = get<service::ServiceHub>();
    hub.stopAllServices();
    claim(7);
    kernel.seconds(1);
    EXPECT_EQ(claimed(), Lines{"4"});
    hub.startAllServices();
    kernel.seconds(1);
    EXPECT_EQ(claimed(), (Lines{"7", "6", "5"}));

    // Another player logs in.
    claim(8);
    claim(9);
    get<model::LoginModel>().logout();
    hub.stopAllServices();
    hub.startAllServices();
    get<model::LoginModel>().setSn("guest");
    kernel.seconds(1);
    EXPECT_EQ(claimed(), Lines{"8"});
    for (double each : {1, 2, 3})
        claim(each);
    kernel.seconds(1);
    EXPECT_EQ(claimed(), (Lines{"1", "2", "3"})) << "guests in their own order";
}

TEST_F(NetworkTest, DialogsHoldTheQueueUntilTheyEnd)
{
    server->answer("/common/buildRequest", says(R"({"specId": 1, "to": ["2"]})"));
    server->answer("/common/buildFeed", says(R"({"specId": 13, "caption": "Hi"})"));
    watchAll({"fb_request_canceled", "fb_feed_posted", "fb_feed_canceled"});
    int failures = 0;
    kernel.injector.get<signals::ViralServiceRequestSentSignal>("viral_request_result")
        .add(scope.bind([&](const dataModel::RequestSentInfo& info) { failures += info.facebookError; }));
    auto ask = [&] { viral().sendRequest(kind<dataModel::spec::ViralRequestSpec>(1), {}, {"2"}); };

    script().once("social.request", Value::map({{"answer", "never"}}));
    ask();
    ask();
    kernel.seconds(29);
    EXPECT_EQ(takePaths(), Lines{"common/buildRequest"});
    kernel.seconds(2);
    EXPECT_EQ(failures, 1);
    EXPECT_EQ(takePaths(), (Lines{"common/buildRequest", "common/requestSent", "common/playerData"}))
        << "an invitation may bring something";

    // A dialog that the player answers late still publishes the post.
    script().once("social.share", Value::map({{"answer", "success"}, {"after", 8}}));
    viral().publishFeed(kind<dataModel::spec::ViralFeedSpec>(13));
    kernel.seconds(6);
    EXPECT_EQ(takeHeard(), Lines{"fb_feed_canceled 13"});
    kernel.seconds(4);
    EXPECT_EQ(takeHeard(), Lines{"fb_feed_posted 13"});
    EXPECT_EQ(takePaths(), (Lines{"common/buildFeed", "common/feedSent", "common/playerData"}));

    // Each answer goes to the story that it belongs to.
    Lines told;
    networkSays(R"({"id": "1_1"})");
    networkSays(R"({"error": {"message": "no"}})");
    for (const char* story : {"first", "second"})
        viral().postOpenGraph(story, Value::map({{"fb:explicitly_shared", true}}),
            scope.bind([&told, story](const Value& answer) { told.push_back(story + (" " + json::write(answer))); }));
    kernel.seconds(0.5);
    EXPECT_EQ(told, (Lines{R"(first {"id":"1_1"})", R"(second {"error":{"message":"no"}})"}));
    EXPECT_EQ(std::ranges::count(takePaths(), "common/ogSent"), 1);
    EXPECT_EQ(asked("POST"), (Lines{"/me/vesperoll:first", "/me/vesperoll:second"}));
}

TEST_F(NetworkTest, StoriesNeedAPermission)
{
    watchAll({"fb_feed_posted", "fb_feed_canceled"});
    auto& stories = get<service::OpenGraphUtil>();
    const struct {
        const char* answer;
        bool granted;
    } cases[] = {{R"([{"permission": "publish_actions", "status": "granted"}])", true},
        {R"({"data": [{"permission": "publish_actions", "status": "granted"}]})", true},
        {R"({"data": {"publish_actions": 1}})", true}, {R"({"data": [{"publish_actions": 1}]})", false}, {"[]", false},
        {R"([{"permission": "publish_actions", "status": "declined"}, {"permission": "publish_actions", "status": "granted"}])",
            false},
        {R"({"error": {"code": 1}})", false}};
    for (const auto& each : cases) {
        std::optional<bool> told;
        networkSays(each.answer);
        stories.checkPublishPermissions(scope.bind([&](bool isGranted) { told = isGranted; }));
        kernel.seconds(0.1);
        EXPECT_EQ(told, each.granted) << each.answer;
    }

    // A second post within five minutes needs no dialog, unless the player adds a message.
    auto data = make<dataModel::PublishFeedData>();
    data->customData = Value::map();
    auto share = [&](int32_t feed, const char* message = "") {
        data->feedSpecId = feed;
        data->message = message;
        script().always("social.graph", Value::map({{"result", json::read(cases[1].answer)}}));
        get<signals::PublishFeedSignal>().dispatch(*data);
        kernel.seconds(0.1);
        Value story;
        for (const auto& entry : script().journal()) {
            if (entry.fields["method"] == Value("POST"))
                story = entry.fields["fields"];
        }
        return story["fb:explicitly_shared"].textOr("") + story["message"].textOr("");
    };
    EXPECT_EQ(share(197), "true");
    kernel.frames(1, 299);
    EXPECT_EQ(share(197), "false");
    EXPECT_EQ(share(197, "Look!"), "trueLook!");
    kernel.frames(1, 301);
    EXPECT_EQ(share(197), "true");
    takeHeard();
    share(99);
    data->explicitlyShared = false;
    share(13);
    EXPECT_EQ(takeHeard(), (Lines{"fb_feed_canceled 0", "fb_feed_canceled 13"}));
}
