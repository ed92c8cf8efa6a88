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

// The floaters that wait. They outlive the view that shows them, but not the player's stay.
class GenericFloaterModel : public Scoped {
public:
    using Floater = Ref<dataModel::GenericFloaterData>;
    using PendingReward = dataModel::PendingReward;
    static constexpr double COOLDOWN = 30000; // milliseconds

    bool canQueueFloater() const; // the last one came long enough ago
    void queueFloater(Floater);
    void queueFloaters(const std::vector<Floater>&);

    // When nothing else waits, rewards that lie in the inbox come again until the player takes them.
    bool hasNextFloater() const;
    Floater getNextFloater(); // none when there is none

    // For the inbox and the floaters' own dialog.
    void doFakeTouch() { onFakeTouchCurrentFloater.dispatch(); } // the reward that floats now was taken elsewhere
    void removeFloater(const PendingReward&);
    void removeFloatersFromUser(std::string_view userId); // he is blocked; what he has given is taken
    void clearFloaterQueue() { _queue.clear(); }

    Floater currentFloater; // on the screen; for the view that shows it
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
    double _lastTaken = 0; // by the kernel's clock
};

}
