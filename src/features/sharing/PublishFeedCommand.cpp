#include "sharing/PublishFeedCommand.h"
#include "base/Log.h"
#include "doors/Sharing.h"
#include "records/IGameSpecs.h"
#include "records/ViralSpecs.h"
#include "server/LoginModel.h"
#include "sharing/OpenGraphUtil.h"
#include "sounds/SoundManager.h"

namespace command::viral {

void PublishFeedCommand::execute(const dataModel::PublishFeedData& data)
{
    _data = &data;
    _feed = _specs->getSpec<dataModel::spec::ViralFeedSpec>(data.feedSpecId);
    if (!_feed) {
        log(Level::ERROR,
            "PublishFeedCommand::doPublish failed to find a feedSpec with feedSpecId: " + std::to_string(data.feedSpecId));
        _canceled->dispatch(0);
        return;
    }
    stay();
    listenOnce(_login->onLogout, &PublishFeedCommand::dialogEnded);
    const bool isStory
        = !_feed->openGraphStoryName.empty() && _login->snSupportsFriends() && !data.customData.isNone() && data.explicitlyShared;
    if (!isStory) {
        publishAsFeedPost();
        return;
    }
    _stories->checkPublishPermissions(bind([this](bool isGranted) {
        if (isGranted) {
            publishAsOpenGraph();
            return;
        }
        _stories->loginForPublishPermissions(bind([this](bool isGranted) {
            if (isGranted)
                publishAsOpenGraph();
            else
                publishAsFeedPost();
        }));
    }));
}

// The game doesn't wait for the network's answer.
void PublishFeedCommand::publishAsOpenGraph()
{
    _stories->makeOGPostFromFeed(*_feed, *_data);
    _posted->dispatch(_feed->id);
    finish();
}

void PublishFeedCommand::publishAsFeedPost()
{
    const bool hasNetwork = _login->snSupportsFriends();
    if (!_data->explicitlyShared || (hasNetwork && _feed->pauseOnFacebook)) {
        _canceled->dispatch(_feed->id);
        finish();
        return;
    }
    if (!hasNetwork) {
        _viral->publishFeed(*_feed, _data->appData, _data->to);
        finish();
        return;
    }
    // Mute the game while the network's dialog is open.
    _isQuiet = true;
    _sounds->muteSound("game");
    listenOnce(*_posted, &PublishFeedCommand::dialogEnded);
    listenOnce(*_canceled, &PublishFeedCommand::dialogEnded);
    listenOnce(*_reload, &PublishFeedCommand::dialogEnded); // it drops a post that the server still prepares
    _viral->publishFeed(*_feed, _data->appData, _data->to);
}

void PublishFeedCommand::dialogEnded()
{
    if (_isQuiet)
        _sounds->unmuteSound("game");
    finish();
}

}
