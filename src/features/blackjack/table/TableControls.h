#pragma once
#include "blackjack/table/TablePart.h"

namespace model {
class TutorialModel;
class VersionModel;
}
namespace service {
class TableService;
}

namespace mediator {

// The buttons under the table: only those are there that the server allows for the player's hand. One that is pressed before its
// time is framed, and does its work when the time has come; pressed again it is free.
class TableControls : public TablePart {
public:
    explicit TableControls(TableViewMediator&);
    void playerSeated(int32_t seat);
    void enable(int32_t seat, int32_t hand); // as that hand says
    void hideAll(); // until the server's next word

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
    void hideOthers(); // than those that are offered
    void offerInsurance();
    void keepChoice();
    void logClick(const std::string& what) const;

    std::set<std::string> _offered;
    Inject<model::ConsoleModel> _console;
    Inject<model::TutorialModel> _tutorial;
    Inject<model::VersionModel> _version;
    Inject<service::TableService> _service;
};

}
