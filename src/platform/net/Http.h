#pragma once
#include "base/Bytes.h"
#include "base/Inflow.h"
#include "net/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <map>
#include <variant>

namespace net {

struct Header {
    std::string name, value;
    bool operator==(const Header&) const = default;
};
// The value of the first header with this name, in any letter case. Empty if there is none.
std::string_view valueOf(const std::vector<Header>&, std::string_view name);

using Form = std::vector<std::pair<std::string, std::string>>; // names and values, in the order in which they are sent

struct HttpRequest {
    std::string address, method = "GET"; // GET or POST
    std::vector<Header> headers = {}; // sent in this order
    std::variant<std::monostate, Form, Bytes> body = {}; // a form is the query of a GET and the body of a POST
    bool bypassCaches = false;
    size_t maxBytes = 64 << 20; // of the answer, after unpacking
    double silence = 0; // seconds without any data until the call fails; 0: no limit
};

struct HttpAnswer {
    enum End {
        Complete,
        BadStatus, // 400 and above, with the body that has come; or a redirect that isn't followed
        NoConnection,
        Silent,
        TooLarge,
        Refused, // by the game itself, because of the address or a header; nothing was sent
        Broken
    };
    End end = Complete;
    std::string errorText = {};
    int status = 0;
    std::vector<Header> headers = {}; // with names in this form: Content-Type
    Bytes body = {};
    std::shared_ptr<const Inflow> inflow = {}; // only from the transport: the body while it is arriving
    uint64_t bytesLoaded = 0;
    double seconds = 0;
};

// All are optional. They are called in this order.
struct HttpEvents {
    Callback<int> status = {};
    Callback<const std::vector<Header>&> headers = {}; // before the body has arrived
    Callback<const std::shared_ptr<const Inflow>&> body = {}; // while it arrives; only if its size is known
    Callback<uint64_t, uint64_t> progress = {}; // loaded, total (0: unknown); at most once a frame
    Callback<const HttpAnswer&> end = {}; // always, unless the call was closed
};

// Returned by send(): tells if the call is running, and closes it. Destroying an HttpCall doesn't close the call.
class HttpCall {
public:
    HttpCall() = default;
    HttpCall(HttpClient& client, int number)
        : _client(&client)
        , _number(number)
    {
    }
    void close(); // may be called in any event; no other event follows
    bool isRunning() const;

private:
    Weak<HttpClient> _client;
    int _number = 0;
};

// Sends requests to servers: http->send({.address = url, .method = "POST", .body = form}, {.end = bind(&BaseService::answered)}).
// When the owners of all its callbacks have ended, a call is closed. A call without callbacks runs to its end. Cookies are
// ordinary headers here and aren't stored.
class HttpClient : public Scoped {
public:
    explicit HttpClient(std::unique_ptr<Transport>);
    ~HttpClient() override;

    HttpCall send(HttpRequest, HttpEvents = {});

    Signal<> unconnected; // a call has ended without a connection
    bool isSending() const; // true while a POST request hasn't been sent completely
    void setOffline(bool); // simulates a lost network, for scripts and tests

private:
    friend class HttpCall;
    struct Exchange;

    void disposing() override;
    void close(int number);
    void abandon(int number); // the owner of one of its callbacks has ended
    void start(Exchange&);
    void endLater(int number, HttpAnswer);
    void hearTransport();
    void hearHead(Exchange&, HttpAnswer);
    bool follow(Exchange&, std::string_view location);
    void hearEnd(Exchange&, HttpAnswer);
    void end(int number, HttpAnswer);

    Inject<AddressBook> _addresses;
    std::unique_ptr<Transport> _transport;
    std::map<int, std::shared_ptr<Exchange>> _exchanges; // by the call's number
    int _lastNumber = 0;
    bool _isOffline = false;
};

}
