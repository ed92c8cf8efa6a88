#include "Doorway.h"
#include "Casino.h"
#include "base/Error.h"
#include "data/Json.h"
#include <cstdio>
#include <httplib.h>
#include <sys/socket.h>

namespace house {

namespace {

constexpr size_t largestBody = 16 << 20;
constexpr double patience = 120; // seconds until the connection of a request without answer is closed
constexpr int longestQueue = 128;

// Refuses requests from web pages: they reach this server under another host name, or send an Origin.
bool isOurs(const httplib::Request& request)
{
    const std::string host = request.get_header_value("Host");
    const std::string_view name = std::string_view(host).substr(0, host.rfind(':'));
    return (name == "127.0.0.1" || name == "localhost") && !request.has_header("Origin");
}

Request readRequest(const httplib::Request& heard, std::string body)
{
    Headers headers;
    for (const auto& [name, value] : heard.headers)
        headers.emplace_back(name, value);
    return Request::read(heard.method, heard.target, headers, Bytes(std::move(body)));
}

// Rebuilds the body of a form with files, because the library only gives its parts.
std::string readForm(const httplib::Request& heard, const httplib::ContentReader& read)
{
    const std::string type = heard.get_header_value("Content-Type");
    const size_t at = type.find("boundary=");
    const std::string line = "--" + (at == type.npos ? "" : type.substr(at + 9, type.find(';', at) - at - 9));
    std::string body;
    read( // false if no line break follows the last boundary, as in the client's forms
        [&](const auto& part) { // the name of its type differs between versions of the library
            body
                += (body.empty() ? "" : "\r\n") + line + "\r\nContent-Disposition: form-data; name=\"" + part.name + "\"\r\n\r\n";
            return true;
        },
        [&](const char* piece, size_t size) {
            body.append(piece, size);
            return true;
        });
    return body + "\r\n" + line + "--\r\n";
}

void hangUp(httplib::Response& response)
{
    response.set_content_provider(1, "application/octet-stream", [](size_t, size_t, httplib::DataSink&) { return false; });
}

}

struct Doorway::Server : httplib::Server { };

// Lets tests and developers order results and errors.
void Doorway::changePlan(std::string_view plan, httplib::Response& response)
{
    std::lock_guard lock(_mutex);
    try {
        _casino.plan().read(json::read(plan));
    } catch (const DataError& error) {
        response.status = 400;
        response.set_content(error.message() + "\n", "text/plain");
    }
}

Doorway::Doorway(Casino& casino, int port, std::function<bool(Doorway&)> keep)
    : _casino(casino)
    , _keep(std::move(keep))
    , _server(std::make_unique<Server>())
{
    _server->set_tcp_nodelay(true);
    _server->set_payload_max_length(largestBody);
    _server->set_keep_alive_timeout(1); // seconds; the destructor waits that long for open connections
    _server->new_task_queue = [] { return new httplib::ThreadPool(longestQueue); }; // each idle connection holds a thread

    int door = -1;
    _server->set_socket_options([&](int socket) {
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        door = socket;
    });
    _port = port ? port : _server->bind_to_any_port("127.0.0.1");
    if (port ? !_server->bind_to_port("127.0.0.1", port) : _port <= 0)
        throw Error("port " + std::to_string(port) + " is taken");
    ::listen(door, longestQueue); // the library's own queue holds only five

    _server->set_pre_routing_handler([](const httplib::Request& heard, httplib::Response& response) {
        if (isOurs(heard))
            return httplib::Server::HandlerResponse::Unhandled;
        response.status = 403;
        return httplib::Server::HandlerResponse::Handled;
    });
    auto serve = [this](const httplib::Request& heard, httplib::Response& response, std::string body) {
        const Reply reply = answer(readRequest(heard, std::move(body)));
        if (reply.ending == Reply::Ending::Silence)
            waits(patience);
        if ((reply.ending != Reply::Ending::Answer && !reply.lasts) || !waits(reply.after))
            return hangUp(response);
        response.status = reply.status;
        for (const auto& [name, value] : reply.headers())
            response.set_header(name, value);
        if (reply.lasts > 0)
            trickle(reply, response);
        else
            response.body = reply.body.text();
    };
    _server->Get(".*", [serve](const httplib::Request& heard, httplib::Response& response) { serve(heard, response, {}); });
    _server->Post(
        ".*", [this, serve](const httplib::Request& heard, httplib::Response& response, const httplib::ContentReader& read) {
            if (heard.is_multipart_form_data())
                return serve(heard, response, readForm(heard, read));
            std::string body;
            const bool isWhole = read([&](const char* part, size_t size) {
                body.append(part, size);
                return true;
            });
            if (isWhole && (heard.path == "/plan" || heard.path == "/plan/"))
                changePlan(body, response);
            else if (isWhole)
                serve(heard, response, std::move(body));
        });

    _thread = std::thread([this] { _server->listen_after_bind(); });
    while (!_server->is_running())
        std::this_thread::yield();
}

Doorway::~Doorway()
{
    {
        std::lock_guard lock(_mutex);
        _isClosing = true;
    }
    _closing.notify_all();
    _server->stop();
    _thread.join();
}

// Sends the body in a hundred pieces.
void Doorway::trickle(const Reply& reply, httplib::Response& response)
{
    auto send = [this, reply](size_t at, size_t, httplib::DataSink& sink) {
        const std::string_view body = reply.body.text();
        if (!waits(reply.lasts / 100) || (reply.ending == Reply::Ending::HangUp && at >= body.size() / 2))
            return false;
        const size_t count = std::min(body.size() / 100 + 1, body.size() - at);
        return sink.write(body.data() + at, count);
    };
    response.headers.erase("Content-Type"); // set_content_provider() adds it again
    response.set_content_provider(reply.body.size(), reply.type, send);
}

Reply Doorway::answer(const Request& request)
{
    std::unique_lock lock(_mutex);
    Reply reply = _casino.answer(request);
    for (const auto& faults = _casino.faults(); _printedFaults < faults.size(); ++_printedFaults)
        std::fprintf(stderr, "%s\n", faults[_printedFaults].c_str());
    lock.unlock();
    // A repeated request, too: the one that has credited the purchase may still be storing it.
    if (_keep && request.path == "common/confirmGooglePlayPurchase" && !_keep(*this))
        return {.body = Bytes(std::string(R"({"status": "FAIL"})"))}; // the client asks again in a minute
    return reply;
}

void Doorway::alone(const std::function<void()>& act)
{
    std::lock_guard lock(_mutex);
    act();
}

bool Doorway::waits(double seconds)
{
    std::unique_lock lock(_mutex);
    return !_closing.wait_for(lock, std::chrono::duration<double>(seconds), [this] { return _isClosing; });
}

}
