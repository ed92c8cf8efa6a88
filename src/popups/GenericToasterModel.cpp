#include "popups/GenericToasterModel.h"
#include "server/LoginModel.h"

namespace model {

void GenericToasterModel::postConstruct()
{
    listen(_login->onLogout, [this] { _queue.clear(); });
}

void GenericToasterModel::queueToaster(Toaster toaster)
{
    const auto place = std::ranges::upper_bound(_queue, toaster.rank, {}, &Toaster::rank);
    _queue.insert(place, std::move(toaster));
    onToasterAdded.dispatch();
}

void GenericToasterModel::queueToasters(std::vector<Toaster> toasters)
{
    for (Toaster& toaster : toasters)
        queueToaster(std::move(toaster));
}

GenericToasterModel::Toaster GenericToasterModel::getNextToaster()
{
    Toaster next = std::move(_queue.front());
    _queue.pop_front();
    return next;
}

void GenericToasterModel::pauseToasterQueue()
{
    if (!std::exchange(_isPaused, true))
        onToasterQueuePaused.dispatch();
}

void GenericToasterModel::unpauseToasterQueue()
{
    if (std::exchange(_isPaused, false))
        onToasterQueueUnpaused.dispatch();
}

}
