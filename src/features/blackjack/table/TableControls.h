#pragma once
#include "blackjack/table/TablePart.h"

class Injector;

namespace model {
class TutorialModel;
class VersionModel;
}
namespace mediator {

// The buttons below the table. Only those that the server allows for the player's hand are visible. A button that is pressed
// before the player's turn is framed and takes effect when the turn begins. Pressing it again cancels the choice.
class TableControls : public TablePart {
public:
    explicit TableControls(TableViewMediator&);
    void playerSeated(int32_t seat);
    void enable(int32_t seat, int32_t hand); // shows the buttons that the hand allows
    void hideAll(); // until the server's next action

    void offer(const char* control);
    bool isOffered(const char* control) const;
    bool isInsuranceOffered() const;
    bool isSelected(const char* control) const;
    void select(const char* control);
    void clearSelection();

    void play(const char* control); // "hitButton" ...
    void insure(bool accept);

private:
    void setUp() override;
    void hideOthers(); // all that aren't offered
    void chipsChanged();
    bool canInsure() const;
    void offerInsurance();
    void keepChoice();
    void logClick(const std::string& what) const;

    std::set<std::string> _offered;
    int32_t _playedHand = -1; // by the last press
    double _playedAt = -10;
    Inject<model::ConsoleModel> _console;
    Inject<model::TutorialModel> _tutorial;
    Inject<model::VersionModel> _version;
    Inject<Injector> _injector;
    Inject<signals::command::InsuranceCommandSignal> _insurance;
};

}
