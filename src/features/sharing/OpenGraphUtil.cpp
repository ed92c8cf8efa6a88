#include "sharing/OpenGraphUtil.h"
#include "base/Log.h"
#include "core/IStatsController.h"
#include "data/Json.h"
#include "doors/Sharing.h"
#include "doors/SocialNetwork.h"
#include "player/PlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/PublishFeedData.h"
#include "records/ViralSpecs.h"
#include "resources/ResourceManager.h"
#include "server/ExperimentModel.h"
#include "texts/Translation.h"

namespace service {

void OpenGraphUtil::loginForPublishPermissions(Granted done)
{
    _network->loginWithPublishPermissions({"publish_actions"}, afterLogin("publish_actions", std::move(done)));
}

void OpenGraphUtil::loginForReadPermissions(Granted done)
{
    _network->loginWithReadPermissions({"user_friends"}, afterLogin("user_friends", std::move(done)));
}

OpenGraphUtil::Granted OpenGraphUtil::afterLogin(const char* permission, Granted done)
{
    return bind([this, permission, done](bool success) {
        if (success)
            check(permission, done);
        else
            done(false);
    });
}

void OpenGraphUtil::check(const char* permission, Granted done)
{
    _network->api("/me/permissions", bind([this, permission, done](const Value& answer) {
        const bool granted = isGranted(permission, answer);
        log(Level::DEBUG, std::string("The network ") + (granted ? "grants " : "does not grant ") + permission);
        done(granted);
    }));
}

bool OpenGraphUtil::isGranted(std::string_view permission, const Value& answer) const
{
    const bool isBare = answer.kind() == Value::Kind::List && answer.size() > 0;
    const Value& list = isBare ? answer : answer["data"];
    if (list.isNone())
        return false;
    _stats->event({"Service", "fb_graph", "response_type", isBare ? "array" : "object"});
    if (list.kind() != Value::Kind::List)
        return list[permission].truth();
    const auto found
        = std::ranges::find_if(list.items(), [&](const Value& each) { return each["permission"] == Value(permission); });
    return found != list.items().end() && (*found)["status"] == Value("granted");
}

void OpenGraphUtil::makeOGPostFromFeed(
    const dataModel::spec::ViralFeedSpec& feed, const dataModel::PublishFeedData& data, Callback<const Value&> done)
{
    auto say = [&](const std::string& text) { return util::i18n::Translation(text).get({_player->firstName(), data.appData}); };
    auto address = [&](const std::string& asset) { return _resources ? _resources->getFinalUrl(asset) : asset; };
    const bool hasImage = !data.imageUrl.empty();
    const std::string image = address(hasImage ? data.imageUrl : feed.picture);
    const Value object = Value::map({{"title", say(feed.name)}, {"url", "https://" + *_canvasPage}, {"image", image},
        {"description", say(feed.description)}, {"data", data.customData}});

    // A story is marked as shared on purpose if the player has written a message, or if the last one was long enough ago. Friends
    // are only notified of those.
    const Date last = _player->getLastOpenGraphSentById(feed.id);
    const double minutes = (epochNow() - last.milliseconds) / 60'000;
    const bool isTooSoon = last.isSet() && minutes < feed.minutesBetweenShare;
    const bool isExplicit = !data.message.empty() || (data.explicitlyShared && !isTooSoon);
    if (isExplicit)
        _player->addOpenGraphSentById(feed.id);

    Value story = Value::map({{feed.openGraphObjectName, json::write(object)}, {"ref", feed.ref}});
    if (!data.message.empty())
        story.set("message", data.message);
    story.set("fb:explicitly_shared", isExplicit);
    auto isVariant
        = [&](const char* variant) { return _experiments->has(enums::ActiveExperiments::BIG_WIN_SCREENSHOT, variant); };
    if (hasImage && isVariant("attached_photo")) {
        story.set("image[0][url]", image);
        story.set("image[0][user_generated]", true);
    }
    if (hasImage && (isVariant("separate_photo") || isVariant("thumb_and_separate_photo"))) {
        Value photo = Value::map({{"url", image}});
        if (!data.message.empty())
            photo.set("caption", data.message);
        _network->api("/me/photos", bind([](const Value& answer) {
            if (IFacebookService::hasFailed(answer))
                log(Level::WARNING, "Failed to upload Facebook photo");
        }),
            photo, "POST");
    }
    _viral->postOpenGraph(feed.openGraphStoryName, story, std::move(done));
}

}
