#pragma once
#include "kit/ItemRenderer.h"
#include "kit/Scroller.h"
#include <functional>
#include <vector>

namespace kit {

class Layout;
class ListSource;

// Holds the rows of a list. Those in use come first; the others stay on the stage for the next items, and are neither drawn nor
// hit.
class ListViewPort : public ScrollContent {
public:
    int numActiveRenderers() const { return _numActive; }
    ItemRenderer& renderer(int place) const; // in use or not

    Rect boundsThrough(const display::Transform&) const override;
    display::DisplayObject* hitTest(Point local) override;
    bool covers(Point local) const override;
    void paint(display::Painter&) override;

private:
    friend class List;
    int _numActive = 0;
};

// Shows items in rows, of which it has as many as one sees and a few more. Sends "change" when the selection is another one.
class List : public Scroller {
public:
    List();

    const Ref<ListSource>& dataProvider() const { return _source; }
    virtual void setDataProvider(Ref<ListSource>);
    const Ref<Layout>& layout() const { return _layout; } // one column unless told otherwise
    void setLayout(Ref<Layout>);

    // What makes the rows. One of the two; the later one counts.
    void setItemRendererType(const Class&);
    void setItemRendererFactory(std::function<Ref<ItemRenderer>()>);
    const Value& itemRendererProperties() const { return _rowProperties; } // a map, set by name on every row
    void setItemRendererProperties(Value);
    void setItemRendererProperty(std::string_view name, Value);

    int selectedIndex() const { return _selectedIndex; } // -1: none; the last one chosen when there are several
    void setSelectedIndex(int); // may come before the data
    Value selectedItem() const;
    const std::vector<int>& selectedIndices() const { return _selectedIndices; } // in the order in which they were chosen
    void setSelectedIndices(std::vector<int>);
    bool isSelectable() const { return _isSelectable; }
    void setSelectable(bool);
    bool allowMultipleSelection() const { return _allowMultipleSelection; } // taps toggle
    void setAllowMultipleSelection(bool);

    void scrollToIndex(int index, double seconds = 0);
    ListViewPort& listDataViewPort() { return static_cast<ListViewPort&>(holder()); } // its first children are the rows in use
    ItemRenderer* rowFor(int index); // none when no row shows it now
    static void describe(Describe<List>&);

protected:
    ~List() override;
    void disposing() override;
    void draw() override;
    Size measureContent(Size view) override;
    void showContent(const Rect& seen) override;
    double contentStep(Direction) const override;

private:
    Ref<ListSource> _source;
    Ref<Layout> _layout;
    std::function<Ref<ItemRenderer>()> _makeRow;
    Value _rowProperties;

    int _selectedIndex = -1;
    std::vector<int> _selectedIndices;
    bool _isSelectable = true, _allowMultipleSelection = false;
};

}
