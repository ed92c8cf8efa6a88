#include "kit/ItemRenderer.h"
#include "kit/ChangeEvent.h"
#include "kit/List.h"
#include "reflect/Describe.h"

namespace kit {

using display::EventType;

ItemRenderer::ItemRenderer() = default;
ItemRenderer::~ItemRenderer() = default;

void ItemRenderer::setOwner(List* owner)
{
    if (owner == _owner.get() || isDisposed())
        return;
    if (_owner) {
        ignore(*_owner, EventType::ScrollStart);
        ignore(*_owner, EventType::ScrollComplete);
    }
    _owner = owner;
    _isOwnerScrolling = owner && owner->isScrolling();
    if (owner) {
        selectsOnTap = owner->isSelectable();
        togglesOnTap = owner->isSelectable() && owner->allowMultipleSelection();
        listen(*owner, EventType::ScrollStart, &ItemRenderer::ownerScrollStarted);
        listen(*owner, EventType::ScrollComplete, &ItemRenderer::ownerScrollCompleted);
    }
    invalidate(Dirty::Data);
}

void ItemRenderer::setIndex(int index)
{
    _index = index;
}

void ItemRenderer::setData(Value data)
{
    if (data == _data)
        return;
    _data = std::move(data);
    invalidate(Dirty::Data);
}

void ItemRenderer::setSelected(bool selected)
{
    if (selected == _isSelected || isDisposed())
        return;
    _isSelected = selected;
    invalidate(Dirty::Selected);
    ChangeEvent event(std::exchange(_isByPlayer, false));
    dispatch(event);
}

void ItemRenderer::ownerScrollStarted()
{
    _isOwnerScrolling = true;
    _hold.drop();
}

void ItemRenderer::ownerScrollCompleted()
{
    _isOwnerScrolling = false;
}

void ItemRenderer::touched(const display::TouchEvent& event)
{
    if (!isEnabled())
        return;
    const bool wasHeld = _hold.isHeld();
    const display::Touch* touch = _hold.follow(event, *this);
    if (_isOwnerScrolling)
        _hold.drop();
    if (!touch || !wasHeld || touch->phase() != display::TouchPhase::Ended || !hitTest(touch->position(this)))
        return;
    tapped();
    if (!togglesOnTap && !selectsOnTap)
        return;
    _isByPlayer = true;
    setSelected(!togglesOnTap || !isSelected());
    _isByPlayer = false;
}

void ItemRenderer::tapped()
{
    dispatch(EventType::Triggered);
}

void ItemRenderer::describe(Describe<ItemRenderer>& c)
{
    c.base<Control>();
    c.readOnly<&ItemRenderer::index>();
}

}
