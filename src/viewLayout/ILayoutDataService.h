#pragma once
#include "wiring/Signal.h"

namespace service {

// Brings layouts into their store.
class ILayoutDataService {
public:
    virtual ~ILayoutDataService() = default;
    virtual void loadLayoutData() = 0; // those that ship with the game; ends with "LayoutDataLoadedSignal"
    virtual void loadLayoutsByFilter(const std::string& filter) = 0; // of slot machines: their themes with "|" between them
    Signal<std::string> filteredLayoutsLoadedSignal{"filteredLayoutsLoadedSignal"}; // with the filter
    bool useSystemFonts = false;
};

}
