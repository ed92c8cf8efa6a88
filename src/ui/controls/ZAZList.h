#pragma once
#include "kit/List.h"
#include "wiring/Signal.h"

class Animation;

namespace ui::listItemRenderer {
class BaseListItemRenderer;
}

namespace ui::controls {

// A list that layouts can set up completely: the layout or class of its rows, the size of a row, and the number of visible rows.
// It scrolls by whole rows, or by whole lines of tiles.
class ZAZList : public kit::List {
public:
    ZAZList();

    const std::string& itemRendererLayout() const { return _itemRendererLayout; }
    void setItemRendererLayout(std::string); // for rows without a class of their own, see BaseListItemRenderer
    const std::string& itemRendererTypeName() const { return _itemRendererTypeName; }
    // A class with its package. If there is none, the layout of that name is used; if that is missing too, it is reported.
    void setItemRendererTypeName(std::string);

    // The list is as large as the rows of one page. If its width and height are set, it is scaled so that the rows fill them.
    double itemWidth() const { return _item.width; }
    void setItemWidth(double);
    double itemHeight() const { return _item.height; }
    void setItemHeight(double);
    double listWidth() const { return _list.width; }
    void setListWidth(double width) { change(_list.width, width); }
    double listHeight() const { return _list.height; }
    void setListHeight(double height) { change(_list.height, height); }
    const kit::Padding& listPadding() const { return _listPadding; } // added to the size of the list
    void setListPadding(const kit::Padding&);
    void setPadding(const kit::Padding&) override;
    double gap() const { return _gap; }
    void setGap(double);
    int itemsPerPage() const { return _itemsPerPage; }
    virtual void setItemsPerPage(int count) { change(_itemsPerPage, count); }

    kit::Direction pageDirection() const { return _pageDirection; }
    void setPageDirection(kit::Direction direction) { change(_pageDirection, direction); }
    double scrollTweenDuration = 0; // seconds per step

    // For the buttons beside the list. Several steps in the same frame become one movement.
    bool canPageBack() const { return _scrollIndex > 0; }
    bool canPageForward() const;
    void pageBack(bool skipAnimation = false) { scrollList(scrollTweenDuration, _scrollIndex - 1, skipAnimation); }
    void pageForward(bool skipAnimation = false) { scrollList(scrollTweenDuration, _scrollIndex + 1, skipAnimation); }
    void scrollList(double seconds, int index, bool skipAnimation = false);
    void scrollToPageIndex(int horizontal, int vertical, double seconds = 0) override;
    void setDataProvider(Ref<kit::ListSource>) override;
    void followEnd(); // new rows come into sight, unless the player has scrolled back to older ones

    BaseSignal onAllItemRenderersLoaded{"ZAZList.allItemRenderersLoaded"}; // the first page is complete
    void onItemRendererLoaded(listItemRenderer::BaseListItemRenderer&);

    void touched(const display::TouchEvent&) override;
    static void describe(Describe<ZAZList>&);

protected:
    void draw() override;

    // In the direction of scrolling.
    virtual int linesOnPage() const { return _itemsPerPage; }
    virtual void setLinesOnPage(int count) { _itemsPerPage = count; }
    virtual int itemsInLine() const { return 1; }

    void updateSize();
    template <class T> void change(T& member, T value)
    {
        if (member == value)
            return;
        member = value;
        updateSize();
    }

private:
    double step() const { return along(_pageDirection, _item) + _gap; }
    double position() const;
    void setRowSize(const char* side, double& member, double value);
    void showStep(double seconds);
    void stopTween();
    void snap();

    std::string _itemRendererTypeName, _itemRendererLayout;
    Size _item{1, 1}, _list{unset, unset};
    kit::Padding _listPadding;
    double _gap = 0;
    int _itemsPerPage = 0;
    kit::Direction _pageDirection = kit::Direction::Vertical;

    int _scrollIndex = 0; // the current line, or the one to which it scrolls
    double _wantedSeconds = unset; // for a step that waits to be shown
    Ref<Animation> _tween;
    bool _isCaught = false; // a finger has stopped its movement
    bool _isAtEnd = true; // for followEnd()
    int _numLoaded = 0;
};

// "horizontalAlign" and "verticalAlign", of a list with its own lines.
template <class T> void describeAligns(Describe<T>& c)
{
    c.property(
        "horizontalAlign", [](const T& list) { return list.lines->horizontalAlign(); },
        [](T& list, kit::HorizontalRowAlign align) { list.lines->setHorizontalAlign(align); });
    c.property(
        "verticalAlign", [](const T& list) { return list.lines->verticalAlign(); },
        [](T& list, kit::VerticalRowAlign align) { list.lines->setVerticalAlign(align); });
}

class ZAZHorizontalList : public ZAZList {
public:
    ZAZHorizontalList();
    const Ref<kit::HorizontalLayout> lines;
    static void describe(Describe<ZAZHorizontalList>&);
};

class ZAZVerticalList : public ZAZList {
public:
    ZAZVerticalList();
    const Ref<kit::VerticalLayout> lines;
    static void describe(Describe<ZAZVerticalList>&);
};

}
