#pragma once
#include "poker/PokerLobbyModel.h"
#include "poker/lobby/Filters.h"
#include "records/LeaderboardsResponse.h"
#include "view/BaseViewMediator.h"

namespace service {
class ILeaderboardsService;
}
namespace signals {
struct DisplayMessagePopupSignal;
}
namespace ui::controls {
class ProfilePic;
}

namespace view {

class IInterstitialManager;
using Tournament = dataModel::spec::PokerTournamentTableSpec;

// The postcard of a tournament: small in the row, large when selected.
class PokerTournamentIconView : public BaseView {
public:
    PokerTournamentIconView();
    void updateFromSpec(Ref<const Tournament>);
    void showMini() { show(false); }
    void showFull() { show(true); }

    const Ref<const Tournament>& spec() const { return _spec; }
    double buyIn() const { return _buyIn; }
    std::string buyInText() const;
    std::string postcardUrl() const;
    bool fullVisible() const { return _isFull; }
    bool isLocked() const; // the player's level is too low
    static void describe(Describe<PokerTournamentIconView>&);

private:
    void show(bool isFull);
    void setShown(std::initializer_list<const char*> controls, bool isShown);
    void showPrizes(const std::vector<double>&);

    Ref<const Tournament> _spec;
    double _buyIn = 0;
    bool _isFull = false;
    Inject<model::ZAZSlotsPlayerModel> _own;
};

// The leaderboards of the tournaments.
class PokerLeaderboardView : public BaseView {
public:
    using Tournaments = std::vector<Ref<const Tournament>>;
    PokerLeaderboardView();
    void updateTournamentSpecs(const Tournaments&);
    void updateLeaderboardRankings(const dataModel::LeaderboardsResponse&);
    void updateSelectedIndex(int); // also requests its leaderboard
    static void describe(Describe<PokerLeaderboardView>&);

protected:
    void layoutComplete() override;

private:
    void step(int direction);
    void selected();
    void showButtons();

    Tournaments _tournaments;
    std::string _title;
    Inject<model::ZAZSlotsPlayerModel> _own;
    Inject<service::ILeaderboardsService> _boards;
};

// The screen for sit-and-go tournaments, which start when all seats are taken.
class PokerSNGView : public BaseView {
public:
    PokerSNGView();
    void enable(bool isShown);
    Signal<bool> enabledSignal; // whether the screen is open
    static void describe(Describe<PokerSNGView>&);
};

}

namespace mediator {

class PokerSNGViewMediator : public ViewMediatorOf<view::PokerSNGView> {
public:
    static int sumThresholds(int medals, int start, int more); // wins for one more than `medals` medals

private:
    using Icon = view::PokerTournamentIconView;
    static constexpr int numIcons = 8; // per page
    void registerListeners() override;
    void onRemoveFromStage() override;
    void registerFilters();
    void enabled(bool isShown);

    // List of tournaments
    void refresh();
    void filterChanged();
    void nextStakes();
    void turnPage(int pages);
    void layOutPage();

    // Selected tournament
    Icon* icon(int index) const;
    void select(Icon*);
    void showPrice(const Icon&);
    void showMedals(const Icon&);
    void buyIn();
    void sit(int32_t specId);
    void openShop(const std::string& currency);
    void askToReturn();

    // Leaderboard
    void boardArrived(const dataModel::LeaderboardsResponse&);
    void showLeaders(const dataModel::LeaderboardsResponse&);

    void setData(const char* label, std::vector<Value>);
    void setTexture(const char* image, const std::string& texture);

    Filter _filter;
    std::vector<Ref<const view::Tournament>> _tournaments; // cheapest first
    std::vector<Value> _categories; // of stakes
    size_t _category = 0; // from 1; 0: any
    int _page = 0;
    Weak<Icon> _selected;
    Hover _hover;
    std::vector<Ref<Scoped>> _parts;
    FilterPopups* _popups = nullptr;
    Ref<ui::controls::ProfilePic> _leaders[3];

    Inject<Injector> _injector;
    Inject<model::ConsoleModel> _console;
    Inject<model::IGameSpecs> _specs;
    Inject<model::PokerLobbyModel> _lobby;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ILeaderboardsService> _boards;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    InjectOptional<view::IInterstitialManager> _offers;
};

}
