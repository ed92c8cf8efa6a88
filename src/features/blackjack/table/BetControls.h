#pragma once
#include "blackjack/table/TablePart.h"

namespace model {
class IGameSpecs;
class TutorialModel;
}
namespace service {
class IAdService;
class TableService;
}
namespace signals {
struct ResponsibleGamingDisplaySignal;
}
namespace view {
class PopupManager;
}

namespace mediator {

// What the buttons say that they bet; unset: the button is not there.
struct BetOffer {
    double max = unset, allIn = unset, rebet = unset, half = unset, twice = unset;
};
BetOffer offerBets(const dataModel::spec::TableSpec&, double balance, double lastBet, bool isFirst);

// The buttons for bets: from the smallest to all that the player has, and anything in between.
class BetControls : public TablePart {
public:
    explicit BetControls(TableViewMediator&);
    void offer();
    void closeRow();
    bool press(const char* control); // "minBetButton" ...; false: not one for bets
    void betTwiceTheLeast();

    // Many rounds without a press.
    void toggleAutoBet();
    void betByItself();

private:
    void setUp() override;
    bool isFirstBet() const;
    double lastBet() const; // within the bounds of this table
    double amountOf(std::string_view control) const;
    void submit(const char* control, double amount);
    void chooseAhead(const char* control, double amount);
    void forgetChoice();
    void askForAmount();
    void customBet(double amount);
    void openShop(const char* control);

    int _autoBets = 0; // that are still to come
    std::map<double, std::vector<ui::controls::ZAZButton*>> _row; // who can stand at each place of the layout
    Inject<model::ConsoleModel> _console;
    Inject<model::IGameSpecs> _specs;
    Inject<model::TutorialModel> _tutorial;
    Inject<service::TableService> _service;
    Inject<view::PopupManager> _popups;
    InjectOptional<service::IAdService> _ads;
    Inject<signals::ResponsibleGamingDisplaySignal> _showLimit;
    Inject<BaseSignal> _openShop{"DisplayGiftShopDialogViewSignal"}, _customBet{"CustomBetSignal"};
};

}
