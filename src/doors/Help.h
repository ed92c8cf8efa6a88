#pragma once
#include "display/Forward.h"
#include "wiring/Signal.h"
#include <functional>

namespace signals {

// Shows a page of the web within the game.
struct DisplayBrowserViewSignal : Signal<const std::string&> { };

}

namespace service {

// The desk where players ask for help. On its own there is none.
class IHelpshiftService {
public:
    virtual ~IHelpshiftService() = default;
    virtual int32_t getNotificationCount() const { return 0; } // answers that the player has not read
    virtual void setUserIdentifier(const std::string& /*userId*/) { }
    virtual void showConversation() { }
    virtual void showFAQs() { }
};

}

namespace view {

using MakeImageView = std::function<Ref<display::DisplayObject>(const std::string& url)>; // "ImageViewerView"

}
