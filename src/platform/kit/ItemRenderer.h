#pragma once
#include "kit/Control.h"
#include "kit/Hold.h"
#include "kit/Toggles.h"

namespace kit {

class List;

// A row of a list, which gives it owner, index and data, in this order, and other data when the row is used for another item.
// Has no looks of its own.
class ItemRenderer : public Control, public Toggle {
public:
    ItemRenderer();
    List* owner() const { return _owner.get(); }
    virtual void setOwner(List*);
    int index() const { return _index; } // -1: it waits for an item
    virtual void setIndex(int);
    const Value& data() const { return _data; }
    virtual void setData(Value);
    bool isSelected() const override { return _isSelected; }
    void setSelected(bool) override; // sends "change", by which its list learns of it

    // A tap is a touch that began and ended on the row, on a control inside it too, while its list stood still. It sends
    // "triggered" each time.
    bool selectsOnTap = true;
    bool togglesOnTap = false; // it deselects a selected row

    void touched(const display::TouchEvent&) override;
    static void describe(Describe<ItemRenderer>&);

protected:
    ~ItemRenderer() override;
    void interrupted() override { _hold.drop(); }
    bool ownsItsArea() const override { return true; }

    void ownerScrollStarted(); // drops the press
    void ownerScrollCompleted(); // accepts the next one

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
