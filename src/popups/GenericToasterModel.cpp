#include "popups/GenericToasterModel.h"
#include "server/LoginModel.h"

namespace model {

void GenericToasterModel::postConstruct()
{
    listen(_login->onLogout, [this] { _queue.clear(); });
}

void GenericToasterModel::queueToaster(Toaster toaster)
{
    _queue.push_back(std::move(toaster));
    onToasterAdded.dispatch();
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
