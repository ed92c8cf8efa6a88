#pragma once
#include "display/Forward.h"
#include "wiring/Signal.h"
#include <functional>

namespace signals {

// Opens a web page inside the game.
struct DisplayBrowserViewSignal : Signal<const std::string&> { };

}

namespace service {

// Customer support.
class IHelpshiftService {
public:
    virtual ~IHelpshiftService() = default;
    virtual int32_t getNotificationCount() const { return 0; } // unread answers
    virtual void setUserIdentifier(const std::string& /*userId*/) { }
    virtual void showConversation() { }
    virtual void showFAQs() { }
};
class NullHelpshiftService : public IHelpshiftService { };

}

namespace view {

using MakeImageView = std::function<Ref<display::DisplayObject>(const std::string& url)>; // "ImageViewerView"

}
