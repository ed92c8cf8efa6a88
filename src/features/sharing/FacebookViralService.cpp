#include "sharing/FacebookViralService.h"
#include "base/Log.h"
#include "core/ErrorManager.h"
#include "core/StringUtil.h"
#include "data/Json.h"
#include "doors/SocialNetwork.h"
#include "records/MessagePopupContent.h"
#include "records/PublishFeedData.h"
#include "records/ViralSpecs.h"
#include "server/ServiceHub.h"
#include "texts/Translation.h"

// The part that sends requests and posts. FacebookViralRequests.cpp has the part for incoming requests.
namespace service {

using namespace dataModel;
using util::StringUtil::join;

void FacebookViralService::postConstruct()
{
    BaseViralService::postConstruct();
    listen(*_networkRequests, [this] { readRequests(); });
    listen(*_networkRequestSent, &FacebookViralService::requestSent);
    listen(*_networkRequestCanceled, [this] { dialogEnded(); });
    listen(*_networkFeedPosted, &FacebookViralService::feedPosted);
    listen(*_networkFeedCanceled, [this] { dialogEnded(); });
    readRequests();
}

void FacebookViralService::forgetPlayer()
{
    BaseViralService::forgetPlayer();
    _requests.clear();
    _dialogWatch.cancel();
    _poll.cancel(); // LoadPlayerCommand starts it again for the next player
    _stories.clear();
}

void FacebookViralService::sendRequest(
    const spec::ViralRequestSpec& kind, const Value& moreFields, const Names& to, const Names& toNames)
{
    Value fields
        = Value::map({{"recipients", join(to, ",")}, {"recipientNames", join(toNames, ",")}, {"requestSpecId", kind.id}});
    for (const auto& [name, value] : moreFields.entries())
        fields.set(name, value);
    ask("common/buildRequest", fields, [this](const Value& built) { openDialog(&IFacebookService::sendRequest, built); });
}

void FacebookViralService::publishFeed(const spec::ViralFeedSpec& kind, int32_t appData, const std::string& to)
{
    ask("common/buildFeed", {{"feedSpecId", kind.id}, {"appData", appData}, {"to", to.empty() ? Value(nullptr) : Value(to)}},
        [this, id = kind.id](const Value& built) {
            if (built["specId"].isNone()) // the server has no content for this post
                _networkFeedCanceled->dispatch(id);
            else
                openDialog(&IFacebookService::publishFeed, built);
        });
}

void FacebookViralService::openDialog(void (IFacebookService::*dialog)(const Value&), const Value& content)
{
    constexpr double patience = 30;
    _dialogWatch = later(patience, &FacebookViralService::dialogForgotten);
    ((*_network).*dialog)(content);
}

void FacebookViralService::dialogEnded()
{
    _dialogWatch.cancel();
    goOnLater();
}

void FacebookViralService::dialogForgotten()
{
    log(Level::WARNING, "A dialog of the social network has given no answer");
    auto info = make<RequestSentInfo>();
    info->facebookError = true;
    goOnLater();
    _requestResult->dispatch(*info);
}

void FacebookViralService::requestSent(const Value& kindAndReceivers)
{
    auto info = make<RequestSentInfo>();
    info->requestSpecId = kindAndReceivers[size_t(0)].toInt32();
    for (const Value& id : kindAndReceivers[1].items())
        info->recipientIds.push_back(id.toText());
    _dialogWatch.cancel();
    _playerModel->chipsForFriends = 0;
    _requestResult->dispatch(*info);
    goOn();
}

void FacebookViralService::confirmRequestSent(const RequestSentInfo& info)
{
    _dialogWatch.cancel();
    if (info.facebookError)
        return;
    report("common/requestSent", {{"recipients", join(info.recipientIds, ",")}, {"requestSpecId", info.requestSpecId}},
        [this, kind = info.requestSpecId] {
            constexpr int32_t invitation = 1;
            if (kind == invitation)
                _players->updatePlayerDataWhenReady();
        });
}

void FacebookViralService::feedPosted(int32_t specId)
{
    _dialogWatch.cancel();
    report("common/feedSent", {{"feedSpecId", specId}}, [this] { _players->updatePlayerDataWhenReady(); });
    if (specId == dataModel::PublishFeedData::WANT_KEYS)
        _showPopup->tell({.title = util::i18n::Translation::get("UI", "mystery_chest_facebook_share_title"),
            .message = util::i18n::Translation::get("UI", "mystery_chest_facebook_share_message")});
    goOn();
}

void FacebookViralService::postOpenGraph(const std::string& story, const Value& parameters, Callback<const Value&> done)
{
    log(Level::DEBUG, "Posting a story: " + story);
    const std::string path = "/me/" + *_appNameSpace + ":" + story;
    _network->api(path, bind([this, done](const Value& answer) {
        if (IFacebookService::hasFailed(answer)) {
            const std::string failure = json::write(answer);
            log(Level::ERROR, "FacebookViralService::postOpenGraph FAIL " + failure);
            hub->errors->reportClientError(
                {.name = "FacebookViralService::postOpenGraph FAIL", .message = "", .details = Value::map({{"fail", failure}})});
        } else
            report("common/ogSent", {}, [] {});
        done(answer);
    }),
        parameters, "POST");
}

}
