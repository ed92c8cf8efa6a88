#pragma once
#include "doors/Celebrations.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include <map>

namespace view {
class PopupManager;
}

namespace model {

class LoginModel;

// Who is looked at next.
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
    view::Stage makeStage(void (Celebrations::*left)());
    void gameRests();
    void goOn();
    void next();

    std::vector<Waiting> _waiting; // the greatest first
    std::weak_ptr<const void> _great; // on the screen
    int _numStages = 0; // that are kept
    double _restingSince = 0; // seconds
    Call _next;
    std::map<std::string, double> _news; // when it came

    Inject<LoginModel> _login;
    Inject<view::PopupManager> _popups;
};

}
