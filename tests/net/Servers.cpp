#include "Servers.h"
#include "net/Address.h"
#include "net/Net.h"
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

Server::Server()
{
    set_tcp_nodelay(true);
    new_task_queue = [] { return new httplib::ThreadPool(64); };
    int door = -1;
    set_socket_options([&](int socket) { door = socket; });
    port = bind_to_any_port("127.0.0.1");
    ::listen(door, 128); // the library's own queue holds five; further connections would only be repeated after a second
}

void Server::open()
{
    _thread = std::thread([this] { listen_after_bind(); });
    while (!is_running())
        std::this_thread::yield();
}

Server::~Server()
{
    stop();
    if (_thread.joinable())
        _thread.join();
}

bool Guest::hear()
{
    char buffer[4096];
    ssize_t count = read(_socket, buffer, sizeof buffer);
    _heard.append(buffer, std::max<ssize_t>(count, 0));
    return count > 0;
}

std::string Guest::request()
{
    size_t end;
    while ((end = _heard.find("\r\n\r\n")) == _heard.npos) {
        if (!hear())
            return {};
    }
    size_t length = _heard.find("Content-Length: ");
    return bytes(end + 4 + (length < end ? std::stoul(_heard.substr(length + 16)) : 0));
}

std::string Guest::bytes(size_t count)
{
    while (_heard.size() < count && hear()) { }
    std::string first = _heard.substr(0, count);
    _heard.erase(0, count);
    return first;
}

void Guest::say(std::string_view text) const
{
    while (!text.empty()) {
        ssize_t count = send(_socket, text.data(), text.size(), MSG_NOSIGNAL);
        if (count <= 0)
            return;
        text.remove_prefix(count);
    }
}

RawServer::RawServer(std::function<void(Guest&)> serve)
    : _serve(std::move(serve))
    , _socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0))
{
    sockaddr_in place{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof place;
    if (bind(_socket, reinterpret_cast<sockaddr*>(&place), size) != 0 || listen(_socket, 16) != 0
        || getsockname(_socket, reinterpret_cast<sockaddr*>(&place), &size) != 0)
        throw std::runtime_error("no server for a test");
    port = ntohs(place.sin_port);
    _thread = std::thread([this] { run(); });
}

RawServer::~RawServer()
{
    shutdown(_socket, SHUT_RDWR);
    _thread.join();
    close(_socket);
}

void RawServer::run()
{
    for (int socket; (socket = accept4(_socket, nullptr, nullptr, SOCK_CLOEXEC)) >= 0; close(socket)) {
        Guest guest(socket);
        _serve(guest);
    }
}

NetTest::Online NetTest::use(int port)
{
    options.sandbox = port;
    get<net::AddressBook>().useSandbox(port);
    net::installNet(kernel);
    return {get<net::HttpClient>()};
}
