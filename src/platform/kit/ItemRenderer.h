#pragma once
#include "kit/Control.h"
#include "kit/Hold.h"
#include "kit/Toggles.h"

namespace kit {

class List;

// The base of rows in lists, without a look of its own. The list sets owner, index and data, in this order. It sets other data
// when it uses the row for another item.
class ItemRenderer : public Control, public Toggle {
public:
    ItemRenderer();
    List* owner() const { return _owner.get(); }
    virtual void setOwner(List*);
    int index() const { return _index; } // -1: the row isn't in use
    virtual void setIndex(int);
    const Value& data() const { return _data; }
    virtual void setData(Value);
    bool isSelected() const override { return _isSelected; }
    void setSelected(bool) override; // sends "change", to which the list listens

    // A tap selects the row. It must begin and end on the row, or on a control in it, while the list isn't scrolling. Every tap
    // also sends "triggered".
    bool selectsOnTap = true;
    bool togglesOnTap = false; // a tap also deselects a selected row

    void touched(const display::TouchEvent&) override;
    static void describe(Describe<ItemRenderer>&);

protected:
    ~ItemRenderer() override;
    void interrupted() override { _hold.drop(); }
    bool ownsItsArea() const override { return true; }
    virtual void tapped(); // sends "triggered"

    void ownerScrollStarted(); // forgets the press
    void ownerScrollCompleted(); // accepts presses again

private:
    Weak<List> _owner;
    int _index = -1;
    Value _data;
    bool _isSelected = false;
    Hold _hold;
    bool _isOwnerScrolling = false;
    bool _isByPlayer = false;
};

}
