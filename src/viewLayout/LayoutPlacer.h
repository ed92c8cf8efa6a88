#pragma once
#include "viewLayout/ConfigurableControl.h"

namespace viewLayout {

class LayoutContext;

// Gives controls the size and place that their entries ask for. Everybody is placed twice: first to learn what each one takes of
// its parent's room, then for what depends on that.
class LayoutPlacer {
public:
    enum Pass { First, Second };

    explicit LayoutPlacer(LayoutContext& context)
        : _context(context)
    {
    }

    void forget(ConfigurableControl&) const; // what it knew of its children
    void place(ConfigurableControl&, Pass);

private:
    struct Axis;
    struct Room;
    static const Axis axes[2];

    Room roomFor(const ConfigurableControl&) const;
    double length(const Axis&, Key, bool isSize, const Room&, ConfigurableControl&, Pass);
    double aspectRatio(const LayoutEntry&);
    void scale(const Room&, ConfigurableControl&, double share);
    void limit(const Room&, ConfigurableControl&, Pass);
    void placeAlong(const Axis&, const Room&, ConfigurableControl&, Pass);

    LayoutContext& _context;
};

}
