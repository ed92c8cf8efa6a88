#pragma once
#include "display/Container.h"

namespace display {

// The root of a tree. Never moved, scaled or disposed of by the game.
class Stage : public Container {
public:
    Size size() const { return _size; } // in points
    void setSize(Size);
    double width() const override { return _size.width; }
    double height() const override { return _size.height; }
    Color color() const { return _color; }
    void setColor(Color);
    double fieldOfView() const { return _fieldOfView; }
    void setFieldOfView(double);
    Point projectionOffset() const { return _projectionOffset; }
    void setProjectionOffset(Point);

    Stage* stage() const override { return const_cast<Stage*>(this); }

private:
    Size _size{1280, 720};
    Color _color;
    double _fieldOfView = 1;
    Point _projectionOffset;
};

}
