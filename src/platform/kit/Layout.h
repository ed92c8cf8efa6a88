#pragma once
#include "base/Numbers.h"
#include "kit/Align.h"
#include "kit/Direction.h"
#include "kit/Padding.h"
#include "kit/RowSizes.h"
#include "wiring/Signal.h"

namespace kit {

// Like HorizontalAlign and VerticalAlign, but rows can also be stretched to all the room (Justify).
enum class HorizontalRowAlign : unsigned char { Left, Center, Right, Justify };
enum class VerticalRowAlign : unsigned char { Top, Middle, Bottom, Justify };

// The visible part of the content. The layout chooses lengths that are unset.
struct Viewport {
    Point position;
    Size size;
};

// All indices from `begin` to just before `end`.
struct Range {
    int begin = 0, end = 0;
    bool contains(int index) const { return index >= begin && index < end; }
    bool operator==(const Range&) const = default;
};

// Calculates the positions of the rows of a list. It doesn't use any display objects.
class Layout : public Object {
public:
    virtual Size measure(const RowSizes&, const Viewport&) const = 0; // of the content
    virtual Range visible(const RowSizes&, const Viewport&) const = 0; // the rows that are at least partly visible
    virtual Rect place(int index, const RowSizes&, const Viewport&) const = 0;
    virtual Point scrollFor(int index, const RowSizes&, const Viewport&) const = 0; // to show a row; unset keeps an axis
    virtual bool stretches(Direction) const = 0; // true if rows are stretched to the length of their place

    double gap() const { return _gap; }
    void setGap(double gap) { change(_gap, gap); }
    const Padding& padding() const { return _padding; }
    void setPadding(const Padding&);
    HorizontalRowAlign horizontalAlign() const { return _horizontalAlign; }
    void setHorizontalAlign(HorizontalRowAlign align) { change(_horizontalAlign, align); }
    VerticalRowAlign verticalAlign() const { return _verticalAlign; }
    void setVerticalAlign(VerticalRowAlign align) { change(_verticalAlign, align); }
    bool useVirtualLayout() const { return _useVirtualLayout; } // false: every item has a row
    void setUseVirtualLayout(bool isVirtual) { change(_useVirtualLayout, isVirtual); }
    // The size of rows that haven't been measured yet. Unset: that of the first row, or the average if sizes vary.
    double typicalItemWidth() const { return _typicalSize.width; }
    void setTypicalItemWidth(double width) { change(_typicalSize.width, width); }
    double typicalItemHeight() const { return _typicalSize.height; }
    void setTypicalItemHeight(double height) { change(_typicalSize.height, height); }
    virtual bool hasVariableItemDimensions() const { return false; } // false: all rows are taken to have the typical size

    Signal<> changed;
    static void describe(Describe<Layout>&);

protected:
    double alignedAlong(Direction, double room, double length) const; // 0 if the length doesn't fit into the room
    template <class T> void change(T& member, T value)
    {
        if constexpr (std::is_same_v<T, double>) {
            if (std::isinf(value))
                return;
        }
        if (member == value)
            return;
        member = value;
        changed.dispatch();
    }

private:
    double _gap = 0;
    Padding _padding;
    HorizontalRowAlign _horizontalAlign = HorizontalRowAlign::Left;
    VerticalRowAlign _verticalAlign = VerticalRowAlign::Top;
    bool _useVirtualLayout = true;
    Size _typicalSize{unset, unset};
};

// One row after another, in one direction.
class LineLayout : public Layout {
public:
    Size measure(const RowSizes&, const Viewport&) const override;
    Range visible(const RowSizes&, const Viewport&) const override;
    Rect place(int index, const RowSizes&, const Viewport&) const override;
    Point scrollFor(int index, const RowSizes&, const Viewport&) const override;
    bool stretches(Direction) const override;

    bool hasVariableItemDimensions() const override { return _hasVariableItemDimensions; }
    void setHasVariableItemDimensions(bool variable) { change(_hasVariableItemDimensions, variable); }
    static void describe(Describe<LineLayout>&);

protected:
    explicit LineLayout(Direction direction)
        : _direction(direction)
    {
    }
    virtual double beginInView(double room, double length) const = 0; // the place of a row to which the list scrolls

private:
    double length(const RowSizes&) const;
    double start(const RowSizes&, const Viewport&) const; // of the first row
    double begin(int index, const RowSizes&) const; // of a row, counted from there

    const Direction _direction;
    bool _hasVariableItemDimensions = false;
};

class HorizontalLayout : public LineLayout {
public:
    HorizontalLayout()
        : LineLayout(Direction::Horizontal)
    {
    }
    HorizontalAlign scrollPositionHorizontalAlign() const { return _scrollAlign; }
    void setScrollPositionHorizontalAlign(HorizontalAlign align) { _scrollAlign = align; }
    static void describe(Describe<HorizontalLayout>&);

protected:
    double beginInView(double room, double length) const override { return aligned(_scrollAlign, room, length); }

private:
    HorizontalAlign _scrollAlign = HorizontalAlign::Center;
};

class VerticalLayout : public LineLayout {
public:
    VerticalLayout()
        : LineLayout(Direction::Vertical)
    {
    }
    VerticalAlign scrollPositionVerticalAlign() const { return _scrollAlign; }
    void setScrollPositionVerticalAlign(VerticalAlign align) { _scrollAlign = align; }
    static void describe(Describe<VerticalLayout>&);

protected:
    double beginInView(double room, double length) const override { return aligned(_scrollAlign, room, length); }

private:
    VerticalAlign _scrollAlign = VerticalAlign::Middle;
};

// Tiles of the same size, as many side by side as fit.
class TiledLayout : public Layout {
public:
    Size measure(const RowSizes&, const Viewport&) const override;
    Range visible(const RowSizes&, const Viewport&) const override;
    Rect place(int index, const RowSizes&, const Viewport&) const override;
    Point scrollFor(int index, const RowSizes&, const Viewport&) const override;
    bool stretches(Direction) const override;

    bool useSquareTiles() const { return _useSquareTiles; }
    void setUseSquareTiles(bool square) { change(_useSquareTiles, square); }
    HorizontalRowAlign tileHorizontalAlign() const { return _tileHorizontalAlign; } // of an item in its tile
    void setTileHorizontalAlign(HorizontalRowAlign align) { change(_tileHorizontalAlign, align); }
    VerticalRowAlign tileVerticalAlign() const { return _tileVerticalAlign; }
    void setTileVerticalAlign(VerticalRowAlign align) { change(_tileVerticalAlign, align); }
    static void describe(Describe<TiledLayout>&);

protected:
    explicit TiledLayout(Direction fills)
        : _fills(fills)
    {
    }

private:
    struct Grid {
        Size step; // from one tile to the next
        Point begin; // of the first one
        int inLine, lines;
    };
    Size tile(const RowSizes&) const;
    Grid grid(const RowSizes&, const Viewport&) const;

    const Direction _fills; // the direction in which a line is filled before the next one begins
    bool _useSquareTiles = false;
    HorizontalRowAlign _tileHorizontalAlign = HorizontalRowAlign::Center;
    VerticalRowAlign _tileVerticalAlign = VerticalRowAlign::Middle;
};

// From left to right, then down.
class TiledRowsLayout : public TiledLayout {
public:
    TiledRowsLayout()
        : TiledLayout(Direction::Horizontal)
    {
    }
};

// From top to bottom, then to the right.
class TiledColumnsLayout : public TiledLayout {
public:
    TiledColumnsLayout()
        : TiledLayout(Direction::Vertical)
    {
    }
};

}

template <> inline constexpr auto Names<kit::HorizontalRowAlign> = texts("left", "center", "right", "justify");
template <> inline constexpr auto Names<kit::VerticalRowAlign> = texts("top", "middle", "bottom", "justify");
