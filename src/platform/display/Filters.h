#pragma once
#include "base/Value.h"
#include "display/Bitmap.h"
#include "display/ColorMatrix.h"
#include <vector>

namespace display {

class DisplayObject;
class Painter;

// How far something reaches beyond a box, in points.
struct Margins {
    double left = 0, top = 0, right = 0, bottom = 0;
    Margins united(const Margins&) const;
    bool operator==(const Margins&) const = default;
};

// An effect on an object or a text. A filter may have many users; changing it redraws them all.
class Filter : public Object {
public:
    virtual Margins margins() const { return {}; } // how far the effect reaches beyond the content
    // Returns the content with the effect. The bitmap already includes the margins; `scale` is its pixels per point.
    virtual Bitmap apply(const Bitmap&, double scale) const = 0;
    virtual void paint(Painter&, DisplayObject&) const; // uses apply(), and keeps the result until the object changes

    uint32_t version() const { return _version; } // increases with each change
    void addUser(DisplayObject&); // users are redrawn after each change
    void removeUser(DisplayObject&);
    static void describe(Describe<Filter>&);

protected:
    void changed();
    template <class T> void change(T& member, T value)
    {
        if (member == value)
            return;
        member = value;
        changed();
    }
    void change(double& member, double value, double least, double most); // ignores NaN

private:
    std::vector<DisplayObject*> _users;
    uint32_t _version = 0;
};

// Changes the colours while drawing, like alpha, so it needs no texture of its own.
class ColorMatrixFilter : public Filter {
public:
    ColorMatrixFilter() = default;
    explicit ColorMatrixFilter(const ColorMatrix&);
    explicit ColorMatrixFilter(const Value& numbers); // 20 numbers; otherwise no colour changes

    const ColorMatrix& matrix() const { return _matrix; }
    void setMatrix(const ColorMatrix&);
    void reset() { setMatrix({}); }

    Bitmap apply(const Bitmap&, double scale) const override;
    void paint(Painter&, DisplayObject&) const override;
    static void describe(Describe<ColorMatrixFilter>&);

private:
    ColorMatrix _matrix;
};

class BlurFilter : public Filter {
public:
    explicit BlurFilter(double blurX = 4, double blurY = 4, int quality = 1);

    double blurX() const { return _blurX; } // in points, at most 64
    void setBlurX(double);
    double blurY() const { return _blurY; }
    void setBlurY(double);
    int quality() const { return _quality; } // 1 to 3 passes
    void setQuality(int);

    Margins margins() const override;
    Bitmap apply(const Bitmap&, double scale) const override;
    static void describe(Describe<BlurFilter>&);

protected:
    class Shade shade(const Bitmap&, double scale) const; // the blurred shape

    double _blurX, _blurY;
    int _quality;
};

// Glow, shadow and bevel are made from a blurred copy of the object's shape.
class GlowFilter : public BlurFilter {
public:
    GlowFilter(Color = 0xFFFF00, double alpha = 1, double blurX = 6, double blurY = 6, double strength = 2, int quality = 1,
        bool inner = false);

    Color color() const { return _color; }
    void setColor(Color color) { change(_color, color); }
    double alpha() const { return _alpha; }
    void setAlpha(double);
    double strength() const { return _strength; }
    void setStrength(double);
    bool inner() const { return _inner; }
    void setInner(bool inner) { change(_inner, inner); }

    Margins margins() const override;
    Bitmap apply(const Bitmap&, double scale) const override;
    static void describe(Describe<GlowFilter>&);

private:
    Color _color;
    double _alpha, _strength;
    bool _inner;
};

class DropShadowFilter : public BlurFilter {
public:
    DropShadowFilter(double distance = 4, double angle = 45, Color = 0, double alpha = 1, double blurX = 4, double blurY = 4,
        double strength = 1, int quality = 1);

    double distance() const { return _distance; }
    void setDistance(double);
    double angle() const { return _angle; } // in degrees, clockwise from the right
    void setAngle(double);
    Color color() const { return _color; }
    void setColor(Color color) { change(_color, color); }
    double alpha() const { return _alpha; }
    void setAlpha(double);
    double strength() const { return _strength; }
    void setStrength(double);

    Margins margins() const override;
    Bitmap apply(const Bitmap&, double scale) const override;
    void paint(Painter&, DisplayObject&) const override; // without blur it draws the object twice and needs no texture
    static void describe(Describe<DropShadowFilter>&);

private:
    double _distance, _angle;
    Color _color;
    double _alpha, _strength;
};

// Brightens the edges that face the light and darkens the opposite ones, inside the shape only. With an angle of 45 the light
// comes from the top left.
class BevelFilter : public BlurFilter {
public:
    BevelFilter(double distance = 4, double angle = 45, Color highlightColor = 0xFFFFFF, double highlightAlpha = 1,
        Color shadowColor = 0, double shadowAlpha = 1, double blurX = 4, double blurY = 4, double strength = 1, int quality = 1);

    double distance() const { return _distance; }
    void setDistance(double);
    double angle() const { return _angle; } // in degrees
    void setAngle(double);
    Color highlightColor() const { return _highlightColor; }
    void setHighlightColor(Color color) { change(_highlightColor, color); }
    double highlightAlpha() const { return _highlightAlpha; }
    void setHighlightAlpha(double);
    Color shadowColor() const { return _shadowColor; }
    void setShadowColor(Color color) { change(_shadowColor, color); }
    double shadowAlpha() const { return _shadowAlpha; }
    void setShadowAlpha(double);
    double strength() const { return _strength; }
    void setStrength(double);

    Margins margins() const override { return {}; }
    Bitmap apply(const Bitmap&, double scale) const override;
    static void describe(Describe<BevelFilter>&);

private:
    double _distance, _angle;
    Color _highlightColor;
    double _highlightAlpha;
    Color _shadowColor;
    double _shadowAlpha, _strength;
};

}
