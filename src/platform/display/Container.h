#pragma once
#include "display/DisplayObject.h"
#include <algorithm>
#include <optional>
#include <vector>

namespace display {

class Flattened;

// Holds children and owns them; the last one lies on top. Indexes for adding and moving are cut to the valid range.
class Container : public DisplayObject {
public:
    Container();

    // A child leaves its old parent first, and goes through the door of the stage before this returns. Gives none when it was
    // refused. Throws std::invalid_argument for an object that holds this one, and for a tree that gets too deep.
    virtual Ref<DisplayObject> addChildAt(Ref<DisplayObject>, int index);
    Ref<DisplayObject> addChild(Ref<DisplayObject>); // on top; a child added again moves there
    virtual Ref<DisplayObject> removeChild(DisplayObject&, bool dispose = false);
    Ref<DisplayObject> removeChildAt(int index, bool dispose = false);
    void removeChildren(int begin = 0, int end = -1, bool dispose = false); // the end included; -1 is the last

    // A container that keeps its children elsewhere answers for them.
    virtual int numChildren() const { return int(_children.size()); }
    virtual DisplayObject* childAt(int index) const;
    DisplayObject* childByName(std::string_view) const;
    virtual int childIndex(const DisplayObject&) const; // -1 for a stranger
    bool contains(const DisplayObject&) const; // at any depth, itself too
    virtual void setChildIndex(DisplayObject&, int index);
    void swapChildren(DisplayObject&, DisplayObject&);
    void swapChildrenAt(int, int);
    template <class Less> void sortChildren(Less less) // equal ones keep their order
    {
        std::vector<DisplayObject*> sorted;
        for (int i = 0; i < numChildren(); ++i)
            sorted.push_back(childAt(i));
        std::stable_sort(sorted.begin(), sorted.end(), [&](DisplayObject* a, DisplayObject* b) { return less(*a, *b); });
        for (size_t i = 0; i < sorted.size(); ++i)
            setChildIndex(*sorted[i], int(i));
    }

    // Nothing outside is drawn or hit, and the bounds end there. In own coordinates.
    const std::optional<Rect>& clipRect() const { return _clipRect; }
    void setClipRect(std::optional<Rect>);

    // Keeps the picture of what is inside and draws that; changes inside show after the next call of either.
    void flatten();
    void unflatten();
    bool isFlattened() const { return _isFlattened; }

    Rect boundsThrough(const Transform&) const override; // around all children; without any it is a point
    DisplayObject* hitTest(Point local) override;
    bool isOpenTo(Point local) const override;
    bool covers(Point local) const override;
    void paint(Painter&) override;
    static void describe(Describe<Container>&);

protected:
    ~Container() override;
    void disposing() override;

private:
    friend class DisplayObject;
    std::span<const Ref<DisplayObject>> content() const final { return _children; }
    void checkRoomFor(const DisplayObject&) const;
    void letGo(DisplayObject& child, class Errors&);
    Rect boundsOfChildren(const Transform&) const;
    void paintChildren(Painter&);

    std::vector<Ref<DisplayObject>> _children;
    std::optional<Rect> _clipRect;
    std::unique_ptr<Flattened> _flattened; // none when it is drawn as it stands
    bool _isFlattened = false;
};

}
