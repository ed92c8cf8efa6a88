#pragma once
#include "base/Log.h"
#include "wiring/Inject.h"
#include "wiring/Signal.h"
#include <string>
#include <vector>

namespace service {

// The web page around the game.
class IHostPage {
public:
    virtual ~IHostPage() = default;
    virtual bool isThere() const { return false; }
    virtual void call(const std::string& /*function*/, const std::vector<std::string>& /*arguments*/) { }
    virtual void offer(const std::string& /*name*/, Callback<>) { } // lets the page's scripts call a function
};
class NullHostPage : public IHostPage { };

}

namespace util {

// Writes to the console of the web page around the game, and to the game's own log.
class JSConsole : public Object {
public:
    void log(const std::string& text)
    {
        if (_page->isThere())
            _page->call("console.log", {text});
        ::log(Level::TRACE, "[JSConsole] " + text);
    }

private:
    Inject<service::IHostPage> _page;
};

}
