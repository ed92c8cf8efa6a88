#pragma once
#include "base/Geometry.h"
#include "device/Forward.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <string>
#include <vector>

namespace device {

// The web pages that are shown over the game, for the code that draws them.
class Pages : public Scoped {
public:
    std::vector<PageView*> views; // from the lowest to the topmost
    Signal<> changed;
};

// A web page over everything that the game draws, until it is disposed of. Create it with the injector.
class PageView : public Scoped {
public:
    const Rect& area() const { return _area; }
    void setArea(const Rect&); // in the window's pixels; an empty area hides the page
    const std::string& address() const { return _address; }
    void load(const std::string& address);

protected:
    void postConstruct() override;
    void disposing() override;

private:
    Inject<Pages> _pages;
    Inject<Script> _script;
    Rect _area;
    std::string _address;
};

}
