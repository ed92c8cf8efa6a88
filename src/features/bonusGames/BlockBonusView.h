#pragma once
#include "bonusGames/BlockBonus.h"
#include "bonusGames/SlotsTemplateBonusGameView.h"

namespace model {
class PlayerModel;
}
namespace service {
class IPlayerService;
}

namespace view {

// A game of falling blocks: landed pieces and full rows score, so the win depends on the player.
class BlockBonusView : public SlotsTemplateBonusGameView {
public:
    static constexpr const char* NAME = "view.slots.BlockBonusView"; // the class name in machine specs
    using Outcome = dataModel::bonus::BlockOutcome;
    using SlotsTemplateBonusGameView::SlotsTemplateBonusGameView;
};

}

namespace mediator {

// The server chooses the pieces and their rotation, the player their columns: with the arrow buttons, the keyboard or a tap on
// the board, or by dragging anywhere on the screen. A flick down drops the piece.
class BlockBonusMediator : public SlotsTemplateBonusGameMediator {
private:
    using Piece = dataModel::bonus::RotatedPiece;

    void layoutComplete() override;
    void onIntroEnd() override;
    void onStartGame() override { }
    void onKeyUp(const display::KeyEvent&) override;
    void onTouch(const display::TouchEvent&);

    const dataModel::bonus::BlockOutcome& rules() const;
    const Piece& piece() const { return *rules().params->pieces[_pieceIndex]; }
    void showPiece();
    void showNextPiece();
    Ref<display::Container> addPiece(const Piece&, display::Container& parent, double cell);
    void arrangePiece(display::Container& shown, const Piece&, double cell, Point offset = {}) const;
    void moveTo(int column);
    void showLanding(); // shows where the piece would land
    void drop();
    void land(int depth);
    void clearRows(std::vector<int> rows);
    void nextPiece();
    void end();
    void tellScore(Point from);

    dataModel::bonus::BlockBoard _board{dataModel::bonus::BlockOutcome::boardSize, dataModel::bonus::BlockOutcome::boardSize};
    std::vector<std::vector<Ref<display::DisplayObject>>> _rows; // the tiles on the board, top row first
    double _cell = 0; // points
    display::Container *_playfield = nullptr, *_currentArea = nullptr;
    Ref<display::Container> _piece, _landing;
    Ref<display::DisplayObject> _explosion;

    size_t _pieceIndex = 0;
    int _column = 0; // of the current piece's left edge
    bool _isActive = false, _isDropping = false;
    const Ref<dataModel::bonus::BlockScoreConfig> _tally = make<dataModel::bonus::BlockScoreConfig>();
    double _totalScore = 0;
    const Ref<dataModel::bonus::BlockBonusMoves> _moves = make<dataModel::bonus::BlockBonusMoves>();

    struct Grip {
        Point start;
        int column;
        bool hasMoved = false;
    };
    std::optional<Grip> _grip; // the finger that moves the current piece
    Inject<model::PlayerModel> _player;
    Inject<service::IPlayerService> _players;
    Inject<service::ISlotsService> _service;
};

}
