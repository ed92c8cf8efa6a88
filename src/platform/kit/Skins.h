#pragma once
#include "display/Container.h"
#include <initializer_list>
#include <vector>

namespace kit {

// Moves an object so that its top left corner is at this position, wherever its pivot is. Not for turned or mirrored ones.
void placeAt(display::DisplayObject&, double left, double top);

// The skins for the states of a control. At most one at a time is shown, as a child of the control.
class Skins {
public:
    explicit Skins(size_t count)
        : _skins(count)
    {
    }

    const Ref<display::DisplayObject>& operator[](size_t which) const { return _skins[which].object; }
    bool set(size_t which, Ref<display::DisplayObject>); // false if it is set already; one object may serve several states
    void clear();

    // Shows the first of the choices that is set, or none.
    void show(display::Container& owner, int childIndex, std::initializer_list<size_t> choices);
    display::DisplayObject* shown() const { return _shown.get(); }
    Size ownSize() const { return _ownSize; } // the size of the shown skin before it was stretched
    void stretch(const Rect&);

private:
    struct Skin {
        Ref<display::DisplayObject> object;
        Size size;
    };
    std::vector<Skin> _skins;
    Ref<display::DisplayObject> _shown;
    Size _ownSize;
};

}
