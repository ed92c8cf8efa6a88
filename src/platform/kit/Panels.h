#pragma once
#include "kit/Align.h"
#include "kit/Control.h"
#include "kit/Forward.h"
#include "kit/Padding.h"
#include "kit/Skins.h"

namespace kit {

// What fills the window, or as much of it as it is told to.
class Screen : public Control {
public:
    double originalDPI = 0; // that it was drawn for; the theme says which
    static void describe(Describe<Screen>&);

protected:
    void draw() override;
};

// A background around whatever lies in it.
class Panel : public Control {
public:
    const Ref<display::DisplayObject>& backgroundSkin() const { return _background[0]; }
    void setBackgroundSkin(Ref<display::DisplayObject>);
    const Padding& padding() const { return _padding; } // between its edges and the content
    void setPadding(const Padding&);
    Ref<display::DisplayObject> addChildAt(Ref<display::DisplayObject>, int index) override;
    static void describe(Describe<Panel>&);

protected:
    void disposing() override;
    void draw() override;
    virtual Size measureContent() const; // with all that lies before it

private:
    Skins _background{1};
    Padding _padding;
};

// A bar with a title, and what the layout puts beside that.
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

// A bubble that says something about what lies beside it. It stays inside the window.
class Callout : public Panel {
public:
    enum class Side : unsigned char { Top, Right, Bottom, Left };
    Side arrowPosition() const { return _side; }
    void setArrowPosition(Side);
    void setArrowSkin(Side, Ref<display::DisplayObject>);
    double stagePadding = 0; // that it keeps from the window's edges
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
