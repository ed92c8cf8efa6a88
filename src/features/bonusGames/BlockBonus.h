#pragma once
#include "machines/SlotsOutcome.h"
#include "records/SlotsPlayer.h"
#include <span>

// The block game: its data from the server, and the board.
namespace dataModel::bonus {

// One cell of a piece: columns to the right of its left edge, rows above its lowest row.
struct Tile {
    int dx, dy;
};

namespace BlockBonusPieceType {

inline constexpr const char *BOX = "BOX", *PIPE = "PIPE", *JAY = "JAY", *ELL = "ELL", *TEE = "TEE";

}

struct RotatedPiece : Record {
    std::string type; // a BlockBonusPieceType
    int32_t rotationSteps = 0; // quarter turns clockwise
    std::span<const Tile> tileset() const; // empty for an unknown piece
    int width() const; // width and height are -1 for an unknown piece
    int height() const;
    int color() const; // index of the type; -1: unknown
    int gapsAt(int column) const; // empty cells below the piece in this column
    static void describe(Describe<RotatedPiece>&);
};

struct BlockBonusParameters : Record {
    std::vector<Ref<const RotatedPiece>> pieces; // in the order in which they fall
    static void describe(Describe<BlockBonusParameters>&);
};

struct BlockBoardConfig : Record {
    int32_t boardWidth = 0, boardHeight = 0, numMoves = 0;
    static void describe(Describe<BlockBoardConfig>&);
};

// Points for each event. A second instance counts the events, see points().
struct BlockScoreConfig : Record {
    int32_t bonusDroppedPiece = 0, bonusAllPieces = 0;
    int32_t bonusSingleLine = 0, bonusDoubleLine = 0, bonusTripleLine = 0, bonusQuadrupleLine = 0;
    int32_t multiplier = 0;
    void countLines(size_t atOnce);
    double points(const BlockScoreConfig& tally) const;
    static void describe(Describe<BlockScoreConfig>&);
};

// What the player has done. The server repeats it to check the score.
struct BlockBonusMoves : Record {
    std::vector<int32_t> columnChoices; // of the left edge of each landed piece
    static void describe(Describe<BlockBonusMoves>&);
};

struct BlockOutcome : BonusOutcome {
    static constexpr int boardSize = 8; // cells each way

    Ref<const BlockBonusParameters> params;
    Ref<const BlockBoardConfig> boardConfig;
    Ref<const BlockScoreConfig> scoring;
    bool isPlayable() const;
    static void describe(Describe<BlockOutcome>&);
};

// Row 0 is the top row. A cell holds 0, or the colour of its piece plus 1.
class BlockBoard {
public:
    BlockBoard(int width, int height);
    const int width, height;
    std::vector<int> tiles; // row by row

    int depthAt(int column) const; // row of the topmost filled cell; `height` if there is none
    int fallDepth(const RotatedPiece&, int column) const; // the row below the piece after its fall
    bool isFailure(const RotatedPiece&, int column) const; // the piece would reach above the board
    bool isValid(const RotatedPiece&, int column) const;
    void dropBy(const RotatedPiece&, int column, int depth);
    void drop(const RotatedPiece& piece, int column) { dropBy(piece, column, fallDepth(piece, column)); }
    void fill(int column, int row, int value) { tiles[size_t(column + row * width)] = value; }
    bool isOccupied(int column, int row) const { return tiles[size_t(column + row * width)] != 0; }

    std::vector<int> findFullRows() const; // from the top
    void dropRow(int row); // the rows above move down
    void dropRows(const std::vector<int>&); // from the top
};

}

namespace dataModel::slots {

// The saved state of a machine whose block game was interrupted.
struct BlockMachineState : SlotMachineState {
    bool isInBonus = false;
    Ref<const bonus::BlockBonusParameters> bonusParams;
    Ref<const bonus::BlockScoreConfig> scoreConfig;
    Ref<const bonus::BlockBoardConfig> boardConfig;
    double bet = unset;
    bool isValid() const { return bonusParams && scoreConfig && boardConfig && bet > 0; }
    Ref<const bonus::BlockOutcome> outcome() const; // starts again with the first piece
    static void describe(Describe<BlockMachineState>&);
};

}
