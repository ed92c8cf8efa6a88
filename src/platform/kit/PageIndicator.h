#pragma once
#include "kit/Control.h"
#include "kit/Direction.h"
#include "kit/Padding.h"
#include <functional>

namespace kit {

// Shows a mark for each page and highlights that of the present one. A tap on a mark selects its page and sends "change".
class PageIndicator : public Control {
public:
    int pageCount() const { return _count; }
    void setPageCount(int);
    int selectedIndex() const { return _selected; }
    void setSelectedIndex(int);
    Direction direction() const { return _direction; }
    void setDirection(Direction);
    double gap() const { return _gap; }
    void setGap(double);
    const Padding& padding() const { return _padding; }
    void setPadding(const Padding&);

    using Symbol = std::function<Ref<display::DisplayObject>()>;
    void setSymbols(Symbol normal, Symbol selected);

    void touched(const display::TouchEvent&) override;
    static void describe(Describe<PageIndicator>&);

protected:
    void draw() override;
    bool ownsItsArea() const override { return true; }

private:
    void choose(int index, bool byPlayer);
    template <class T> void change(T& member, T value);

    int _count = 1, _selected = 0;
    Direction _direction = Direction::Horizontal;
    double _gap = 0;
    Padding _padding;
    Symbol _normal, _chosen;
};

}
