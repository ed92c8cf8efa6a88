#include "display/Container.h"
#include "display/Flattened.h"

namespace display {

Container::Container() = default;
Container::~Container() = default;

void Container::disposing()
{
    removeChildren(0, -1, true);
    _flattened = nullptr;
    DisplayObject::disposing();
}

// Children

Ref<DisplayObject> Container::addChildAt(Ref<DisplayObject> child, int index)
{
    if (!child)
        return {};
    if (isInside(*child))
        throw std::invalid_argument("An object cannot lie in itself.");
    child->removeFromParent();
    index = std::clamp(index, 0, numChildren());
    _children.insert(_children.begin() + index, child);
    child->_parent = this;
    changed();
    return child;
}

Ref<DisplayObject> Container::addChild(Ref<DisplayObject> child)
{
    return addChildAt(std::move(child), numChildren());
}

Ref<DisplayObject> Container::removeChild(DisplayObject& child, bool dispose)
{
    return removeChildAt(childIndex(child), dispose);
}

Ref<DisplayObject> Container::removeChildAt(int index, bool dispose)
{
    if (index < 0 || index >= numChildren())
        return {};
    Ref<DisplayObject> child = _children[index];
    _children.erase(_children.begin() + index);
    child->_parent = nullptr;
    changed();
    if (dispose)
        child->dispose();
    return child;
}

void Container::removeChildren(int begin, int end, bool dispose)
{
    end = end < 0 || end >= numChildren() ? numChildren() - 1 : end;
    for (int i = std::max(0, begin); i <= end; --end)
        removeChildAt(i, dispose);
}

DisplayObject* Container::childAt(int index) const
{
    return index >= 0 && index < numChildren() ? _children[index].get() : nullptr;
}

DisplayObject* Container::childByName(std::string_view name) const
{
    auto found = std::ranges::find_if(_children, [&](const auto& child) { return child->name() == name; });
    return found != _children.end() ? found->get() : nullptr;
}

int Container::childIndex(const DisplayObject& child) const
{
    auto found = std::ranges::find(_children, &child, [](const auto& ref) { return ref.get(); });
    return found != _children.end() ? int(found - _children.begin()) : -1;
}

bool Container::contains(const DisplayObject& object) const
{
    return object.isInside(*this);
}

void Container::setChildIndex(DisplayObject& child, int index)
{
    int from = childIndex(child);
    if (from < 0)
        return;
    Ref<DisplayObject> moved = _children[from];
    _children.erase(_children.begin() + from);
    _children.insert(_children.begin() + std::clamp(index, 0, numChildren()), moved);
    changed();
}

void Container::swapChildren(DisplayObject& one, DisplayObject& other)
{
    swapChildrenAt(childIndex(one), childIndex(other));
}

void Container::swapChildrenAt(int one, int other)
{
    if (!childAt(one) || !childAt(other) || one == other)
        return;
    std::swap(_children[one], _children[other]);
    changed();
}

void Container::setClipRect(std::optional<Rect> clip)
{
    if (clip == _clipRect)
        return;
    _clipRect = clip;
    changed();
}

// Places

Rect Container::boundsThrough(const Transform& transform) const
{
    if (_clipRect && !transform.isUpright())
        return transform.boundsOf(boundsThrough({}));
    if (_children.empty())
        return transform.boundsOf({});
    double left = INFINITY, top = INFINITY, right = -INFINITY, bottom = -INFINITY;
    for (const Ref<DisplayObject>& child : _children) {
        Rect box = child->boundsThrough(child->placement() * transform);
        left = std::min(left, box.x), right = std::max(right, box.right());
        top = std::min(top, box.y), bottom = std::max(bottom, box.bottom());
    }
    Rect all{left, top, right - left, bottom - top};
    return _clipRect ? all.intersected(transform.boundsOf(*_clipRect)) : all;
}

DisplayObject* Container::hitTest(Point local)
{
    if (!visible() || !touchable() || (_clipRect && !_clipRect->contains(local)))
        return nullptr;
    for (size_t i = _children.size(); i-- > 0;) {
        auto inside = _children[i]->placement().inverse();
        if (DisplayObject* hit = inside ? _children[i]->hitTest(inside->apply(local)) : nullptr)
            return hit;
    }
    return nullptr;
}

bool Container::covers(Point local) const
{
    if (_clipRect && !_clipRect->contains(local))
        return false;
    return std::ranges::any_of(_children, [&](const Ref<DisplayObject>& child) {
        auto inside = child->placement().inverse();
        return child->visible() && inside && child->covers(inside->apply(local));
    });
}

// Drawing

void Container::paint(Painter& painter)
{
    if (_flattened) {
        Painter::Saved saved(painter);
        painter.place(Transform::scaled(1 / _flattened->scale, 1 / _flattened->scale));
        painter.repeat(_flattened->list);
        return;
    }
    if (!_clipRect) {
        for (const Ref<DisplayObject>& child : _children)
            painter.draw(*child);
        return;
    }
    Painter::Saved saved(painter);
    painter.clip(*_clipRect);
    for (const Ref<DisplayObject>& child : _children)
        painter.draw(*child);
}

void Container::flatten()
{
    _flattened = nullptr;
    _flattened = Flattened::of(*this);
    _isFlattened = true;
    changed();
}

void Container::unflatten()
{
    if (!_isFlattened)
        return;
    _flattened = nullptr;
    _isFlattened = false;
    changed();
}

void Container::describe(Describe<Container>&) { }

}
