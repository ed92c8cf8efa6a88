#include "FlowerBed.h"
#include "base/Error.h"
#include <algorithm>
#include <array>
#include <bit>

namespace house {

namespace {

constexpr int bedSize = 8, bedPieces = 10;
constexpr double betShare = 0.1; // of the total bet for each point
constexpr double piecePoints = 12, allPoints = 10, rowPoints[] = {0, 10, 25, 45, 80};

struct Piece {
    const char* name;
    int turns; // number of different rotations
    std::vector<std::string_view> shape;
};
const Piece pieces[] = {{"BOX", 1, {"##", "##"}}, {"PIPE", 2, {"####"}}, {"JAY", 4, {"###", "..#"}}, {"ELL", 4, {"###", "#.."}},
    {"TEE", 4, {"#.", "##", "#."}}};

struct Shape {
    std::vector<uint8_t> rows; // from the top; a bit for each column
    int width = 0;
};

Shape shapeOf(const Value& piece)
{
    const auto* kind
        = std::ranges::find(pieces, piece["type"].text(), [](const Piece& each) { return std::string_view(each.name); });
    if (kind == std::end(pieces))
        throw DataError("there is no such piece", piece);
    std::vector<std::string> cells(kind->shape.begin(), kind->shape.end());
    for (int turn = kind->turns > 1 ? piece["rotationSteps"].toInt32() : 0; turn > 0; --turn) {
        std::vector<std::string> turned(cells[0].size());
        for (size_t row = 0; row < turned.size(); ++row) {
            for (size_t from = cells.size(); from-- > 0;)
                turned[row] += cells[from][row];
        }
        cells = std::move(turned);
    }
    Shape shape{.width = int(cells[0].size())};
    for (const std::string& row : cells) {
        uint8_t bits = 0;
        for (size_t column = 0; column < row.size(); ++column)
            bits |= uint8_t((row[column] == '#') << column);
        shape.rows.push_back(bits);
    }
    return shape;
}

struct Bed {
    std::array<uint8_t, bedSize> rows{}; // from the top
    double points = 0;

    bool fits(const Shape& shape, int column, int top) const
    {
        for (size_t at = 0; at < shape.rows.size(); ++at) {
            const int row = top + int(at);
            if (row >= bedSize || (row >= 0 && (rows[size_t(row)] & shape.rows[at] << column)))
                return false;
        }
        return true;
    }
    bool drop(const Shape& shape, int column) // false: the piece doesn't fit, and the game is over
    {
        if (column < 0 || column > bedSize - shape.width)
            return false;
        int top = -int(shape.rows.size());
        while (fits(shape, column, top + 1))
            ++top;
        if (top < 0)
            return false;
        for (size_t at = 0; at < shape.rows.size(); ++at)
            rows[size_t(top) + at] |= uint8_t(shape.rows[at] << column);
        int full = 0;
        for (size_t row = 0; row < rows.size(); ++row) {
            if (rows[row] != 0xFF)
                continue;
            std::copy_backward(rows.begin(), rows.begin() + ptrdiff_t(row), rows.begin() + ptrdiff_t(row) + 1);
            rows[0] = 0;
            ++full;
        }
        points += piecePoints + rowPoints[full];
        return true;
    }
    // Rates a board for carefulAward(): holes and steps are bad.
    double promise() const
    {
        uint8_t above = 0;
        int holes = 0, steps = 0, height = 0;
        for (size_t row = 0; row < rows.size(); ++row) {
            holes += std::popcount(uint8_t(above & ~rows[row]));
            above |= rows[row];
            steps += std::popcount(uint8_t((above ^ above >> 1) & 0x7F));
            height += std::popcount(above);
        }
        return points - 5 * holes - 1.5 * steps - 0.2 * height;
    }
};

std::vector<Shape> shapesOf(const Value& bed)
{
    std::vector<Shape> shapes;
    for (const Value& piece : bed["params"]["pieces"].items())
        shapes.push_back(shapeOf(piece));
    return shapes;
}

Value readPiece(std::string_view wish)
{
    const auto digit = wish.find_first_of("0123");
    return Value::map({{"type", wish.substr(0, digit)}, {"rotationSteps", digit == wish.npos ? 0 : wish[digit] - '0'}});
}

}

Value drawFlowerBed(double totalBet, Random& random, const Value& wished)
{
    Value fall = Value::list();
    for (int i = 0; i < bedPieces; ++i) {
        const Piece& kind = pieces[random.whole(0, std::ssize(pieces) - 1)];
        const int turn = int(random.whole(0, kind.turns - 1));
        Value piece = Value::map({{"type", kind.name}, {"rotationSteps", turn}});
        if (size_t(i) < wished.size())
            piece = readPiece(wished[size_t(i)].text());
        shapeOf(piece);
        fall.add(std::move(piece));
    }
    return Value::map({{"_type", "BlockOutcome"}, {"bet", totalBet * betShare}, {"params", Value::map({{"pieces", fall}})},
        {"boardConfig", Value::map({{"boardWidth", bedSize}, {"boardHeight", bedSize}, {"numMoves", bedPieces}})},
        {"scoring",
            Value::map({{"bonusDroppedPiece", piecePoints}, {"bonusAllPieces", allPoints}, {"bonusSingleLine", rowPoints[1]},
                {"bonusDoubleLine", rowPoints[2]}, {"bonusTripleLine", rowPoints[3]}, {"bonusQuadrupleLine", rowPoints[4]},
                {"multiplier", 1}})}});
}

double awardOf(const Value& outcome, const std::vector<int>& columns)
{
    const std::vector<Shape> shapes = shapesOf(outcome);
    Bed bed;
    size_t landed = 0;
    while (landed < shapes.size() && landed < columns.size() && bed.drop(shapes[landed], columns[landed]))
        ++landed;
    return (bed.points + (landed == shapes.size() ? allPoints : 0)) * outcome["bet"].toNumber();
}

double carefulAward(const Value& outcome)
{
    const std::vector<Shape> shapes = shapesOf(outcome);
    std::vector<int> columns;
    Bed bed;
    for (size_t at = 0; at < shapes.size(); ++at) {
        double best = -INFINITY;
        Bed chosen;
        int column = -1;
        for (int i = 0; i <= bedSize - shapes[at].width; ++i) {
            Bed after = bed;
            if (!after.drop(shapes[at], i))
                continue;
            double promise = at + 1 < shapes.size() ? -1000 : after.promise();
            for (int next = 0; at + 1 < shapes.size() && next <= bedSize - shapes[at + 1].width; ++next) {
                Bed later = after;
                if (later.drop(shapes[at + 1], next))
                    promise = std::max(promise, later.promise());
            }
            if (promise > best) {
                best = promise;
                chosen = after;
                column = i;
            }
        }
        if (column < 0)
            break;
        bed = chosen;
        columns.push_back(column);
    }
    return awardOf(outcome, columns);
}

Value bedState(const Value& bed)
{
    if (bed.isNone())
        return Value::map({{"_type", "BlockMachineState"}, {"isInBonus", false}});
    return Value::map({{"_type", "BlockMachineState"}, {"isInBonus", true}, {"bonusParams", bed["params"]},
        {"scoreConfig", bed["scoring"]}, {"boardConfig", bed["boardConfig"]}, {"bet", bed["bet"]}});
}

}
