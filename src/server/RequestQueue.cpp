#include "server/RequestQueue.h"
#include "base/Log.h"

namespace service {

void RequestQueue::makeCurrent(const Entry& request)
{
    request->isReplaced = false;
    if (request->terms.mayBeReplaced)
        _newest[request->path] = request.get();
    if (const Entry former = std::exchange(_current, request))
        replaced(former);
}

void RequestQueue::replaced(const Entry& request)
{
    const Terms& terms = request->terms;
    if (request->state != Request::Answering
        && !(terms.isQuiet || terms.mayFail || terms.isCarriedThrough || terms.mayBeReplaced))
        log(Level::DEBUG, "Dropping " + request->path + " for " + _current->path);
    request->isReplaced = true;
    request->next.cancel();
    if (request->state == Request::Waiting)
        repeatLater(request);
}

RequestQueue::Entry RequestQueue::endCurrent()
{
    if (_current)
        _current->next.cancel();
    return std::exchange(_current, nullptr);
}

void RequestQueue::add(const Entry& request)
{
    _waiting.insert(request->terms.goesFirst ? _waiting.begin() : _waiting.end(), request);
}

void RequestQueue::repeatLater(const Entry& request)
{
    if (request->isReplaced && request->terms.isCarriedThrough && !request->terms.mayFail && request->isExecutedOnce())
        _waiting.push_back(request);
}

RequestQueue::Entry RequestQueue::next(const Session& session)
{
    while (!_waiting.empty()) {
        const Entry request = _waiting.front();
        _waiting.pop_front();
        if (!isOutdated(*request, session))
            return request;
    }
    return nullptr;
}

bool RequestQueue::isOutdated(const Request& request, const Session& session) const
{
    if (!request.http) // it wasn't sent yet
        return false;
    return request.session != session || (request.terms.mayBeReplaced && _newest.at(request.path) != &request);
}

}
