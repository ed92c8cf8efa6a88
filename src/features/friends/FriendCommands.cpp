#include "friends/FriendCommands.h"
#include "base/Random.h"
#include "server/LoginModel.h"
#include "sharing/OpenGraphUtil.h"
#include "view/PopupManager.h"

namespace command {

namespace {

constexpr size_t enough = 12; // friends

}

void DisplayMFSViewCommand::execute(const dataModel::MFSRequestData& request, const Friends& friends)
{
    if (!_login->snSupportsFriends())
        return _popups->open("FacebookRequiredDialogView", {.queueable = false});
    _request = &request;
    _friends = friends;
    if (request.inviteSpecId <= 0 || friends.size() >= enough)
        return open();
    stay();
    listenOnce(_login->onLogout, &DisplayMFSViewCommand::finish);
    _permissions->checkInvitableFriendsPermission(bind([this](bool isGranted) {
        if (isGranted)
            return loadInvitableFriends();
        _permissions->loginForReadPermissions(bind([this](bool isGranted) {
            if (isGranted)
                return loadInvitableFriends();
            if (!_friends.empty())
                open();
            finish();
        }));
    }));
}

void DisplayMFSViewCommand::loadInvitableFriends()
{
    _network->loadInvitableFriends(bind([this](bool isKnown, const Friends& invitable) {
        if (isKnown)
            addInvitableFriends(invitable);
        if (isKnown || !_friends.empty())
            open();
        finish();
    }));
}

// Adds people at random, without duplicates.
void DisplayMFSViewCommand::addInvitableFriends(const Friends& ofNetwork)
{
    Friends invitable = _selector->invitable(ofNetwork);
    std::erase_if(invitable, [this](const auto& each) {
        return std::ranges::any_of(_friends, [&](const auto& known) { return known->networkUserId == each->networkUserId; });
    });
    while (_friends.size() < enough && !invitable.empty()) {
        const auto next = invitable.begin() + random().whole(0, int64_t(invitable.size()) - 1);
        _friends.push_back(*next);
        invitable.erase(next);
    }
}

void DisplayMFSViewCommand::open()
{
    // Once: the player may have tapped again while the friends were loaded.
    _popups->open<view::MakeFriendsView>(
        "MFSDialogView", {.queueable = false, .persist = true, .once = true}, *_request, _friends);
}

}
