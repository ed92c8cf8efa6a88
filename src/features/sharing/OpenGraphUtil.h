#pragma once
#include "base/Callback.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace dataModel {
struct PublishFeedData;
}
namespace dataModel::spec {
struct ViralFeedSpec;
}
namespace model {
class ExperimentModel;
class PlayerModel;
}
namespace resources {
class ResourceManager;
}

namespace service {

class IFacebookService;
class IStatsController;
class IViralService;

// Publishes stories on the player's page at the social network. Also checks the permissions that stories and lists of friends
// need.
class OpenGraphUtil : public Scoped {
public:
    using Granted = Callback<bool>;
    void checkPublishPermissions(Granted done) { check("publish_actions", std::move(done)); }
    void checkInvitableFriendsPermission(Granted done) { check("user_friends", std::move(done)); }
    // Asks the player for the permission. It can be refused even with a login, so it is checked afterwards.
    void loginForPublishPermissions(Granted done);
    void loginForReadPermissions(Granted done);

    void makeOGPostFromFeed(
        const dataModel::spec::ViralFeedSpec&, const dataModel::PublishFeedData&, Callback<const Value&> done = {});

private:
    void check(const char* permission, Granted done);
    Granted afterLogin(const char* permission, Granted done);
    bool isGranted(std::string_view permission, const Value& answer) const;

    Inject<IFacebookService> _network;
    Inject<IViralService> _viral;
    Inject<IStatsController> _stats;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::PlayerModel> _player;
    InjectOptional<resources::ResourceManager> _resources;
    InjectOptional<std::string> _canvasPage{"fbCanvasPageURL"};
};

}
