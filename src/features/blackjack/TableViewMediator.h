#pragma once
#include "blackjack/TableSettings.h"
#include "blackjack/TableView.h"
#include "core/ProcessManager.h"
#include "view/BaseViewMediator.h"

class Injector;

namespace games {
class LeaveQuestion;
}
namespace model {
class ActionModel;
class ConsoleModel;
class IChatModel;
class IMasterControlProgram;
class TableModel;
class TutorialModel;
class VersionModel;
class ZAZSlotsPlayerModel;
}
namespace service {
class TableService;
}
namespace sounds {
class SoundManager;
}

namespace mediator {

class BetControls;
class HandOutcomes;
class TableCards;
class TableChips;
class TableControls;
class TableEffects;
class TableKeys;
class TablePart;
class TableSeats;
class TableSigns;

// Runs the screen of a blackjack table: plays the server's actions one after the other, draws the table again if an action gets
// stuck, and removes it when the player leaves. Everything else is done by its parts.
class TableViewMediator : public ViewMediatorOf<view::TableView> {
public:
    TableViewMediator();
    ~TableViewMediator() override;

    // For the parts
    TableCards& cards() const { return *_cards; }
    TableChips& chips() const { return *_chips; }
    TableSeats& seats() const { return *_seats; }
    TableEffects& effects() const { return *_effects; }
    HandOutcomes& outcomes() const { return *_outcomes; }
    TableControls& controls() const { return *_controls; }
    BetControls& bets() const { return *_bets; }
    TableSigns& signs() const { return *_signs; }
    processes::MiniProcessManager& motions() const { return *_motions; }
    template <class T> const T& settings(const char* name) const // from the layout
    {
        const Ref<T> found = layout().getDataModel<T>(name);
        return found ? *found : none<T>();
    }

private:
    template <class T> static const T& none()
    {
        static const Ref<T> empty = make<T>();
        return *empty;
    }
    template <class P> Ref<P> add();

    void postConstruct() override;
    void onAddedToStage() override;
    void registerListeners() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;
    void onMediatorRemove() override;
    void onKeyUp(const display::KeyEvent&) override;

    void startProcessingActions();
    void stopProcessingActions();
    void resetTable();
    void buildTable();

    void hideTable();

    Ref<processes::MiniProcessManager> _motions;
    std::vector<Ref<TablePart>> _parts;
    Ref<TableCards> _cards;
    Ref<TableChips> _chips;
    Ref<TableSeats> _seats;
    Ref<TableEffects> _effects;
    Ref<HandOutcomes> _outcomes;
    Ref<TableControls> _controls;
    Ref<BetControls> _bets;
    Ref<TableSigns> _signs;
    Ref<TableKeys> _keys;
    Call _actionTicks;

    Inject<Injector> _injector;
    Inject<games::LeaveQuestion> _leaveQuestion;
    Inject<model::ActionModel> _actions;
    Inject<model::ConsoleModel> _console;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::TableModel> _table;
    Inject<model::TutorialModel> _tutorial;
    Inject<model::VersionModel> _version;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<processes::ProcessManager> _processes;
    Inject<service::TableService> _service;
    Inject<sounds::SoundManager> _sounds;
    InjectOptional<model::IChatModel> _chat;
    Inject<BaseSignal> _nextAction{"ProcessNextActionSignal"}, _startActions{"StartProcessingActions"},
        _stopActions{"StopProcessingActions"}, _resetTable{"ResetTableCommandSignal"}, _resetComplete{"ResetTableCompleteSignal"},
        _interactive{"GameInteractiveSignal"}, _loadingShown{"LoadingViewLoadedSignal"}, _viewLoaded{"TableViewLoadedSignal"},
        _viewRemoved{"TableViewRemovedSignal"};
};

}
