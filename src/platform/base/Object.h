#pragma once
#include "base/ClassOf.h"
#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <utility>

template <class T> class Ref;
template <class T> class Weak;

// Shared by all Weaks of one object. `object` is null once the object is disposed of.
struct WeakLink {
    uint32_t holders;
    class Object* object;
};

// The base of everything that data can create or that is in the display tree. Objects are created only by make<T>() or
// Injector::make<T>() and held by Ref. An object without a Ref is freed at the end of the frame, so a handler may drop the last
// Ref to the object it runs in. Object must be the first base of a class, because Ref also casts classes that are only declared.
class Object {
public:
    const Class& exactClass() const { return _classOf(); }
    // May be called at any time and repeatedly. disposing() runs, then all that waits for the object ends, then every Weak is
    // null.
    void dispose();
    bool isDisposed() const { return _phase != Phase::Alive; }
    static void describe(Describe<Object>&);

    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

protected:
    Object();
    virtual ~Object();
    // Override this to clean up. It runs once; call the base's disposing() last.
    virtual void disposing() { }
    // Runs once, after the injected members are set.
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

// Frees the objects released since the last call. The kernel calls this at the end of each frame.
void freeReleasedObjects();

// The object that make() is building right now.
class Making {
public:
    Making(size_t size, const Class& (*classOf)(), bool& isKnown);
    ~Making();
    static Making* current() { return _innermost; }
    void finish() { _isFinished = _isKnown = true; }
    // True for the first object of a class: its injected members report their offsets (see wiring/Inject.h).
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

// Gives Ref, Weak and the injector access to the private state of objects.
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
    // Marks the object as injected; false if it was already.
    static bool beginFilling(Object& object) { return !std::exchange(object._isFilled, true); }
    static void postConstruct(Object& object) { object.postConstruct(); }
};

// A counted reference that keeps an object alive. Ref<const T> gives read-only access.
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

    // adopt() takes over a reference that is already counted; leak() hands the counted reference to the caller.
    static Ref adopt(T* object)
    {
        Ref ref;
        ref._object = object;
        return ref;
    }
    T* leak() { return std::exchange(_object, nullptr); }

private:
    // T may be only declared here. The cast is valid because Object is the first base, which its constructor checks.
    const Object* base() const { return reinterpret_cast<const Object*>(_object); }

    T* _object = nullptr;
};

// Watches an object without owning it; get() is null once the object is disposed of.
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
