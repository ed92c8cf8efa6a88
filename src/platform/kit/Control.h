#pragma once
#include "base/Numbers.h"
#include "base/Shared.h"
#include "display/Container.h"
#include "kit/Dirty.h"

namespace kit {

class Validation;

// The base of all controls: a container with a size of its own. However often it is changed, it updates its children only once
// before the next picture.
class Control : public display::Container {
public:
    Control();

    void invalidate(Dirty = Dirty::All); // cheap, any number of times
    bool isInvalid(Dirty = Dirty::All) const; // true if any of the flags is set; within draw() the flags of this update count
    void validate(); // draws now if it is invalid; does nothing off the stage

    // Reading includes the scale and its sign. Setting is in the control's own units; unset: the control measures itself.
    double width() const override { return _size.width * scaleX(); }
    void setWidth(double width) override { setSize(width, _explicitSize.height); }
    double height() const override { return _size.height * scaleY(); }
    void setHeight(double height) override { setSize(_explicitSize.width, height); }
    void setSize(double width, double height); // both at once
    double actualWidth() const { return _size.width; }
    double actualHeight() const { return _size.height; }
    double explicitWidth() const { return _explicitSize.width; } // unset if the control measures itself
    double explicitHeight() const { return _explicitSize.height; }

    // These limit only the measured size, not one that was set.
    double minWidth() const { return _minSize.width; }
    void setMinWidth(double);
    double minHeight() const { return _minSize.height; }
    void setMinHeight(double);
    double maxWidth() const { return _maxSize.width; } // infinite without one
    void setMaxWidth(double);
    double maxHeight() const { return _maxSize.height; }
    void setMaxHeight(double);
    // The smallest area that can be touched, centred on the control. Its margin takes nothing from what lies beside it.
    double minTouchWidth() const { return _minTouchSize.width; }
    void setMinTouchWidth(double);
    double minTouchHeight() const { return _minTouchSize.height; }
    void setMinTouchHeight(double);

    // A disabled control gets no touches. They go to its parent, not to objects below it.
    bool isEnabled() const { return _isEnabled; }
    virtual void setEnabled(bool);
    void setVisible(bool) override;
    const std::string& styleName() const { return _styleName; } // for the theme; several names are separated by blanks
    void setStyleName(std::string name) { _styleName = std::move(name); }
    bool tabFocus() const { return _tabFocus; } // the Tab key goes from one text input in it to the next
    void setTabFocus(bool wanted) { _tabFocus = wanted; }

    Rect boundsThrough(const display::Transform&) const override; // from its own size, not from its children
    display::DisplayObject* hitTest(Point local) override;
    static void describe(Describe<Control>&);

protected:
    ~Control() override;

    virtual void initialize() { } // called once, when it first enters the stage
    virtual void draw() { } // updates the children
    virtual bool applySize(double width, double height); // all changes of the size pass through here; true if it has changed
    bool setMeasuredSize(double width, double height); // to be called in draw(); ignored where a size was set
    void clearInvalid(Dirty = Dirty::All); // counts them as drawn
    virtual bool ownsItsArea() const { return false; } // true: it gets touches that hit no child, not the objects below it
    virtual void interrupted() { } // it was disabled, hidden or taken off the stage: forget presses and drags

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
    Dirty _drawn = Dirty::None; // the flags of the present update
    uint32_t _lastRun = 0; // the run of the validation for which _turns counts the updates
    uint8_t _turns = 0;
    uint16_t _level = 0; // how many ancestors it has
    int32_t _place = -1; // its index among the waiting controls of this level; -1: it isn't waiting
    bool _isDrawing = false, _isInitialized = false, _isThemed = false, _isKnownRestless = false;
    bool _isEnabled = true, _tabFocus = false;
};

}
