#pragma once
#include "display/DisplayObject.h"
#include <array>

namespace display {

// A quadrilateral with a colour for each corner: 0 top left, 1 top right, 2 bottom left, 3 bottom right.
class Quad : public DisplayObject {
public:
    explicit Quad(double width = 1, double height = 1, Color = 0xFFFFFF);

    Color color() const { return cornerColor(0); }
    void setColor(Color); // of all corners

    Point corner(int) const;
    void setCorner(int, double x, double y);
    Color cornerColor(int) const;
    void setCornerColor(int, Color);
    double cornerAlpha(int) const;
    void setCornerAlpha(int, double);

    Rect boundsThrough(const Transform&) const override;
    bool covers(Point local) const override;
    void paint(Painter&) override;
    static void describe(Describe<Quad>&);

protected:
    friend class QuadBatch;
    void setSize(double width, double height);

    std::array<Vertex, 4> _vertices; // the colours are premultiplied by alpha

private:
    void updateColor(int);

    std::array<Color, 4> _colors;
    std::array<float, 4> _alphas;
};

}
