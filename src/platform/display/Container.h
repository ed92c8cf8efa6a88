#pragma once
#include "display/DisplayObject.h"
#include <algorithm>
#include <optional>
#include <vector>

namespace display {

// Holds children and owns them; the last one lies on top. Indexes for adding and moving are cut to the valid range.
class Container : public DisplayObject {
public:
    Container();
    virtual Ref<DisplayObject> addChildAt(Ref<DisplayObject>, int index); // may refuse: then it gives none
    Ref<DisplayObject> addChild(Ref<DisplayObject>); // on top; a child added again moves there
    Ref<DisplayObject> removeChild(DisplayObject&, bool dispose = false);
    Ref<DisplayObject> removeChildAt(int index, bool dispose = false);
    void removeChildren(int begin = 0, int end = -1, bool dispose = false); // the end included; -1 is the last

    int numChildren() const { return int(_children.size()); }
    DisplayObject* childAt(int index) const;
    DisplayObject* childByName(std::string_view) const;
    int childIndex(const DisplayObject&) const; // -1 for a stranger
    bool contains(const DisplayObject&) const; // at any depth, itself too
    void setChildIndex(DisplayObject&, int index);
    void swapChildren(DisplayObject&, DisplayObject&);
    void swapChildrenAt(int, int);
    template <class Less> void sortChildren(Less less) // equal ones keep their order
    {
        std::stable_sort(_children.begin(), _children.end(),
            [&](const Ref<DisplayObject>& a, const Ref<DisplayObject>& b) { return less(*a, *b); });
        changed();
    }

    // Nothing outside is drawn or hit, and the bounds end there. In own coordinates.
    const std::optional<Rect>& clipRect() const { return _clipRect; }
    void setClipRect(std::optional<Rect>);

    // Keeps the picture of what is inside and draws that; changes inside show after the next call of either.
    void flatten();
    void unflatten();
    bool isFlattened() const { return _isFlattened; }

    Rect boundsThrough(const Transform&) const override;
    DisplayObject* hitTest(Point local) override;
    bool covers(Point local) const override;
    void paint(Painter&) override;
    static void describe(Describe<Container>&);

protected:
    ~Container() override;
    void disposing() override;

private:
    std::vector<Ref<DisplayObject>> _children;
    std::optional<Rect> _clipRect;
    std::unique_ptr<class Flattened> _flattened;
    bool _isFlattened = false;
};

}
