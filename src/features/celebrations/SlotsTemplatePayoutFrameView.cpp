#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "celebrations/GiftPopup.h"
#include "celebrations/WinSharing.h"
#include "core/IStatsController.h"
#include "device/Browser.h"
#include "display/Image.h"
#include "display/Stage.h"
#include "doors/Accounts.h"
#include "doors/Drinks.h"
#include "doors/Rating.h"
#include "doors/Sharing.h"
#include "doors/Slots.h"
#include "kit/Services.h"
#include "server/LoginModel.h"
#include "sounds/ISoundManager.h"
#include "texts/LocUtil.h"
#include "time/Tween.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZTextInput.h"

namespace view {

using dataModel::GrantableGeneric;
using util::i18n::Translation;

namespace {

constexpr const char* usualLayout = "slots/template/slotsTemplatePayoutFrameView.json";
constexpr double rollDelay = 0.3, rollTime = 1.4, bigRollTime = 2.6; // seconds
constexpr const char* backgrounds[] = {"bigWinBackground", "bigWinBonusBackground", "bigWinFreeSpinBackground"};

struct Look {
    const char *title, *background, *counter;
};
constexpr Look looks[] = { // by type of win
    {"{Slots.payout_big_win}", backgrounds[0], "big_win_displayed"},
    {"{Slots.payout_big_bonus}", backgrounds[1], "big_win_displayed_bonus_game"},
    {"{Slots.payout_free_spins}", backgrounds[2], "big_win_displayed_free_spins_total"},
    {"{Slots.payout_big_win}", backgrounds[2], nullptr}};

}

SlotsTemplatePayoutFrameView::SlotsTemplatePayoutFrameView(Game game)
    : BaseView(game.layout.empty() ? usualLayout : game.layout)
    , _game(std::move(game))
    , _coins(make<CoinSpray>(*this))
{
    _showActivity = false;
    if (!_game.fields.isNone())
        setContextValues(_game.fields);
    setContextText("theme", _game.theme);
    setContextValues(Value::map({{"clickBlock", false}, {"winAmount", ""}}));
}

SlotsTemplatePayoutFrameView::SlotsTemplatePayoutFrameView()
    : SlotsTemplatePayoutFrameView(Game())
{
}

SlotsTemplatePayoutFrameView::SlotsTemplatePayoutFrameView(const SlotMachineSpec& machine)
    : SlotsTemplatePayoutFrameView(Game{.id = machine.id,
        .name = machine.getThemeName(),
        .theme = machine.theme(),
        .layout = machine.payoutFrameLayout(),
        .fields = machine.plainFields(),
        .machine = &machine})
{
}

void SlotsTemplatePayoutFrameView::addedToStage()
{
    _clock = _processes->createMiniProcessManager("PayoutFrame");
    _particleClock = _processes->createMiniProcessManager("PayoutFrame_Particles");
}

void SlotsTemplatePayoutFrameView::removeFromStage()
{
    _clock->tweens.completeAll();
    _clock = _particleClock = nullptr;
    if (std::exchange(_isShown, false))
        _slots->stopAutoKeepAlive();
}

void SlotsTemplatePayoutFrameView::play(const std::string& animation, Callback<> complete)
{
    if (auto running = layout().animation.playAnimation(animation, animations::Targets(*this), complete, layout()))
        _clock->tweens.add(animation, running);
    else
        complete();
}

Value SlotsTemplatePayoutFrameView::openGraphObject(const Win& win) const
{
    const auto& machine = _game.machine;
    Value story = Value::map({{"amount", win.amount}, {"machinename", _game.name}});
    if (machine && (win.type == Bonus || win.type == FreeSpins))
        story.set("bonusname", win.type == Bonus ? machine->getBonusMatchName() : machine->getScatterBonusName());
    story.set("signeddata", win.ogRewardSignedData);
    return story;
}

// The frame

void SlotsTemplatePayoutFrameView::initPayoutFrameAndPlay(Win win)
{
    if (!(win.amount > 0)) {
        later(0, [this] { finished->dispatch(); });
        return;
    }
    _win = std::move(win);
    _isWaiting = !isLoaded();
    if (!_isWaiting)
        showPayoutFrame();
}

void SlotsTemplatePayoutFrameView::layoutComplete()
{
    if (getControl("shareWithFriendsText", true))
        layout().colorControl("shareWithFriendsText", "PayoutFrame/FontColor", -1, 0xFFFFFF);
    if (std::exchange(_isWaiting, false))
        showPayoutFrame();
}

// Without its layout the frame is skipped, so that the game continues.
void SlotsTemplatePayoutFrameView::layoutFailed()
{
    if (std::exchange(_isWaiting, false))
        finished->dispatch();
    BaseView::layoutFailed();
}

void SlotsTemplatePayoutFrameView::showPayoutFrame()
{
    if (!_sharing->isOffered())
        _win.picture = nullptr;
    if (!std::exchange(_isShown, true))
        _slots->startAutoKeepAlive();
    setTouchable(true);
    const Look& look = looks[_win.type];
    for (const char* background : backgrounds)
        setShownIfThere(background, background == look.background);
    setContextValue("payoutFrameBGName", look.background);
    _backgroundAnimation = std::string(look.background) + "Anim";

    setShownIfThere("clickBlocker", true);
    setContextValue("clickBlock", true);
    setContextText("winAmount", util::LocUtil::numberToCurrency(_win.amount, false, false));
    for (int i = 0; i < getControlGroupLength("letterBoxing"); ++i)
        getControlFromGroup("letterBoxing", i)->setVisible(true);
    write("payoutYouWonText", Translation(look.title).get()); // layouts may use letters that don't translate by themselves
    if (auto* amount = getLabel("payoutAmount"))
        _clock->tweens.add("payoutAmount",
            Tween::number(0, _win.amount, _win.isBig ? bigRollTime : rollTime, bind([amount](double shown) {
                amount->setText(util::LocUtil::numberToCurrency(std::round(shown), false, false));
            }),
                {.delay = rollDelay}));
    if (auto* underlay = getControl("payoutFrameUnderlay", true))
        underlay->setTouchable(_win.isBig);
    setShownIfThere("payoutCongratsText", _win.isBig);
    showFeedGroup(false);
    play(_backgroundAnimation);
    if (_win.isBig)
        showBigWin();
    else
        play("showPayoutFrame", bind(&SlotsTemplatePayoutFrameView::hidePayoutFrame));

    _coins->start();
}

void SlotsTemplatePayoutFrameView::showBigWin()
{
    _stats->event({"Viral", "Feed", _game.machine ? looks[_win.type].counter : _game.counter, std::to_string(_game.id)},
        toUint32(_win.amount));
    _sharing->askFor(messageInput());
    const char* withFeedPost = "showPayoutFrameWithFeedPost"; // layouts for video poker have only the other one
    play(layout().animation.hasAnimation(withFeedPost) ? withFeedPost : "showPayoutFrame");
    if (_win.picture)
        showPicture();
    else
        showGiftOffer();
}

// Big wins with a picture of the machine

void SlotsTemplatePayoutFrameView::showPicture()
{
    if (auto* place = getControl<display::Container>("screenshotContainer", true)) {
        auto thumbnail = make<display::Image>(display::Texture::fromBitmap(*_win.picture));
        thumbnail->setName("screenshotThumbnail");
        const double scale = place->height() / thumbnail->height();
        thumbnail->setScaleX(scale);
        thumbnail->setScaleY(scale);
        place->addChild(thumbnail);
        place->setVisible(true);
    }
    if (auto* attach = getButton("attachScreenshot", true))
        attach->setSelected(true);
    _sharing->askFor(getTextInput("facebookShareMessageTextInput", true));
    showFeedGroup(false);
    setShownIfThere("okFeedCloseButton", false);
    showPictureGift();
    for (const char* id : {"screenshotFacebookShare", "screenshotGiftSend"}) { // the gift comes after the story
        if (auto* panel = getControl(id, true)) {
            const bool isFirst = id == std::string_view("screenshotFacebookShare");
            panel->setAlpha(isFirst);
            panel->setVisible(isFirst);
            panel->setTouchable(isFirst);
        }
    }
    play("showBigWinScreenshot");
}

void SlotsTemplatePayoutFrameView::showPictureGift()
{
    const GiftOffer* offer = _win.giftOffer.get();
    const GrantableGeneric* reward
        = offer && !offer->recipients.empty() && !offer->rewards.empty() ? offer->rewards[0].get() : nullptr;
    const char* icon = !reward                                            ? nullptr
        : reward->grantType() == GrantableGeneric::DRINK_CLASS            ? "giftItem"
        : reward->grantType() == GrantableGeneric::SOCIAL_SPIN_CLASS      ? "socialSpinsGift"
        : reward->grantType() == GrantableGeneric::TOURNAMENT_ENTRY_CLASS ? "tournamentGift"
                                                                          : nullptr;
    if (!icon) {
        _win.giftOffer = nullptr;
        return;
    }
    for (const char* each : {"giftItem", "socialSpinsGift", "tournamentGift"})
        setShownIfThere(each, each == std::string_view(icon));
    if (const auto drink = _drinks ? _drinks->getSpec(toInt32(reward->specId)) : nullptr;
        drink && icon == std::string_view("giftItem")) {
        if (auto* image = getZAZImage(icon, true))
            image->setImageUrl(drink->iconName);
    }
    for (int i = 0; i < getControlGroupLength("profile"); ++i) {
        const bool isThere = size_t(i) < offer->recipients.size();
        getControlFromGroup("profile", i)->setVisible(isThere);
        if (!isThere)
            continue;
        if (auto* box = getFromGroup<ui::controls::ZAZButton>("sendCheckBox", i))
            box->setSelected(true);
        if (auto* picture = getFromGroup<ui::controls::ProfilePicBase>("profilePicture", i))
            picture->setPlayerId(offer->recipients[size_t(i)]);
    }
    if (auto* send = getButton("screenshotSendGift", true))
        send->setEnabled(true);
}

void SlotsTemplatePayoutFrameView::removePicture()
{
    if (!_win.picture)
        return;
    _win.picture = nullptr;
    if (auto* place = getControl<display::Container>("screenshotContainer", true)) {
        place->removeChildren(0, -1, true);
        place->setVisible(false);
    }
}

kit::TextInput* SlotsTemplatePayoutFrameView::messageInput() const
{
    auto* input = getTextInput("postFeedGroup_messageTextInput", true);
    return input ? input : getTextInput("messageTextInput", true);
}

void SlotsTemplatePayoutFrameView::showFeedGroup(bool isShown)
{
    if (isShown)
        hideGiftPopup(*this);
    const bool isOffered = _sharing->isOffered();
    setShownIfThere("openGraphButtonGroup", isShown && isOffered);
    for (const char* control : {"postFeedGroup_messageTextInput", "messageTextInput", "shareOnFacebook", "dismissButton"})
        setShownIfThere(control, isShown);
    setShownIfThere("okFeedCloseButton", isShown && !isOffered);
    setShownIfThere("sendFeedTextGroup", false); // the login decides whether friends see the story
}

void SlotsTemplatePayoutFrameView::showGiftOffer()
{
    if (!showGiftPopup(*this, _win.giftOffer.get(), _drinks.get()))
        showFeedGroup();
}

void SlotsTemplatePayoutFrameView::hidePayoutFrame()
{
    if (!_isShown || _clock->tweens.has("hidePayoutFrame"))
        return;
    setTouchable(false); // a second click would share the win twice
    for (int i = 0; i < getControlGroupLength("letterBoxing"); ++i)
        getControlFromGroup("letterBoxing", i)->setVisible(false);
    for (const std::string& animation : {_backgroundAnimation, std::string("showPayoutFrame"), std::string("payoutAmount")})
        _clock->tweens.complete(animation);
    if (_win.isBig) {
        _clock->tweens.complete("showPayoutFrameWithFeedPost");
        play("hidePayoutFrameWithFeedPost");
    }
    if (_win.picture) {
        _clock->tweens.complete("showBigWinScreenshot");
        play("hideBigWinScreenshot");
    }
    play("hidePayoutFrame", bind(&SlotsTemplatePayoutFrameView::payoutFrameFinished));
    if (auto* underlay = getControl("payoutFrameUnderlay", true))
        underlay->setTouchable(false);
    setShownIfThere("clickBlocker", false);
    setContextValue("clickBlock", false);
}

void SlotsTemplatePayoutFrameView::payoutFrameFinished()
{
    for (const char* background : backgrounds)
        setShownIfThere(background, false);
    showFeedGroup(false);
    setShownIfThere("SocialGiftingPopup", false);
    removePicture();
    write("payoutAmount", "");
    if (auto* message = messageInput())
        message->setText(""); // it was about this win
    _coins->stop();
    later(_coins->fallTime(), [this] { finished->dispatch(); });
    _isShown = false;
    _slots->stopAutoKeepAlive();
    if (_win.isBig && _rating)
        _rating->onBigWin(_win.amount);
}

}

namespace mediator {

void SlotsTemplatePayoutFrameMediator::registerListeners()
{
    for (const char* id : {"SendGiftButton", "screenshotSendGift"}) {
        listen(getButton(id, true), display::EventType::Triggered, [this] { _sounds->playSoundFromList("UI_Global_Gift_Give"); });
    }
    listen(getButton("shareOnFacebook", true), display::EventType::Triggered, &SlotsTemplatePayoutFrameMediator::share);
    listen(getButton("dismissButton", true), display::EventType::Triggered, [this] { view().hidePayoutFrame(); });
    listen(getButton("okFeedCloseButton", true), display::EventType::Triggered, [this] { view().hidePayoutFrame(); });
    listen(view().stage(), display::EventType::KeyUp, [this](const display::KeyEvent& key) {
        using device::Key;
        const bool isKey = key.code == Key::Space || key.code == Key::Enter || key.code == Key::Escape;
        const auto* amount = getLabel("payoutAmount", true);
        // Who plays with the space bar presses it often: the whole amount can be read first.
        if (!isKey || kit::Services::isTyping() || !amount
            || amount->text() != util::LocUtil::numberToCurrency(view().win().amount, false, false))
            return;
        if (const auto* dismiss = getButton("dismissButton", true); dismiss && dismiss->visible())
            view().hidePayoutFrame();
        else if (const auto* story = getControl("screenshotFacebookShare", true);
                 view().win().picture && story && story->touchable())
            offerPictureGift();
    });
    listen(getButton("closeSocialButton", true), display::EventType::Triggered, [this] { view().showFeedGroup(); });
    listen(getButton("SendGiftButton", true), display::EventType::Triggered, [this] {
        if (const auto& offer = view().win().giftOffer)
            _playerService->sendGift(dataModel::social::SendGiftData(offer->id));
        view().showFeedGroup();
    });

    listen(getButton("screenshotShareOnFacebook", true), display::EventType::Triggered,
        &SlotsTemplatePayoutFrameMediator::sharePicture);
    listen(getButton("screenshotDismissButton", true), display::EventType::Triggered,
        &SlotsTemplatePayoutFrameMediator::offerPictureGift);
    listen(
        getButton("screenshotSendGift", true), display::EventType::Triggered, &SlotsTemplatePayoutFrameMediator::sendPictureGift);
    listen(getButton("screenshotGiftDismissButton", true), display::EventType::Triggered, [this] { view().hidePayoutFrame(); });
    listen(getButton("saveScreenshot", true), display::EventType::Triggered, &SlotsTemplatePayoutFrameMediator::savePicture);
    for (int i = 0; i < view().getControlGroupLength("sendCheckBox"); ++i) {
        listen(*view().getControlFromGroup("sendCheckBox", i), display::EventType::Change, [this] {
            if (auto* send = getButton("screenshotSendGift", true))
                send->setEnabled(!chosenFriends().empty());
        });
    }
}

Ref<dataModel::PublishFeedData> SlotsTemplatePayoutFrameMediator::makeFeed(kit::TextInput* message)
{
    return _sharing->makeFeed({.feedId = feedId(),
                                  .amount = view().win().amount,
                                  .story = view().openGraphObject(view().win()),
                                  .explicitlyShared = _login->snSupportsFriends()},
        message);
}

void SlotsTemplatePayoutFrameMediator::share()
{
    _sharing->publish(*makeFeed(view().messageInput()));
    view().hidePayoutFrame();
}

// Sharing with a picture of the machine. If the upload fails, the story or the gift is sent without it.

void SlotsTemplatePayoutFrameMediator::upload(Use use)
{
    const auto picture = view().win().picture;
    if (picture && picture == _uploaded)
        return use(_uploadedPath);
    if (!picture || !_images || (_uploading && picture != _uploading))
        return use("");
    _uses.push_back(std::move(use));
    if (std::exchange(_uploading, picture)) // the player has shared it a moment ago
        return;
    _images->uploadImage(*picture, bind([this](const std::string& path) {
        const auto sent = std::exchange(_uploading, nullptr);
        if (!path.empty()) {
            _uploaded = sent;
            _uploadedPath = path;
        }
        for (const Use& each : std::exchange(_uses, {}))
            each(path);
    }));
}

void SlotsTemplatePayoutFrameMediator::withPicture(Use use)
{
    const auto* attach = getButton("attachScreenshot", true);
    if (attach && attach->isSelected())
        upload(std::move(use));
    else
        use("");
}

void SlotsTemplatePayoutFrameMediator::sharePicture()
{
    const auto feed = makeFeed(getTextInput("facebookShareMessageTextInput", true));
    withPicture(bind([this, feed](const std::string& path) {
        feed->imageUrl = path;
        _sharing->publish(*feed);
    }));
    offerPictureGift();
}

void SlotsTemplatePayoutFrameMediator::offerPictureGift()
{
    if (auto* message = getTextInput("facebookShareMessageTextInput", true))
        message->setText(""); // it was about this win
    if (!view().win().giftOffer)
        return view().hidePayoutFrame();
    getControl("screenshotFacebookShare")->setTouchable(false);
    getControl("screenshotGiftSend")->setTouchable(true);
    view().playAnimation("showScreenshotGiftSend");
}

std::vector<std::string> SlotsTemplatePayoutFrameMediator::chosenFriends() const
{
    std::vector<std::string> chosen;
    const auto& offer = view().win().giftOffer;
    for (int i = 0; offer && i < view().getControlGroupLength("profile") && size_t(i) < offer->recipients.size(); ++i) {
        if (const auto* box = view().getFromGroup<ui::controls::ZAZButton>("sendCheckBox", i); box && box->isSelected())
            chosen.push_back(offer->recipients[size_t(i)]->userId);
    }
    return chosen;
}

void SlotsTemplatePayoutFrameMediator::sendPictureGift()
{
    if (auto friends = chosenFriends(); !friends.empty()) {
        withPicture(bind([this, gift = dataModel::social::SendGiftData(view().win().giftOffer->id, std::move(friends))](
                             const std::string& path) mutable {
            gift.customImage = path;
            _playerService->sendGift(gift);
        }));
    }
    view().hidePayoutFrame();
}

void SlotsTemplatePayoutFrameMediator::savePicture()
{
    auto* button = getButton("saveScreenshot");
    button->setEnabled(false);
    upload(bind([this, button](const std::string& path) {
        button->setEnabled(true);
        if (!path.empty() && _browser && _resources)
            _browser->open(_resources->getFinalUrl(path));
    }));
}

int32_t SlotsTemplatePayoutFrameMediator::feedId() const
{
    const auto& machine = view().game().machine;
    if (!machine)
        return view().game().feedId;
    switch (view().win().type) {
    case view::SlotsTemplatePayoutFrameView::Bonus:
        return machine->bigWinBonusGameFeedId;
    case view::SlotsTemplatePayoutFrameView::FreeSpins:
        return machine->bigWinFreeSpinsFeedId;
    default:
        return machine->bigWinFeedId;
    }
}

}
