#pragma once
#include "popups/GenericFloaterData.h"
#include "wiring/Inject.h"
#include <deque>

namespace service {
class IViralService;
}

namespace model {

class LoginModel;
class PlayerModel;

// The queue of floaters. It is kept while views change, and cleared at logout.
class GenericFloaterModel : public Scoped {
public:
    using Floater = Ref<dataModel::GenericFloaterData>;
    using PendingReward = dataModel::PendingReward;
    static constexpr double COOLDOWN = 30000; // milliseconds

    bool canQueueFloater() const; // the cooldown since the last floater is over
    void queueFloater(Floater);
    void queueFloaters(const std::vector<Floater>&);

    // When the queue is empty, rewards in the inbox are shown as floaters again until the player takes them.
    bool hasNextFloater() const;
    Floater getNextFloater(); // null when there is none

    // For the inbox and the floaters' dialog
    void doFakeTouch() { onFakeTouchCurrentFloater.dispatch(); } // the reward of the visible floater was taken elsewhere
    void removeFloater(const PendingReward&); // for good: the player has taken it
    void removeFloatersFromUser(std::string_view userId); // for blocked users; their gifts are accepted
    void clearFloaterQueue() { _queue.clear(); }

    Floater currentFloater; // the visible floater or its dialog; set by the views
    BaseSignal onFloaterAdded{"GenericFloaterModel_onFloaterAdded"}, onFloaterRemoved{"GenericFloaterModel_onFloaterRemoved"},
        onFakeTouchCurrentFloater{"GenericFloaterModel_onFakeTouchCurrentFloater"};

protected:
    void postConstruct() override;

private:
    const dataModel::IFloatablePendingReward* waitingReward() const;

    Inject<LoginModel> _login;
    Inject<PlayerModel> _player;
    InjectOptional<service::IViralService> _viral;
    std::deque<Floater> _queue;
    std::vector<Ref<const PendingReward>> _taken; // a notice that comes late would queue them again
    double _lastTaken = 0; // in seconds of the kernel's clock
};

}
