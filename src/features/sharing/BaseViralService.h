#pragma once
#include "doors/Accounts.h"
#include "doors/Sharing.h"
#include "player/BasePlayerService.h"
#include <deque>

namespace service {

// Base of the services for requests and rewards. Sends one request after the other. Waiting requests are kept while the game
// reloads, and dropped at logout.
class BaseViralService : public BasePlayerService, public IViralService {
public:
    void acceptPendingRewardClaims(const Claims&) override;
    void claimTournamentBounty(const PendingReward&) override;
    void claimTournamentBountyGiftOffer(uint32_t giftId) override;
    void rejectPendingRewards(const PendingRewards&) override;
    void start() override;

protected:
    void postConstruct() override;
    virtual void forgetPlayer(); // at logout
    void onRefusal(const std::string& path, const dataModel::Response&) override;

    enum Place { Next, Last };
    Place claimsGo = Last;
    template <class F> void ask(const char* path, Fields fields, F answered, Place place = Last, Terms terms = {})
    {
        Callback<const Value&> handle = bind(answered);
        line(place, [=, this] {
            auto arrived = [this, handle](const Value& answer) {
                goOnLater();
                handle(answer);
            };
            post(path, fields, arrived, terms);
        });
    }
    template <class F> void report(const char* path, Fields fields, F answered) // the player doesn't know of it
    {
        ask(path, std::move(fields), answered, Last, {.isQuiet = true});
    }
    void goOn(); // sends the next waiting request if none is running
    void goOnLater() { _goingOn = afterFrames(5, &BaseViralService::goOn); }
    virtual bool isBusy() const { return isProcessing(); }
    virtual void bountyClaimed(const Value&) { }
    virtual void rewardRefused(const Value&) { }

    void rewardsAccepted(const Value& answer);

    Inject<IPlayerService> _players;

private:
    void line(Place, std::function<void()> send);

    std::deque<std::function<void()>> _waiting;
    Call _goingOn;

    Inject<model::LoginModel> _login;
    Inject<signals::PendingRewardResultSignal> _result;
};

}
