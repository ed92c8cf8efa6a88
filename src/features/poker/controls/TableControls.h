#pragma once
#include "player/KeyGuard.h"
#include "poker/controls/TablePanel.h"

class Animation;

namespace games {
class LeaveQuestion;
}

namespace model {
class IMasterControlProgram;
}

namespace view {
class IInterstitialManager;

// The table's menu with three buttons: leave the table, stand up, or sit out.
class TableMenuView : public BaseView {
public:
    TableMenuView()
        : BaseView("poker/table/tableMenuLayout.json")
    {
        _showActivity = false;
    }
    ui::controls::ZAZButton* leave() const { return getButton("leave", true); }
    ui::controls::ZAZButton* standUp() const { return getButton("standUp", true); }
    ui::controls::ZAZButton* sitOut() const { return getButton("sitOut", true); }
    static void describe(Describe<TableMenuView>&);
};

class TableControlsView : public TablePanel {
public:
    static constexpr const char* NAME = "TableControlsView";
    explicit TableControlsView(PokerTableView& table)
        : TablePanel("poker/table/TableControlsLayout.json", table)
    {
        setName(NAME);
    }
};

}

namespace mediator {

class BlindClock;
class HudCurtain;
class Neighbours;
class SitButtons;

// Sitting down and leaving, the table's menu, and the blinds' clock of a tournament.
class TableControlsMediator : public ViewMediatorOf<view::TableControlsView> {
public:
    TableControlsMediator();
    ~TableControlsMediator() override;

private:
    void registerListeners() override;
    void onRemoveFromStage() override;

    const model::PokerTableModel::Player* own() const;
    bool isTournament() const { return view().table.tableSpec->tournament; }
    void setImBackShown(bool isShown);
    void updateSeats();
    void sit(int seat);
    void comeBack();
    void updateIdle(int idleCount);

    void pressMenuButton();
    void setMenuOpen(bool isOpen);
    void setOverlayShown(bool isShown);
    void closeMenu();
    void standUp();
    void sitOut();

    void goBack();
    void leave();
    void stoodUp();
    void watchAgain();

    bool _isMenuOpen = false, _isOverlayShown = false;
    model::KeyGuard::Hold _keys; // while the menu is open
    Ref<Animation> _menuMovement, _overlayMovement;
    Ref<SitButtons> _sitButtons;
    Ref<BlindClock> _blindClock;
    Ref<Neighbours> _neighbours;

    Inject<HudCurtain> _hud;
    Inject<Injector> _injector;
    Inject<games::LeaveQuestion> _leaveQuestion;
    Inject<model::ConsoleModel> _console;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::PokerTableModel> _model;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::PokerService> _service;
    InjectOptional<view::IInterstitialManager> _offers;
    Inject<BaseSignal> _leaveRequested{"LeaveTableRequestedSignal"}, _leaveTable{"LeaveTableCommandSignal"};
};

}
