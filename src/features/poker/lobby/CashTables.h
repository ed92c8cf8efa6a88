#pragma once
#include "poker/PokerLobbyModel.h"
#include "poker/lobby/Filters.h"
#include "view/BaseViewMediator.h"
#include <set>

namespace dataModel {
struct SocialStateResponse;
}
namespace service {
class StatsService;
}
namespace signals {
struct SocialStateResponseSignal;
}
namespace view {

class PopupManager;

// An open table in the lobby: its players, stakes and free seats.
class LobbyTableView : public BaseView {
public:
    using Spec = dataModel::spec::PokerTableSpec;
    using Game = dataModel::poker::PokerGameSummary;
    LobbyTableView();
    void showTable(const Spec*, const Game*, bool hasLimits, bool isForChips); // without a game: offers to open a new table

    Signal<> joinButtonSignal, createNewTableButtonSignal;
    Signal<int> sitButtonSignal; // seat, from 1
    static void describe(Describe<LobbyTableView>&);

protected:
    void layoutComplete() override;

private:
    void showSeats(const Spec&, const Game*, bool isForChips);
    void showPlayer(int place, const dataModel::GamePlayerIdentity&, bool isForChips);
    void showActions(const Spec*, const Game*);
    void showDescription(const Spec*, const Game*, bool hasLimits);
    template <class T = display::DisplayObject> T* part(const char* name, int place) const; // of a seat

    std::vector<int> _places; // where each seat is shown, among the nine places of the layout
    mediator::Hover _hover;
};

// The screen on which cash tables are chosen.
class PokerCashGamesView : public BaseView {
public:
    PokerCashGamesView();
    void enable(bool isShown);
    LobbyTableView* table() const { return _table.get(); }
    Signal<> getTablesViewSignal; // the screen has opened
    static void describe(Describe<PokerCashGamesView>&);

protected:
    void registerResources(resources::ResourceBundle&) override;
    void layoutComplete() override;

private:
    Weak<LobbyTableView> _table;
};

}

namespace mediator {

// Shows one open table at a time. After all tables of a spec comes an entry that opens a new one.
class TableCarousel : public ScreenPart {
public:
    using Spec = dataModel::spec::PokerTableSpec;
    using Game = dataModel::poker::PokerGameSummary;
    TableCarousel(view::PokerCashGamesView&, const CurrencyFilter&);
    void refresh(const std::vector<int32_t>& specIds, const model::PokerLobbyModel::Tables&, bool withNewTables);
    const Spec* spec() const { return isEmpty() ? nullptr : _tables[size_t(_index)].spec.get(); }
    const Game* game() const { return isEmpty() ? nullptr : _tables[size_t(_index)].game.get(); }

private:
    struct TableInfo {
        Ref<const Spec> spec;
        Ref<const Game> game; // none: opens a new table
    };
    bool isEmpty() const { return _tables.empty(); }
    void turnTo(int index);

    const CurrencyFilter& _currency;
    const Weak<view::LobbyTableView> _shown;
    std::vector<TableInfo> _tables;
    int _index = 0;
    Inject<model::ConsoleModel> _console;
    Inject<model::IGameSpecs> _specs;
    Inject<model::PokerLobbyModel> _lobby;
};

class PokerCashGamesMediator : public ViewMediatorOf<view::PokerCashGamesView> {
    void registerListeners() override;
    void onRemoveFromStage() override;
    void registerFilters();
    void registerTable();

    void refresh(); // at once
    void refreshLater(); // when the filters haven't changed for a second
    void updateFilter();
    void fetch();
    void socialStateArrived(const dataModel::SocialStateResponse&);
    void askForTables();
    void tablesArrived();

    void playNow();
    void join();
    void sit(int seat);
    void openNewTable();

    std::vector<Ref<Scoped>> _parts;
    FilterPopups* _popups = nullptr;
    CurrencyFilter* _currency = nullptr;
    StakesFilter* _stakes = nullptr;
    TableCarousel* _tables = nullptr;
    std::vector<int32_t> _matching; // specs that match the filters
    Call _refresh, _patience;

    Inject<Injector> _injector;
    Inject<model::ConsoleModel> _console;
    Inject<model::PokerLobbyModel> _lobby;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::StatsService> _profiles;
    Inject<signals::SocialStateResponseSignal> _socialState;
    Inject<signals::command::GetAvailablePokerTablesSignal> _getTables;
    Inject<view::PopupManager> _dialogs;
};

}
