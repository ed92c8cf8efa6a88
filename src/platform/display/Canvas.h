#pragma once
#include "display/DisplayObject.h"
#include <vector>

namespace display {

// Filled shapes. A circle stays within a quarter pixel of the true one at every size.
class Canvas : public DisplayObject {
public:
    void clear();
    void beginFill(Color, double alpha = 1); // for the shapes that follow; white at first
    void circle(double x, double y, double radius);
    void rectangle(const Rect&);
    void polygon(std::vector<Point>); // any simple one, in either direction; more than 10000 corners are ignored

    Rect boundsThrough(const Transform&) const override;
    bool covers(Point local) const override;
    void paint(Painter&) override;
    static void describe(Describe<Canvas>&);

private:
    struct Shape {
        Pixel color;
        std::vector<Point> corners; // of a circle: its centre
        double radius = 0; // 0: no circle
        std::vector<Vertex> vertices = {};
        std::vector<uint16_t> indices = {};
    };
    void add(Shape);
    void build(Shape&) const;

    std::vector<Shape> _shapes;
    Pixel _fill{255, 255, 255, 255};
    double _finest = 1; // the most pixels per unit that the circles are round enough for
};

}
