#pragma once
#include "kit/Layout.h"
#include "kit/Scroller.h"

namespace kit {

// Scrolls its children. They are really children of holder().
class ScrollContainer : public Scroller {
public:
    ScrollContainer();
    const Ref<Layout>& layout() const { return _layout; } // without one the children stay where they are
    void setLayout(Ref<Layout>);

    Ref<display::DisplayObject> addChildAt(Ref<display::DisplayObject>, int index) override;
    Ref<display::DisplayObject> removeChild(display::DisplayObject&, bool dispose = false) override;
    int childIndex(const display::DisplayObject& child) const override { return holder().childIndex(child); }
    int numChildren() const override { return holder().numChildren(); }
    display::DisplayObject* childAt(int index) const override { return holder().childAt(index); }
    void setChildIndex(display::DisplayObject& child, int index) override { holder().setChildIndex(child, index); }
    static void describe(Describe<ScrollContainer>&);

protected:
    Size measureContent(Size view) override;

private:
    void lookForChanges();
    static Size sizeOf(const display::DisplayObject&);
    Size measured() const; // the present size of all children together
    Size layOutChildren(Size view);

    Ref<Layout> _layout;
    RowSizes _sizes; // of the children, for the layout
    Size _measured;
    uint32_t _lookedIn = 0; // the picture before which it looked for changes last
};

}
