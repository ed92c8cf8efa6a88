#pragma once
#include "display/DisplayObject.h"
#include "display/text/TextFormat.h"
#include "display/text/TextInk.h"

namespace display {

// Lays out and draws a text. All measures are in points, valid immediately after a change, and the same on every screen.
class TextField : public DisplayObject {
public:
    TextField();

    const std::string& text() const { return _layout.text.text; } // as it is shown
    void setText(std::string_view); // never read as markup
    void setMarkup(std::string_view); // see setMarkup in StyledText.h
    void setFormat(const TextSettings&); // copies the values

    bool wordWrap() const { return _flow.wordWrap; }
    void setWordWrap(bool);
    bool snapToPixels() const { return _snapsToPixels; } // keeps the text on whole pixels
    void setSnapToPixels(bool);

    // The size of the text's box. Changing it doesn't scale the text. Unset (the default): as large as the text.
    double width() const override;
    void setWidth(double) override;
    double height() const override;
    void setHeight(double) override;

    double textWidth() const { return layout().width(); }
    double textHeight() const { return layout().height(); }
    double baseline() const { return layout().lines()[0].baseline(); } // of the first line
    double lineHeight() const { return layout().lines()[0].height; }
    double widthAt(double size = unset) const; // without wrapping, if all characters had this size

    // Positions count characters as a reader sees them.
    size_t numCharacters() const { return layout().characters(); }
    Rect caret(size_t place) const { return layout().caret(place); }
    size_t indexAt(Point point) const { return layout().placeAt(point); }
    std::vector<Rect> boxes(size_t begin, size_t end) const { return layout().boxes(begin, end); }

    const std::vector<Ref<Filter>>& effects() const { return _effects.filters; }
    void setEffects(std::vector<Ref<Filter>>);
    const std::vector<TextPass>& passes() const { return _effects.passes; }
    void setPasses(std::vector<TextPass>);

    Rect boundsThrough(const Transform&) const override;
    void paint(Painter&) override;
    static void describe(Describe<TextField>&);

protected:
    void disposing() override;

private:
    enum class Stale : uint8_t { Nothing, Lines, Shapes };

    const TextLayout& layout() const;
    void refresh(Stale);
    void changeEffects(TextEffects);
    template <class Each> void eachFilter(Each) const;

    mutable TextLayout _layout;
    mutable Stale _stale = Stale::Shapes;
    mutable uint32_t _fonts = 0; // the version of the fonts that it was shaped with
    std::string _markup;
    TextStyle _style;
    Flow _flow;
    double _height = unset;
    bool _snapsToPixels = false;
    TextEffects _effects;
    uint32_t _filters = 0; // the sum of the filters' versions
    TextInk _ink;
    Call _redraw;
};

}
