#pragma once
#include "kit/ItemRenderer.h"
#include "kit/Layout.h"
#include "kit/Scroller.h"
#include <functional>
#include <vector>

namespace kit {

class ListSource;

// Holds the rows of a list. Those in use come first; the others wait for the next items without leaving the stage, and are
// neither drawn nor hit.
class ListViewPort : public ScrollContent {
public:
    int numActiveRenderers() const { return std::min(_numActive, numChildren()); } // somebody may have taken one out
    ItemRenderer& renderer(int place) const { return static_cast<ItemRenderer&>(*childAt(place)); } // in use or not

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
    const Ref<Layout>& layout() const { return _layout; } // one below the other unless told otherwise
    void setLayout(Ref<Layout>);

    // What makes the rows. The later one of the two counts.
    void setItemRendererType(const Class&);
    void setItemRendererFactory(std::function<Ref<ItemRenderer>()>);
    const Value& itemRendererProperties() const { return _rowProperties; } // a map, set by name on every row
    void setItemRendererProperties(Value);

    int selectedIndex() const { return _selection.empty() ? -1 : _selection.back().index; } // the last one that was chosen
    void setSelectedIndex(int); // may come before the data
    Value selectedItem() const;
    std::vector<int> selectedIndices() const; // in the order in which they were chosen
    void setSelectedIndices(const std::vector<int>&);
    bool isSelectable() const { return _isSelectable; }
    void setSelectable(bool);
    bool allowMultipleSelection() const { return _allowMultipleSelection; } // taps toggle
    void setAllowMultipleSelection(bool);

    void scrollToIndex(int index, double seconds = 0);
    ListViewPort& listDataViewPort() { return static_cast<ListViewPort&>(holder()); }
    const ListViewPort& listDataViewPort() const { return static_cast<const ListViewPort&>(holder()); }
    ItemRenderer* rowFor(int index) const; // none when no row shows it now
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
        Value item; // none before the data come
        bool operator==(const Chosen& other) const { return index == other.index; }
    };

    // A flag that is up as long as this lives.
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
    void use(ItemRenderer&, int index); // -1: for nothing
    void assignRows(Range needed);
    static void drawRow(ItemRenderer&);
    void rowResized();

    // Places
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
    std::vector<ItemRenderer*> _rows, _free; // while they are given their items
    bool _isPlacing = false, _isKnownLong = false;

    std::vector<Chosen> _selection;
    bool _isSelectable = true, _allowMultipleSelection = false;
    bool _isMarking = false; // the rows say nothing new
    bool _areRowsBehind = false; // they show items that have moved
};

}
