#include "doors/Gifts.h"
#include "gifts/Gifts.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/BaseHelpView.h"
#include "records/DrinkSpec.h"
#include "records/IGameSpecs.h"
#include "texts/LocUtil.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZImage.h"
#include "view/offerDialog.h"

namespace {

using dataModel::social::GiftOffer;
using dataModel::spec::GiftingOfferSpec;

class GiftOfferDialogView : public view::DialogFor<class GiftOfferDialogViewMediator> {
public:
    explicit GiftOfferDialogView(const GiftOffer& offer)
        : DialogFor("GiftOfferDialogView", "buyAndShareARoundLayout.json")
        , giftOffer(&offer)
    {
    }
    const Ref<const GiftOffer> giftOffer;
};

// Offers a gift for several friends at once: for free, or at a discount for each of them.
class GiftOfferDialogViewMediator : public mediator::DialogMediatorOf<GiftOfferDialogView> {
    void registerListeners() override
    {
        const GiftOffer& offer = *view().giftOffer;
        _terms = _specs->getSpec<GiftingOfferSpec>(int32_t(offer.specId));
        const auto* reward = offer.rewards.empty() ? nullptr : offer.rewards[0].get();
        if (_terms && _terms->paidOffer && reward)
            _drink = _specs->getSpec<dataModel::spec::DrinkSpec>(int32_t(reward->specId));
        if (!_terms || !reward || (_terms->paidOffer && !_drink))
            return closeDialog();
        setContextValue("buyRound", _terms->paidOffer);
        addButtonListeners("shareButton", [this] { send(); });
        addButtonListeners("commonBuyButton", [this] { send(); });
        showRecipients();
        const auto look = _gifts->lookOf(reward);
        if (auto* picture = getZAZImage("giftImage")) {
            if (model::Gifts::isTexture(look.picture))
                layout().skinControl("giftImage", look.picture);
            else
                picture->setImageUrl(look.picture);
        }
        const std::string name = look.name.empty() ? util::i18n::Translation::get("Social", "offer_any") : look.name;
        for (const char* title : {"buyTitle", "shareTitle"}) {
            if (auto* label = getLocLabel(title))
                label->setData({name});
        }
        if (_terms->paidOffer)
            setUpPrice();
        updateButtons();
    }

    void showRecipients()
    {
        const auto& friends = view().giftOffer->recipients;
        for (int i = 0; i < getControlGroupLength("recipients") && size_t(i) < friends.size(); ++i) {
            auto* place = getFromGroup<display::Container>("recipients", i);
            auto* picture = getFromGroup<ui::controls::ProfilePicBase>("profilePic", i);
            if (!place || !picture || !check(i) || !friends[size_t(i)] || !friends[size_t(i)]->hasImageUrl())
                continue;
            picture->setPlayerId(friends[size_t(i)]);
            place->setVisible(true);
            check(i)->setSelected(true);
            view().whenTouched(place, bind([this, i] {
                playSound(sounds::clickSound);
                check(i)->setSelected(!check(i)->isSelected());
                updateButtons();
            }));
        }
    }
    ui::controls::ZAZButton* check(int place) const // stands beside the picture
    {
        const auto* recipient = getFromGroup<display::Container>("recipients", place);
        for (int i = 0; recipient && i < recipient->numChildren(); ++i) {
            if (auto* button = dynamic_cast<ui::controls::ZAZButton*>(recipient->childAt(i)))
                return button;
        }
        return nullptr;
    }
    std::vector<std::string> chosen() const
    {
        std::vector<std::string> ids;
        for (int i = 0; i < getControlGroupLength("recipients"); ++i) {
            const auto* picture = getFromGroup<ui::controls::ProfilePicBase>("profilePic", i);
            if (picture && picture->playerId() && check(i)->isSelected())
                ids.push_back(picture->playerId()->userId);
        }
        return ids;
    }

    // Prices are truncated to whole numbers, not rounded.
    void setUpPrice()
    {
        const int32_t discount = int32_t(100 - _terms->purchaseDiscount * 100);
        _price = std::trunc(std::trunc(_drink->price()) * _terms->purchaseDiscount);
        if (auto* label = getLocLabel("discountLabel"))
            label->setData({discount});
        setShown("discountSticker", discount > 0);
        layout().skinControl("commonBuyButtonChipIcon", model::Gifts::iconOf(_drink->preferredCurrency));
        showBuyARoundFTUE();
    }
    void showBuyARoundFTUE()
    {
        constexpr const char* help = "BuyARound";
        if (_player->hasSeenHelp(help) || _player->showingTutorial)
            return;
        auto overlay
            = make<view::BaseHelpView>("baseHelpLayout.json", std::vector{view::HelpPage("buyRound1", "helpQuad")}, layout());
        overlay->overHUD = true;
        view().addChild(overlay);
        _player->sawHelp(help);
    }
    void updateButtons()
    {
        const size_t numChosen = chosen().size();
        if (auto* button = getButton("shareButton"))
            button->setEnabled(numChosen > 0);
        if (!_terms->paidOffer)
            return;
        const std::string& currency = _drink->preferredCurrency;
        const double total = _price * double(numChosen);
        const bool canPay = _player->balanceOf(currency) && _player->canPay(currency, total);
        write("commonBuyButtonLabel", util::LocUtil::numberWithGrouping(total));
        if (auto* button = getButton("commonBuyButton"))
            button->setEnabled(numChosen > 0 && canPay);
    }

    void send()
    {
        playSound("UI_Global_Gift_Give");
        _gifts->send(dataModel::social::SendGiftData(view().giftOffer->id, chosen()));
        onCloseClick();
    }

    Ref<const GiftingOfferSpec> _terms;
    Ref<const dataModel::spec::DrinkSpec> _drink;
    double _price = 0; // for each friend
    Inject<model::Gifts> _gifts;
    Inject<model::IGameSpecs> _specs;
    Inject<model::ZAZSlotsPlayerModel> _player;
};

}

namespace features {

void installGiftOffers(Kernel& k)
{
    k.mediators.map<GiftOfferDialogView, GiftOfferDialogViewMediator>();
    k.injector.value(
        view::MakeGiftOfferView([](const GiftOffer& offer) { return make<GiftOfferDialogView>(offer); }), "GiftOfferDialogView");
}

}
