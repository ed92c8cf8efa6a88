#include "net/WebSocket.h"
#include "base/Error.h"
#include "net/Address.h"
#include "net/curl/WebSocketLine.h"
#include "time/MainLoop.h"

namespace net {

WebSocket::WebSocket()
{
    mainLoop().on(MainLoop::Results, bind(&WebSocket::hearLine));
}

WebSocket::~WebSocket() = default;

void WebSocket::disposing()
{
    leaveLine();
    Scoped::disposing();
}

void WebSocket::leaveLine()
{
    _isOpen = false;
    // end() waits for the line's thread, which may hang in a name lookup. A worker waits for it instead of the game.
    if (_line)
        mainLoop().work([line = std::exchange(_line, nullptr)] { line->end(); }, {});
}

void WebSocket::connect(const std::string& address, const std::string& origin)
{
    leaveLine();
    std::optional<Address> admitted;
    if (address.starts_with("wss:"))
        admitted = _addresses->admit("https:" + address.substr(4));
    if (admitted)
        _line = std::make_shared<WebSocketLine>(_addresses->wire(*admitted), origin);
    else
        failed.dispatchAsync("The game may not use this address");
}

bool WebSocket::send(const std::string& text)
{
    if (!_isOpen || text.size() > websocket::longestText)
        return false;
    _line->send(text);
    return true;
}

void WebSocket::close()
{
    if (_line)
        _line->close();
}

void WebSocket::hearLine()
{
    if (!_line)
        return;
    auto line = _line;
    for (const WebSocketLine::News& news : line->takeNews()) {
        if (line != _line)
            return; // a listener has closed it or begun another
        try {
            if (news.kind == WebSocketLine::News::Opened) {
                _isOpen = true;
                opened.dispatch();
            } else if (news.kind == WebSocketLine::News::Received) {
                received.dispatch(news.text);
            } else {
                leaveLine();
                news.kind == WebSocketLine::News::Closed ? closed.dispatch(news.code) : failed.dispatch(news.text);
            }
        } catch (...) {
            report(std::current_exception(), "a text from a server");
        }
    }
}

}
