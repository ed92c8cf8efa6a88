#include "net/curl/WebSocketLine.h"
#include <chrono>

namespace net {

namespace {

constexpr size_t longestHead = 64 << 10;
constexpr size_t mostAtOnce = 256 << 10;
constexpr auto longestGreeting = std::chrono::seconds(15), longestFarewell = std::chrono::seconds(3);
constexpr int longestNap = 1000; // milliseconds

using Clock = std::chrono::steady_clock;

std::string goodbye(int code)
{
    return websocket::clientFrame(websocket::Close, std::string{char(code >> 8), char(code)});
}

}

WebSocketLine::WebSocketLine(std::string wire, std::string origin)
    : _wire(std::move(wire))
    , _origin(std::move(origin))
    , _multi(curl_multi_init())
    , _handle(curl_easy_init())
    , _thread([this] { run(); })
{
}

void WebSocketLine::send(std::string text)
{
    {
        std::lock_guard lock(_mutex);
        _texts.push_back(std::move(text));
    }
    curl_multi_wakeup(_multi.get());
}

void WebSocketLine::close()
{
    {
        std::lock_guard lock(_mutex);
        _isClosing = true;
    }
    curl_multi_wakeup(_multi.get());
}

void WebSocketLine::end()
{
    {
        std::lock_guard lock(_mutex);
        _isEnding = true;
    }
    curl_multi_wakeup(_multi.get());
    if (_thread.joinable())
        _thread.join();
}

std::vector<WebSocketLine::News> WebSocketLine::takeNews()
{
    std::lock_guard lock(_mutex);
    return std::exchange(_news, {});
}

void WebSocketLine::tell(News news)
{
    std::lock_guard lock(_mutex);
    _news.push_back(std::move(news));
}

void WebSocketLine::run()
{
    ignoreHangUps();
    News first = connect();
    const bool isOpen = first.kind == News::Opened;
    tell(std::move(first));
    if (isOpen)
        tell({News::Closed, {}, talk()});
    curl_multi_remove_handle(_multi.get(), _handle.get());
}

WebSocketLine::News WebSocketLine::connect()
{
    setServer(_handle.get(), _wire);
    curl_easy_setopt(_handle.get(), CURLOPT_CONNECT_ONLY, 1L);
    curl_easy_setopt(_handle.get(), CURLOPT_HTTP_VERSION, long(CURL_HTTP_VERSION_1_1));
    curl_multi_add_handle(_multi.get(), _handle.get());
    for (CURLMsg* message = nullptr; !message;) {
        int count;
        curl_multi_perform(_multi.get(), &count);
        message = curl_multi_info_read(_multi.get(), &count);
        if (message && message->data.result != CURLE_OK)
            return {News::Failed, curl_easy_strerror(message->data.result)};
        if (isLeaving())
            return {News::Failed, "Closed before it was open"};
        if (!message)
            curl_multi_poll(_multi.get(), nullptr, 0, longestNap, nullptr);
    }

    const size_t host = _wire.find("://") + 3, target = _wire.find('/', host);
    const websocket::Greeting greeting(_wire.substr(host, target - host), _wire.substr(target), _origin);
    _out = greeting.request;
    const auto latest = Clock::now() + longestGreeting;
    size_t end;
    while ((end = _in.find("\r\n\r\n")) == _in.npos) {
        if (_in.size() > longestHead || Clock::now() > latest || !move())
            return {News::Failed, "The server hung up"};
        if (isLeaving())
            return {News::Failed, "Closed before it was open"};
    }
    if (!greeting.isAnsweredBy(_in.substr(0, end + 2)))
        return {News::Failed, "The server speaks no such language"};
    _in.erase(0, end + 4);
    return {News::Opened};
}

int WebSocketLine::talk()
{
    std::optional<Clock::time_point> leftAt;
    int code = 0;
    while (!code) {
        if (takeOrders() && !leftAt) {
            _out += goodbye(websocket::AsAsked);
            leftAt = Clock::now();
        }
        std::string_view bytes = _in;
        try {
            while (auto message = code ? std::nullopt : _reader.take(bytes))
                code = hear(std::move(*message));
        } catch (websocket::Code broken) {
            code = broken;
        }
        _in.erase(0, _in.size() - bytes.size());
        if (code && !leftAt)
            _out += goodbye(code == websocket::WithoutCode ? websocket::AsAsked : code);
        if (!move() && !code)
            code = leftAt ? websocket::AsAsked : websocket::ConnectionBroke;
        if (isEnding() || (leftAt && Clock::now() > *leftAt + longestFarewell))
            code = websocket::AsAsked;
    }
    return code;
}

// Handles a message. Returns the code if the server closes the connection, otherwise 0.
int WebSocketLine::hear(websocket::Message message)
{
    if (message.kind == websocket::Text)
        tell({News::Received, std::move(message.content)});
    else if (message.kind == websocket::Ping)
        _out += websocket::clientFrame(websocket::Pong, message.content);
    else if (message.kind == websocket::Close)
        return message.content.size() < 2 ? websocket::WithoutCode
                                          : uint8_t(message.content[0]) << 8 | uint8_t(message.content[1]);
    return 0;
}

// Takes over the texts that the game has sent. True if the game wants to close the connection after them.
bool WebSocketLine::takeOrders()
{
    std::deque<std::string> texts;
    bool isClosing;
    {
        std::lock_guard lock(_mutex);
        texts.swap(_texts);
        isClosing = _isClosing;
    }
    for (const std::string& text : texts)
        _out += websocket::clientFrame(websocket::Text, text);
    return isClosing;
}

// Receives and sends bytes, or waits until that is possible. False if the connection is broken.
bool WebSocketLine::move()
{
    char buffer[16 << 10];
    size_t heard = 0, count = 0;
    while (heard < mostAtOnce) {
        CURLcode result = curl_easy_recv(_handle.get(), buffer, sizeof buffer, &count);
        if (result == CURLE_AGAIN)
            break;
        if (result != CURLE_OK || count == 0)
            return heard > 0;
        _in.append(buffer, count);
        heard += count;
    }
    size_t said = 0;
    while (said < _out.size()) {
        CURLcode result = curl_easy_send(_handle.get(), _out.data() + said, _out.size() - said, &count);
        if (result == CURLE_AGAIN)
            break;
        if (result != CURLE_OK)
            return heard > 0;
        said += count;
    }
    _out.erase(0, said);
    if (heard == 0 && said == 0) {
        curl_socket_t socket = CURL_SOCKET_BAD;
        curl_easy_getinfo(_handle.get(), CURLINFO_ACTIVESOCKET, &socket);
        curl_waitfd wait{socket, short(CURL_WAIT_POLLIN | (_out.empty() ? 0 : CURL_WAIT_POLLOUT)), 0};
        curl_multi_poll(_multi.get(), &wait, 1, longestNap, nullptr);
    }
    return true;
}

bool WebSocketLine::isLeaving()
{
    std::lock_guard lock(_mutex);
    return _isClosing || _isEnding;
}

bool WebSocketLine::isEnding()
{
    std::lock_guard lock(_mutex);
    return _isEnding;
}

}
