#include "gifts/CustomBuyDialog.h"
#include "doors/Accounts.h"
#include "doors/Gifts.h"
#include "gifts/GiftSelector.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/GenericToasterModel.h"
#include "records/IGameSpecs.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"

namespace view {

using dataModel::spec::PackageSpec;

class CustomBuyDialogViewMediator : public mediator::GiftDialogOf<CustomBuyDialogView> {
    using SendGiftData = dataModel::social::SendGiftData;
    static constexpr const char* envelope = "GiftDialog-assets/MailEnvelope";

    void registerListeners() override
    {
        GiftDialogOf::registerListeners();
        addButtonListeners("acceptButton", [this] { accept(); });
        addButtonListeners("upgradeButton", [this] { chooseGift(); });
        showPlayer(view().player);
        setShownIfThere("timerButtonReceive", false); // this dialog has no time limit
        _isReply = !view().sgd;
        showAll();
        makeRoom("write");
        view().playAnimation("slideIn");
    }
    std::string name() const { return view().player->firstName(); }
    bool isPurchase() const { return view().sgd && view().sgd->isInGameGiftPurchase; }

    void showAll()
    {
        const auto gift = view().sgd && !isPurchase() ? _gifts->find(*view().sgd) : nullptr;
        const auto package = isPurchase() ? _specs->getSpec<PackageSpec>(int32_t(view().sgd->giftId())) : nullptr;
        if (gift) {
            say("titleLabel", "{Social.floater_popup_title_send}", {name()});
            say("giftDesc", "{Social.floater_popup_desc_buy}", {name(), gift->name.get()});
            showGift(*gift);
        } else {
            say("titleLabel", "{Social.custom_reply_title}", {name()});
            if (package) {
                say("giftDesc", "{Social.floater_popup_desc_buy}", {name(), package->name.get()});
                say("giftLabel", package->name.get());
                showGift(view().sgd->customImage);
            } else {
                say("giftDesc", "{Social.custom_reply_message}");
                layout().skinControl("giftPic", envelope);
            }
        }
        setButton("acceptButton", true,
            isPurchase()   ? "{Social.floater_popup_continue}"
                : _isReply ? "{Social.custom_reply_send}"
                           : "{Social.floater_popup_send_gift}");
        setButton("upgradeButton", view().showUpgradeButton && !isPurchase(),
            _isReply ? "{Social.custom_reply_add_gift}" : "{Social.floater_popup_upgrade}");
        setButton("messageButton", false);
        setButton("blockButton", false);
    }

    void chooseGift()
    {
        if (_picker) // it is still opening
            return;
        SendGiftData data = view().sgd.value_or(SendGiftData());
        data.recipientId = view().player->userId;
        auto picker = make<GiftSelectorView>(std::move(data));
        listenOnce(picker->giftSelectedSignal, [this](const SendGiftData& chosen) {
            _isReply = false;
            if (chosen.giftId() > 0)
                view().sgd = chosen;
            showAll();
        });
        _picker = picker;
        if (auto* parent = view().parent())
            parent->addChild(picker);
    }

    void accept()
    {
        if (std::exchange(_hasAccepted, true))
            return;
        const std::string text = message();
        auto& gift = view().sgd;
        const bool hasGift = gift && (gift->giftId() > 0 || isPurchase());
        if (gift && !text.empty())
            gift->customMessage = text;
        if (!text.empty() && !hasGift)
            _players->directMessage(view().player->userId, text);
        if (hasGift) {
            if (view().sendGift)
                view().sendGift(*gift);
            else {
                if (gift->giftType() == gift->GIFT_TYPE_CHIPS && gift->customMessage.empty())
                    gift->customMessage = "Here is a chip gift!";
                _gifts->send(*gift);
            }
            if (!gift->purchaseCurrency.empty()) // subtract the price at once; the server's answer contains the new balance
                _slotsPlayer->spend(gift->purchaseCurrency, gift->purchaseAmount);
        }
        if (isPurchase())
            return onCloseClick();
        playSound("UI_Global_Gift_Give");
        flyAway(giftPicture().empty() ? envelope : giftPicture());
        shrink(0.2);
    }
    void onDialogRemoveFromStage() override
    {
        GiftDialogOf::onDialogRemoveFromStage();
        _toasters->unpauseToasterQueue();
    }

    bool _isReply = false, _hasAccepted = false;
    Weak<view::GiftSelectorView> _picker;
    Inject<model::GenericToasterModel> _toasters;
    Inject<model::IGameSpecs> _specs;
    Inject<model::ZAZSlotsPlayerModel> _slotsPlayer;
    Inject<service::IPlayerService> _players;
};

}

namespace command {

// Opens a dialog to write to a player. No toasters appear meanwhile.
class OpenDirectMessageDialogCommand : public Command {
public:
    void execute(const dataModel::PlayerIdentity& player)
    {
        _toasters->pauseToasterQueue();
        _layers->layerAddChild(view::Layer::POPUP, make<view::CustomBuyDialogView>(std::nullopt, player));
    }

private:
    Inject<model::GenericToasterModel> _toasters;
    Inject<view::ViewLayerManager> _layers;
};

// Lets the player choose a gift, then opens the dialog that sends it.
class ChooseGiftCommand : public Command {
public:
    void execute(const dataModel::PlayerIdentity& player)
    {
        dataModel::social::SendGiftData gift;
        gift.recipientId = player.userId;
        auto picker = make<view::GiftSelectorView>(std::move(gift));
        stay();
        listenOnce(picker->giftSelectedSignal, [this, player = Ref(&player)](const dataModel::social::SendGiftData& chosen) {
            if (!(chosen.giftId() > 0))
                return;
            auto card = make<view::CustomBuyDialogView>(chosen, *player, _gifts->sending());
            card->showUpgradeButton = false;
            _popups->addPopup(card, {.queueable = false});
        });
        listenOnce(picker->removeFromStageSignal, &ChooseGiftCommand::finish);
        _popups->addPopup(picker, {.queueable = false});
    }

private:
    Inject<model::Gifts> _gifts;
    Inject<view::PopupManager> _popups;
};

}

namespace features {

void installCustomBuyDialog(Kernel& k)
{
    using namespace view;
    k.mediators.map<CustomBuyDialogView, CustomBuyDialogViewMediator>();
    k.injector.value(MakeGiftView([](const dataModel::social::SendGiftData& gift, const dataModel::PlayerIdentity& recipient) {
        return make<CustomBuyDialogView>(gift, recipient);
    }),
        "CustomBuyDialogView");
    k.injector.value(
        MakeGiftDialogView([](const dataModel::social::SendGiftData& gift, const dataModel::PlayerIdentity& recipient,
                               Callback<const dataModel::social::SendGiftData&> send) {
            return make<CustomBuyDialogView>(gift, recipient, std::move(send));
        }),
        "CustomBuyDialogView");
    k.commands.map<signals::OpenDirectMessageDialogSignal, command::OpenDirectMessageDialogCommand>();
    k.commands.map<signals::ChooseGiftSignal, command::ChooseGiftCommand>();
}

}
