#include "net/Http.h"
#include "Servers.h"
#include "data/Zip.h"
#include <condition_variable>
#include <openssl/pem.h>

using namespace net;

namespace {

using Told = std::vector<std::string>;

class HttpTest : public NetTest {
protected:
    HttpClient& http() { return get<HttpClient>(); }

    // Records all events of a call in their order.
    HttpEvents listen(Told& told)
    {
        return {.status = scope.bind([&](int status) { told.push_back("status " + std::to_string(status)); }),
            .headers = scope.bind([&](const std::vector<Header>& headers) {
                told.push_back("headers " + std::string(valueOf(headers, "Content-Type")));
            }),
            .progress = scope.bind([&](uint64_t loaded) { told.push_back("progress " + std::to_string(loaded)); }),
            .end = scope.bind([&](const HttpAnswer& answer) {
                told.push_back("end " + std::to_string(answer.end) + " " + std::string(answer.body.text()));
            })};
    }
    HttpAnswer ask(HttpRequest request)
    {
        std::optional<HttpAnswer> answer;
        http().send(std::move(request), {.end = scope.bind([&](const HttpAnswer& given) { answer = given; })});
        EXPECT_FALSE(answer) << "answered inside the call";
        waitUntil([&] { return answer.has_value(); });
        return answer.value_or(HttpAnswer{HttpAnswer::Silent, "the test waited in vain"});
    }
};

}

TEST_F(HttpTest, SendsJustWhatIsAskedFor)
{
    std::string asked;
    RawServer server([&](Guest& guest) {
        asked = guest.request();
        guest.say("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
    });
    Online online = use(server.port);
    const std::string opening = " HTTP/1.1\r\nHost: 127.0.0.1:" + std::to_string(server.port)
        + "\r\nAccept: */*\r\nAccept-Encoding: deflate, gzip, br, zstd\r\n";
    const Form form{{"text", "Grüße & Co"}, {"a", ""}, {"list", "1,2~_.-*"}};
    const std::string written = "text=Gr%C3%BC%C3%9Fe+%26+Co&a=&list=1%2C2~_.-%2A";
    const struct {
        HttpRequest request;
        std::string wire;
    } cases[] = {
        {{.address = "https://Game.example"}, "GET /game.example/" + opening + "\r\n"},
        {{.address = "https://game.example/a?x=1#top", .headers = {{"B", "2"}, {"A", "1"}, {"Empty", ""}}, .body = form},
            "GET /game.example/a?x=1&" + written + opening + "B: 2\r\nA: 1\r\nEmpty:\r\n\r\n"},
        {{.address = "https://game.example/a", .method = "POST", .headers = {{"Cookie", "JSESSIONID=7"}}, .body = form},
            "POST /game.example/a" + opening
                + "Cookie: JSESSIONID=7\r\nContent-Type: application/x-www-form-urlencoded\r\nContent-Length: "
                + std::to_string(written.size()) + "\r\n\r\n" + written},
        {{.address = "https://game.example/a", .method = "POST", .body = Bytes(std::string("\0\1", 2))},
            "POST /game.example/a" + opening + "Content-Length: 2\r\n\r\n" + std::string("\0\1", 2)},
        {{.address = "https://game.example/a", .method = "POST"}, "POST /game.example/a" + opening + "Content-Length: 0\r\n\r\n"},
        {{.address = "https://game.example/a", .bypassCaches = true},
            "GET /game.example/a" + opening + "Cache-Control: no-cache\r\nPragma: no-cache\r\n\r\n"},
    };
    for (const auto& one : cases) {
        EXPECT_EQ(ask(one.request).status, 200);
        EXPECT_EQ(asked, one.wire);
    }

    asked.clear();
    const HttpRequest refused[] = {
        {.address = "http://game.example/"},
        {.address = "https://me:secret@game.example/"},
        {.address = "https://game.example/", .method = "DELETE"},
        {.address = "https://game.example/", .headers = {{"A", "1\r\nCookie: x"}}},
        {.address = "https://game.example/", .headers = {{"A", std::string("1\0", 2)}}},
        {.address = "https://game.example/", .headers = {{"A: 1", "2"}}},
        {.address = "https://game.example/", .body = Bytes(std::string("x"))},
        {.address = "https://game.example/", .body = Form{{"long", std::string(9000, 'x')}}},
    };
    for (const HttpRequest& one : refused)
        EXPECT_EQ(ask(one).end, HttpAnswer::Refused) << one.address << one.method;
    EXPECT_EQ(asked, "");
}

TEST_F(HttpTest, AnswersMayBeWrongAndLie)
{
    std::string wire;
    RawServer server([&](Guest& guest) {
        if (!guest.request().empty())
            guest.say(wire);
    });
    Online online = use(server.port);
    const std::string ok = "HTTP/1.1 200 OK\r\n", million(1'000'000, ' ');
    const std::string bomb(zip::deflate(Bytes(million + million)).text());
    const struct {
        const char* name;
        std::string wire;
        HttpAnswer::End end;
        int status;
        std::string body;
    } cases[] = {
        {"an error with its page", "HTTP/1.1 403 Nope\r\nContent-Length: 5\r\n\r\nWhy: ", HttpAnswer::BadStatus, 403, "Why: "},
        {"a break before the answer", "HTTP/1.1 100 Continue\r\n\r\n" + ok + "Content-Length: 1\r\n\r\nx", HttpAnswer::Complete,
            200, "x"},
        {"no length at all", ok + "\r\nto the end", HttpAnswer::Complete, 200, "to the end"},
        {"nothing new", "HTTP/1.1 304 Not Modified\r\n\r\n", HttpAnswer::Complete, 304, ""},
        {"more than announced", ok + "Content-Length: 2\r\n\r\nabcdef", HttpAnswer::Complete, 200, "ab"},
        {"less than announced", ok + "Content-Length: 1000\r\n\r\nabc", HttpAnswer::Broken, 200, "abc"},
        {"much more than it may be", ok + "Content-Length: 99999999999\r\n\r\nabc", HttpAnswer::TooLarge, 200, ""},
        {"a length that is no number", ok + "Content-Length: -1\r\n\r\nabc", HttpAnswer::Broken, 0, ""},
        {"more than it may be, unannounced", ok + "\r\n" + million + "!", HttpAnswer::TooLarge, 200, ""},
        {"small until it is unpacked", ok + "Content-Encoding: deflate\r\n\r\n" + bomb, HttpAnswer::TooLarge, 200, ""},
        {"packed by nobody", ok + "Content-Encoding: gzip\r\n\r\nabcdefghijklmnop", HttpAnswer::Broken, 200, ""},
        {"chunks without an end", ok + "Transfer-Encoding: chunked\r\n\r\n3\r\nabc\r\n", HttpAnswer::Broken, 200, "abc"},
        {"no answer", "", HttpAnswer::Broken, 0, ""},
        {"another language", "220 mail.example ready\r\n", HttpAnswer::Broken, 0, ""},
    };
    for (const auto& one : cases) {
        wire = one.wire;
        HttpAnswer answer = ask({.address = "https://game.example/", .maxBytes = million.size()});
        EXPECT_EQ(answer.end, one.end) << one.name << ": " << answer.errorText;
        EXPECT_EQ(answer.status, one.status) << one.name;
        EXPECT_EQ(answer.body.text(), one.body) << one.name;
        EXPECT_EQ(answer.errorText.empty(), one.end == HttpAnswer::Complete) << one.name;
    }
}

TEST_F(HttpTest, EventsComeInOrderAndACloseEndsThem)
{
    Server server;
    server.Get(".*", [](const httplib::Request&, httplib::Response& response) {
        response.set_header("x-SMALL-name", "1");
        response.set_content("hello", "text/plain");
    });
    server.open();
    Online online = use(server.port);
    const HttpRequest request{.address = "https://game.example/"};
    const Told all{"status 200", "headers text/plain", "progress 5", "end 0 hello"};

    for (size_t place = 0; place <= all.size(); ++place) {
        for (bool byOwner : {false, true}) {
            Told told;
            HttpCall call;
            Scope owner;
            auto leaveAt = [&](size_t at) {
                if (at == place)
                    byOwner ? owner.close() : call.close();
            };
            call = http().send(request,
                {.status = owner.bind([&] { told.push_back(all[0]), leaveAt(0); }),
                    .headers = owner.bind([&](const std::vector<Header>& headers) {
                        told.push_back(all[1]), leaveAt(1);
                        EXPECT_EQ(headers.back().name, "X-Small-Name");
                    }),
                    .progress = owner.bind([&] { told.push_back(all[2]), leaveAt(2); }),
                    .end = owner.bind([&](const HttpAnswer& answer) {
                        EXPECT_FALSE(call.isRunning());
                        told.push_back(all[3]), leaveAt(3);
                        EXPECT_EQ(answer.body.text(), "hello");
                    })});
            EXPECT_TRUE(call.isRunning());
            waitUntil([&] { return !call.isRunning(); });
            kernel.frames(3);
            EXPECT_EQ(told, Told(all.begin(), all.begin() + std::min(place + 1, all.size())));
        }
    }

    Told told;
    http().send(request, listen(told));
    http().send(request, {.status = scope.bind([] { throw std::runtime_error("a careless listener"); })});
    waitUntil([&] { return told.size() == 4; });
    EXPECT_EQ(told, all);
    waitUntil([&] { return !kernel.takeReported().empty(); });

    // An answer that arrives between two frames is handled in the next frame.
    bool isPrompt = false;
    for (int i = 0; i < 20 && !isPrompt; ++i) {
        told.clear();
        HttpCall call = http().send(request, listen(told));
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        kernel.frames(1);
        isPrompt = told == all;
        call.close();
    }
    EXPECT_TRUE(isPrompt);
}

TEST_F(HttpTest, RedirectsLeadNobodyAstray)
{
    Server server;
    std::mutex mutex;
    Told asked;
    auto answer = [&](const httplib::Request& request, httplib::Response& response) {
        std::lock_guard lock(mutex);
        asked.push_back(request.path + " " + request.get_header_value("Cookie"));
        if (request.has_param("to"))
            response.set_redirect(request.get_param_value("to"), 302);
        else if (request.path.ends_with("/round"))
            response.set_redirect("round");
        else
            response.set_content("there", "text/plain");
    };
    server.Get(".*", answer);
    server.Post(".*", answer);
    server.open();
    Online online = use(server.port);

    const struct {
        const char *method, *from;
        HttpAnswer::End end;
        int status;
        Told asked;
    } cases[] = {
        {"GET", "/in/a?to=b", HttpAnswer::Complete, 200, {"/one.example/in/a x", "/one.example/in/b x"}},
        {"GET", "/a?to=https%3A%2F%2Fone.example%2Fb", HttpAnswer::Complete, 200, {"/one.example/a x", "/one.example/b x"}},
        {"GET", "/a?to=%2F%2Ftwo.example%2Fb", HttpAnswer::Complete, 200, {"/one.example/a x", "/two.example/b "}},
        {"GET", "/a?to=https%3A%2F%2Ftwo.example%2Fb%3Fto%3Dhttps%3A%2F%2Fone.example%2F", HttpAnswer::Complete, 200,
            {"/one.example/a x", "/two.example/b ", "/one.example/ "}},
        {"GET", "/a?to=http%3A%2F%2Fone.example%2F", HttpAnswer::BadStatus, 302, {"/one.example/a x"}},
        {"GET", "/a?to=file%3A%2F%2F%2Fetc%2Fpasswd", HttpAnswer::BadStatus, 302, {"/one.example/a x"}},
        {"GET", "/round", HttpAnswer::BadStatus, 302, Told(6, "/one.example/round x")},
        {"POST", "/a?to=b", HttpAnswer::BadStatus, 302, {"/one.example/a x"}},
    };
    for (const auto& one : cases) {
        asked.clear();
        HttpAnswer answer
            = ask({.address = std::string("https://one.example") + one.from, .method = one.method, .headers = {{"Cookie", "x"}}});
        EXPECT_EQ(answer.end, one.end) << one.from;
        EXPECT_EQ(answer.status, one.status) << one.from;
        EXPECT_EQ(asked, one.asked) << one.from;
    }
}

TEST_F(HttpTest, SilentPollsHoldUpNobody)
{
    Server server;
    std::mutex mutex;
    std::condition_variable changed;
    int polls = 0;
    bool isOver = false, isReading = false;
    std::string posted;
    server.Get(".*/poll", [&](const httplib::Request&, httplib::Response&) {
        std::unique_lock lock(mutex);
        ++polls;
        changed.wait(lock, [&] { return isOver; });
    });
    server.Get(".*/quick", [](const httplib::Request&, httplib::Response& response) { response.set_content("!", "text/plain"); });
    server.Post(".*", [&](const httplib::Request&, httplib::Response&, const httplib::ContentReader& read) {
        std::unique_lock lock(mutex);
        changed.wait(lock, [&] { return isReading; });
        read([&](const char* data, size_t size) { return posted.append(data, size), true; });
    });
    server.open();
    Online online = use(server.port);

    int ended = 0;
    std::vector<HttpCall> calls;
    for (int i = 0; i < 50; ++i) {
        calls.push_back(http().send({.address = "https://game.example/poll", .silence = i == 0 ? 30.0 : 0},
            {.end = scope.bind([&](const HttpAnswer& answer) {
                ++ended;
                EXPECT_EQ(answer.end, HttpAnswer::Silent);
                EXPECT_NEAR(answer.seconds, 30, 0.1);
            })}));
    }
    EXPECT_TRUE(waitUntil([&] {
        std::lock_guard lock(mutex);
        return polls == 50;
    }));
    EXPECT_EQ(ask({.address = "https://game.example/quick"}).body.text(), "!");
    kernel.seconds(31);
    EXPECT_EQ(ended, 1);

    // A request without listeners is still sent, and the game can wait for that before it ends.
    const std::string large(40'000'000, 'x'); // larger than the connection's buffers
    http().send({.address = "https://game.example/logout", .method = "POST", .body = Bytes(large)});
    kernel.frames(1);
    EXPECT_TRUE(http().isSending());
    {
        std::lock_guard lock(mutex);
        isReading = true;
        changed.notify_all();
    }
    EXPECT_TRUE(waitUntil([&] { return !http().isSending(); }));
    EXPECT_TRUE(waitUntil([&] {
        std::lock_guard lock(mutex);
        return posted == large;
    }));

    scope.clear();
    EXPECT_TRUE(std::ranges::none_of(calls, &HttpCall::isRunning));
    std::lock_guard lock(mutex);
    isOver = true;
    changed.notify_all();
}

TEST_F(HttpTest, WithoutANetworkCallsEnd)
{
    Online online = use(RawServer({}).port); // the server has already ended
    int unconnected = 0;
    http().unconnected.add(scope.bind([&] { ++unconnected; }));
    EXPECT_EQ(ask({.address = "https://game.example/"}).end, HttpAnswer::NoConnection);
    http().setOffline(true);
    EXPECT_EQ(ask({.address = "https://game.example/"}).end, HttpAnswer::NoConnection);
    EXPECT_EQ(unconnected, 2);
}

TEST_F(HttpTest, AServerMustProveWhoItIs)
{
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* proof = X509_new(); // self-signed
    X509_gmtime_adj(X509_getm_notBefore(proof), -3600);
    X509_gmtime_adj(X509_getm_notAfter(proof), 3600);
    X509_NAME_add_entry_by_txt(
        X509_get_subject_name(proof), "CN", MBSTRING_ASC, reinterpret_cast<const uint8_t*>("localhost"), -1, -1, 0);
    X509_set_issuer_name(proof, X509_get_subject_name(proof));
    X509_set_pubkey(proof, key);
    X509_sign(proof, key, EVP_sha256());
    const std::string papers = home.path + "/server.pem";
    BIO* file = BIO_new_file(papers.c_str(), "w");
    PEM_write_bio_X509(file, proof);
    PEM_write_bio_PrivateKey(file, key, nullptr, nullptr, 0, nullptr, nullptr);
    BIO_free(file);
    {
        httplib::SSLServer server(papers.c_str(), papers.c_str());
        bool wasAsked = false;
        server.Get(".*", [&](const httplib::Request&, httplib::Response&) { wasAsked = true; });
        int port = server.bind_to_any_port("127.0.0.1");
        std::thread thread([&] { server.listen_after_bind(); });
        {
            Online online = use(0);
            HttpAnswer answer = ask({.address = "https://localhost:" + std::to_string(port) + "/"});
            EXPECT_EQ(answer.end, HttpAnswer::NoConnection) << answer.errorText;
            EXPECT_NE(answer.errorText.find("certificate"), answer.errorText.npos) << answer.errorText;
        }
        server.stop();
        thread.join();
        EXPECT_FALSE(wasAsked);
    }
    X509_free(proof);
    EVP_PKEY_free(key);
}
