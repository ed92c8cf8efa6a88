#pragma once
#include "popups/GenericToasterData.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <deque>

namespace model {

class LoginModel;

// The queue of toasters. It is kept while views change, and cleared at logout.
class GenericToasterModel : public Scoped {
public:
    using Toaster = dataModel::GenericToasterData;

    void queueToaster(Toaster);
    void queueToasters(std::vector<Toaster>);
    bool hasNextToaster() const { return !_queue.empty(); }
    bool isWaiting(std::string_view layout) const // one with this layout is in the queue
    {
        return std::ranges::find(_queue, layout, &Toaster::viewLayoutUrl) != _queue.end();
    }
    Toaster getNextToaster();
    view::ICelebrations::Rank nextRank() const { return _queue.front().rank; }

    void pauseToasterQueue(); // while the player types or has a panel open; also closes the visible toaster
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
