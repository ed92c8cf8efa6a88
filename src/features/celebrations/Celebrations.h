#pragma once
#include "doors/Celebrations.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include <map>
#include <optional>

namespace view {
class PopupManager;
}

namespace model {

class LoginModel;

// The queue behind ICelebrations.
class Celebrations : public Scoped, public view::ICelebrations {
public:
    void ask(Rank, Callback<view::Stage> turn) override;
    view::Stage take() override;
    void stayBusy() override { _restingSince = now(); }
    bool isWaiting() const override { return !_waiting.empty(); }
    bool isNew(const std::string& name) override;
    bool isGreatDue() const override;
    bool isGreatShown() const override;

protected:
    void postConstruct() override;

private:
    struct Waiting {
        Rank rank;
        Callback<view::Stage> turn;
    };
    bool isFree() const;
    double untilDue(Rank) const; // seconds; at most 0: now
    view::Stage makeStage(void (Celebrations::*left)());
    void gameRests();
    void dialogClosed();
    void shownOneLeft();
    void goOn();
    void next();

    std::vector<Waiting> _waiting; // sorted by rank
    std::weak_ptr<const void> _great; // the Stage of the level or mission that is visible
    int _numStages = 0; // number of Stages that are held
    double _restingSince = 0; // since when the game has been idle, seconds
    std::optional<double> _lastLeft; // when the last one of the queue has left the screen, seconds
    Rank _lastRank = Level;
    Call _next;
    std::map<std::string, double> _news; // name -> when it was shown, seconds

    Inject<LoginModel> _login;
    Inject<view::PopupManager> _popups;
};

}
