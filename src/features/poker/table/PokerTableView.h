#pragma once
#include "poker/PokerData.h"
#include "poker/PokerEnums.h"
#include "poker/PokerSpecs.h"
#include "poker/table/TableTalk.h"
#include "view/BaseView.h"
#include <map>

class Injector;

namespace dataModel {
struct ExtendedChatData;
}
namespace model {
class ConsoleModel;
class IDrinksModel;
class PokerTableModel;
class ZAZSlotsPlayerModel;
}
namespace service {
class PokerService;
}
namespace ui::controls {
class ZAZSprite3D;
}

namespace view {

class GameMessages;
class PokerBoard;
class PokerCamera;
class PokerPots;
class PopupManager;
class SeatView;

// The hold'em table on the screen. The view decides nothing: the mediator tells it what has happened, and the player's panels
// send wishes to the mediator through `talk`. Seats have the server's numbers, from 1. The centre seat is the player's own
// and is shown nearest; the others follow clockwise.
class PokerTableView : public BaseView {
public:
    using Cards = std::vector<std::string>; // "As"; "xx" lies face down
    static constexpr const char* NAME = "PokerTableView";
    static constexpr int MAX_SEATS = 9;

    // A preview shows players and pots without a game.
    explicit PokerTableView(const dataModel::spec::PokerTableSpec&, bool highVisDeck = false, bool isPreview = false);
    ~PokerTableView() override;

    const Ref<const dataModel::spec::PokerTableSpec> tableSpec;
    const std::string& deckPrefix() const { return _deckPrefix; } // of card pictures: "Deck/" or "HighVisDeck/"
    std::string cardTexture(std::string_view card) const; // "Deck/as"

    // Seats. If a seat has no view, its methods do nothing but tell the player's own panels (isLocal).
    int centerPhysicalSeatIndex() const { return _centerSeat; }
    void setCenterSeat(int seat);
    bool hasSeatView(int seat) const { return seatView(seat); }
    SeatView* seatView(int seat) const;
    void addSeatView(int seat);
    void removeSeatView(int seat, bool isLocal = false);
    display::DisplayObject* getPlaceholder(const std::string& group, int seat) const; // "sitButtonPlaceholders6"
    void setSeatName(int seat, const std::string& name);
    void setSeatProfilePic(int seat, Ref<display::Texture>);
    void setSeatBalance(int seat, double balance, bool isLocal);
    void setSeatAction(int seat, bool isLocal, int action = 0, double chips = 0); // one of PokerEnums::SEATACT_
    void setSeatFold(int seat, bool isLocal);
    void clearSeatActions();
    void highlightSeat(int seat);
    void clearSeatHighlights();
    void startTimer(int seat, double seconds);
    void hideAllTimers();
    void killAllTimers() { hideAllTimers(); }
    void startPlayerTimer(double seconds);
    void endTimer(bool isIdle = false);
    void placeDealerButton(int seat);
    int dealerButton() const { return _dealerButton; } // 0 or less before the first hand
    void revealCards(int seat, const Cards& cards = {}, int showCardsType = 0); // one of PokerEnums::POCKETCARDS_REVEAL_
    void peekedCards(int seat);
    void hideSeatCards(int seat, bool isFold = false);
    void hideAllSeatCards();
    void shadeAllPocketCards();
    void updateDrinks(int seat = -1); // -1: all
    void addChatBubble(const dataModel::ExtendedChatData&);
    void onProfileClick();

    // The table
    void updateCurrency();
    void hideWaitingNote(); // the note how many players a tournament still waits for
    void showBuyInDialog(int seat = -1); // -1: any
    void updateGameStatus(uint32_t status); // one of PokerEnums::GAMESTATUS_
    void addGameMessage(const std::string& message); // markup
    void cleanUpMessages();
    void EndOfRoundReset();

    // Chips, pots and cards
    void buildChipStack(double amount, display::Container* parent, const display::DisplayObject* marker = nullptr);
    void setSeatBet(int seat, double bet);
    void clearSeatBets();
    void collectBets(int pot, double total);
    void updatePot(int pot, double total);
    void payPot(int pot, const Dictionary<int32_t, double>& payouts); // by seat
    void clearPots();
    int numPots() const;
    const Cards& boardCards() const;
    void shuffle(Callback<> done = {});
    void dealToBoard(const Cards& cards, const std::string& round, bool isImmediate = false, Callback<> done = {});
    void dealToPlayers(const std::map<int, Cards>& cardsForSeats);
    void dealToPlayer(int seat, const Cards& cards);
    void highlightWinningHand(const dataModel::poker::PokerHandData*, int seat);

    // The camera
    void toPerspective(bool isImmediate = false);
    void toOrthographic(bool isImmediate = false);
    ui::controls::ZAZSprite3D* container3D() const;
    // True when positions on the table can be converted to the screen.
    bool projectionOffsetInitialized() const { return _isProjectionReady; }

    TableTalk talk; // shared with the mediator, the panels and the seats

private:
    void postConstruct() override;
    void registerResources(resources::ResourceBundle&) override;
    void layoutComplete() override;
    void removeFromStage() override;

    int viewIndexOf(int seat) const; // -1: none
    void placeSeats(bool onlyPictures);
    template <class F> void forEachSeat(F) const;
    bool isOwn(int seat) const;
    void showWaitingNote();
    void preview();

    const std::string _deckPrefix;
    const bool _isPreview;
    int _centerSeat = 1, _dealerButton = -1;
    bool _isProjectionReady = false;
    std::map<int, Ref<SeatView>> _seats;
    Weak<SeatView> _highlighted;
    Ref<PokerBoard> _board;
    Ref<PokerPots> _pots;
    Ref<PokerCamera> _camera;
    Ref<GameMessages> _messages;

    Inject<Injector> _injector;
    Inject<model::ConsoleModel> _console;
    Inject<model::PokerTableModel> _model;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<PopupManager> _popups;
    Inject<service::PokerService> _service;
    InjectOptional<model::IDrinksModel> _drinks;
};

}
