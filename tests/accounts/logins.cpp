#include "PlayerTest.h"
#include "accounts/LoginService.h"
#include "accounts/ZAZService.h"
#include "device/DeviceInfo.h"
#include "device/SecureStore.h"
#include "doors/Accounts.h"
#include "doors/SocialNetwork.h"
#include "server/EncryptedStorage.h"
#include "server/ExperimentModel.h"
#include "server/PlayerEventModel.h"
#include "server/ServiceHub.h"

using model::LocalStorage;
using Lines = std::vector<std::string>;

namespace {

class LoginTest : public PlayerTest {
protected:
    service::ZAZService& accounts() { return get<service::ZAZService>(); }
    model::IEncryptedStorage& store() { return get<model::IEncryptedStorage>(); }
    model::LoginModel& login() { return get<model::LoginModel>(); }
    // The last request without the device's description.
    std::string takeRequest()
    {
        std::string request = takeAsked().at(0);
        const size_t at = request.find("&flashInfo=" + get<device::DeviceInfo>().capabilities);
        return at == request.npos ? request : request.erase(at, 11 + get<device::DeviceInfo>().capabilities.size());
    }
    void watchLogin()
    {
        for (const char* name : {"ZAZAccountActiveSignal", "ZAZLoginSuccessSignal", "ZAZLoginFailedSignal",
                 "ZAZNoLoginKesIdSignal", "DisplayMobileLoginViewSignal", "LoginSuccessSignal", "LoginFailedSignal"})
            watch(kernel.injector.get<BaseSignal>(name));
    }
};

}

TEST_F(LoginTest, AccountsLogInWithWhatIsThere)
{
    watchLogin();
    accounts().login();
    EXPECT_EQ(takeHeard(), Lines{"ZAZNoLoginKesIdSignal"});
    EXPECT_EQ(takeAsked(), Lines{});

    const struct {
        const char *kesId, *token, *email, *password, *form;
    } logins[] = {
        {"12", "t", "Me@X.org", "pw", "zazDevice=device-1&email=me%40x.org&kesPw=pw"},
        {"12", "t", "", "pw", "zazDevice=device-1&kesId=12&kesPw=pw"},
        {"12", "t", "Me@X.org", "", "zazDevice=device-1&email=me%40x.org&kesOtl=t"},
        {"12", "t", "", "", "zazDevice=device-1&kesId=12&kesOtl=t"},
        {"12", "", "", "", "zazDevice=device-1&kesId=12"},
    };
    for (const auto& each : logins) {
        store().clearForLogin();
        store().setString(LocalStorage::KES_ID_KEY, each.kesId);
        store().setString(LocalStorage::LOGIN_TOKEN_KEY, each.token);
        accounts().login(each.email, each.password);
        EXPECT_EQ(takeRequest(), std::string("/user/login?zaz_source=android&subplatform=GOOGLE_PLAY ") + each.form);
    }
    kernel.injector.value("ticket", "handoffTicket");
    kernel.injector.value("spring", "crossPromoCampaign");
    accounts().login();
    EXPECT_TRUE(takeRequest().ends_with("kesId=12&handoff_ticket=ticket&cp_campaign=spring"));
}

TEST_F(LoginTest, AnswersDecideWhatIsKept)
{
    watchLogin();
    store().setString(LocalStorage::KES_ID_KEY, "12");
    store().setString(LocalStorage::LOGIN_TOKEN_KEY, "t");

    const struct {
        const char *path, *answer;
        int status;
        Lines heard;
        const char *kesId, *token;
    } answers[] = {
        {"/user/login", R"({"status": "OK", "userId": "abc"})", 200, {"ZAZLoginSuccessSignal"}, "12", "t"},
        {"/user/login", R"({"status": "FAIL"})", 200, {"ZAZLoginFailedSignal"}, "12", ""}, // the token may have been used up
        {"/user/login", R"({"any": 1})", 401, {"ZAZLoginFailedSignal"}, "12", ""},
        {"/user/login",
            R"({"status": "OK", "contextId": "c13", "userId": 13, "tags": ["exp.a.on"], "sessionStartTime": 5,
                "playerEvents": [{"_type": "PlayerEvent"}]})",
            200, {"ZAZLoginSuccessSignal"}, "13", ""}, // the stored token was for the other account
    };
    for (const auto& each : answers) {
        net::WireAnswer answer = says(each.answer);
        answer.answer.status = each.status;
        answer.answer.end = each.status == 200 ? net::HttpAnswer::Complete : net::HttpAnswer::BadStatus;
        server->answer(each.path, answer);
        accounts().login();
        kernel.seconds(0.1);
        EXPECT_EQ(takeHeard(), each.heard) << each.answer;
        EXPECT_EQ(store().textOf(LocalStorage::KES_ID_KEY), each.kesId) << each.answer;
        EXPECT_EQ(store().textOf(LocalStorage::LOGIN_TOKEN_KEY), each.token) << each.answer;
    }
    EXPECT_EQ(player.playerId, "13");
    EXPECT_EQ(login().userId, "13");
    EXPECT_EQ(login().sn(), "guest");
    EXPECT_TRUE(get<model::ExperimentModel>().has("exp.a.on"));
    EXPECT_EQ(get<service::ServiceHub>().contextId, "c13") << "whoever opens the game elsewhere is heard of";
    EXPECT_FALSE(get<model::PlayerEventModel>().hasNextPlayerEvent()) << "this answer has no envelope";
    EXPECT_FALSE(store().hasKey(LocalStorage::EMAIL_KEY));
    EXPECT_FALSE(get<service::ServiceHub>().processingUnauthorized()) << "a refused login is no lost session";

    // Each login uses up its token, so the client requests another one.
    server->answer("/user/requestotl", {{.status = 200, .body = Bytes(std::string("next"))}});
    kernel.seconds(1.1);
    EXPECT_EQ(store().textOf(LocalStorage::LOGIN_TOKEN_KEY), "next");

    const std::pair<const char*, Lines> states[] = {
        {R"({"userStatus": "ACTIVE"})", {"ZAZAccountActiveSignal"}},
        {R"({"userStatus": "VERIFIED"})", {"ZAZAccountActiveSignal"}},
        {R"({"userStatus": "CREATED"})", {"DisplayMobileLoginViewSignal"}},
    };
    for (const auto& [answer, heard] : states) {
        server->answer("/user/status", says(answer));
        accounts().loginStatus();
        kernel.seconds(0.1);
        EXPECT_EQ(takeHeard(), heard) << answer;
    }
}

// The server has replaced the stored token already, but its answer comes after the login has begun.
TEST_F(LoginTest, ATokenThatArrivesMeanwhileOpensTheAccount)
{
    watchLogin();
    store().setString(LocalStorage::KES_ID_KEY, "12");
    store().setString(LocalStorage::LOGIN_TOKEN_KEY, "old");
    server->answer("/user/requestotl", {{.status = 200, .body = Bytes(std::string("new"))}, 0.1});
    server->answer("/user/login", says(R"({"status": "FAIL"})", 0.2));
    accounts().requestLoginToken();
    accounts().login();
    kernel.seconds(0.25);
    EXPECT_TRUE(takeAsked().back().ends_with("kesOtl=new"));
    EXPECT_EQ(takeHeard(), Lines{});
}

TEST_F(LoginTest, NewAccountsLogInOnce)
{
    server->answer("/user/create", says(R"({"status": "FAIL", "message": "taken"})"));
    server->answer("/user/login", says(R"({"status": "OK", "userId": "14"})"));
    accounts().createUserAccount("token", "Me", "Me@X.org", "secret", true);
    EXPECT_TRUE(
        takeRequest().ends_with(" createToken=token&name=Me&email=me%40x.org&password=secret&optIn=true&zazDevice=device-1"));
    kernel.seconds(0.1);
    kernel.injector.get<BaseSignal>("ZAZAccountActiveSignal").dispatch(); // the player tries another account
    EXPECT_EQ(takeAsked(), Lines{}) << "the refused one is forgotten";

    watchLogin();
    net::WireAnswer refused = fails(400);
    refused.answer.body = Bytes(std::string("{}"));
    for (const char* path : {"/user/requestcreate", "/user/create"}) {
        server->answer(path, refused);
        path == std::string_view("/user/create") ? accounts().createUserAccount("token", "Me", "", "", false)
                                                 : accounts().requestCreationToken();
        kernel.seconds(0.1);
        EXPECT_EQ(takeHeard(), Lines{"ZAZLoginFailedSignal"}) << path;
    }

    server->answer("/user/create", says(R"({"status": "OK", "kesId": "14"})"));
    accounts().createUserAccount("token", "Me", "", "", false);
    kernel.seconds(0.1);
    EXPECT_EQ(store().textOf(LocalStorage::GUEST_NAME_KEY), "Me");
    EXPECT_EQ(store().textOf(LocalStorage::KES_ID_KEY), "14");
    EXPECT_FALSE(store().hasKey(LocalStorage::EMAIL_KEY));
}

TEST_F(LoginTest, NetworkLoginsBringThePlayer)
{
    watchLogin();
    kernel.injector.value(std::vector<std::string>{"bingo"}, "availableGames");
    auto& logins = get<service::LoginService>();
    login().setSn("facebook");
    logins.setRequestIds("7,8");
    server->answer("/user/login",
        says(
            R"({"status": "OK", "contextId": "c1", "userId": "20", "tags": ["exp.b.on"], "player": {"chips": 77, "identity": {"userId": "20"}}})"));
    logins.loginWithFacebookAccessToken("token", "f1");
    logins.loginWithFacebookAccessToken("token", "f1");
    EXPECT_EQ(asked().size(), 1u) << "once is enough";
    EXPECT_EQ(takeRequest(),
        "/user/login?zaz_source=android&subplatform=GOOGLE_PLAY "
        "authToken=token&facebookId=f1&zazDevice=device-1&request_ids=7%2C8&onlyGame=bingo");
    kernel.seconds(1);
    EXPECT_EQ(takeHeard(), Lines{}) << "the specs are not there";
    int records = 0;
    kernel.injector.get<BaseSignal>("PlayerDataLoadedSignal").add(scope.bind([&] {
        ++records;
        EXPECT_TRUE(get<model::ExperimentModel>().has("exp.b.on")) << "the lobby comes up now";
        EXPECT_EQ(login().userId, "20");
    }));
    loadSpecs();
    kernel.seconds(1);
    EXPECT_EQ(takeHeard(), Lines{"LoginSuccessSignal"});
    EXPECT_EQ(player.chips, 77);
    EXPECT_EQ(login().userId, "20");
    EXPECT_EQ(login().sn(), "facebook");
    EXPECT_EQ(get<service::ServiceHub>().contextId, "c1");
    EXPECT_TRUE(popups.empty()) << "nobody else has opened the game";

    EXPECT_EQ(records, 1);
    kernel.injector.value("{}", "appLinkData");
    logins.loginWithFacebookAccessToken("token", "f1");
    kernel.seconds(1);
    EXPECT_EQ(takeHeard(), Lines{"LoginSuccessSignal"});
    EXPECT_EQ(records, 1) << "the first record is the one with the gift of the link";
    kernel.injector.value("", "appLinkData");

    takeAsked();
    logins.logout();
    EXPECT_EQ(get<service::ServiceHub>().contextId, "");
    EXPECT_EQ(takeRequest(), "/user/logout dummy=999");
    server->answer("/user/login", says(R"({"status": "OK", "userId": "20"})"));
    logins.loginWithFacebookAccessToken("token", "f1");
    EXPECT_FALSE(takeRequest().ends_with("request_ids=7%2C8"));
    kernel.seconds(1);
    EXPECT_EQ(takeHeard(), Lines{"DisplayMobileLoginViewSignal"}) << "without the player there is no other way on";
    server->answer("/user/login", says(R"({"status": "FAIL", "userId": "20", "player": {"chips": 77}})"));
    logins.loginWithFacebookAccessToken("token", "f1");
    kernel.seconds(1);
    EXPECT_EQ(takeHeard(), (Lines{"DisplayMobileLoginViewSignal", "LoginFailedSignal"})) << "nor if the login is refused";
}

TEST_F(LoginTest, AnswersAroundALoginAreNotThoseOfAnotherDevice)
{
    loadSpecs();
    const struct {
        double loginTakes, otherTakes;
        const char* otherSays;
    } orders[] = {{0.5, 0.1, "new"}, {0.1, 0.5, "old"}};
    for (const auto& order : orders) {
        login().userId = "20";
        get<service::ServiceHub>().contextId = "old";
        server->answer("/common/social/updateProfile",
            says(std::string(R"({"status": "OK", "contextId": ")") + order.otherSays + "\"}", order.otherTakes));
        server->answer("/user/login",
            says(R"({"status": "OK", "contextId": "new", "userId": "20", "player": {"identity": {"userId": "20"}}})",
                order.loginTakes));
        get<service::IPlayerService>().updateCustomProfileFields("Harbour", "", "");
        get<service::LoginService>().loginWithFacebookAccessToken("token", "f1");
        kernel.seconds(1);
        EXPECT_TRUE(popups.empty()) << order.otherSays;
        EXPECT_EQ(get<service::ServiceHub>().contextId, "new");
    }
}

TEST_F(LoginTest, TheSessionsCookieIsKept)
{
    const std::pair<const char*, const char*> cookies[] = {
        {"JSESSIONID=abc; Path=/", "abc"},
        {"x=1; jsessionid=def", "def"},
        {"JSessionId=ghi", "def"},
        {"JSESSIONID=; Path=/", "def"},
        {"JSESSIONID=a b\x01", "def"},
    };
    for (const auto& [cookie, session] : cookies) {
        login().parseSessionIdFromCookie(cookie);
        EXPECT_EQ(login().sessionId(), session) << cookie;
    }
}

TEST_F(LoginTest, TheStoreKeepsItsForms)
{
    auto& secure = get<device::SecureStore>();
    store().setInt("int", -2);
    store().setNumber(LocalStorage::DUE_DATE_KEY, 1.5);
    store().setString(LocalStorage::EMAIL_KEY, "me@x.org");
    store().setString(LocalStorage::EMAIL_KEY, "");
    EXPECT_EQ(secure.get("int"), Bytes(std::string("\xFF\xFF\xFF\xFE", 4)));
    EXPECT_EQ(secure.get(LocalStorage::DUE_DATE_KEY), Bytes(std::string("\x3F\xF8\0\0\0\0\0\0", 8)));
    EXPECT_EQ(store().getInt("int"), -2);
    EXPECT_EQ(store().getNumber(LocalStorage::DUE_DATE_KEY), 1.5);
    EXPECT_EQ(store().getString(LocalStorage::EMAIL_KEY), "me@x.org");
    EXPECT_EQ(store().getInt("none"), 0);
    EXPECT_EQ(store().getString("none"), std::nullopt);

    // The id stored at the first start is kept, even if the device later reports another one.
    auto& guest = get<model::PersistentGuestUtil>();
    EXPECT_THROW(guest.zazDevice(), std::logic_error);
    guest.init(&store());
    const std::string id = guest.zazDevice();
    EXPECT_EQ(id.size(), 32u);
    get<device::DeviceInfo>().identifier = "another";
    auto again = kernel.injector.make<model::PersistentGuestUtil>();
    again->init(&store());
    EXPECT_EQ(again->zazDevice(), id);

    const char* ofTheAccount[] = {LocalStorage::KES_ID_KEY, LocalStorage::LOGIN_TOKEN_KEY, LocalStorage::PWD_KEY};
    for (const char* key : ofTheAccount)
        store().setString(key, "1");
    store().clearForLogin();
    for (const char* key : ofTheAccount)
        EXPECT_FALSE(store().hasKey(key)) << key;
    EXPECT_TRUE(store().hasKey(LocalStorage::EMAIL_KEY));
}
