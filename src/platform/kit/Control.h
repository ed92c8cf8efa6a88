#pragma once
#include "base/Numbers.h"
#include "base/Shared.h"
#include "display/Container.h"
#include "kit/Dirty.h"

namespace kit {

class Validation;

// What a player presses, types into, drags or reads: a container with a size of its own, which brings its children up to date
// once before the next picture, however often it was changed.
class Control : public display::Container {
public:
    Control();

    void invalidate(Dirty = Dirty::All); // cheap, any number of times
    bool isInvalid(Dirty = Dirty::All) const; // in any of these; during draw() they are those of this turn
    void validate(); // draws now if it is invalid; does nothing off the stage

    // Read as it shows in the parent, with the sign of the scale. Written in the control's own units; unset: as it measures.
    double width() const override { return _size.width * scaleX(); }
    void setWidth(double width) override { setSize(width, _explicitSize.height); }
    double height() const override { return _size.height * scaleY(); }
    void setHeight(double height) override { setSize(_explicitSize.width, height); }
    void setSize(double width, double height); // in one step
    double actualWidth() const { return _size.width; }
    double actualHeight() const { return _size.height; }
    double explicitWidth() const { return _explicitSize.width; } // unset when it measures itself
    double explicitHeight() const { return _explicitSize.height; }

    // They bound what it measures, never what somebody has set.
    double minWidth() const { return _minSize.width; }
    void setMinWidth(double);
    double minHeight() const { return _minSize.height; }
    void setMinHeight(double);
    double maxWidth() const { return _maxSize.width; } // infinite without one
    void setMaxWidth(double);
    double maxHeight() const { return _maxSize.height; }
    void setMaxHeight(double);
    // The area that feels touches is at least as large, around the control's middle.
    double minTouchWidth() const { return _minTouchSize.width; }
    void setMinTouchWidth(double);
    double minTouchHeight() const { return _minTouchSize.height; }
    void setMinTouchHeight(double);

    // A disabled control hears no touches, and neither does what lies below it.
    bool isEnabled() const { return _isEnabled; }
    virtual void setEnabled(bool);
    void setVisible(bool) override;
    const std::string& styleName() const { return _styleName; } // for the theme; several with blanks between
    void setStyleName(std::string name) { _styleName = std::move(name); }
    bool tabFocus() const { return _tabFocus; } // the Tab key goes from one text input in it to the next
    void setTabFocus(bool wanted) { _tabFocus = wanted; }

    Rect boundsThrough(const display::Transform&) const override; // of its size, whatever the children do
    display::DisplayObject* hitTest(Point local) override;
    static void describe(Describe<Control>&);

protected:
    ~Control() override;

    virtual void initialize() { } // once in a lifetime, when it first comes to the stage
    virtual void draw() { } // brings the children up to date
    virtual bool applySize(double width, double height); // every size goes through here; true when it is another one
    bool setMeasuredSize(double width, double height); // from draw(): counts where no size was set
    void clearInvalid(Dirty = Dirty::All); // counts as drawn
    virtual bool ownsItsArea() const { return false; } // touches that hit no child are its own, not those of what lies below
    virtual void interrupted() { } // it was disabled, hidden or taken off the stage: whatever the player held is lost

private:
    friend class Services;
    friend class Theme;
    friend class Validation;
    void enter(const Shared<Validation>&);
    void leave();
    void setLimit(double& limit, double value);

    Size _size;
    Size _explicitSize{unset, unset};
    Size _minSize, _maxSize{std::numeric_limits<double>::infinity(), std::numeric_limits<double>::infinity()};
    Size _minTouchSize;
    std::string _styleName;

    Shared<Validation> _validation; // while it is on the stage
    Dirty _invalid = Dirty::All;
    Dirty _drawn = Dirty::None; // what the present turn is for
    uint32_t _lastRun = 0; // of the validation, in which it had ...
    uint8_t _turns = 0;
    uint16_t _level = 0; // how many ancestors it has
    int32_t _place = -1; // among those who wait on this level; -1: it doesn't wait
    bool _isDrawing = false, _isInitialized = false, _isThemed = false, _isKnownRestless = false;
    bool _isEnabled = true, _tabFocus = false;
};

}
