#pragma once
#include "poker/table/PokerTableView.h"
#include "view/BaseViewMediator.h"

class CommandMap;
class Injector;

namespace dataModel::poker {
struct PokerTableData;
}
namespace model {
class ExtendedChatModel;
class IMasterControlProgram;
}
namespace sounds {
class ISoundManager;
}
namespace util::statemachine {
class ZAZStateMachine;
}

namespace mediator {

class PokerBetting;
class PokerCompany;
class PokerDealing;
class PokerNarrator;
class PokerPlayback;
class PokerPreActions;
class PokerSeats;
class PokerTablePart;
class PokerVisit;

Value holdemStates(); // the states of a hand and the transitions between them

// Runs the screen of a hold'em table: draws the table from the server's first answer, then follows the hand from state to state.
// Everything else is done by its parts.
class PokerTableMediator : public ViewMediatorOf<view::PokerTableView> {
public:
    PokerTableMediator();
    ~PokerTableMediator() override;

    // For the parts
    PokerPlayback& playback() const { return *_playback; }
    PokerNarrator& narrator() const { return *_narrator; }
    PokerPreActions& preActions() const { return *_preActions; }
    PokerBetting& betting() const { return *_betting; }
    PokerSeats& seats() const { return *_seats; }
    PokerVisit& visit() const { return *_visit; }
    PokerCompany& company() const { return *_company; }
    model::ExtendedChatModel& chat() const { return *_chat; }
    void changeState(const std::string& state);
    const std::string& state() const;

private:
    using TableData = dataModel::poker::PokerTableData;
    template <class P> Ref<P> add();
    void postConstruct() override;
    void registerListeners() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;
    void onMediatorRemove() override;
    void onKeyUp(const display::KeyEvent&) override;

    void addControlsUI();
    bool mount(const char* panel, display::Container* place);

    void buildFSM();
    void onPlayerTurnTeardown();
    void onRestartActions();

    void onServiceResponse(const std::string& request, const TableData&);
    void drawTable(const TableData&);
    void clearTable();
    void askAnew();

    void hideTable();
    void shutdownTable();
    void endGame(); // no timer, answer or touch acts any more; the picture may stay

    std::vector<Ref<PokerTablePart>> _parts;
    Ref<PokerPlayback> _playback;
    Ref<PokerNarrator> _narrator;
    Ref<PokerPreActions> _preActions;
    Ref<PokerBetting> _betting;
    Ref<PokerDealing> _dealing;
    Ref<PokerSeats> _seats;
    Ref<PokerVisit> _visit;
    Ref<PokerCompany> _company;
    Ref<util::statemachine::ZAZStateMachine> _states;
    bool _isTilted = false;

    Inject<CommandMap> _commands;
    Inject<Injector> _injector;
    Inject<model::ConsoleModel> _console;
    Inject<model::ExtendedChatModel> _chat;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::PokerTableModel> _model;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::PokerService> _service;
    Inject<sounds::ISoundManager> _sounds;
    InjectOptional<model::IDrinksModel> _drinks;
    Inject<BaseSignal> _removeTable{"PokerTableViewRemoveSignal"}, _hideTable{"ForceHideTableSignal"},
        _displayLobby{"DisplayLobbySignal"}, _removed{"PokerTableMediatorRemovedSignal"}, _covered{"LoadingViewLoadedSignal"};
};

}
