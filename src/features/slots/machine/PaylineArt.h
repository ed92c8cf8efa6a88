#pragma once
#include "display/QuadBatch.h"
#include "machines/SlotMachineSpec.h"
#include "slots/machine/ReelSparkles.h"

namespace util {
class ReelEngine;
}

namespace view {

// Draws wins over the reels: lines, boxes around cells, and a shade over all other cells.
class PaylineArt {
public:
    using Payline = std::vector<int32_t>; // the line's row on each reel
    using Cells = std::vector<Cell>;

    PaylineArt(const dataModel::spec::SlotMachineSpec&, const util::ReelEngine&);

    struct Place {
        display::Container &paylines, &shade;
        Point origin; // top left corner of the first cell
        double windowHeight;
    };
    void moveTo(const Place&);

    static constexpr int noLine = -1; // uses the machine's general colour instead of the colour of a line
    struct LineLook {
        double alpha;
        bool isBesideOthers = false;
    };
    void drawLine(int index, const Payline&, const Cells& passed, LineLook);
    void drawBoxes(int index, const Cells&);
    Point middleOf(Cell) const; // in the coordinates of Place::paylines
    void dimAllBut(const Cells&); // with dark rectangles; machines that fade the symbols instead don't call this
    void clear();

private:
    struct Pen {
        Color color;
        double alpha, weight;
        display::BlendMode blendMode;
        Point shift;
        display::QuadBatch& batch;
    };
    template <class F> void withEachPen(int index, double alpha, F draw);
    void drawLine(const Payline&, const Cells& passed, double offset, const Pen&);
    void drawBox(Cell, const Pen&);
    double rowsAbove(int reel) const; // how much of the reel's top the window hides, in rows
    double hGap() const;
    double vGap() const;

    const dataModel::spec::SlotMachineSpec& _spec;
    const util::ReelEngine& _reels;
    // Position of each line within its cells, so that lines which begin in the same row don't cover each other.
    std::vector<double> _offsets;
    const Ref<display::QuadBatch> _shadows = make<display::QuadBatch>(), _lights = make<display::QuadBatch>(),
                                  _shade = make<display::QuadBatch>();
    Point _origin;
    double _windowHeight = 0;
};

}
