#pragma once
#include "records/PublishFeedData.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace kit {
class TextInput;
}
namespace model {
class CTRLimiterModel;
class PlayerModel;
}
namespace service {
class ISlotsService;
}

namespace model {

// How players tell their friends of what they have won.
class WinSharing : public Scoped {
public:
    bool isOffered() const; // to this player, now

    void askFor(kit::TextInput* message); // in his own words, if the layout has a place for them

    struct Win {
        int32_t feedId;
        double amount;
        Value story = {};
        bool explicitlyShared = true;
    };
    void publish(const Win& win, kit::TextInput* message) { publish(*makeFeed(win, message)); }
    // For who has something to add.
    Ref<dataModel::PublishFeedData> makeFeed(const Win&, kit::TextInput* message);
    void publish(const dataModel::PublishFeedData&);

private:
    void typingBegan();
    void typingEnded();

    Inject<CTRLimiterModel> _limiter;
    Inject<PlayerModel> _player;
    Inject<service::ISlotsService> _slots;
    Inject<signals::PublishFeedSignal> _publish;
};

}
