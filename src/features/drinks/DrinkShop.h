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

// A drink with its possible winnings, the number of spins, and its price. The data are a DrinkSpec.
class DrinkListItemRenderer : public BaseListItemRenderer {
public:
    DrinkListItemRenderer();
    void updateCount(); // number of these drinks that the player has
    static void describe(Describe<DrinkListItemRenderer>&);

private:
    void layoutComplete() override;
    void drawDataChange(const Value& data, resources::ResourceBundle&) override;

    bool _hasPlainButton = false; // the layout shows "buyButton"
    Inject<model::DrinkCounter> _counter;
    Inject<model::DrinksModel> _drinks;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<BaseSignal> _playerLoaded{"PlayerDataLoadedSignal"}, _useDrink{"DrinkListItemRenderer_useDrinkSignal"};
};

}

namespace view {

void showCount(viewLayout::ViewLayout&, int count); // how many of a drink the player has, beside its picture
void showBalances(BaseView&, const model::ZAZSlotsPlayerModel&); // what the player can spend, for the view's layout

// The player's two active drinks with the sips that are left. A free place offers to get a drink.
class DrinkCharmInventoryView : public BaseView {
public:
    DrinkCharmInventoryView()
        : BaseView("drinkCharmInventoryViewLayout.json")
    {
    }
    std::string viewName() const override { return "DrinkCharmInventoryView"; }
    void acceptData(std::vector<Ref<dataModel::Drink>>);
    void clearAll() { acceptData({}); }
    void removeDrinkImage(int slot);
    static void describe(Describe<DrinkCharmInventoryView>&);

private:
    void layoutComplete() override;
    void show();
    void showPicture(int slot, bool isLoaded); // without a picture the slot offers to get a drink

    std::vector<Ref<dataModel::Drink>> _shown;
    Inject<model::DrinksModel> _drinks;
    Inject<resources::ResourceManager> _resources;
    Inject<BaseSignal> _playerLoaded{"PlayerDataLoadedSignal"};
};

// One of the player's drinks with a button to remove it. The button only dispatches a signal.
class DrinkCharmInventoryItemView : public BaseView {
public:
    DrinkCharmInventoryItemView()
        : BaseView("drinkCharmInventoryItemView.json")
    {
    }
    std::string viewName() const override { return "DrinkCharmInventoryItemView"; }
    void setData(Ref<const dataModel::StatefulInventoryReference>);
    void show(bool isShown); // shows or hides all controls that belong to the drink
    static void describe(Describe<DrinkCharmInventoryItemView>&);

private:
    void layoutComplete() override;
    void showDrink();

    Ref<const dataModel::StatefulInventoryReference> _drink;
    Inject<model::DrinksModel> _drinks;
    Inject<BaseSignal> _removeDrink{"DrinkListItemRenderer_removeDrinkSignal"};
};

// The drinks in the shop: all drinks by price, the choice of the receiver, and the player's active drinks.
class PurchasableBuyView : public BaseView, public IDrinkShelf {
public:
    explicit PurchasableBuyView(std::string layout = "drinksBuyViewLayout.json")
        : BaseView(std::move(layout))
    {
    }
    std::string viewName() const override { return "PurchasableBuyView"; }
    void offer(int32_t drinkId, const std::string& currency) override;
    int32_t idToShow = -1; // the drink that is selected when the list is filled; -1: none
    DrinkCharmInventoryView* drinkDeck() const { return getControl<DrinkCharmInventoryView>("drinkDeck", true); }
    static void describe(Describe<PurchasableBuyView>&);

protected:
    void layoutComplete() override;
    virtual void showDeck(); // the active drinks
    virtual void drinkBought() { showDeck(); }

private:
    void removeFromStage() override;
    void showDrinks();
    void showCompany();
    void hideWhoLeft();
    void choose(size_t place);
    void updateArrows();
    void page(bool forward);

    std::string _filter; // the only currency whose drinks are shown; empty: all
    std::vector<Ref<const dataModel::PlayerIdentity>> _company;

    Inject<model::DrinkCounter> _counter;
    Inject<model::DrinksModel> _drinks;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<BaseSignal> _buyDrink{"DrinkListItemRenderer_buyDrinkSignal"};
    Inject<sounds::ISoundManager> _allSounds;
};

}
