#include "gifts/FloaterPopup.h"
#include "doors/Accounts.h"
#include "doors/Chat.h"
#include "doors/Gifts.h"
#include "doors/Help.h"
#include "doors/Rewards.h"
#include "doors/Store.h"
#include "gifts/GiftDialog.h"
#include "gifts/GiftSelector.h"
#include "player/PlayerModel.h"
#include "popups/GenericFloater.h"
#include "popups/GenericFloaterModel.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"
#include "records/MessagePopupContent.h"
#include "time/Tween.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "view/PopupManager.h"

namespace {

using dataModel::GenericFloaterData;
using dataModel::GrantableGeneric;
using dataModel::SocialGiftPendingReward;
using dataModel::social::SendGiftData;
using util::i18n::Translation;

// Base of the dialogs that show a gift with a message. They also let the player block the sender.
template <class V> class LetterDialog : public mediator::GiftDialogOf<V> {
protected:
    // What the player may read of it: nothing if the sender is muted.
    std::string letterOf(const SocialGiftPendingReward& reward) const
    {
        const std::string message = reward.gift ? reward.gift->customMessage : "";
        return _muted ? _muted->readable(reward.sender ? reward.sender->userId : "", message) : message;
    }
    void showLetter(const SocialGiftPendingReward& reward)
    {
        this->write("customMessageReceiveLabel", letterOf(reward));
        this->setButton("blockButton", bool(reward.sender), "{Social.floater_popup_block}");
        this->makeRoom("read");
    }
    // This dialog lies above all popups, so the question has to be in the same layer.
    view::BaseView& askToBlock(const std::string& userId, Callback<> blocked)
    {
        if (_question) // a second tap, before it covers the button
            return *_question;
        auto question = make<dataModel::MessagePopupContent>();
        question->title = Translation::get("UI", "block_user_confirm_title");
        question->message = Translation::get("UI", "block_user_prompt");
        question->button = Translation::get("UI", "block_user_confirm_yes");
        question->cancelButton = Translation::get("UI", "block_user_confirm_no");
        question->closeButton = true;
        this->listenOnce(*question->buttonSignal, [this, userId, blocked] {
            _players->blockUser(userId);
            blocked();
        });
        _ask->dispatch(*question, view::Layer::FLOATER);
        const int top = _layers->layerNumChildren(view::Layer::FLOATER) - 1;
        auto& shown = dynamic_cast<view::BaseView&>(*_layers->layerGetChildAt(view::Layer::FLOATER, top));
        _question = &shown;
        return shown;
    }

    Inject<service::IPlayerService> _players;
    Inject<view::ViewLayerManager> _layers;

private:
    Weak<view::BaseView> _question;
    Inject<signals::DisplayMessagePopupOnLayerSignal> _ask;
    InjectOptional<model::IMutedPlayers> _muted;
};

class FloaterPopupDialogView : public view::DialogFor<class FloaterPopupDialogViewMediator> {
public:
    explicit FloaterPopupDialogView(Ref<GenericFloaterData> data)
        : DialogFor("FloaterPopupDialogView", view::giftDialogLayout)
        , floaterData(std::move(data))
    {
        _showActivity = false;
    }
    const Ref<GenericFloaterData> floaterData;
};

// Opens when the player touches a floater, to say thanks for a gift or to answer a friend's request. After some seconds this
// happens automatically.
class FloaterPopupDialogViewMediator : public LetterDialog<FloaterPopupDialogView> {
    void postConstruct() override
    {
        LetterDialog::postConstruct();
        _data = view().floaterData; // the dialog may be removed while it still loads
    }
    void registerListeners() override
    {
        LetterDialog::registerListeners();
        _answer = _data->sendGiftData.value_or(SendGiftData(_data->isBeg() ? _data->giftOffer->id : 0));
        addButtonListeners("messageButton", [this] { writeBack(); });
        addButtonListeners("acceptButton", [this] { accept(); });
        addButtonListeners("upgradeButton", [this] { chooseGift(); });
        addButtonListeners("blockButton", [this] {
            waitFor(
                askToBlock(gift()->sender->userId, bind([this] { _floaters->removeFloatersFromUser(gift()->sender->userId); })));
        });
        listen(*_insufficientFunds, &FloaterPopupDialogViewMediator::stepAside);
        listen(_floaters->onFakeTouchCurrentFloater, [this] { // the gift was taken in the inbox
            _hasAccepted = true;
            closeDialog();
        });
        setUpButtons();
        showPlayerOrPicture();
        showReward();
        view().playAnimation("slideIn", bind([this] {
            explain(_data->isBeg() ? "floaterBeg" : isLetter() ? "floaterCustomReceive" : "floaterReceive", "acceptButton");
        }));
        if (_data->isBeg())
            changeSides();
        startTimer();
        if (isLetter())
            showLetter(*gift());
    }

    // Content of the floater

    const SocialGiftPendingReward* gift() const { return _data->socialGift(); }
    std::string sender() const { return _data->senderName(); }
    bool isLetter() const { return !_data->isBeg() && gift() && !letterOf(*gift()).empty(); }
    bool isFromHouse() const // there is nobody who could read an answer
    {
        return !_data->isBeg() && (!_data->sender() || _data->isFromKestrimo());
    }
    uint32_t specId() const { return _data->socialGiftSpecId(); }
    bool isMoney() const // chips or zolts that a friend has bought for the player
    {
        const GrantableGeneric* reward = _data->reward();
        return !_data->isBeg() && gift() && reward && !_data->giftDesc
            && (reward->grantType() == GrantableGeneric::GET_ZOLTS_GIFT || reward->grantType() == GrantableGeneric::CHIPS_CLASS)
            && !dataModel::spec::SocialGiftSpec::find(*_specs, specId());
    }

    void setUpButtons()
    {
        const char* title = sender().empty() ? "{Social.floater_popup_title_receive_1}"
            : _data->isBeg()                 ? "{Social.floater_popup_title_beg}"
            : isMoney()                      ? "{Social.floater_popup_title_purchase}"
                                             : "{Social.floater_popup_title_receive}";
        say("titleLabel", title, sender().empty() ? Arguments() : Arguments{sender()});
        setButton("upgradeButton", false);
        setButton("blockButton", false);
        setButton("messageButton", true, _data->isBeg() ? "{Social.floater_popup_customize}" : "{Social.floater_popup_message}");
        setButton("acceptButton", true, _data->isBeg() ? "{Social.floater_popup_send_gift}" : "{Social.floater_popup_thank_you}");
        if (auto* button = getButton("messageButton"))
            button->setEnabled(!isFromHouse());
    }
    void showPlayerOrPicture()
    {
        const std::string picture = gift() && gift()->gift ? gift()->gift->customImage : "";
        auto* group = getControl("customImageGroup", true);
        auto* frame = getSprite("customImageContainer", true);
        if (picture.empty() || model::Gifts::isTexture(picture) || !group || !frame) {
            showPlayer(_data->sender());
            return;
        }
        frame->removeChildren();
        const auto image = make<ui::controls::ZAZImage>();
        image->setTouchable(true);
        frame->addChild(image);
        image->setImageUrl(picture, bind([group, image = image.get()] {
            image->fillParent();
            group->setVisible(true);
        }));
        group->setTouchable(true);
        view().whenTouched(group, bind([this, picture] { enlarge(picture); }));
    }
    // Gifts are given from left to right: for a request, the friend who gets the gift is on the right.
    void changeSides()
    {
        auto *player = getControl("profilePicGroup", true), *present = getControl("giftPicLayout", true);
        if (!player || !present)
            return;
        const double left = player->x(), right = present->x();
        Tween::to(*player, 0.1, {{"x", right}});
        Tween::to(*present, 0.1, {{"x", left}});
    }
    void enlarge(const std::string& picture)
    {
        const auto viewer = view::makeOffered<view::MakeImageView>(*_injector, "ImageViewerView", picture);
        auto* shown = dynamic_cast<view::BaseView*>(viewer.get());
        if (!shown)
            return;
        show(false);
        listenOnce(shown->removeFromStageSignal, [this] { show(true); });
        _popups->addPopup(viewer, {.queueable = false});
    }
    // Hides or shows this dialog and the one above it. While they are hidden, the timer stops.
    void show(bool isShown)
    {
        for (view::BaseView* each : {static_cast<view::BaseView*>(&view()), _above.get()}) {
            if (each) {
                each->setVisible(isShown);
                each->setTouchable(isShown);
            }
        }
        holdTimer();
    }
    // Shops open below this dialog, so hide it until they are closed. One shop may open the next.
    void stepAside()
    {
        show(false);
        listenOnce(*_popupClosed, [this] { later(0, [this] { _popups->isModalShown() ? stepAside() : show(true); }); });
    }

    void showReward()
    {
        const GrantableGeneric* reward = _data->reward();
        const auto look = _gifts->lookOf(reward);
        const bool isZolts = reward && reward->grantType() == GrantableGeneric::GET_ZOLTS_GIFT;
        // The picture that the sender has chosen in the shop.
        const std::string chosen = isZolts && gift() && gift()->gift ? gift()->gift->customImage : "";
        showGift(!chosen.empty() && model::Gifts::isTexture(chosen) ? chosen : look.picture);
        write("giftLabel", look.name);
        if (const auto kind = dataModel::spec::SocialGiftSpec::find(*_specs, specId()))
            _description = _data->isBeg() ? kind->sendDescriptionKey : kind->receiveDescriptionKey;
        else if (_data->giftDesc)
            return saySo(*_data->giftDesc, _data->giftDescData);
        else if (isMoney())
            return saySo(Translation("{Social.currency_package_in_game_gift_received}"),
                {sender(), reward->amount, Translation::get("UI", isZolts ? "zolts" : "chips")});
        saySo(_description, {sender(), look.name.empty() ? Translation::get("Social", "received_generic_gift") : look.name});
    }
    void saySo(const Translation& text, Arguments arguments) { write("giftDesc", text.get(arguments)); }

    // Timer beside the button

    void startTimer()
    {
        _timer = getControl<ui::controls::VAVIvade>("timerButtonReceive", true);
        const double seconds = _specs->settings().floaterDialogTimeout * (isLetter() ? 2 : 1);
        if (_timer && _timer->hasAnimation("animation"))
            _timer->playTimedAnimation("animation", seconds, bind([this] { accept(); }));
    }
    void onHelp() override { holdTimer(); }
    // It stands still while the player reads the help, chooses another gift, thinks about blocking, or looks at something else.
    void holdTimer()
    {
        const bool isHeld = isExplaining() || _above || !view().visible();
        if (!_timer || isHeld == _heldAt.has_value())
            return;
        if (isHeld)
            _heldAt = std::exchange(_timer->timeScale, 0);
        else
            _timer->timeScale = *std::exchange(_heldAt, std::nullopt);
    }
    void waitFor(view::BaseView& above)
    {
        _above = &above;
        holdTimer();
        listenOnce(above.removeFromStageSignal, [this] {
            _above = nullptr;
            holdTimer();
        });
    }
    void stopTimer()
    {
        if (auto* timer = std::exchange(_timer, nullptr)) {
            timer->stop();
            timer->setVisible(false);
        }
    }

    // Answers

    void writeBack()
    {
        endHelp();
        if (_data->isBeg()) {
            setButton("messageButton", false);
            setButton("upgradeButton", true, "{Social.floater_popup_upgrade}");
            makeRoom("write", bind([this] { explain("floaterCustomSend", "upgradeButton"); }));
            return;
        }
        if (gift() && gift()->sender && !gift()->sender->isBot())
            _openMessage->dispatch(*gift()->sender);
        onCloseClick();
    }
    void chooseGift()
    {
        if (_above) // the gifts are still opening
            return;
        endHelp();
        if (_data->giftOffer->gifter)
            _answer.recipientId = _data->giftOffer->gifter->userId;
        auto picker = make<view::GiftSelectorView>(_answer);
        waitFor(*picker);
        listenOnce(picker->giftSelectedSignal, [this](const SendGiftData& chosen) {
            _isCustom = true;
            const auto gift = chosen.giftId() > 0 ? _gifts->find(chosen) : nullptr;
            if (!gift)
                return;
            _answer = chosen;
            stopTimer(); // gifts that cost something are never sent automatically
            showGift(*gift);
            const bool hasPrice = !chosen.purchaseCurrency.empty();
            saySo(hasPrice ? Translation("{Social.floater_popup_desc_buy}") : _description, {sender(), gift->name.get()});
        });
        _layers->layerAddChild(view::Layer::FLOATER, picker);
    }
    void accept()
    {
        if (std::exchange(_hasAccepted, true))
            return;
        stopTimer();
        endHelp();
        playSound("UI_Global_Gift_Give");
        if (!_data->isBeg()) {
            claim();
            onCloseClick();
            return;
        }
        if (const std::string text = message(); !text.empty()) {
            _answer.customMessage = text;
            _isCustom = true;
        } else if (!_data->giftOffer->customMessage.empty()) {
            _answer.customMessage = _data->giftOffer->customMessage; // the text that the friend's request suggests
        }
        if (_isCustom) { // with an animation of the flying gift
            flyAway(giftPicture());
            shrink(0.01);
            _gifts->sendLater(0.31, _answer);
        } else {
            _gifts->send(_answer);
            onCloseClick();
        }
    }
    void claim()
    {
        const auto reward = _data->pendingReward;
        if (!reward || _data->isCaredFor())
            return;
        _gifts->claim(*reward);
        _floaters->removeFloater(*reward);
        if (isMoney() && !isFromHouse())
            _players->directMessage(gift()->sender->userId, Translation::get("Social", "floater_popup_thank_you"));
    }

    // A reward that the player hasn't taken goes to the inbox.
    void onDialogRemoveFromStage() override
    {
        LetterDialog::onDialogRemoveFromStage();
        const auto& reward = _data->pendingReward;
        if (!_hasAccepted && reward && !_data->isCaredFor() && !_player->hasPendingReward(*reward)) {
            _player->pendingRewards.push_back(reward);
            _inboxChanged->dispatch();
        }
        _floaters->onFloaterRemoved.dispatch();
        _data->finish();
    }

    Ref<GenericFloaterData> _data;
    SendGiftData _answer; // to a friend's request
    Translation _description{"{Social.custom_gift_received}"};
    bool _hasAccepted = false;
    bool _isCustom = false; // the player has written a message or chosen another gift
    Weak<view::BaseView> _above; // the gift picker, or the question whether to block the sender
    ui::controls::VAVIvade* _timer = nullptr; // null after it was stopped
    std::optional<double> _heldAt; // the speed of the timer before it was paused
    Inject<Injector> _injector;
    Inject<model::GenericFloaterModel> _floaters;
    Inject<model::IGameSpecs> _specs;
    Inject<signals::DisplayInsufficientFundsSignal> _insufficientFunds;
    Inject<signals::OpenDirectMessageDialogSignal> _openMessage;
    Inject<view::PopupManager> _popups;
    Inject<BaseSignal> _inboxChanged{"viral_requests_loaded"}, _popupClosed{"PopupClosedSignal"};
};

// Shows a gift with a message without a floater before. Closing the dialog takes the gift, unless the player blocks the sender.
class CustomMessagePopupDialogView : public view::DialogFor<class CustomMessagePopupDialogViewMediator> {
public:
    explicit CustomMessagePopupDialogView(Ref<const SocialGiftPendingReward> reward)
        : DialogFor("CustomMessagePopupDialogView", view::giftDialogLayout)
        , pendingReward(std::move(reward))
    {
        _showActivity = false;
    }
    const Ref<const SocialGiftPendingReward> pendingReward;
};

class CustomMessagePopupDialogViewMediator : public LetterDialog<CustomMessagePopupDialogView> {
    void registerListeners() override
    {
        LetterDialog::registerListeners();
        const SocialGiftPendingReward& reward = *view().pendingReward;
        const std::string name = reward.sender ? reward.sender->firstName() : "";
        setShownIfThere("timerButtonReceive", false);
        say("titleLabel", name.empty() ? "{Social.floater_popup_title_receive_1}" : "{Social.floater_popup_title_receive}",
            name.empty() ? Arguments() : Arguments{name});
        setButton("upgradeButton", false);
        setButton("messageButton", false);
        setButton("acceptButton", true, "{Social.floater_popup_thank_you}");
        showPlayer(reward.sender);
        if (reward.gift) {
            const auto look = _gifts->lookOf(reward.gift->rewards.empty() ? nullptr : reward.gift->rewards[0].get());
            const auto kind = dataModel::spec::SocialGiftSpec::find(*_specs, reward.gift->specId);
            const Translation text = kind ? kind->receiveDescriptionKey : Translation("{Social.custom_gift_received}");
            showGift(look.picture);
            for (const auto& [id, words] : {std::pair{"giftLabel", look.name}, {"giftDesc", text.get({name, look.name})}})
                write(id, words);
            showLetter(reward);
        }
        addButtonListeners("acceptButton", [this] { onCloseClick(); });
        addButtonListeners(
            "blockButton", [this] { askToBlock(view().pendingReward->sender->userId, bind([this] { closeDialog(); })); });
        view().playAnimation("slideIn");
    }
    void onCloseClick() override
    {
        _gifts->claim(*view().pendingReward);
        closeDialog();
    }

    Inject<model::IGameSpecs> _specs;
};

}

namespace features {

void installFloaterPopups(Kernel& k)
{
    using namespace view;
    k.mediators.map<FloaterPopupDialogView, FloaterPopupDialogViewMediator>();
    k.injector.value(
        MakeFloaterDialog([](Ref<GenericFloaterData> data) { return make<FloaterPopupDialogView>(std::move(data)); }),
        "FloaterPopupDialogView");
    k.mediators.map<CustomMessagePopupDialogView, CustomMessagePopupDialogViewMediator>();
    k.injector.value(MakeRewardView([](const dataModel::PendingReward& reward) {
        return make<CustomMessagePopupDialogView>(dynamic_cast<const SocialGiftPendingReward*>(&reward));
    }),
        "CustomMessagePopupDialogView");
}

}
