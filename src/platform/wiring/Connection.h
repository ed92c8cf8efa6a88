#pragma once
#include "base/Waiting.h"

// What listen() gives, to ask and to disconnect with. Dropping it ends nothing.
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
