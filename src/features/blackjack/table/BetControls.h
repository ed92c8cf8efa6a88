#pragma once
#include "blackjack/table/TablePart.h"

namespace model {
class IGameSpecs;
class TutorialModel;
}
namespace service {
class IAdService;
}
namespace signals {
struct ResponsibleGamingDisplaySignal;
}
namespace view {
class PopupManager;
}

namespace mediator {

// The amounts on the bet buttons. Unset: the button is hidden.
struct BetOffer {
    double max = unset, allIn = unset, rebet = unset, half = unset, twice = unset;
};
BetOffer offerBets(const dataModel::spec::TableSpec&, double balance, double lastBet, bool isFirst);

// The buttons for fixed bets, and one for any other amount.
class BetControls : public TablePart {
public:
    explicit BetControls(TableViewMediator&);
    void offer();
    void closeRow();
    double amountOf(std::string_view control) const; // as its button says; unset if it offers none
    bool press(const char* control); // "minBetButton" ...; false: not a bet button
    void betTwiceTheLeast();

    // Bets automatically for a number of rounds.
    void toggleAutoBet();
    void betByItself();

private:
    void setUp() override;
    bool isFirstBet() const;
    double lastBet() const; // limited to the bets of this table
    void submit(const char* control, double amount);
    void chooseAhead(const char* control, double amount);
    void forgetChoice();
    void askForAmount();
    void customBet(double amount);
    void openShop(const char* control);

    std::map<std::string, double, std::less<>> _amounts; // by control; a press bets what the player has read
    int _autoBets = 0; // rounds that are left
    double _countsFrom = 0; // until then the player hasn't read the changed amounts
    // The buttons for each x of the row; at most one of them is visible.
    std::map<double, std::vector<ui::controls::ZAZButton*>> _row;
    Inject<model::ConsoleModel> _console;
    Inject<model::IGameSpecs> _specs;
    Inject<model::TutorialModel> _tutorial;
    Inject<view::PopupManager> _popups;
    InjectOptional<service::IAdService> _ads;
    Inject<signals::command::BetCommandSignal> _bet;
    Inject<signals::ResponsibleGamingDisplaySignal> _showLimit;
    Inject<BaseSignal> _openShop{"DisplayGiftShopDialogViewSignal"}, _customBet{"CustomBetSignal"};
};

}
