#pragma once
#include "viewLayout/ConfigurableControl.h"

namespace viewLayout {

class LayoutContext;

// Sets the size and position of controls as their entries ask. Each control is placed twice: the first pass measures the space
// that controls need in their parent, the second one uses it.
class LayoutPlacer {
public:
    enum Pass { First, Second };

    explicit LayoutPlacer(LayoutContext& context)
        : _context(context)
    {
    }

    void forget(ConfigurableControl&) const; // resets the measured space of its children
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
