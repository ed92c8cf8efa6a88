#pragma once
#include "poker/table/PokerTablePart.h"
#include "poker/table/TablePanels.h"

namespace service {
class IPlayerService;
}
namespace view {
class PeekHolder;
}

namespace mediator {

// Plays the actions of tournaments, drinks, emoji and peeks at other players' chips.
class PokerCompany : public PokerTablePart {
public:
    explicit PokerCompany(PokerTableMediator& table)
        : PokerTablePart(table)
    {
    }
    ~PokerCompany() override;
    void showSNGIntro(bool startsWaiting = false);
    void showStatusEmoji(const std::string& icon); // the player's own

private:
    void setUp() override;
    void disposing() override;
    void startTournament(const dataModel::action::poker::TournamentStarts&);
    void processTournamentStanding(const dataModel::action::poker::TournamentStanding&);
    void processTournamentComplete(const dataModel::action::poker::TournamentComplete&);
    void processChipPeekAction(const dataModel::action::poker::ChipPeek&);
    void processSendEmojiAction(const dataModel::action::poker::SendEmoji&);
    void processUnlockEmojiAction(const dataModel::action::poker::UnlockEmojiPackage&);
    bool isOwnDrink(const dataModel::action::poker::PokerDrinkAction&) const;
    void processTriggerPokerDrinkAction(const dataModel::action::poker::TriggerPokerDrinkAction&);
    void processDeactivatePokerDrinkAction(const dataModel::action::poker::DeactivatePokerDrinkAction&);
    void processSetActivePokerDrinksAction(const dataModel::action::poker::SetActivePokerDrinksAction&);
    void showSNGResults(const view::SNGPlaces&);
    void closePopup(std::string_view name);
    void streamActionYou(int32_t seat, const std::string& icon, bool isEmoji);

    double _satSNGTime = unset; // when the player sat down at the tournament; epoch milliseconds
    Ref<view::PeekHolder> _notice;
    Inject<Injector> _injector;
    Inject<view::PopupManager> _popups;
    InjectOptional<model::IDrinksModel> _drinks;
    Inject<service::IPlayerService> _playerService;
    Inject<BaseSignal> _blindTimerStop{"BlindTimerStopSignal"};
};

}
