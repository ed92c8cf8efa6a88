#pragma once
#include "kit/ItemRenderer.h"
#include "kit/Layout.h"
#include "kit/Scroller.h"
#include <functional>
#include <vector>

namespace kit {

class ListSource;

// Contains the rows of a list. The rows in use come first. The others stay on the stage until they are needed again, but are
// neither drawn nor hit.
class ListViewPort : public ScrollContent {
public:
    int numActiveRenderers() const { return std::min(_numActive, numChildren()); } // a row may have been removed from outside
    ItemRenderer& renderer(int place) const { return static_cast<ItemRenderer&>(*childAt(place)); } // in use or not

    Rect boundsThrough(const display::Transform&) const override;
    display::DisplayObject* hitTest(Point local) override;
    bool covers(Point local) const override;
    void paint(display::Painter&) override;

private:
    friend class List;
    int _numActive = 0;
};

// Shows items in rows. It only has rows for the visible items and a few more. Sends "change" when the selection changes.
class List : public Scroller {
public:
    List();

    const Ref<ListSource>& dataProvider() const { return _source; }
    virtual void setDataProvider(Ref<ListSource>);
    const Ref<Layout>& layout() const { return _layout; } // by default one row below the other
    void setLayout(Ref<Layout>);

    // How rows are created. The later call of the two counts.
    void setItemRendererType(const Class&);
    void setItemRendererFactory(std::function<Ref<ItemRenderer>()>);
    const Value& itemRendererProperties() const { return _rowProperties; } // a map, set by name on every row
    void setItemRendererProperties(Value);

    int selectedIndex() const { return _selection.empty() ? -1 : _selection.back().index; } // the last selected one; -1: none
    void setSelectedIndex(int); // may be called before there are data
    Value selectedItem() const;
    std::vector<int> selectedIndices() const; // in the order in which they were selected
    void setSelectedIndices(const std::vector<int>&);
    bool isSelectable() const { return _isSelectable; }
    void setSelectable(bool);
    bool allowMultipleSelection() const { return _allowMultipleSelection; } // taps select and deselect
    void setAllowMultipleSelection(bool);

    void scrollToIndex(int index, double seconds = 0);
    ListViewPort& listDataViewPort() { return static_cast<ListViewPort&>(holder()); }
    const ListViewPort& listDataViewPort() const { return static_cast<const ListViewPort&>(holder()); }
    ItemRenderer* rowFor(int index) const; // null if the item has no row now
    static void describe(Describe<List>&);

protected:
    ~List() override;
    void disposing() override;
    Size measureContent(Size view) override;
    void showContent(const Rect& seen) override;
    double contentStep(Direction) const override;

private:
    struct Chosen {
        int index;
        Value item; // undefined as long as there are no data
        bool operator==(const Chosen& other) const { return index == other.index; }
    };

    // Sets a flag as long as it exists.
    class Raised {
    public:
        explicit Raised(bool& flag)
            : _flag(flag)
            , _before(std::exchange(flag, true))
        {
        }
        ~Raised() { _flag = _before; }
        Raised(const Raised&) = delete;

    private:
        bool& _flag;
        const bool _before;
    };

    int length() const;
    Value itemAt(int index) const; // undefined outside
    void itemsChanged();
    void layoutChanged();
    void itemUpdated(const display::Event&);

    // Rows
    void setProperties(ItemRenderer&) const;
    ItemRenderer* addRow();
    void use(ItemRenderer&, int index); // -1: the row isn't in use
    void assignRows(Range needed);
    static void drawRow(ItemRenderer&);
    void rowResized();

    // Positions
    void findTypicalSize();
    void takeSizes(const Viewport&);
    Range neededRows(const Rect& seen) const;

    // Selection
    Chosen choice(int index) const;
    bool isChosen(int index) const;
    void select(std::vector<Chosen>, bool byPlayer);
    void mark(ItemRenderer&);
    void markRows();
    void rowChanged(ItemRenderer&, bool byPlayer);
    void refreshTaps();
    void keepSelection();
    void followItems();

    Ref<ListSource> _source;
    Ref<Layout> _layout;
    std::function<Ref<ItemRenderer>()> _makeRow;
    Value _rowProperties;
    RowSizes _sizes;
    std::vector<ItemRenderer*> _rows, _free; // only used in assignRows()
    bool _isPlacing = false, _isKnownLong = false;

    std::vector<Chosen> _selection;
    bool _isSelectable = true, _allowMultipleSelection = false;
    bool _isMarking = false; // ignore "change" from the rows
    bool _areRowsBehind = false; // the data have changed, but the rows still show the old items
};

}
