#pragma once
#include "doors/Drinks.h"
#include "ui/listItemRenderer/BaseListItemRenderer.h"
#include "view/BaseView.h"

namespace model {
class DrinkCounter;
class DrinksModel;
class ZAZSlotsPlayerModel;
}

namespace ui::listItemRenderer {

// A drink with what it may win, for how many spins, and its price. The item is its spec.
class DrinkListItemRenderer : public BaseListItemRenderer {
public:
    DrinkListItemRenderer();
    static void describe(Describe<DrinkListItemRenderer>&);

private:
    void layoutComplete() override;
    void drawDataChange(const Value& data, resources::ResourceBundle&) override;
    void updateCount(); // of those that the player has

    Inject<model::DrinkCounter> _counter;
    Inject<model::DrinksModel> _drinks;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<BaseSignal> _playerLoaded{"PlayerDataLoadedSignal"}, _useDrink{"DrinkListItemRenderer_useDrinkSignal"};
};

}

namespace view {

// The two drinks that stand before the player, with the sips that are left. A free place invites to one.
class DrinkCharmInventoryView : public BaseView {
public:
    DrinkCharmInventoryView()
        : BaseView("drinkCharmInventoryViewLayout.json")
    {
    }
    std::string viewName() const override { return "DrinkCharmInventoryView"; }
    void acceptData(std::vector<Ref<dataModel::Drink>>);
    static void describe(Describe<DrinkCharmInventoryView>&);

private:
    void layoutComplete() override { show(); }
    void show();

    std::vector<Ref<dataModel::Drink>> _shown;
    Inject<model::DrinksModel> _drinks;
};

// One drink that the player has, and a button to be rid of it. What that means is up to who hears of it.
class DrinkCharmInventoryItemView : public BaseView {
public:
    DrinkCharmInventoryItemView()
        : BaseView("drinkCharmInventoryItemView.json")
    {
    }
    std::string viewName() const override { return "DrinkCharmInventoryItemView"; }
    void setData(Ref<const dataModel::StatefulInventoryReference>);
    void show(bool isShown); // all that belongs to the drink
    static void describe(Describe<DrinkCharmInventoryItemView>&);

private:
    void layoutComplete() override;
    void showDrink();

    Ref<const dataModel::StatefulInventoryReference> _drink;
    Inject<model::DrinksModel> _drinks;
    Inject<BaseSignal> _removeDrink{"DrinkListItemRenderer_removeDrinkSignal"};
};

// The bar of the shop: all drinks by their price, who shall have one, and what the player has already.
class PurchasableBuyView : public BaseView, public IDrinkShelf {
public:
    PurchasableBuyView()
        : BaseView("drinksBuyViewLayout.json")
    {
    }
    std::string viewName() const override { return "PurchasableBuyView"; }
    void offer(int32_t drinkId, const std::string& currency) override;
    static void describe(Describe<PurchasableBuyView>&);

private:
    void layoutComplete() override;
    void removeFromStage() override;
    void showDrinks();
    void showCompany();
    void choose(size_t place);
    void showDeck();
    void updateArrows();
    void page(bool forward);

    int32_t _drinkId = -1;
    std::string _currency;
    std::vector<Ref<const dataModel::PlayerIdentity>> _company;

    Inject<model::DrinkCounter> _counter;
    Inject<model::DrinksModel> _drinks;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<BaseSignal> _playerLoaded{"PlayerDataLoadedSignal"};
    InjectOptional<sounds::ISoundManager> _allSounds;
};

}
