#pragma once
#include "wiring/Signal.h"

namespace service {

// Loads layouts into the ILayoutDataModel.
class ILayoutDataService {
public:
    virtual ~ILayoutDataService() = default;
    virtual void loadLayoutData() = 0; // the layouts shipped with the game; dispatches "LayoutDataLoadedSignal" at the end
    // layouts of slot machines; the filter contains their themes, separated by "|"
    virtual void loadLayoutsByFilter(const std::string& filter) = 0;
    Signal<std::string> filteredLayoutsLoadedSignal{"filteredLayoutsLoadedSignal"}; // with the filter
    bool useSystemFonts = false;
};

}
