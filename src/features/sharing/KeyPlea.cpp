#include "sharing/KeyPlea.h"
#include "doors/Friends.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/PublishFeedData.h"
#include "records/ViralSpecs.h"
#include "server/LoginModel.h"
#include "view/PopupManager.h"

namespace service {

using dataModel::PublishFeedData;

bool KeyPlea::isAllowed() const
{
    const auto feed = _specs->getSpec<dataModel::spec::ViralFeedSpec>(PublishFeedData::WANT_KEYS);
    return feed && _rules->canPostFeed(*feed);
}

bool KeyPlea::publish()
{
    if (!_login->snSupportsFriends()) {
        _popups->open("FacebookRequiredDialogView", {.queueable = false});
        return false;
    }
    auto feed = make<PublishFeedData>();
    feed->feedSpecId = PublishFeedData::WANT_KEYS;
    feed->customData = Value::map({{"kesid", _player->playerId}});
    _publish->dispatch(*feed);
    return true;
}

}
