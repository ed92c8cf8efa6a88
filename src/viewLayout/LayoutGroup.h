#pragma once
#include "kit/Control.h"
#include "kit/Padding.h"
#include "reflect/Names.h"

namespace ui::controls {

// Children can also be spread along the group's direction: "flush" from edge to edge, "even" with an equal share of the free
// space for each child, "flat" with equal spaces before, between and after them.
enum class GroupDirection : unsigned char { None, Horizontal, Vertical };
enum class HAlign : unsigned char { Left, Center, Middle, Right, Flush, Even, Flat, None };
enum class VAlign : unsigned char { Top, Center, Middle, Bottom, Flush, Even, Flat, None };

// Arranges its children in a row or a column, and takes their size if it has no size of its own. Without a direction, the
// children stay where they are. If a child changes later, invalidate the group to move the others.
class LayoutGroup : public kit::Control {
public:
    GroupDirection direction() const { return _direction; }
    void setDirection(GroupDirection direction) { change(_direction, direction, kit::Dirty::Styles); }
    HAlign horizontalAlign() const { return _horizontalAlign; }
    void setHorizontalAlign(HAlign align) { change(_horizontalAlign, align, kit::Dirty::Styles); }
    VAlign verticalAlign() const { return _verticalAlign; }
    void setVerticalAlign(VAlign align) { change(_verticalAlign, align, kit::Dirty::Styles); }
    double gap() const { return _gap; }
    void setGap(double gap) { change(_gap, gap, kit::Dirty::Size); }
    const kit::Padding& padding() const { return _padding; }
    void setPadding(const kit::Padding&);
    bool reverse() const { return _reverse; } // begins with the last child
    void setReverse(bool reverse) { change(_reverse, reverse, kit::Dirty::Size); }
    bool skipInvisible() const { return _skipInvisible; } // hidden children take no space
    void setSkipInvisible(bool skip) { change(_skipInvisible, skip, kit::Dirty::Styles); }
    bool leaveChildrenAlone = false; // the group measures its children, but doesn't move them

    double contentWidth() const { return _contentWidth; } // unset before the first measurement
    double contentHeight() const { return _contentHeight; }
    int numVisibleChildren() const { return _numVisibleChildren; } // children that take space
    virtual bool isVisible(const display::DisplayObject& child) const { return !_skipInvisible || child.visible(); }
    // The space within the padding that the children don't use.
    Rect getInnerBounds(const display::DisplayObject* space);

    void forceValid() { clearInvalid(); } // counts as drawn, so that the children stay where they are

    Ref<display::DisplayObject> addChildAt(Ref<display::DisplayObject>, int index) override;
    static void describe(Describe<LayoutGroup>&);

protected:
    void draw() override;
    bool autoSizeIfNeeded(); // true if the size has changed
    virtual void doLayout();

private:
    struct Line;
    Line line(bool isRow) const;
    template <class T> void change(T& member, T value, kit::Dirty flag)
    {
        if (member == value)
            return;
        member = value;
        invalidate(flag);
    }

    GroupDirection _direction = GroupDirection::None;
    HAlign _horizontalAlign = HAlign::Left;
    VAlign _verticalAlign = VAlign::Top;
    double _gap = 0;
    kit::Padding _padding;
    bool _reverse = false, _skipInvisible = false;
    double _contentWidth = unset, _contentHeight = unset;
    int _numVisibleChildren = 0;
};

}

template <> inline constexpr auto Names<ui::controls::GroupDirection> = texts("none", "horizontal", "vertical");
template <>
inline constexpr auto Names<ui::controls::HAlign> = texts("left", "center", "middle", "right", "flush", "even", "flat", "none");
template <>
inline constexpr auto Names<ui::controls::VAlign> = texts("top", "center", "middle", "bottom", "flush", "even", "flat", "none");
