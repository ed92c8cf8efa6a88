#pragma once
#include "display/DisplayObject.h"
#include <algorithm>
#include <optional>
#include <vector>

namespace display {

class Flattened;

// An object that owns children. The last child is on top. Indexes for adding and moving are clamped to the valid range.
class Container : public DisplayObject {
public:
    Container();

    // The child leaves its old parent first. If this container is on the stage, the child has entered it when this returns (see
    // StageDoor). Returns null if the child is refused. Throws std::invalid_argument if the child contains this container, or if
    // the tree gets too deep.
    virtual Ref<DisplayObject> addChildAt(Ref<DisplayObject>, int index);
    Ref<DisplayObject> addChild(Ref<DisplayObject>); // on top; a child that is added again moves there
    virtual Ref<DisplayObject> removeChild(DisplayObject&, bool dispose = false);
    void removeChildren(int begin = 0, int end = -1, bool dispose = false); // including `end`; -1 is the last child

    // Overridden by containers that keep their children in an inner container.
    virtual int numChildren() const { return int(_children.size()); }
    virtual DisplayObject* childAt(int index) const;
    DisplayObject* childByName(std::string_view) const;
    virtual int childIndex(const DisplayObject&) const; // -1 if it isn't a child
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

    // Nothing outside this rectangle is drawn or hit, and the bounds end there. In the container's own coordinates.
    const std::optional<Rect>& clipRect() const { return _clipRect; }
    void setClipRect(std::optional<Rect>);

    // Records how the content is drawn and repeats that record. Changes of the content are only visible after the next call.
    void flatten();

    Rect boundsThrough(const Transform&) const override; // contains all children; without any it is a point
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
    std::unique_ptr<Flattened> _flattened; // null: the children are drawn one by one
};

}
