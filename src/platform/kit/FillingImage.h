#pragma once
#include "display/DisplayObject.h"
#include "display/Texture.h"
#include <vector>

namespace kit {

// The base of images that fill any size they are given; subclasses decide how. The quads are built before drawing, and only if
// something has changed.
class FillingImage : public display::DisplayObject {
public:
    // Reading includes the scale. Setting is in the image's own units.
    double width() const override { return _size.width * std::abs(scaleX()); }
    void setWidth(double) override;
    double height() const override { return _size.height * std::abs(scaleY()); }
    void setHeight(double) override;
    double textureScale() const { return _textureScale; } // 2 draws the texture's own pieces twice as large
    void setTextureScale(double);
    display::Smoothing smoothing() const { return _smoothing; }
    void setSmoothing(display::Smoothing);
    Color color() const { return _color; } // multiplied with the texture's colours
    void setColor(Color);

    virtual void validate(); // builds the quads now

    Rect boundsThrough(const display::Transform&) const override;
    void paint(display::Painter&) override;
    static void describe(Describe<FillingImage>&);

protected:
    explicit FillingImage(double textureScale);
    void disposing() override;

    virtual void fill() = 0; // adds the quads
    void add(const Rect& place, const Rect& part); // `part` is in the texture, from 0 to 1
    void show(Ref<display::Texture>); // the first one gives an empty image its size
    const Ref<display::Texture>& shown() const { return _texture; }
    Size size() const { return _size; } // in own units

private:
    void outdate();

    Ref<display::Texture> _texture;
    Size _size;
    double _textureScale;
    display::Smoothing _smoothing = display::Smoothing::Bilinear;
    Color _color = 0xFFFFFF;

    std::vector<display::Vertex> _corners;
    Size _filledFrom; // the texture's size when the quads were built
    bool _isOutdated = true;
};

}
