#pragma once
#include "records/PublishFeedData.h"
#include "wiring/Command.h"
#include "wiring/Inject.h"

namespace dataModel::spec {
struct ViralFeedSpec;
}
namespace model {
class IGameSpecs;
class LoginModel;
}
namespace service {
class IViralService;
class OpenGraphUtil;
}
namespace sounds {
class SoundManager;
}

namespace command::viral {

// Tells the player's friends about a success: as a story if the player has permitted it, otherwise as a post that can be
// checked first. Ends in "fb_feed_posted" or "fb_feed_canceled". Players without the network are offered its login.
class PublishFeedCommand : public Command {
public:
    void execute(const dataModel::PublishFeedData&);

private:
    void publishAsOpenGraph();
    void publishAsFeedPost();
    void dialogEnded();

    Ref<const dataModel::PublishFeedData> _data;
    Ref<const dataModel::spec::ViralFeedSpec> _feed;
    bool _isQuiet = false; // the game is muted while the network's dialog is open

    Inject<model::IGameSpecs> _specs;
    Inject<model::LoginModel> _login;
    Inject<service::IViralService> _viral;
    Inject<service::OpenGraphUtil> _stories;
    Inject<sounds::SoundManager> _sounds;
    Inject<BaseSignal> _posted{"fb_feed_posted"}, _canceled{"fb_feed_canceled"}, _reload{"ReloadClientSignal"};
};

}
