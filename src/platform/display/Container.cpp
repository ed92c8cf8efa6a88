#include "display/Container.h"
#include "display/Errors.h"
#include "display/Flattened.h"
#include "display/Stage.h"
#include "display/Touches.h"
#include "reflect/Describe.h"

namespace display {

Container::Container() = default;
Container::~Container() = default;

void Container::disposing()
{
    leaveParent();
    while (!_children.empty()) {
        Ref<DisplayObject> child = _children.back();
        child->dispose();
        if (child->_parent == this) { // the child is being disposed of already, and that has led here
            std::erase(_children, child);
            child->_parent = nullptr;
        }
    }
    _flattened = nullptr;
    DisplayObject::disposing();
}

// Adding and removing

void Container::checkRoomFor(const DisplayObject& child) const
{
    if (child.stage() == &child)
        throw std::invalid_argument("a stage is to be put into another object");
    int levels = 0;
    for (const DisplayObject* object = this; object; object = object->parent(), ++levels) {
        if (object == &child)
            throw std::invalid_argument("an object is to be put into itself");
    }
    if (levels + child.levels() > deepestTree)
        throw std::invalid_argument("the display tree gets too deep");
}

Ref<DisplayObject> Container::addChildAt(Ref<DisplayObject> child, int index)
{
    if (!child || child->isDisposed() || isDisposed())
        return nullptr;
    if (child->_parent == this && !child->_isLeaving) {
        Container::setChildIndex(*child, index);
        return child;
    }
    checkRoomFor(*child);
    Errors errors;
    if (Container* old = child->_parent) {
        old->letGo(*child, errors);
        // A listener may have moved or disposed of the child meanwhile. That decision is newer, so it counts.
        if (child->_parent || child->isDisposed() || isDisposed()) {
            errors.rethrow();
            return child->isDisposed() ? nullptr : child;
        }
        checkRoomFor(*child);
    }
    _children.insert(_children.begin() + std::clamp(index, 0, int(_children.size())), child);
    child->_parent = this;
    changed();
    errors.guard([&] { child->dispatch(EventType::Added, {}, true); });
    if (child->enteredStage())
        child->stage()->_door.enter(*child, errors);
    errors.rethrow();
    return child;
}

Ref<DisplayObject> Container::addChild(Ref<DisplayObject> child)
{
    return addChildAt(std::move(child), numChildren());
}

// Takes a child out. If a listener starts this again for the same child, the inner call does the work and the outer one stops.
void Container::letGo(DisplayObject& child, Errors& errors)
{
    if (!std::exchange(child._isLeaving, true)) {
        errors.guard([&] { child.dispatch(EventType::Removed, {}, true); });
        if (!child._isLeaving)
            return;
    }
    Stage* stage = this->stage();
    if (stage) {
        stage->_door.leave(child, errors);
        if (!child._isLeaving)
            return;
        stage->_touches->leave(child, *this);
    }
    auto place = std::find(_children.begin(), _children.end(), &child);
    Ref<DisplayObject> held = std::move(*place);
    _children.erase(place);
    child._parent = nullptr;
    child._isLeaving = false;
    changed();
}

Ref<DisplayObject> Container::removeChild(DisplayObject& child, bool dispose)
{
    if (child._parent != this)
        return nullptr;
    Ref<DisplayObject> held(&child);
    Errors errors;
    if (!child._isLeaving)
        letGo(child, errors);
    if (dispose)
        child.dispose();
    errors.rethrow();
    return held;
}

void Container::removeChildren(int begin, int end, bool dispose)
{
    begin = std::max(begin, 0);
    end = end < 0 ? numChildren() : std::min(end, numChildren() - 1) + 1;
    if (begin >= end)
        return;
    std::vector<Ref<DisplayObject>> leaving;
    for (int i = begin; i < end; ++i)
        leaving.emplace_back(childAt(i));
    Errors errors;
    for (const Ref<DisplayObject>& child : leaving)
        errors.guard([&] { removeChild(*child, dispose); });
    errors.rethrow();
}

// Children

DisplayObject* Container::childAt(int index) const
{
    return index >= 0 && index < int(_children.size()) ? _children[size_t(index)].get() : nullptr;
}

DisplayObject* Container::childByName(std::string_view name) const
{
    for (int i = 0, end = numChildren(); i < end; ++i) {
        if (DisplayObject* child = childAt(i); child->name() == name)
            return child;
    }
    return nullptr;
}

int Container::childIndex(const DisplayObject& child) const
{
    if (child._parent != this)
        return -1;
    return int(std::find(_children.begin(), _children.end(), &child) - _children.begin());
}

bool Container::contains(const DisplayObject& object) const
{
    return object.isInside(*this);
}

void Container::setChildIndex(DisplayObject& child, int index)
{
    int from = Container::childIndex(child), to = std::clamp(index, 0, std::max(int(_children.size()) - 1, 0));
    if (from < 0 || from == to)
        return;
    auto first = _children.begin();
    if (from < to)
        std::rotate(first + from, first + from + 1, first + to + 1);
    else
        std::rotate(first + to, first + from, first + from + 1);
    changed();
}

void Container::swapChildren(DisplayObject& a, DisplayObject& b)
{
    swapChildrenAt(childIndex(a), childIndex(b));
}

void Container::swapChildrenAt(int a, int b)
{
    if (a > b)
        std::swap(a, b);
    DisplayObject *first = childAt(a), *last = childAt(b);
    if (a == b || !first || !last)
        return;
    setChildIndex(*last, a);
    setChildIndex(*first, b);
}

void Container::setClipRect(std::optional<Rect> clip)
{
    if (clip == _clipRect || isDisposed())
        return;
    if (clip && !(std::isfinite(clip->x) && std::isfinite(clip->y) && std::isfinite(clip->width) && std::isfinite(clip->height)))
        return;
    _clipRect = clip;
    changed();
}

// Size, touches, drawing

Rect Container::boundsThrough(const Transform& transform) const
{
    if (_clipRect)
        return transform.boundsOf(boundsOfChildren({}).intersected(*_clipRect));
    return boundsOfChildren(transform);
}

Rect Container::boundsOfChildren(const Transform& transform) const
{
    if (_children.empty())
        return transform.boundsOf({});
    double left = std::numeric_limits<double>::infinity(), top = left, right = -left, bottom = -left;
    for (const Ref<DisplayObject>& child : _children) {
        Rect box = child->boundsThrough(child->placement() * transform);
        left = std::min(left, box.x), right = std::max(right, box.right());
        top = std::min(top, box.y), bottom = std::max(bottom, box.bottom());
    }
    return {left, top, right - left, bottom - top};
}

bool Container::isOpenTo(Point local) const
{
    return (!_clipRect || _clipRect->contains(local)) && DisplayObject::isOpenTo(local);
}

DisplayObject* Container::hitTest(Point local)
{
    if (!isOpenTo(local))
        return nullptr;
    for (size_t i = _children.size(); i > 0; --i) {
        DisplayObject& child = *_children[i - 1];
        if (DisplayObject* hit = child.hitTest(child.fromParent(local)))
            return hit;
    }
    return nullptr;
}

bool Container::covers(Point local) const
{
    if (_clipRect && !_clipRect->contains(local))
        return false;
    return std::any_of(_children.begin(), _children.end(),
        [&](const Ref<DisplayObject>& child) { return child->visible() && child->covers(child->fromParent(local)); });
}

void Container::paint(Painter& painter)
{
    if (_flattened) {
        Painter::Saved saved(painter);
        painter.place(Transform::scaled(1 / _flattened->scale, 1 / _flattened->scale));
        painter.repeat(_flattened->list);
    } else if (_clipRect) {
        Painter::Saved saved(painter);
        painter.clip(*_clipRect);
        paintChildren(painter);
    } else
        paintChildren(painter);
}

void Container::paintChildren(Painter& painter)
{
    for (const Ref<DisplayObject>& child : _children)
        painter.draw(*child);
}

void Container::flatten()
{
    _flattened = nullptr;
    _flattened = Flattened::of(*this);
    changed();
}

void Container::describe(Describe<Container>& c)
{
    c.base<DisplayObject>();
}

}
