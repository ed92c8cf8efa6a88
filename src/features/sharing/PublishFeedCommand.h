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

// Tells the player's friends as a story, if he allows it, or else as a post that he sees before. Ends in "fb_feed_posted" or
// "fb_feed_canceled"; players without the network are offered its login.
class PublishFeedCommand : public Command {
public:
    void execute(const dataModel::PublishFeedData&);

private:
    void publishAsOpenGraph();
    void publishAsFeedPost();
    void dialogEnded();

    Ref<const dataModel::PublishFeedData> _data;
    Ref<const dataModel::spec::ViralFeedSpec> _feed;
    bool _isQuiet = false; // the game, while a dialog is open

    Inject<model::IGameSpecs> _specs;
    Inject<model::LoginModel> _login;
    Inject<service::IViralService> _viral;
    Inject<service::OpenGraphUtil> _stories;
    InjectOptional<sounds::SoundManager> _sounds;
    Inject<BaseSignal> _posted{"fb_feed_posted"}, _canceled{"fb_feed_canceled"};
};

}
