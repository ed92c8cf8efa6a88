#pragma once
#include "display/Container.h"
#include <initializer_list>
#include <vector>

namespace kit {

// By its top left corner, wherever its pivot is.
void placeAt(display::DisplayObject&, double left, double top);

// What a control shows in its states: display objects of which one at a time is a child of it.
class Skins {
public:
    explicit Skins(size_t count)
        : _skins(count)
    {
    }

    const Ref<display::DisplayObject>& operator[](size_t which) const { return _skins[which].object; }
    bool set(size_t which, Ref<display::DisplayObject>); // false when it is there already. One may serve several states.
    void clear();

    // The first of the choices that there is, or none.
    void show(display::Container& owner, int childIndex, std::initializer_list<size_t> choices);
    display::DisplayObject* shown() const { return _shown.get(); }
    Size ownSize() const { return _ownSize; } // of the one that shows, from before it was stretched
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
