#pragma once
#include "doors/Profiles.h"
#include "records/PlayerEvents.h"
#include "server/BaseService.h"

namespace dataModel {
struct Movers;
struct MoversResponse;
struct PlayerProfileResponse;
struct SocialStateResponse;
struct AllMoversResponse;
}
namespace model {
class IMasterControlProgram;
class LoginModel;
}
namespace view {
class PopupManager;
class ProfileContainerView;
}

namespace signals {

struct SocialStateResponseSignal : Signal<const dataModel::SocialStateResponse&> { };

}

namespace service {

class StatsService : public BaseService, public IStatsService {
public:
    static constexpr const char* JACKPOT_LEADERBOARD = "JACKPOT_LEADERBOARD";

    void getPlayerProfile(const std::string& userId, bool force, const std::string& tab) override;
    void getMovers(const std::string& gameType) override;
    void getJackpotWinners();
    void getSocialState(const std::string& userId = {}); // default: the player's own; answered with SocialStateResponseSignal

    view::ProfileContainerView* getVisibleProfile(std::string_view userId) const; // null: this player's profile isn't open

    // The latest answer for each leaderboard. The open leaderboard shows the one of gameType().
    struct Board {
        Ref<const dataModel::Movers> movers;
        double myChipGain = unset;
    };
    using JackpotWins = std::vector<Ref<const dataModel::event::playerEvents::JackpotWin>>;
    const std::string& gameType() const { return _gameType; }
    const Board& boardOf(std::string_view gameType) const { return gameType == "SLOTS" ? _slots : _blackjack; }
    const Board& board() const { return boardOf(_gameType); }
    const JackpotWins& jackpotWins() const { return _jackpotWins; }
    void forgetBoard() { _gameType.clear(); } // when the leaderboard is closed
    BaseSignal boardChanged{"MoverResponse"};

protected:
    void postConstruct() override;

private:
    void profileArrived(const dataModel::PlayerProfileResponse&);
    void blackjackArrived(const dataModel::MoversResponse&);
    void slotsArrived(const dataModel::MoversResponse&);
    void allArrived(const dataModel::AllMoversResponse&);
    void jackpotsArrived(const Value& answer);
    void socialStateArrived(const dataModel::SocialStateResponse&);
    void showBoard();

    std::string _gameType, _tab;
    std::vector<Weak<view::ProfileContainerView>> _profiles; // the open profiles
    Board _blackjack, _slots;
    JackpotWins _jackpotWins;
    Inject<model::LoginModel> _login;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<view::PopupManager> _popups;
    Inject<signals::SocialStateResponseSignal> _socialState;
};

}
