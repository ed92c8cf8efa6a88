#include "bonusGames/BlockBonus.h"
#include "reflect/Describe.h"

namespace dataModel::bonus {

namespace {

struct PieceKind {
    std::string_view name;
    int turns; // number of different rotations
    Tile tiles[4][4];
};

constexpr PieceKind pieceKinds[] = {
    {BlockBonusPieceType::BOX, 1, {{{0, 0}, {0, 1}, {1, 0}, {1, 1}}}},
    {BlockBonusPieceType::PIPE, 2, {{{0, 0}, {1, 0}, {2, 0}, {3, 0}}, {{0, 0}, {0, 1}, {0, 2}, {0, 3}}}},
    {BlockBonusPieceType::JAY, 4,
        {{{0, 1}, {1, 1}, {2, 0}, {2, 1}}, {{0, 0}, {1, 0}, {1, 1}, {1, 2}}, {{0, 1}, {0, 0}, {1, 0}, {2, 0}},
            {{0, 0}, {0, 1}, {0, 2}, {1, 2}}}},
    {BlockBonusPieceType::ELL, 4,
        {{{0, 0}, {0, 1}, {1, 1}, {2, 1}}, {{0, 2}, {1, 2}, {1, 1}, {1, 0}}, {{2, 1}, {2, 0}, {1, 0}, {0, 0}},
            {{1, 0}, {0, 0}, {0, 1}, {0, 2}}}},
    {BlockBonusPieceType::TEE, 4,
        {{{0, 0}, {0, 1}, {0, 2}, {1, 1}}, {{0, 1}, {1, 1}, {2, 1}, {1, 0}}, {{1, 0}, {1, 1}, {1, 2}, {0, 1}},
            {{0, 0}, {1, 0}, {2, 0}, {1, 1}}}},
};

}

int RotatedPiece::color() const
{
    const auto isSame = [](char letter, char capital) { return letter == capital || letter == capital - 'A' + 'a'; };
    for (size_t kind = 0; kind < std::size(pieceKinds); ++kind) {
        if (std::ranges::equal(type, pieceKinds[kind].name, isSame))
            return int(kind);
    }
    return -1;
}

std::span<const Tile> RotatedPiece::tileset() const
{
    const int kind = color();
    if (kind < 0)
        return {};
    const int turn = pieceKinds[kind].turns == 1 ? 0 : rotationSteps; // all rotations of a box are the same
    if (turn < 0 || turn >= pieceKinds[kind].turns)
        return {};
    return pieceKinds[kind].tiles[turn];
}

int RotatedPiece::width() const
{
    int width = -1;
    for (const Tile& tile : tileset())
        width = std::max(width, tile.dx + 1);
    return width;
}

int RotatedPiece::height() const
{
    int height = -1;
    for (const Tile& tile : tileset())
        height = std::max(height, tile.dy + 1);
    return height;
}

int RotatedPiece::gapsAt(int column) const
{
    int gap = -1;
    for (const Tile& tile : tileset()) {
        if (tile.dx == column && (gap < 0 || tile.dy < gap))
            gap = tile.dy;
    }
    return std::max(gap, 0);
}

void BlockScoreConfig::countLines(size_t atOnce)
{
    int32_t* const counts[] = {&bonusSingleLine, &bonusDoubleLine, &bonusTripleLine, &bonusQuadrupleLine};
    if (atOnce > 0)
        ++*counts[std::min<size_t>(atOnce, 4) - 1];
}

double BlockScoreConfig::points(const BlockScoreConfig& tally) const
{
    double sum = 0;
    for (int32_t BlockScoreConfig::*event :
        {&BlockScoreConfig::bonusDroppedPiece, &BlockScoreConfig::bonusSingleLine, &BlockScoreConfig::bonusDoubleLine,
            &BlockScoreConfig::bonusTripleLine, &BlockScoreConfig::bonusQuadrupleLine, &BlockScoreConfig::bonusAllPieces})
        sum += double(tally.*event) * this->*event;
    return sum;
}

// The view draws only this size of board, and the game ends with the last piece.
bool BlockOutcome::isPlayable() const
{
    return params && boardConfig && scoring && boardConfig->boardWidth == boardSize && boardConfig->boardHeight == boardSize
        && !params->pieces.empty() && size_t(boardConfig->numMoves) == params->pieces.size()
        && std::ranges::all_of(params->pieces, [](const auto& piece) { return piece && !piece->tileset().empty(); });
}

// The board

BlockBoard::BlockBoard(int width, int height)
    : width(width)
    , height(height)
    , tiles(size_t(width * height))
{
}

int BlockBoard::depthAt(int column) const
{
    int row = 0;
    while (row < height && !isOccupied(column, row))
        ++row;
    return row;
}

int BlockBoard::fallDepth(const RotatedPiece& piece, int column) const
{
    int depth = height;
    for (int i = 0; i < piece.width(); ++i)
        depth = std::min(depth, depthAt(column + i) + piece.gapsAt(i));
    return depth;
}

bool BlockBoard::isFailure(const RotatedPiece& piece, int column) const
{
    return fallDepth(piece, column) < piece.height();
}

bool BlockBoard::isValid(const RotatedPiece& piece, int column) const
{
    return column >= 0 && column <= width - piece.width();
}

void BlockBoard::dropBy(const RotatedPiece& piece, int column, int depth)
{
    for (const Tile& tile : piece.tileset())
        fill(column + tile.dx, depth - tile.dy - 1, piece.color() + 1);
}

std::vector<int> BlockBoard::findFullRows() const
{
    std::vector<int> rows;
    for (int row = 0; row < height; ++row) {
        const auto begin = tiles.begin() + row * width;
        if (std::find(begin, begin + width, 0) == begin + width)
            rows.push_back(row);
    }
    return rows;
}

void BlockBoard::dropRow(int row)
{
    const auto begin = tiles.begin();
    std::copy_backward(begin, begin + row * width, begin + (row + 1) * width);
    std::fill(begin, begin + width, 0);
}

void BlockBoard::dropRows(const std::vector<int>& rows)
{
    for (int row : rows)
        dropRow(row);
}

// Records

void RotatedPiece::describe(Describe<RotatedPiece>& c)
{
    c.fields<&RotatedPiece::type, &RotatedPiece::rotationSteps>();
}

void BlockBonusParameters::describe(Describe<BlockBonusParameters>& c)
{
    c.field<&BlockBonusParameters::pieces>();
}

void BlockBoardConfig::describe(Describe<BlockBoardConfig>& c)
{
    using T = BlockBoardConfig;
    c.fields<&T::boardWidth, &T::boardHeight, &T::numMoves>();
}

void BlockScoreConfig::describe(Describe<BlockScoreConfig>& c)
{
    using T = BlockScoreConfig;
    c.fields<&T::bonusDroppedPiece, &T::bonusAllPieces, &T::bonusSingleLine, &T::bonusDoubleLine, &T::bonusTripleLine,
        &T::bonusQuadrupleLine, &T::multiplier>();
}

void BlockBonusMoves::describe(Describe<BlockBonusMoves>& c)
{
    c.field<&BlockBonusMoves::columnChoices>();
}

void BlockOutcome::describe(Describe<BlockOutcome>& c)
{
    using T = BlockOutcome;
    c.base<BonusOutcome>();
    c.fields<&T::params, &T::boardConfig, &T::scoring>();
}

}

namespace dataModel::slots {

Ref<const bonus::BlockOutcome> BlockMachineState::outcome() const
{
    auto outcome = make<bonus::BlockOutcome>();
    outcome->bet = bet;
    outcome->params = bonusParams;
    outcome->boardConfig = boardConfig;
    outcome->scoring = scoreConfig;
    return outcome;
}

void BlockMachineState::describe(Describe<BlockMachineState>& c)
{
    using T = BlockMachineState;
    c.base<SlotMachineState>();
    c.fields<&T::isInBonus, &T::bonusParams, &T::scoreConfig, &T::boardConfig, &T::bet>();
}

}
