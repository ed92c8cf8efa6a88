#pragma once
#include "poker/table/PokerTablePart.h"

namespace dataModel::poker {
struct PokerTableData;
}
namespace model {
class IMasterControlProgram;
class PokerLobbyModel;
}
namespace service {
class IPlayerService;
struct JoinTableData;
}
namespace signals {
struct DisplayMessagePopupSignal;
}
namespace view {
class IInterstitialManager;
}

namespace mediator {

// What the player does at the table: he watches, sits down, plays, looks at chips and cards, gets up and leaves.
class PokerVisit : public PokerTablePart {
public:
    static constexpr int32_t EMOJI_COST = 50; // chips
    explicit PokerVisit(PokerTableMediator& table)
        : PokerTablePart(table)
    {
    }

    void attemptToSit(); // once the server has given him a chair
    void doFund();
    void onBetSignal(double total); // in this round
    void onFoldSignal();
    void onStandUpSignal();
    void arrive(); // as somebody who watches, and is offered a chair if he came to play
    void showAsSpectator();
    void showPurse() const;

private:
    void setUp() override;
    void doSit(const Player&);
    void fund();
    void onFund(double amount);
    void onFundResponse(const dataModel::poker::PokerTableData&);
    void onStandUpResponse(int32_t seat);
    void onSitFailResponse(const service::JoinTableData&);
    void setSpectatingMessage();
    void onSpectatePlayClicked();
    int32_t findFreeSeat() const; // 0: none

    void onPocketCardsPeekSignal();
    void onPreShowMuckSignal();
    void onShowCardsSignal(int showCardsType);
    void onStackPeekSignal(int32_t seat);
    void onSendEmojiSignal(int32_t seat, const std::string& texture, int32_t emojiId);
    void refused(const std::string& path);
    void onLeaveSignal();

    InjectOptional<model::IDrinksModel> _drinks;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::PokerLobbyModel> _lobby;
    Inject<service::IPlayerService> _players;
    Inject<service::PokerService> _service;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    InjectOptional<view::IInterstitialManager> _offers;
    Inject<BaseSignal> _showLoading{"ShowLoadingViewSignal"};
};

}
