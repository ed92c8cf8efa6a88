#include "kit/Skins.h"
#include "kit/Control.h"

namespace kit {

void placeAt(display::DisplayObject& object, double left, double top)
{
    object.setX(left + object.pivotX() * object.scaleX());
    object.setY(top + object.pivotY() * object.scaleY());
}

bool Skins::set(size_t which, Ref<display::DisplayObject> object)
{
    if (object == _skins[which].object)
        return false;
    Size size;
    if (object) {
        auto known = std::find_if(_skins.begin(), _skins.end(), [&](const Skin& skin) { return skin.object == object; });
        size = known != _skins.end() ? known->size : Size{std::abs(object->width()), std::abs(object->height())};
    }
    _skins[which] = {std::move(object), size};
    return true;
}

void Skins::clear()
{
    _skins.assign(_skins.size(), {});
    _shown = nullptr;
}

void Skins::show(display::Container& owner, int childIndex, std::initializer_list<size_t> choices)
{
    Skin chosen;
    for (size_t which : choices) {
        chosen = _skins[which];
        if (chosen.object)
            break;
    }
    _ownSize = chosen.size;
    if (chosen.object == _shown && (!_shown || _shown->parent() == &owner))
        return;
    if (_shown && _shown->parent() == &owner)
        owner.removeChild(*_shown);
    _shown = std::move(chosen.object);
    if (_shown)
        owner.addChildAt(_shown, childIndex);
}

void Skins::stretch(const Rect& place)
{
    if (!_shown)
        return;
    _shown->setWidth(place.width);
    _shown->setHeight(place.height);
    placeAt(*_shown, place.x, place.y);
    if (auto* control = dynamic_cast<Control*>(_shown.get()))
        control->validate();
}

}
