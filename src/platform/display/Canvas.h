#pragma once
#include "display/DisplayObject.h"
#include <vector>

namespace display {

// Filled shapes. Circles are drawn exactly to a quarter pixel at every scale.
class Canvas : public DisplayObject {
public:
    void clear();
    void beginFill(Color, double alpha = 1); // for the shapes that follow; white at first
    void circle(double x, double y, double radius);
    void rectangle(const Rect&);
    void polygon(std::vector<Point>); // any simple polygon, in either direction; ignored with more than 10000 corners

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
    double _finest = 1; // the pixels per unit up to which the circles have enough corners
};

}
