#pragma once
#include "display/Image.h"
#include "display/text/BitmapFont.h"
#include "display/text/TextLayout.h"
#include "kit/TextRenderer.h"
#include "time/FrameClock.h"
#include "time/Timeline.h"
#include <array>

namespace ui::controls::text {

// Draws text with a bitmap font, with one image per character, so that characters can appear, stay and disappear with their own
// animations. Images are used again, so frequent changes of the text need no new memory.
class AnimatedBitmapFontTextRenderer : public kit::TextRenderer, private Animatable {
public:
    struct Looks {
        Ref<display::BitmapFont> font = nullptr; // nothing is drawn without a font
        double size = unset; // unset: the font's own size
        Color color = 0xFFFFFF;
        display::TextAlign align = display::TextAlign::Left;
        double letterSpacing = 0; // between two characters, in points
        bool isKerningEnabled = true;
        bool operator==(const Looks& other) const
        {
            return font == other.font && color == other.color && align == other.align && letterSpacing == other.letterSpacing
                && isKerningEnabled == other.isKerningEnabled && (size == other.size || (!isSet(size) && !isSet(other.size)));
        }
    };
    const Looks& looks() const { return _looks; }
    void setLooks(Looks);
    void setDisabledLooks(std::optional<Looks>); // unset: as when enabled
    void setText(std::string_view) override;
    void moveAgain() { _isNews = true; } // the next drawing also animates characters that haven't changed

    enum Moment { In, Idle, Out };
    using Maker = std::function<Ref<Animation>(display::Image&)>;
    void setAnimation(Moment, Maker, double stagger); // negative: begins with the last character
    double stagger(Moment moment) const { return _templates[moment].stagger; }
    void setStagger(Moment moment, double seconds) { _templates[moment].stagger = seconds; }
    // Characters that change can roll instead: the old one out at the bottom, the new one in from above.
    struct Roll {
        double distance = 0, seconds = 0; // 0: no roll
    };
    Roll roll;
    bool skipSameCharacter = false; // characters that haven't changed aren't animated

    Point charPivot() const { return _charPivot; } // centre of rotation and scaling of each character, as a share of its size
    void setCharPivot(Point);
    display::Smoothing smoothing() const { return _smoothing; }
    void setSmoothing(display::Smoothing);
    static void describe(Describe<AnimatedBitmapFontTextRenderer>&);

    // After a change of the text that has animated characters: when all new ones have come, when all old ones have left, and when
    // both is over. Called in the next frame.
    Callback<> animateInCompleteCallback, animateOutCompleteCallback, animateCompleteCallback;
    bool isAnimating() const { return _rolled >= 0 || isRunning(In) || isRunning(Out); }
    void forceDraw(); // immediately and without animations

    Size measureText() override;
    double baseline() const override;

protected:
    void draw() override;
    void disposing() override;
    bool ownsItsArea() const override { return true; }

private:
    struct Character {
        Ref<display::Image> image;
        const display::BitmapGlyph* glyph;
        double y; // without animations
        bool isNew;
    };
    const Looks& shownLooks() const { return !isEnabled() && _disabledLooks ? *_disabledLooks : _looks; }
    double scale() const { return isSet(shownLooks().size) ? shownLooks().size / shownLooks().font->size() : 1; }
    template <class Each> Size layOut(Each each) const; // calls each(line, top) for every complete line
    void show(const display::BitmapGlyph&, Point place);
    void retire(display::Image&);
    void left(const display::Image&);
    void finish();
    void animate();
    void ended(Moment);
    std::vector<Ref<Animation>> makeAll(Moment, const std::vector<Character>&);
    bool isRunning(Moment moment) const { return _running[moment] && _running[moment]->isRunning(); }
    void play(Moment, std::vector<Ref<Animation>>);
    void advanceTime(double seconds) override;
    void placeRolling();

    Looks _looks;
    std::optional<Looks> _disabledLooks;
    Point _charPivot{0.5, 0.5};
    display::Smoothing _smoothing = display::Smoothing::Bilinear;
    struct Template {
        Maker make;
        double stagger = 0;
    };
    std::array<Template, 3> _templates;
    std::array<Ref<Timeline>, 3> _running;
    std::array<bool, 3> _owesEnd{}; // characters have begun to move
    std::vector<Character> _characters, _old;
    std::vector<Ref<display::Image>> _free; // hidden images for later use
    struct Placed {
        const display::BitmapGlyph* glyph;
        double x;
    };
    mutable std::vector<Placed> _line; // member, so that its memory is used again
    double _rolled = -1; // seconds since the roll began; negative: no roll
    bool _isStill = false, _isNews = false, _staysSame = false;
};

}
