#pragma once
#include "kit/List.h"
#include "wiring/Signal.h"

class Animation;

namespace ui::listItemRenderer {
class BaseListItemRenderer;
}

namespace ui::controls {

// A list that a layout sets up by itself: the layout or the class of its rows, the size that one was drawn for, and how many are
// seen at once. It turns by one row, or one line of tiles, at a time, and comes to rest at the beginning of one.
class ZAZList : public kit::List {
public:
    ZAZList();

    const std::string& itemRendererLayout() const { return _itemRendererLayout; }
    void setItemRendererLayout(std::string); // for rows that only show their item, see BaseListItemRenderer
    const std::string& itemRendererTypeName() const { return _itemRendererTypeName; }
    void setItemRendererTypeName(std::string); // with its package; an unknown one is reported and changes no row

    // As large as the rows on one page. With a width and a height of the list it is scaled until its rows fill that instead.
    double itemWidth() const { return _item.width; }
    void setItemWidth(double);
    double itemHeight() const { return _item.height; }
    void setItemHeight(double);
    double listWidth() const { return _list.width; }
    void setListWidth(double width) { change(_list.width, width); }
    double listHeight() const { return _list.height; }
    void setListHeight(double height) { change(_list.height, height); }
    const kit::Padding& listPadding() const { return _listPadding; } // only makes the list larger
    void setListPadding(const kit::Padding&);
    void setPadding(const kit::Padding&) override;
    double gap() const { return _gap; }
    void setGap(double);
    int itemsPerPage() const { return _itemsPerPage; }
    virtual void setItemsPerPage(int count) { change(_itemsPerPage, count); }

    kit::Direction pageDirection() const { return _pageDirection; }
    void setPageDirection(kit::Direction direction) { change(_pageDirection, direction); }
    double scrollTweenDuration = 0; // seconds for one step

    // The buttons beside the list ask and call these. Several steps in one frame are one movement.
    bool canPageBack() const { return _scrollIndex > 0; }
    bool canPageForward() const;
    void pageBack(bool skipAnimation = false) { scrollList(scrollTweenDuration, _scrollIndex - 1, skipAnimation); }
    void pageForward(bool skipAnimation = false) { scrollList(scrollTweenDuration, _scrollIndex + 1, skipAnimation); }
    void scrollList(double seconds, int index, bool skipAnimation = false);
    void scrollToPageIndex(int horizontal, int vertical, double seconds = 0) override;
    void setDataProvider(Ref<kit::ListSource>) override;

    BaseSignal onAllItemRenderersLoaded{"ZAZList.allItemRenderersLoaded"}; // the first page is complete
    void onItemRendererLoaded(listItemRenderer::BaseListItemRenderer&);

    void touched(const display::TouchEvent&) override;
    static void describe(Describe<ZAZList>&);

protected:
    void draw() override;

    // In the direction in which it turns pages.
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

    int _scrollIndex = 0; // the line at which it stands, or to which it moves
    double _wantedSeconds = unset; // for a step that waits to be shown
    Ref<Animation> _tween;
    bool _isCaught = false; // by a finger, in its movement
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
