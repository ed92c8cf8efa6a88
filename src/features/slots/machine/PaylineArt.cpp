#include "slots/machine/PaylineArt.h"
#include "core/GraphicsUtil.h"
#include "display/Container.h"
#include "display/Painter.h"
#include "display/Quad.h"
#include "reels/ReelEngine.h"

namespace view {

using util::GraphicsUtil;

namespace {

constexpr double steepness = 1.2; // factor by which slanted pieces of a line are thicker
constexpr double sideBySide[]
    = {0.5, 0.25, 0.75, 0.15, 0.85, 0.35, 0.65, 0.1, 0.9, 0.4, 0.6, 0.2, 0.7, 0.05, 0.95, 0.3, 0.8, 0.45, 0.55};

}

PaylineArt::PaylineArt(const dataModel::spec::SlotMachineSpec& spec, const util::ReelEngine& reels)
    : _spec(spec)
    , _reels(reels)
{
    std::map<int32_t, size_t> linesFromRow;
    for (const Payline& line : spec.paylines())
        _offsets.push_back(sideBySide[linesFromRow[line.empty() ? 0 : line.front()]++ % std::size(sideBySide)]);
}

void PaylineArt::moveTo(const Place& place)
{
    place.paylines.addChild(_shadows);
    place.paylines.addChild(_lights);
    place.shade.setClipRect(Rect{0, 0, place.shade.width(), place.shade.height()});
    place.shade.addChild(_shade);
    _origin = place.origin;
    _windowHeight = place.windowHeight;
}

void PaylineArt::clear()
{
    _shadows->reset();
    _lights->reset();
    _shade->reset();
}

double PaylineArt::rowsAbove(int reel) const
{
    const int rows = size_t(reel) < _reels.columnHeights.size() ? _reels.columnHeights[size_t(reel)] : 1;
    return rows > 1 ? 1 - _windowHeight / (_reels.symbolHeight * rows + _reels.vGap * (rows - 1)) : 0;
}

// The gaps between drawn cells. The machine's spec can widen those of the reels.
double PaylineArt::hGap() const
{
    return _reels.hGap + _spec.highlightHGapOffset;
}

double PaylineArt::vGap() const
{
    return _reels.vGap + _spec.highlightVGapOffset;
}

// Draws a shadow, then the line itself and thinner lines on top of it.
template <class F> void PaylineArt::withEachPen(int index, double alpha, F draw)
{
    const double weight = _spec.highlightWeight, shadow = _spec.highlightShadowDist;
    const Point shift{_spec.highlightXOffset, _spec.highlightYOffset};
    if (_spec.highlightShadowAlpha > 0)
        draw({_spec.highlightShadowColor, _spec.highlightShadowAlpha, weight, display::BlendMode::Normal,
            {shift.x + shadow, shift.y + shadow}, *_shadows});
    const display::BlendMode blendMode = display::blendModeNamed(_spec.highlightBlendMode);
    const Color color = _spec.highlightColorOf(index);
    for (int pass = 0; pass <= _spec.highlightOverdraw; ++pass)
        draw({color, alpha, std::ldexp(weight, -pass), blendMode, shift, *_lights});
}

void PaylineArt::drawLine(int index, const Payline& line, const Cells& passed, LineLook look)
{
    const bool hasOffset = look.isBesideOthers && index >= 0 && size_t(index) < _offsets.size();
    const double offset = hasOffset ? (_offsets[size_t(index)] - 0.5) * (_reels.symbolHeight + vGap()) : 0;
    withEachPen(index, look.alpha, [&](const Pen& pen) { drawLine(line, passed, offset, pen); });
}

// Draws the line through the middles of its cells. At winning cells it leaves out the box.
void PaylineArt::drawLine(const Payline& line, const Cells& passed, double offset, const Pen& pen)
{
    using End = GraphicsUtil::LineEnd;
    const double gap = hGap(), cellWidth = _reels.symbolWidth + gap, cellHeight = _reels.symbolHeight + vGap();
    const double boxX = (_reels.symbolWidth * _spec.highlightBoxScale + gap) / 2,
                 boxY = (_reels.symbolHeight * _spec.highlightBoxScale + vGap()) / 2;
    auto draw = [&](Point start, Point end, double weight, End ends) {
        GraphicsUtil::line(pen.batch, start, end, {pen.color, weight, pen.alpha, pen.blendMode}, ends);
    };
    for (int reel = 0; size_t(reel) < line.size(); ++reel) {
        const int row = line[size_t(reel)];
        const int before = reel ? line[size_t(reel) - 1] : row,
                  after = size_t(reel) + 1 < line.size() ? line[size_t(reel) + 1] : row;
        const Point middle{_origin.x + reel * cellWidth + cellWidth / 2 + pen.shift.x,
            _origin.y + row * cellHeight + cellHeight / 2 + pen.shift.y + offset};
        const Point in{middle.x - cellWidth / 2 - gap / 2, middle.y - cellHeight / 2 * (row - before)},
            out{middle.x + cellWidth / 2 - gap / 2, middle.y + cellHeight / 2 * (after - row)};
        if (std::ranges::find(passed, Cell{reel, row}) == passed.end()) {
            draw(in, middle, pen.weight * (row == before ? 1 : steepness), End::Vertical);
            draw(middle, out, pen.weight * (row == after ? 1 : steepness), End::Vertical);
            continue;
        }
        const double half = pen.weight / 2;
        if (const double way = row - before; std::abs(way) > 1)
            draw(in, {middle.x - boxX / std::abs(way) - half, middle.y - std::copysign(boxY, way)}, pen.weight, End::Horizontal);
        else
            draw(in, {middle.x - boxX - half, middle.y - boxY * way}, pen.weight, End::Vertical);
        if (const double way = after - row; std::abs(way) > 1)
            draw({middle.x + boxX / std::abs(way) - gap + half, middle.y + std::copysign(boxY, way)}, out, pen.weight,
                End::Horizontal);
        else
            draw({middle.x + boxX - gap + half, middle.y + boxY * way}, out, pen.weight, End::Vertical);
    }
}

void PaylineArt::drawBoxes(int index, const Cells& cells)
{
    withEachPen(index, _spec.highlightAlpha, [&](const Pen& pen) {
        for (const Cell& cell : cells)
            drawBox(cell, pen);
    });
}

Point PaylineArt::middleOf(Cell cell) const
{
    return {_origin.x + cell.reel * (_reels.symbolWidth + hGap()) + _reels.symbolWidth / 2,
        _origin.y + (cell.row - rowsAbove(cell.reel)) * (_reels.symbolHeight + vGap()) + _reels.symbolHeight / 2};
}

void PaylineArt::drawBox(Cell cell, const Pen& pen)
{
    const double width = _reels.symbolWidth * _spec.highlightBoxScale, height = _reels.symbolHeight * _spec.highlightBoxScale;
    const Point middle = middleOf(cell) + pen.shift;
    GraphicsUtil::box(pen.batch, {middle.x - width / 2, middle.y - height / 2, width, height},
        {pen.color, pen.weight, pen.alpha, pen.blendMode});
}

void PaylineArt::dimAllBut(const Cells& cells)
{
    const double alpha = (_spec.nonMatchingSymbolDim >> 24) / 255.;
    const double width = _reels.symbolWidth + _reels.hGap, height = _reels.symbolHeight + _reels.vGap;
    auto quad = make<display::Quad>(width, height, _spec.nonMatchingSymbolDim);
    const int columns = _reels.isGrid() ? 3 : _reels.numReels();
    const int rows = _reels.isGrid() ? _reels.numReels() / columns : _reels.columnHeights.back();
    for (int reel = 0; reel < columns; ++reel) {
        for (int row = -1; row <= rows; ++row) {
            if (std::ranges::find(cells, Cell{reel, row}) != cells.end())
                continue;
            quad->setX(reel * width);
            quad->setY((row - rowsAbove(reel)) * height);
            _shade->add(*quad, alpha);
        }
    }
}

}
