#pragma once
#include "bonusGames/BlockBonus.h"
#include "bonusGames/SlotsTemplateBonusGameView.h"

namespace service {
class IPlayerService;
}

namespace view {

// Pieces fall on a bed; full rows are worth more. What the player wins is his own doing.
class BlockBonusView : public SlotsTemplateBonusGameView {
public:
    static constexpr const char* NAME = "view.slots.BlockBonusView"; // in specs
    using Outcome = dataModel::bonus::BlockOutcome;
    using SlotsTemplateBonusGameView::SlotsTemplateBonusGameView;
};

}

namespace mediator {

// The server has turned the pieces, the player chooses their columns: with the arrows, with keys, or with a finger anywhere on
// the screen. A flick down lets the piece fall.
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
    void showLanding(); // where the piece would come to lie
    void drop();
    void land(int depth);
    void clearRows(std::vector<int> rows);
    void nextPiece();
    void end();
    void tellScore(Point from);

    dataModel::bonus::BlockBoard _board{dataModel::bonus::BlockOutcome::boardSize, dataModel::bonus::BlockOutcome::boardSize};
    std::vector<std::vector<Ref<display::DisplayObject>>> _rows; // of tiles, the top one first
    double _cell = 0; // points
    display::Container *_playfield = nullptr, *_currentArea = nullptr;
    Ref<display::Container> _piece, _landing;
    Ref<display::DisplayObject> _explosion;

    size_t _pieceIndex = 0;
    int _column = 0; // of the piece's left edge
    bool _isActive = false, _isDropping = false;
    const Ref<dataModel::bonus::BlockScoreConfig> _tally = make<dataModel::bonus::BlockScoreConfig>();
    double _totalScore = 0;
    Value _columnChoices = Value::list();

    struct Grip {
        Point start;
        int column;
        bool hasMoved = false;
    };
    std::optional<Grip> _grip; // of the finger on this piece
    Inject<service::IPlayerService> _players;
    Inject<service::ISlotsService> _service;
};

}
