#include "doors/Friends.h"
#include "doors/Profiles.h"
#include "friends/MFSDialogView.h"
#include "kit/ListSource.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/ViralSpecs.h"
#include "records/ViralUtil.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZTiledList.h"

namespace {

// Lists all friends of the player, those online first, to invite them, send them gifts, and see their profiles.
class GenericViewMediator : public mediator::BaseDialog2ViewMediator {
    void registerListeners() override
    {
        addButtonListeners("inviteButton", [this] { choose(util::ViralUtil::INVITE_REQUEST_ID); });
        addButtonListeners("giftButton", [this] { choose(util::ViralUtil::CHIP_GIFT_REQUEST_ID); });
        listen(getTiledRowsList("friendList"), display::EventType::Change, &GenericViewMediator::visit);
        listen(_selector->onFriendsUpdated, &GenericViewMediator::show);
        listen(*_statusChanged, &GenericViewMediator::show);
        show();
        listenOnce(_selector->onFriendsUpdated, [this] {
            later(0, [this] { _service->getOnlineFriends(); }); // it is still busy with the answer that has brought them
        });
        _service->getFriends(); // some may have joined or left since the start
    }
    void show()
    {
        std::vector<Value> rows(_player->friends().begin(), _player->friends().end());
        setContextValue("isAlone", rows.empty());
        if (auto* list = getTiledRowsList("friendList"))
            list->setDataProvider(make<kit::ListCollection>(std::move(rows)));
    }
    // A friend who doesn't play yet has no profile here, and is invited instead.
    void visit()
    {
        auto* list = getTiledRowsList("friendList");
        const auto player = list->selectedItem().as<const dataModel::PlayerSummary>();
        if (!player)
            return;
        list->setSelectedIndex(-1);
        if (player->status == dataModel::PlayerSummary::INVITE)
            choose(util::ViralUtil::INVITE_REQUEST_ID);
        else if (_profiles)
            _profiles->getPlayerProfile(player->userId, true);
    }
    void choose(int32_t kind)
    {
        const auto spec = _specs->getSpec<dataModel::spec::ViralRequestSpec>(kind);
        if (!spec)
            return;
        auto request = make<dataModel::MFSRequestData>();
        request->requestSpecId = kind;
        if (kind == util::ViralUtil::INVITE_REQUEST_ID)
            request->inviteSpecId = kind;
        _chooseFriends->dispatch(*request, _selector->getFriendListForRequest(*spec));
    }

    Inject<model::IGameSpecs> _specs;
    Inject<model::IMFSModel> _selector;
    Inject<model::PlayerModel> _player;
    Inject<service::IFriendService> _service;
    InjectOptional<service::IStatsService> _profiles;
    Inject<signals::DisplayMFSPopupSignal> _chooseFriends;
    Inject<BaseSignal> _statusChanged{"UpdateFriendsStatusSignal"};
};

}

void view::offerFriends(Kernel& k)
{
    offerDialog<GenericViewMediator>(k, "GenericView", "friendsViewLayout.json");
}
