#pragma once
#include "kit/Align.h"
#include "kit/Control.h"
#include "kit/Forward.h"
#include "kit/Padding.h"
#include "kit/Skins.h"

namespace kit {

// A control that is as large as the stage, unless its size is set.
class Screen : public Control {
public:
    double originalDPI = 0; // for which it was designed; set by the theme
    static void describe(Describe<Screen>&);

protected:
    void draw() override;
};

// A background with some content in front of it.
class Panel : public Control {
public:
    const Ref<display::DisplayObject>& backgroundSkin() const { return _background[0]; }
    void setBackgroundSkin(Ref<display::DisplayObject>);
    const Padding& padding() const { return _padding; } // right of the content and below it; in a header on all sides
    void setPadding(const Padding&);
    Ref<display::DisplayObject> addChildAt(Ref<display::DisplayObject>, int index) override;
    static void describe(Describe<Panel>&);

protected:
    void disposing() override;
    void draw() override;
    virtual Size measureContent() const; // from the panel's corner to the end of its content

private:
    Skins _background{1};
    Padding _padding;
};

// A bar with a title and other content.
class Header : public Panel {
public:
    Header();
    const std::string& title() const;
    void setTitle(std::string_view);
    TextRenderer& titleRenderer();
    HorizontalAlign titleAlign() const { return _align; }
    void setTitleAlign(HorizontalAlign);
    static void describe(Describe<Header>&);

protected:
    ~Header() override;
    void draw() override;
    Size measureContent() const override;

private:
    const Ref<Label> _title;
    HorizontalAlign _align = HorizontalAlign::Center;
};

// A speech bubble with an arrow. It stays inside the window.
class Callout : public Panel {
public:
    enum class Side : unsigned char { Top, Right, Bottom, Left };
    Side arrowPosition() const { return _side; }
    void setArrowPosition(Side);
    void setArrowSkin(Side, Ref<display::DisplayObject>);
    double stagePadding = 0; // the smallest distance from the window's edges
    static void describe(Describe<Callout>&);

protected:
    void disposing() override;
    void draw() override;

private:
    Skins _arrows{4};
    Side _side = Side::Top;
};

}

template <> inline constexpr auto Names<kit::Callout::Side> = texts("top", "right", "bottom", "left");
