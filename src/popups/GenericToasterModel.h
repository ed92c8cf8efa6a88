#pragma once
#include "popups/GenericToasterData.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <deque>

namespace model {

class LoginModel;

// The toasters that wait. They outlive the view that shows them, but not the player's stay.
class GenericToasterModel : public Scoped {
public:
    using Toaster = dataModel::GenericToasterData;

    void queueToaster(Toaster);
    bool hasNextToaster() const { return !_queue.empty(); }
    Toaster getNextToaster();
    view::ICelebrations::Rank nextRank() const { return _queue.front().rank; }

    void pauseToasterQueue(); // while the player writes, or has a panel open; the one that is shown leaves
    void unpauseToasterQueue();
    bool isToasterQueuePaused() const { return _isPaused; }

    BaseSignal onToasterAdded{"GenericToasterModel_onToasterAdded"},
        onToasterQueuePaused{"GenericToasterModel_onToasterQueuePaused"},
        onToasterQueueUnpaused{"GenericToasterModel_onToasterQueueUnpaused"};

protected:
    void postConstruct() override;

private:
    Inject<LoginModel> _login;
    std::deque<Toaster> _queue;
    bool _isPaused = false;
};

}
