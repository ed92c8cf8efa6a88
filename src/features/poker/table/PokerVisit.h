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

// Carries out what the player does at the table: watch, sit down, bet, peek at chips and cards, stand up and leave.
class PokerVisit : public PokerTablePart {
public:
    static constexpr int32_t EMOJI_COST = 50; // chips
    explicit PokerVisit(PokerTableMediator& table)
        : PokerTablePart(table)
    {
    }

    void attemptToSit(); // once the server has given the player a seat
    void doFund();
    void onBetSignal(double total); // the player's whole bet in this betting round
    void onFoldSignal();
    void onStandUpSignal();
    void stoodUp(int32_t seat); // 0: the seat isn't shown any more
    void arrive(); // as a spectator; offers a seat if the player came with "play now"
    void showAsSpectator();
    void showPurse() const;

private:
    void setUp() override;
    void doSit(const Player&);
    void fund();
    void onFund(double amount);
    void onFundResponse(const dataModel::poker::PokerTableData&);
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

    Call _offer; // of a seat, to whoever came with "play now"
    InjectOptional<model::IDrinksModel> _drinks;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::PokerLobbyModel> _lobby;
    Inject<service::IPlayerService> _players;
    Inject<service::PokerService> _service;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    InjectOptional<view::IInterstitialManager> _offers;
    Inject<BaseSignal> _showLoading{"ShowLoadingViewSignal"}, _popupClosed{"PopupClosedSignal"};
};

}
