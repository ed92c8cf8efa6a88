#pragma once
#include "doors/Drinks.h"
#include "doors/Gifts.h"
#include "gifts/Gifts.h"
#include "view/offerDialog.h"

namespace dataModel::spec {
struct DrinkSpec;
}
namespace kit {
class ListCollection;
}
namespace model {
class DrinksModel;
}
namespace signals {
struct DisplayInsufficientFundsSignal;
struct DisplayMessagePopupSignal;
}
namespace ui::controls {
class ZAZTiledColumnsList;
}

namespace view {

class IInterstitialManager;
class PopupManager;

// A list of drinks and packages for other players. After offerTo() it opens the dialog that sends the chosen gift. Without
// offerTo() it sells drinks to the player, or, with toggles, only dispatches `chosen`.
class GiftSelector2View : public BaseView, public IGiftShelf, public IDrinkShelf {
public:
    using Spec = model::Gifts::Spec;
    GiftSelector2View();
    void offerTo(const dataModel::PlayerIdentity&) override;
    void offer(int32_t drinkId, const std::string& currency) override;
    void updateCount(const dataModel::spec::DrinkSpec*); // how many the player has; only their own shelf shows it
    Signal<const Spec&> chosen; // only dispatched if the player can afford the gift
    bool hasToggles = false; // true: the filters are independent; false: at most one is active
    bool showChipsDrinks = false, showZoltsDrinks = false, showVTDrinks = false; // the active filters at the start
    static void describe(Describe<GiftSelector2View>&);

private:
    enum Filter { Chips, Zolts, Tokens, NumFilters };
    void layoutComplete() override;
    void toggle(Filter);
    bool passes(const Spec&) const;
    void fill();
    void turn(bool forward);
    void updateArrows();
    void showSelected();
    void showKing(const dataModel::spec::DrinkSpec*);
    void writeOrHide(const char* label, const std::string& text); // without a text, the label is hidden
    const Spec* selected() const;
    void choose();
    void giveTo(const dataModel::PlayerIdentity&, const Spec&);
    void buy(const Spec& drink);

    ui::controls::ZAZTiledColumnsList* _list = nullptr;
    std::vector<Ref<const Spec>> _gifts; // in the order of the list
    bool _isOn[NumFilters] = {};
    Ref<const dataModel::PlayerIdentity> _friend;
    Inject<model::Gifts> _rules;
    Inject<model::DrinksModel> _drinks;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<PopupManager> _popups;
    Inject<service::IDrinkStoreService> _store;
    Inject<signals::DisplayInsufficientFundsSignal> _insufficientFunds;
    Inject<signals::DisplayMessagePopupSignal> _message;
    Inject<BaseSignal> _playerLoaded{"PlayerDataLoadedSignal"};
    InjectOptional<IInterstitialManager> _offers;
    Inject<sounds::ISoundManager> _allSounds;
};

// Lets the player choose a gift. giftSelectedSignal is dispatched once, when the dialog closes. If the player has cancelled, it
// brings the data that the dialog was opened with.
class GiftSelectorView : public DialogFor<class GiftSelectorViewMediator> {
public:
    using SendGiftData = dataModel::social::SendGiftData;
    explicit GiftSelectorView(SendGiftData gift)
        : DialogFor("GiftSelectorView", "giftSelectorSoloViewLayout.json")
        , sendGiftData(std::move(gift))
    {
    }
    SendGiftData sendGiftData;
    Signal<const SendGiftData&> giftSelectedSignal;
};

}

namespace features {

void installGiftSelector(Kernel&);

}
