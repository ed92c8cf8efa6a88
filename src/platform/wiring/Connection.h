#pragma once
#include "base/Waiting.h"

// Returned by listen(): tells if the listener is still connected, and disconnects it. Destroying a Connection doesn't disconnect.
class Connection {
public:
    Connection() = default;
    explicit Connection(Shared<Waiting> listener)
        : _listener(std::move(listener))
    {
    }

    bool isConnected() const { return _listener && !_listener->isOver(); }
    void disconnect()
    {
        if (_listener)
            _listener->end();
    }

private:
    Shared<Waiting> _listener;
};
