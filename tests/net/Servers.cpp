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
    ::listen(door, 128); // of its own it lets five wait, and those behind them come again after a second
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

RawServer::RawServer(std::function<std::string(const std::string&)> answer)
    : _answer(std::move(answer))
    , _socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0))
{
    sockaddr_in place{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof place;
    if (bind(_socket, reinterpret_cast<sockaddr*>(&place), size) != 0 || listen(_socket, 16) != 0
        || getsockname(_socket, reinterpret_cast<sockaddr*>(&place), &size) != 0)
        throw std::runtime_error("no server for a test");
    port = ntohs(place.sin_port);
    _thread = std::thread([this] { serve(); });
}

RawServer::~RawServer()
{
    shutdown(_socket, SHUT_RDWR);
    _thread.join();
    close(_socket);
}

void RawServer::serve()
{
    for (int guest; (guest = accept4(_socket, nullptr, nullptr, SOCK_CLOEXEC)) >= 0; close(guest)) {
        std::string request;
        char buffer[4096];
        auto isWhole = [&] {
            size_t end = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
            return end != request.npos
                && request.size() >= end + 4 + (length < end ? std::stoul(request.substr(length + 16)) : 0);
        };
        for (ssize_t count; !isWhole() && (count = read(guest, buffer, sizeof buffer)) > 0;)
            request.append(buffer, count);
        if (!isWhole())
            continue;
        std::string answer = _answer(request);
        for (size_t sent = 0; sent < answer.size();) {
            ssize_t count = send(guest, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
            if (count <= 0)
                break;
            sent += count;
        }
    }
}

NetTest::Online NetTest::use(int port)
{
    options.sandbox = port;
    get<net::AddressBook>().useSandbox(port);
    net::installNet(kernel);
    return {get<net::HttpClient>()};
}
