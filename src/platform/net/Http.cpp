#include "net/Http.h"
#include "base/Error.h"
#include "base/Log.h"
#include "base/Redact.h"
#include "net/Transport.h"
#include "net/WireText.h"
#include "time/MainLoop.h"

namespace net {

namespace {

constexpr int mostRedirects = 5;

bool isRedirect(int status)
{
    return status == 301 || status == 302 || status == 303 || status == 307 || status == 308;
}

// Prepares a request for the transport. Returns the reason if it can't be sent, otherwise null.
const char* write(HttpRequest& request, const AddressBook& addresses, WireRequest& wire)
{
    const bool isPost = request.method == "POST";
    std::optional<Address> address = addresses.admit(request.address);
    std::vector<Header>& headers = request.headers;
    if (!isPost && request.method != "GET")
        return "only GET and POST are sent";
    if (!std::ranges::all_of(headers, isSendable))
        return "a header has characters that don't belong there";

    if (auto form = std::get_if<Form>(&request.body); form && isPost) {
        wire.body = Bytes(formText(*form));
        if (valueOf(headers, "Content-Type").empty())
            headers.push_back({"Content-Type", "application/x-www-form-urlencoded"});
    } else if (form && address && !form->empty()) {
        char joint = address->target.find('?') == std::string::npos ? '?' : '&';
        address = addresses.admit(address->text + joint + formText(*form));
    } else if (auto bytes = std::get_if<Bytes>(&request.body)) {
        wire.body = *bytes;
    }
    if (!address)
        return "the game may not use this address";
    if (!isPost && !wire.body.isEmpty())
        return "a GET has no body";
    if (request.bypassCaches) {
        headers.push_back({"Cache-Control", "no-cache"});
        headers.push_back({"Pragma", "no-cache"});
    }
    wire.method = request.method;
    wire.address = std::move(*address);
    wire.headers = std::move(headers);
    wire.maxBytes = request.maxBytes;
    return nullptr;
}

// The size of the body as announced by the server; 0 if unknown.
uint64_t announcedBytes(const std::vector<Header>& headers)
{
    std::string_view text = valueOf(headers, "Content-Length");
    uint64_t bytes = 0;
    std::from_chars(text.data(), text.data() + text.size(), bytes);
    return bytes;
}

template <class F> void atBorder(F call)
{
    try {
        call();
    } catch (...) {
        report(std::current_exception(), "the answer of a server");
    }
}

}

struct HttpClient::Exchange {
    int number;
    HttpEvents events;
    double silence;
    double startedAt, heardAt;
    WireRequest wire = {};
    int redirects = 0;
    bool isOnWire = false;
    HttpAnswer answer = {}; // only status and headers

    // Each redirect has its own number for the transport, so that late news of the request before it are ignored.
    int wireNumber() const { return number * (mostRedirects + 1) + redirects; }
    static int numberOf(int wireNumber) { return wireNumber / (mostRedirects + 1); }

    bool hasListener() const { return events.status || events.headers || events.body || events.progress || events.end; }
};

void HttpCall::close()
{
    if (_client)
        _client->close(_number);
}

bool HttpCall::isRunning() const
{
    return _client && _client->_exchanges.contains(_number);
}

HttpClient::HttpClient(std::unique_ptr<Transport> transport)
    : _transport(std::move(transport))
{
    mainLoop().on(MainLoop::Results, bind(&HttpClient::hearTransport));
}

HttpClient::~HttpClient() = default;

void HttpClient::disposing()
{
    _exchanges.clear();
    _transport.reset();
    Scoped::disposing();
}

HttpCall HttpClient::send(HttpRequest request, HttpEvents events)
{
    if (!_transport)
        return {};
    const int number = ++_lastNumber;
    const double now = this->now();
    auto exchange = std::make_shared<Exchange>(Exchange{number, std::move(events), request.silence, now, now});
    _exchanges[number] = exchange;
    auto watch = [&](auto& callback) {
        callback.atClose([client = Weak<HttpClient>(this), number] {
            if (client)
                client->abandon(number);
        });
    };
    watch(exchange->events.status);
    watch(exchange->events.headers);
    watch(exchange->events.body);
    watch(exchange->events.progress);
    watch(exchange->events.end);

    HttpCall call(*this, number);
    if (!call.isRunning())
        return call;
    if (const char* reason = write(request, *_addresses, exchange->wire)) {
        log(Level::WARNING, redact("Not sent to " + request.address.substr(0, 256)) + ": " + reason);
        endLater(number, {HttpAnswer::Refused, reason});
    } else if (_isOffline) {
        endLater(number, {HttpAnswer::NoConnection, "Offline"});
    } else {
        start(*exchange);
    }
    return call;
}

void HttpClient::start(Exchange& exchange)
{
    exchange.isOnWire = true;
    _transport->start(exchange.wireNumber(), exchange.wire);
}

void HttpClient::endLater(int number, HttpAnswer answer)
{
    Callback<> end = bind([this, number, answer] { this->end(number, answer); });
    mainLoop().post([end] { end(); });
}

void HttpClient::abandon(int number)
{
    auto found = _exchanges.find(number);
    if (found != _exchanges.end() && !found->second->hasListener())
        close(number);
}

void HttpClient::close(int number)
{
    auto found = _exchanges.find(number);
    if (found == _exchanges.end())
        return;
    auto exchange = std::move(found->second); // moved out first: destroying its callbacks may start or close other calls
    _exchanges.erase(found);
    if (exchange->isOnWire)
        _transport->close(exchange->wireNumber());
}

void HttpClient::hearTransport()
{
    const double now = this->now();
    for (Transport::News& news : _transport->takeNews()) {
        auto found = _exchanges.find(Exchange::numberOf(news.call));
        if (found == _exchanges.end() || found->second->wireNumber() != news.call)
            continue;
        auto exchange = found->second; // a copy, because a listener may close the call
        exchange->heardAt = now;
        if (news.kind == Transport::News::Head)
            hearHead(*exchange, std::move(news.answer));
        else if (news.kind == Transport::News::Progress)
            atBorder([&] { exchange->events.progress(news.answer.bytesLoaded, news.total); });
        else
            hearEnd(*exchange, std::move(news.answer));
    }

    std::vector<int> silent;
    for (const auto& [number, exchange] : _exchanges) {
        if (exchange->silence > 0 && now >= exchange->heardAt + exchange->silence)
            silent.push_back(number);
    }
    for (int number : silent)
        end(number, {HttpAnswer::Silent, "The server is silent"});
}

void HttpClient::hearHead(Exchange& exchange, HttpAnswer head)
{
    for (Header& header : head.headers)
        header.name = headerName(header.name);
    if (isRedirect(head.status) && follow(exchange, valueOf(head.headers, "Location")))
        return;
    exchange.answer = std::move(head);
    atBorder([&] { exchange.events.status(exchange.answer.status); });
    if (_exchanges.contains(exchange.number))
        atBorder([&] { exchange.events.headers(exchange.answer.headers); });
    const std::shared_ptr<const Inflow> inflow = std::exchange(exchange.answer.inflow, nullptr);
    if (inflow && _exchanges.contains(exchange.number))
        atBorder([&] { exchange.events.body(inflow); });
    if (announcedBytes(exchange.answer.headers) > exchange.wire.maxBytes)
        end(exchange.number, {HttpAnswer::TooLarge, "The answer is too large"});
}

bool HttpClient::follow(Exchange& exchange, std::string_view location)
{
    if (exchange.wire.method != "GET" || exchange.redirects == mostRedirects || location.empty())
        return false;
    std::optional<Address> next = _addresses->admit(location, exchange.wire.address);
    if (!next)
        return false;
    _transport->close(exchange.wireNumber());
    ++exchange.redirects;
    if (!AddressBook::sameOrigin(*next, exchange.wire.address))
        exchange.wire.headers.clear(); // they were only meant for the first server
    exchange.wire.address = std::move(*next);
    start(exchange);
    return true;
}

void HttpClient::hearEnd(Exchange& exchange, HttpAnswer answer)
{
    exchange.isOnWire = false;
    const int status = exchange.answer.status;
    if (answer.body.size() > exchange.wire.maxBytes) {
        answer.end = HttpAnswer::TooLarge;
        answer.errorText = "The answer is too large";
        answer.body = {};
    } else if (answer.end == HttpAnswer::Complete && (status >= 400 || isRedirect(status))) {
        answer.end = HttpAnswer::BadStatus;
        answer.errorText = "Status " + std::to_string(status);
    }
    end(exchange.number, std::move(answer));
}

void HttpClient::end(int number, HttpAnswer answer)
{
    auto found = _exchanges.find(number);
    if (found == _exchanges.end())
        return;
    auto exchange = found->second;
    close(number);
    answer.status = exchange->answer.status;
    answer.headers = std::move(exchange->answer.headers);
    answer.seconds = now() - exchange->startedAt;
    atBorder([&] { exchange->events.end(answer); });
    if (answer.end == HttpAnswer::NoConnection)
        atBorder([&] { unconnected.dispatch(); });
}

bool HttpClient::isSending() const
{
    return _transport && _transport->isSending();
}

void HttpClient::setOffline(bool isOffline)
{
    _isOffline = isOffline;
    for (const auto& [number, exchange] : _exchanges) {
        if (isOffline)
            endLater(number, {HttpAnswer::NoConnection, "Offline"});
    }
}

}
