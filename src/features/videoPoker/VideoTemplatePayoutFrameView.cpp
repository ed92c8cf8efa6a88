#include "videoPoker/VideoTemplatePayoutFrameView.h"
#include "celebrations/GiftPopup.h"
#include "celebrations/WinSharing.h"
#include "core/IStatsController.h"
#include "doors/Accounts.h"
#include "doors/Drinks.h"
#include "doors/Rating.h"
#include "doors/Slots.h"
#include "player/PlayerModel.h"
#include "reflect/Describe.h"
#include "server/LoginModel.h"
#include "texts/LocUtil.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZTextInput.h"

namespace view {

namespace {

constexpr const char *usualLayout = "videoPoker/template/videoTemplatePayoutFrameView.json", *showing = "showPayoutFrame",
                     *hiding = "hidePayoutFrame", *hidingPost = "hidePayoutFrameWithFeedPost";
constexpr double restTime = 1; // seconds until the game goes on

}

VideoTemplatePayoutFrameView::VideoTemplatePayoutFrameView(Ref<const VideoPokerSpec> spec)
    : BaseView(spec->payoutFrameLayout.empty() ? usualLayout : spec->payoutFrameLayout)
    , _spec(std::move(spec))
{
    _showActivity = false;
    if (!_spec->themeName.empty()) {
        for (const Field& field : _spec->exactClass().fields()) {
            if (field.type().isPlain() && field.isReadable())
                setContextValue(field.name(), field.get(*_spec));
        }
    }
    setContextText("theme", _spec->themeName.empty() ? "TemplatePayoutFrame" : _spec->themeName);
    setContextValues(Value::map({{"clickBlock", false}, {"winAmount", ""}}));
}

void VideoTemplatePayoutFrameView::addedToStage()
{
    _clock = _processes->createMiniProcessManager("PayoutFrame");
}

void VideoTemplatePayoutFrameView::removeFromStage()
{
    _clock->tweens.completeAll();
    _clock = nullptr;
    if (std::exchange(_isShown, false))
        _slots->stopAutoKeepAlive();
}

void VideoTemplatePayoutFrameView::show(const char* control, bool isShown)
{
    if (auto* found = getControl(control, true))
        found->setVisible(isShown);
}

void VideoTemplatePayoutFrameView::play(const std::string& animation, Callback<> complete)
{
    if (auto running = playAnimation(animation, complete))
        _clock->tweens.add(animation, running);
    else if (complete)
        complete();
}

void VideoTemplatePayoutFrameView::offerSharing()
{
    const bool isOffered = _sharing->isOffered();
    show("openGraphButtonGroup", isOffered);
    show("okFeedCloseButton", !isOffered);
    show("sendFeedTextGroup", false);
}

void VideoTemplatePayoutFrameView::initPayoutFrameAndPlay(
    double winAmount, Ref<const GiftOffer> giftOffer, const std::string& ogRewardSignedData)
{
    _winAmount = std::trunc(winAmount);
    _giftOffer = std::move(giftOffer);
    _signedData = ogRewardSignedData;
    if (!(_winAmount > 0)) {
        later(0, [this] { finished->dispatch(); });
        return;
    }
    setContextValue("winAmount", util::LocUtil::numberToCurrency(_winAmount, false, false));
    _isWaiting = !isLoaded();
    if (!_isWaiting)
        showPayoutFrame();
}

void VideoTemplatePayoutFrameView::layoutComplete()
{
    offerSharing();
    if (std::exchange(_isWaiting, false))
        showPayoutFrame();
}

void VideoTemplatePayoutFrameView::layoutFailed()
{
    if (std::exchange(_isWaiting, false))
        finished->dispatch();
    BaseView::layoutFailed();
}

void VideoTemplatePayoutFrameView::showPayoutFrame()
{
    offerSharing();
    if (!std::exchange(_isShown, true))
        _slots->startAutoKeepAlive();
    setContextValue("clickBlock", true);
    play(showing);
    _sharing->askFor(messageInput());
    _story = Value::map({{"amount", _winAmount}, {"machinename", _spec->getThemeName()}, {"signeddata", _signedData}});
    for (int i = 0; i < getControlGroupLength("letterBoxing"); ++i)
        getControlFromGroup("letterBoxing", i)->setVisible(true);
    if (_stats)
        _stats->event({"Viral", "Feed", "big_win_displayed_video_poker", std::to_string(_spec->id)}, toUint32(_winAmount));
    showFeedGroup(!showGiftPopup(*this, _giftOffer.get(), _drinks.get()));
}

// Layouts that stand on those of the slot machines have it by another name.
kit::TextInput* VideoTemplatePayoutFrameView::messageInput() const
{
    auto* input = getTextInput("messageTextInput", true);
    return input ? input : getTextInput("postFeedGroup_messageTextInput", true);
}

void VideoTemplatePayoutFrameView::showFeedGroup(bool isShown)
{
    if (isShown)
        hideGiftPopup(*this);
    if (auto* input = messageInput())
        input->setVisible(isShown);
    for (const char* control : {"shareOnFacebook", "dismissButton"})
        show(control, isShown);
}

void VideoTemplatePayoutFrameView::hidePayoutFrame()
{
    if (!_isShown || _clock->tweens.has(hiding))
        return;
    _clock->tweens.complete(hidingPost);
    play(hidingPost);
    for (int i = 0; i < getControlGroupLength("letterBoxing"); ++i)
        getControlFromGroup("letterBoxing", i)->setVisible(false);
    _clock->tweens.complete(showing);
    play(hiding, bind([this] {
        setContextValue("clickBlock", false);
        later(restTime, [this] { finished->dispatch(); });
        _isShown = false;
        _slots->stopAutoKeepAlive();
        _giftOffer = nullptr;
    }));
}

}

namespace mediator {

void VideoTemplatePayoutFrameMediator::registerListeners()
{
    const auto onButton = [this](const char* id, auto triggered) {
        if (auto* button = getButton(id, true))
            listen(*button, display::EventType::Triggered, triggered);
    };
    onButton("shareOnFacebook", &VideoTemplatePayoutFrameMediator::share);
    onButton("dismissButton", &VideoTemplatePayoutFrameMediator::close);
    onButton("okFeedCloseButton", &VideoTemplatePayoutFrameMediator::close);
    onButton("closeSocialButton", [this] { view().showFeedGroup(); });
    onButton("SendGiftButton", &VideoTemplatePayoutFrameMediator::sendGift);
    for (int i = 0; i < getControlGroupLength("sendCheckBox"); ++i)
        listen(*getControlFromGroup("sendCheckBox", i), display::EventType::Triggered,
            &VideoTemplatePayoutFrameMediator::choseFriends);
}

void VideoTemplatePayoutFrameMediator::layoutComplete()
{
    listenOnce(*view().finished, [this] { player->enteringChatText = false; });
}

void VideoTemplatePayoutFrameMediator::choseFriends()
{
    bool isAnyChosen = false;
    for (int i = 0; i < getControlGroupLength("profile"); ++i) {
        const auto* box = getFromGroup<ui::controls::ZAZButton>("sendCheckBox", i);
        isAnyChosen |= box && box->isSelected() && getControlFromGroup("profile", i)->visible();
    }
    if (auto* send = getButton("screenshotSendGift", true))
        send->setEnabled(isAnyChosen);
}

void VideoTemplatePayoutFrameMediator::sendGift()
{
    if (const auto& offer = view().giftOffer())
        _playerService->sendGift(dataModel::social::SendGiftData(offer->id));
    view().showFeedGroup();
}

void VideoTemplatePayoutFrameMediator::share()
{
    constexpr int32_t usualFeed = 199;
    const int32_t feed = view().videoMachineSpec().bigWinFeedId;
    _sharing->publish({.feedId = feed > 0 ? feed : usualFeed,
                          .amount = view().winAmount(),
                          .story = view().openGraphObject(),
                          .explicitlyShared = _login->snSupportsFriends()},
        view().messageInput());
    close();
}

void VideoTemplatePayoutFrameMediator::close()
{
    view().hidePayoutFrame();
    if (_rating)
        _rating->onBigWin(view().winAmount());
    player->enteringChatText = false;
}

}
