#pragma once
#include "records/PublishFeedData.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace kit {
class TextInput;
}
namespace model {
class CTRLimiterModel;
}
namespace service {
class ISlotsService;
}

namespace model {

// Posts the player's wins on the social network.
class WinSharing : public Scoped {
public:
    bool isOffered() const; // whether this player may post now

    void askFor(kit::TextInput* message); // invites the player to write a message; null is ignored

    struct Win {
        int32_t feedId;
        double amount;
        Value story = {};
        bool explicitlyShared = true;
    };
    void publish(const Win& win, kit::TextInput* message) { publish(*makeFeed(win, message)); }
    // For callers that complete the story before it is published.
    Ref<dataModel::PublishFeedData> makeFeed(const Win&, kit::TextInput* message);
    void publish(const dataModel::PublishFeedData&);

private:
    Inject<CTRLimiterModel> _limiter;
    Inject<service::ISlotsService> _slots;
    Inject<signals::PublishFeedSignal> _publish;
};

}
