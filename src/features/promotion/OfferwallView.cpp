#include "promotion/OfferwallView.h"
#include "ads/RewardedVideo.h"
#include "base/Random.h"
#include "core/IStatsController.h"
#include "device/Browser.h"
#include "doors/Ads.h"
#include "player/PlayerModel.h"
#include "promotion/CampaignPicture.h"
#include "records/CrossPromoSpecs.h"
#include "records/CurrencyType.h"
#include "records/IGameSpecs.h"
#include "records/MessagePopupContent.h"
#include "texts/Translation.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZButton.h"
#include "viewLayout/LayoutGroup.h"
#include "wiring/Injector.h"

namespace mediator {

namespace {

constexpr const char *video = "videoOffersLayout", *game = "xpromoOffersLayout", *others = "otherOffersLayout";

}

void OfferwallViewMediator::registerListeners()
{
    addButtonListeners("videoOffers", &OfferwallViewMediator::watchVideo);
    addButtonListeners("xpromoOffers", &OfferwallViewMediator::followCampaign);
    addButtonListeners("otherOffers", &OfferwallViewMediator::openWall);
    const bool isForZolts = view().currency == enums::CurrencyType::ZOL_TS;
    layout().skinControl("currencyType", isForZolts ? "Common/FreeZolts" : "Common/FreeChips");
    layout().skinDisplayObject(getControl("tasks", true), isForZolts ? "Offers/TasksZolts" : "Offers/Tasks");
    chooseOthers();
    if (isForZolts)
        setShown(game, false);
    else
        showCampaign();
    settle();
}

// Columns

bool OfferwallViewMediator::isShown(const char* column) const
{
    const auto* group = getControl(column);
    return group && group->visible();
}

void OfferwallViewMediator::chooseOthers()
{
    constexpr double wallShare = 0.25; // probability of the tasks if both are available
    const bool isPending = !_videos->isGrantApproved();
    bool hasVideo = !isPending && mayOfferVideo(), hasWall = !isPending && _wall->available();
    if (hasVideo && hasWall)
        (random().uniform() > wallShare ? hasWall : hasVideo) = false;
    if (!hasVideo)
        setShown(video, false);
    if (!hasWall)
        setShown(others, false);
}

bool OfferwallViewMediator::mayOfferVideo()
{
    constexpr double hour = 3'600'000, rest = 24; // rest: hours until more videos may be watched
    if (view().currency == enums::CurrencyType::ZOL_TS || !_videos->isVideoAvailable(enums::CurrencyType::CHIPS))
        return false;
    const auto& watched = _player->lastWatchedApplovin;
    return int32_t(watched.size()) < service::videoQuota(*_specs)
        || (!watched.empty() && std::floor((epochNow() - watched.front().milliseconds) / hour) > rest);
}

void OfferwallViewMediator::settle()
{
    const int left = isShown(video) + isShown(game) + isShown(others);
    if (left == 0)
        later(0, [this] { closeDialog(); });
    else if (left == 1)
        narrow();
    if (auto* row = getLayoutGroup("offerButtons")) {
        row->setSkipInvisible(true);
        row->invalidate();
    }
}

void OfferwallViewMediator::narrow()
{
    auto *column = getControl(video), *background = getControl("background"), *close = getControl("closeButtonGroup");
    if (!column || !background || std::exchange(_isNarrow, true))
        return;
    setShown("divider", false);
    const double width = column->width();
    background->setWidth(background->width() - width);
    background->setX(background->x() + width / 2);
    if (close)
        close->setX(close->x() - width / 2);
}

// Other game

void OfferwallViewMediator::showCampaign()
{
    if (_campaigns) {
        _campaigns->init();
        _campaign = _campaigns->nextInterstitial();
    }
    if (!_campaign || _campaign->variants.isEmpty() || !_campaigns->hasTicket(*_campaign))
        return setShown(game, false);
    _campaigns->recordLastSeenPromotion(_campaign->campaignName);
    write("title", _campaign->title);
    const auto variant = _campaigns->getCampaignVariantSpec(*_campaign);
    if (!variant)
        return;
    write("objectiveMessage", util::i18n::Translation(variant->message).get());
    if (!variant->spine.empty()) {
        auto* holder = getControl<display::Container>("rewardContainer");
        if (auto* figure = dynamic_cast<ui::controls::VAVIvade*>(view().instantiateStyle("spineStyle", holder).get())) {
            figure->setLayoutName(variant->spine);
            count("xpromo_impression");
        }
    } else if (!variant->image.empty())
        showPicture(*variant);
}

void OfferwallViewMediator::showPicture(const dataModel::spec::CrossPromoVariantSpec& variant)
{
    _picture = _injector->make<CampaignPicture>();
    _picture->show(getZAZImage("imageContainer"), variant.image, bind([this](bool isThere) {
        if (isThere)
            return count("xpromo_impression");
        setShown(game, false);
        settle();
    }));
}

void OfferwallViewMediator::count(const char* action) const
{
    _stats->event({"Marketing", action, _campaign->campaignName, "offerwall"});
}

void OfferwallViewMediator::followCampaign()
{
    if (!_campaign)
        return;
    count("xpromo_click");
    _browser->open(_campaigns->replaceClickURL(*_campaign, "OfferWall"), true);
    closeDialog();
}

// Videos and tasks

void OfferwallViewMediator::watchVideo()
{
    if (_videos->isVideoAvailable(view().currency)) {
        getControl<kit::Button>("videoOffers")->setEnabled(false); // a second tap would find no video
        return _videos->displayVideo(view().currency, bind(&OfferwallViewMediator::completed));
    }
    _showPopup->tell({.title = util::i18n::Translation::get("UI", "no_videos_available_title"),
        .message = util::i18n::Translation::get("UI", "no_videos_available_message")});
}

void OfferwallViewMediator::openWall()
{
    getControl<kit::Button>("otherOffers")->setEnabled(false); // one wall is enough
    const auto done = bind(&OfferwallViewMediator::completed);
    if (view().currency == enums::CurrencyType::ZOL_TS)
        _wall->showZoltsOfferwall(done);
    else
        _wall->showChipsOfferwall(done);
}

void OfferwallViewMediator::completed()
{
    constexpr double untilClose = 0.2; // seconds
    later(untilClose, [this] { view().removeFromParent(true); });
}

}
