/*
 * Runs the life of counted objects from allocation to deletion. Making allocates the memory, and
 * the Object constructor checks that it is built there. When the last reference goes, release()
 * deletes a record at once, but disposes of any other object and puts it on a list that
 * freeReleasedObjects() empties.
 */
#include "base/Object.h"
#include "base/Error.h"
#include <new>
#include <stdexcept>
#include <vector>

namespace {

std::vector<const Object*>& released()
{
    static std::vector<const Object*> objects;
    return objects;
}

}

Object::Object()
{
    // The first base is constructed before any member, so the innermost Making belongs to this object.
    Making* making = Making::current();
    if (!making || static_cast<void*>(this) != making->memory)
        throw std::logic_error("an object was built without make(), or Object is not the first base of its class");
    _classOf = making->classOf;
}

Object::~Object()
{
    // The object holds one count of its link, so the link outlives it while Weaks remain.
    if (_link) {
        _link->object = nullptr;
        ObjectKeeper::unlink(_link);
    }
}

void Object::dispose()
{
    if (_phase != Phase::Alive)
        return;
    _phase = Phase::Disposing;
    // If release() called this, the count is 0 here. The extra reference lets the release() at the
    // end reach 0 again, now in the phase Disposed, which puts the object on the list.
    ObjectKeeper::retain(*this);
    try {
        disposing();
    } catch (...) {
        report(std::current_exception(), "disposing");
    }
    endWaiting();
    if (_link)
        _link->object = nullptr;
    _phase = Phase::Disposed;
    ObjectKeeper::release(*this);
}

void ObjectKeeper::release(const Object& object)
{
    if (--object._holders > 0)
        return;
    if (object._isRecord) {
        delete &object;
        return;
    }
    if (object._phase == Object::Phase::Alive) {
        const_cast<Object&>(object).dispose();
        return;
    }
    // The object is freed at the end of the frame, unless a new Ref holds it by then.
    if (object._phase == Object::Phase::Disposed && !std::exchange(object._isReleased, true))
        released().push_back(&object);
}

void freeReleasedObjects()
{
    auto& objects = released();
    // Deleting an object can release others, which are added to this same list. Taking one at a
    // time from the back also frees those.
    while (!objects.empty()) {
        const Object* object = objects.back();
        objects.pop_back();
        ObjectKeeper::free(*object);
    }
}

void ObjectKeeper::free(const Object& object)
{
    // Clearing the mark lets an object that is held again return to the list later.
    object._isReleased = false;
    if (object._holders == 0)
        delete &object;
}

WeakLink* ObjectKeeper::link(const Object& object)
{
    if (!object._link) {
        bool isWatchable = object._phase != Object::Phase::Disposed;
        // The first count belongs to the object, the one added below to the caller.
        object._link = new WeakLink{1, isWatchable ? const_cast<Object*>(&object) : nullptr};
    }
    ++object._link->holders;
    return object._link;
}

Making::Making(size_t size, const Class& (*classOf)(), bool& isKnown)
    : memory(static_cast<std::byte*>(::operator new(size)))
    , size(size)
    , classOf(classOf)
    , _outer(std::exchange(_innermost, this))
    , _isKnown(isKnown)
{
}

Making::~Making()
{
    _innermost = _outer;
    // Reached without finish() when the constructor threw: there is no object to destroy, only
    // memory to give back.
    if (!_isFinished)
        ::operator delete(memory);
}
