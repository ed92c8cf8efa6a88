#pragma once
#include "display/Forward.h"
#include "wiring/Signal.h"
#include <functional>

namespace signals {

// Shows a page of the web within the game.
struct DisplayBrowserViewSignal : Signal<const std::string&> { };

}

namespace service {

// The desk where players ask for help.
class IHelpshiftService {
public:
    virtual ~IHelpshiftService() = default;
    virtual int32_t getNotificationCount() const = 0; // answers that the player has not read
};

}

namespace view {

using MakeImageView = std::function<Ref<display::DisplayObject>(const std::string& url)>; // "ImageViewerView"

}
