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
// Whatever the case of the name; empty when there is none, the first of several.
std::string_view valueOf(const std::vector<Header>&, std::string_view name);

using Form = std::vector<std::pair<std::string, std::string>>; // names and values, in the order in which they go out

struct HttpRequest {
    std::string address, method = "GET"; // GET or POST
    std::vector<Header> headers = {}; // sent in this order
    std::variant<std::monostate, Form, Bytes> body = {}; // a form is the query of a GET and the body of a POST
    bool bypassCaches = false;
    size_t maxBytes = 64 << 20; // of the answer, after unpacking
    double silence = 0; // seconds without a byte until it fails; 0: it may take forever
};

struct HttpAnswer {
    enum End {
        Complete,
        BadStatus, // 400 and above, with the body that came; or a redirect that is not followed
        NoConnection,
        Silent,
        TooLarge,
        Refused, // by the game itself: nothing was sent to such an address, or with such a header
        Broken
    };
    End end = Complete;
    std::string errorText = {};
    int status = 0;
    std::vector<Header> headers = {}; // their names are written like this: Content-Type
    Bytes body = {};
    std::shared_ptr<const Inflow> inflow = {}; // the body while it comes
    uint64_t bytesLoaded = 0;
    double seconds = 0;
};

// Each may be left out; they come in this order.
struct HttpEvents {
    Callback<int> status = {};
    Callback<const std::vector<Header>&> headers = {}; // before the body is there
    Callback<const std::shared_ptr<const Inflow>&> body = {}; // as it comes; only when its size is known before
    Callback<uint64_t, uint64_t> progress = {}; // loaded, total (0: unknown); at most once a frame
    Callback<const HttpAnswer&> end = {}; // always, unless the call was closed
};

// What send() gives, to ask and to close with. Dropping it closes nothing.
class HttpCall {
public:
    HttpCall() = default;
    HttpCall(HttpClient& client, int number)
        : _client(&client)
        , _number(number)
    {
    }
    void close(); // from any event too; nothing more is heard of it
    bool isRunning() const;

private:
    Weak<HttpClient> _client;
    int _number = 0;
};

// Speaks to servers: http->send({.address = url, .method = "POST", .body = form}, {.end = bind(&BaseService::answered)}).
// A call whose callbacks have all lost their owners is closed; one without callbacks runs to its end. Cookies are ordinary
// headers here, and nobody keeps them.
class HttpClient : public Scoped {
public:
    explicit HttpClient(std::unique_ptr<Transport>);
    ~HttpClient() override;

    HttpCall send(HttpRequest, HttpEvents = {});

    Signal<> unconnected; // some call ended without a connection
    bool isSending() const; // there are posts that have not left yet
    void setOffline(bool); // as if the network were gone, for scripts and tests

private:
    friend class HttpCall;
    struct Exchange;

    void disposing() override;
    void close(int number);
    void abandon(int number); // one of its callbacks has lost its owner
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
