#pragma once
#include "base/ClassOf.h"
#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <utility>

template <class T> class Ref;
template <class T> class Weak;

// What all Weaks of one object share: where it is, until it ends.
struct WeakLink {
    uint32_t holders;
    class Object* object;
};

// Whatever data can create or the display tree holds. Objects are made by make<T>() or Injector::make<T>() only and held by
// Ref. The memory of one that nobody holds any more goes at the end of the frame, so a handler may drop the last Ref to the
// object it runs in. Object must be the first base of a class: Ref counts through a pointer of any type.
class Object {
public:
    const Class& exactClass() const { return _classOf(); }
    // At any time, any number of times. The order of ends: disposing(), whatever waited for the object, every Weak.
    void dispose();
    bool isDisposed() const { return _phase != Phase::Alive; }
    static void describe(Describe<Object>&);

    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

protected:
    Object();
    virtual ~Object();
    // What a class overrides: runs once and ends with its base's.
    virtual void disposing() { }
    // Runs once, when the injected members are there.
    virtual void postConstruct() { }

private:
    friend class ObjectKeeper;
    friend class Record;
    friend class Scoped;
    enum class Phase : uint8_t { Alive, Disposing, Disposed };

    virtual void endWaiting() { }

    mutable uint32_t _holders = 1;
    Phase _phase = Phase::Alive;
    bool _isRecord = false;
    bool _isFilled = false;
    mutable bool _isReleased = false;
    const Class& (*_classOf)();
    mutable WeakLink* _link = nullptr;
};

// Data without behaviour: server records, specs, settings. Freed as soon as nobody holds it.
class Record : public Object {
protected:
    Record() { _isRecord = true; }
};

// Frees what was released since the last call; the kernel does it at the end of each frame.
void freeReleasedObjects();

// The object that make() is building right now.
class Making {
public:
    Making(size_t size, const Class& (*classOf)(), bool& isKnown);
    ~Making();
    static Making* current() { return _innermost; }
    void finish() { _isFinished = _isKnown = true; }
    // The first object of a class: its injected members tell where they lie, see wiring/Inject.h.
    bool isFirst() const { return !_isKnown; }

    std::byte* const memory;
    const size_t size;
    const Class& (*const classOf)();
    size_t wishes = 0; // how many injected members have reported

private:
    static inline Making* _innermost = nullptr;
    Making* const _outer;
    bool& _isKnown;
    bool _isFinished = false;
};

// What Ref, Weak and the injector do with an object behind its back.
class ObjectKeeper {
public:
    static void retain(const Object& object) { ++object._holders; }
    static void release(const Object&);
    static void free(const Object&);
    static WeakLink* link(const Object&);
    static Object* linked(const WeakLink* link) { return link->object; }
    static void retain(WeakLink* link) { ++link->holders; }
    static void unlink(WeakLink* link)
    {
        if (--link->holders == 0)
            delete link;
    }
    // Once for each object; false when it was filled before.
    static bool beginFilling(Object& object) { return !std::exchange(object._isFilled, true); }
    static void postConstruct(Object& object) { object.postConstruct(); }
};

// Owns an object together with all others that hold it. Ref<const T> is shared and read only.
template <class T> class Ref {
public:
    using Element = T;

    Ref() = default;
    Ref(std::nullptr_t) { }
    Ref(T* object)
        : _object(object)
    {
        if (_object)
            ObjectKeeper::retain(*base());
    }
    Ref(const Ref& other)
        : Ref(other._object)
    {
    }
    Ref(Ref&& other) noexcept
        : _object(std::exchange(other._object, nullptr))
    {
    }
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other)
        : Ref(static_cast<T*>(other.get()))
    {
    }
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(Ref<U>&& other)
    noexcept
        : _object(other.leak())
    {
    }
    Ref& operator=(Ref other) noexcept
    {
        std::swap(_object, other._object);
        return *this;
    }
    ~Ref()
    {
        if (_object)
            ObjectKeeper::release(*base());
    }

    T* get() const { return _object; }
    T* operator->() const { return _object; }
    T& operator*() const { return *_object; }
    explicit operator bool() const { return _object; }
    template <class U> bool operator==(const Ref<U>& other) const { return _object == other.get(); }
    bool operator==(const T* other) const { return _object == other; }

    // Takes over a count that somebody else holds; leak() gives it away.
    static Ref adopt(T* object)
    {
        Ref ref;
        ref._object = object;
        return ref;
    }
    T* leak() { return std::exchange(_object, nullptr); }

private:
    // T may be only declared here: the Object lies at the very beginning of it, which its constructor checks.
    const Object* base() const { return reinterpret_cast<const Object*>(_object); }

    T* _object = nullptr;
};

// Watches an object without owning it; get() gives none once the object is disposed of or gone.
template <class T> class Weak {
public:
    Weak() = default;
    Weak(std::nullptr_t) { }
    Weak(T* object)
        : _link(object ? ObjectKeeper::link(*reinterpret_cast<const Object*>(object)) : nullptr)
    {
    }
    Weak(const Ref<T>& object)
        : Weak(object.get())
    {
    }
    Weak(const Weak& other)
        : _link(other._link)
    {
        if (_link)
            ObjectKeeper::retain(_link);
    }
    Weak(Weak&& other) noexcept
        : _link(std::exchange(other._link, nullptr))
    {
    }
    Weak& operator=(Weak other) noexcept
    {
        std::swap(_link, other._link);
        return *this;
    }
    ~Weak()
    {
        if (_link)
            ObjectKeeper::unlink(_link);
    }

    T* get() const { return _link ? reinterpret_cast<T*>(ObjectKeeper::linked(_link)) : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    explicit operator bool() const { return get(); }
    bool operator==(const T* other) const { return get() == other; }

private:
    WeakLink* _link = nullptr;
};

template <class T, class... A> Ref<T> make(A&&... arguments)
{
    static_assert(std::is_base_of_v<Object, T>, "only objects are made; everything else is a plain value");
    static_assert(alignof(T) <= __STDCPP_DEFAULT_NEW_ALIGNMENT__);
    static bool isKnown = false;
    Making making(sizeof(T), &classOf<T>, isKnown);
    T* object = new (making.memory) T(std::forward<A>(arguments)...);
    making.finish();
    return Ref<T>::adopt(object);
}
