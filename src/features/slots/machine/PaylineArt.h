#pragma once
#include "display/QuadBatch.h"
#include "machines/SlotMachineSpec.h"
#include "slots/machine/ReelSparkles.h"

namespace util {
class ReelEngine;
}

namespace view {

// Draws over the reels what wins: lines, boxes around cells, and a shade over all others.
class PaylineArt {
public:
    using Payline = std::vector<int32_t>; // its row on each reel
    using Cells = std::vector<Cell>;

    PaylineArt(const dataModel::spec::SlotMachineSpec&, const util::ReelEngine&);

    struct Place {
        display::Container &paylines, &shade;
        Point origin; // of the first cell
        double windowHeight;
    };
    void moveTo(const Place&);

    static constexpr int noLine = -1; // in the machine's colour
    struct LineLook {
        double alpha;
        bool isBesideOthers = false;
    };
    void drawLine(int index, const Payline&, const Cells& passed, LineLook);
    void drawBoxes(int index, const Cells&);
    Point middleOf(Cell) const; // where the paylines run
    void dimAllBut(const Cells&); // by rectangles; machines may fade the symbols instead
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
    double rowsAbove(int reel) const; // by which the window cuts its top
    double hGap() const;
    double vGap() const;

    const dataModel::spec::SlotMachineSpec& _spec;
    const util::ReelEngine& _reels;
    std::vector<double> _offsets; // of each line within its cells, so that those from one row run side by side
    const Ref<display::QuadBatch> _shadows = make<display::QuadBatch>(), _lights = make<display::QuadBatch>(),
                                  _shade = make<display::QuadBatch>();
    Point _origin;
    double _windowHeight = 0;
};

}
