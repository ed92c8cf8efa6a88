#include "popups/GenericFloaterModel.h"
#include "doors/Sharing.h"
#include "player/PlayerModel.h"
#include "server/LoginModel.h"

namespace model {

using namespace dataModel;

void GenericFloaterModel::postConstruct()
{
    _lastTaken = now();
    listen(_login->onLogout, &GenericFloaterModel::clearFloaterQueue);
    listen(_login->onPlayerReplaced, &GenericFloaterModel::clearFloaterQueue);
}

bool GenericFloaterModel::canQueueFloater() const
{
    return (now() - _lastTaken) * 1000 >= COOLDOWN;
}

void GenericFloaterModel::queueFloater(Floater floater)
{
    const PendingReward* reward = floater->pendingReward.get();
    if (reward && std::ranges::any_of(_taken, [reward](const auto& taken) { return taken->isSameAs(*reward); }))
        return;
    _queue.push_back(std::move(floater));
    onFloaterAdded.dispatch();
}

void GenericFloaterModel::queueFloaters(const std::vector<Floater>& floaters)
{
    for (const Floater& floater : floaters)
        queueFloater(floater);
}

const IFloatablePendingReward* GenericFloaterModel::waitingReward() const
{
    if (_player->pendingRewardCount() == 0)
        return nullptr;
    for (const auto& reward : _player->pendingRewards) {
        if (auto* floatable = dynamic_cast<const IFloatablePendingReward*>(reward.get()))
            return floatable;
    }
    return nullptr;
}

bool GenericFloaterModel::hasNextFloater() const
{
    return !_queue.empty() || waitingReward();
}

GenericFloaterModel::Floater GenericFloaterModel::getNextFloater()
{
    Floater next;
    if (!_queue.empty()) {
        next = std::move(_queue.front());
        _queue.pop_front();
    } else if (const auto* reward = waitingReward())
        next = reward->getFloaterData();
    if (next)
        _lastTaken = now();
    return next;
}

void GenericFloaterModel::removeFloater(const PendingReward& reward)
{
    _taken.push_back(&reward);
    auto found = std::ranges::find_if(_queue, [&](const Floater& each) {
        return !each->isBeg() && each->pendingReward && each->pendingReward->rewardType() == reward.rewardType()
            && each->pendingReward->equals(reward);
    });
    if (found != _queue.end())
        _queue.erase(found);
}

void GenericFloaterModel::removeFloatersFromUser(std::string_view userId)
{
    auto isTheirs = [&](const Floater& each) {
        const SocialGiftPendingReward* gift = each->isBeg() ? nullptr : each->socialGift();
        return gift && gift->sender && gift->sender->userId == userId;
    };
    std::vector<Floater> theirs;
    std::ranges::copy_if(_queue, std::back_inserter(theirs), isTheirs);
    std::erase_if(_queue, isTheirs);
    if (!_viral)
        return;
    for (auto each = theirs.rbegin(); each != theirs.rend(); ++each)
        _viral->acceptPendingReward(*(*each)->pendingReward, true);
}

}
