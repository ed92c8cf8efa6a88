#pragma once
#include "base/Object.h"
#include "wiring/Inject.h"
#include <map>
#include <memory>
#include <stdexcept>
#include <utility>

class BaseSignal;

// Thrown if an object is requested that isn't registered or is still being constructed. The message names it and, if known, the
// class that wants it.
class InjectionError : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

// Holds the objects that the whole game shares, one for each class and name. It creates an object at the first request, sets the
// Inject members of other objects, and owns what it has created until it is destroyed.
class Injector {
public:
    Injector();
    ~Injector();
    Injector(const Injector&) = delete;
    Injector& operator=(const Injector&) = delete;

    // Registering the same class again has no effect. Another class may replace it until the first request.
    template <class T> void singleton(std::string_view name = {}) { add(typeKey<T>, name, &makeOne<T>); }
    // Requests for I get the shared T: for interfaces, base classes and second names.
    template <class I, class T> void bind(std::string_view name = {})
    {
        static_assert(std::is_base_of_v<I, T>);
        bind(typeKey<I>, name, typeKey<T>, &makeOne<T>, &cast<I, T>);
    }
    // Registers a value or Ref. A later one replaces it for objects that are created afterwards.
    template <class T> void value(T value, std::string_view name = {}) { setValue(std::move(value), name); }
    void value(const char* text, std::string_view name = {}) { setValue(std::string(text), name); }
    // Registers an object of the caller, which must outlive the injector.
    template <class T> void share(T& part, std::string_view name = {}) { setShared(typeKey<T>, name, {&part, nullptr, nullptr}); }

    // The registered object, created if necessary. InjectionError if nothing is registered.
    template <class T> T& get(std::string_view name = {}) { return *static_cast<T*>(get(typeKey<T>, name)); }
    // The same, but null if nothing is registered.
    template <class T> T* find(std::string_view name = {}) { return static_cast<T*>(find(typeKey<T>, name)); }
    template <class T> bool has(std::string_view name = {}) const { return known(typeKey<T>, name); }

    // Creates a new object, injects its members and runs its postConstruct().
    template <class T, class... A> Ref<T> make(A&&... arguments)
    {
        Ref<T> made = ::make<T>(std::forward<A>(arguments)...);
        fill(*made);
        return made;
    }
    // Injects the members of an object that was created elsewhere (controls, rows) and runs its postConstruct(), only once.
    void fill(Object&);

private:
    friend void detail::usedTooEarly(const void*, const TypeKey&);
    struct Instance {
        void* pointer = nullptr; // as the type that it is registered under
        Ref<Object> object; // this or `other` owns the instance
        std::shared_ptr<void> other;
    };
    using Recipe = Instance(std::string_view name);
    using Cast = void*(void*);
    struct Entry;
    struct Unfinished;

    template <class T> static Instance makeOne(std::string_view name)
    {
        if constexpr (std::is_base_of_v<Object, T>) {
            Ref<T> made = ::make<T>();
            return {made.get(), made, nullptr};
        } else {
            auto made = std::make_shared<T>();
            if constexpr (std::is_base_of_v<BaseSignal, T>) {
                if (!name.empty())
                    made->setName(std::string(name));
            }
            return {made.get(), nullptr, made};
        }
    }
    template <class I, class T> static void* cast(void* instance) { return static_cast<I*>(static_cast<T*>(instance)); }

    template <class T> void setValue(Ref<T> object, std::string_view name)
    {
        setShared(typeKey<T>, name, {const_cast<std::remove_const_t<T>*>(object.get()), object, nullptr});
    }
    template <class T> void setValue(T value, std::string_view name)
    {
        static_assert(isCopiedIn<T>, "objects are given as Ref, somebody else's by share()");
        if (T* there = static_cast<T*>(valueAt(typeKey<T>, name)))
            *there = std::move(value);
        else {
            auto kept = std::make_shared<T>(std::move(value));
            setShared(typeKey<T>, name, {kept.get(), nullptr, kept});
        }
    }

    void add(const TypeKey&, std::string_view name, Recipe*);
    void bind(const TypeKey&, std::string_view name, const TypeKey& target, Recipe*, Cast*);
    void setShared(const TypeKey&, std::string_view name, Instance);
    void* valueAt(const TypeKey&, std::string_view name) const;
    void* get(const TypeKey&, std::string_view name);
    void* find(const TypeKey&, std::string_view name);

    Entry* known(const TypeKey&, std::string_view name) const;
    Entry& entry(const TypeKey&, std::string_view name);
    void become(Entry&, Recipe*, Entry* source, Cast*);
    void* instanceOf(Entry&); // creates it if necessary
    void makeOne(Entry&);
    void injectInto(Object&);
    Entry* partnerFor(const Object&, const Wish&) const;
    void connectWaiting(Entry&);

    std::map<std::pair<const TypeKey*, std::string_view>, std::unique_ptr<Entry>> _entries; // by type and name
    std::vector<std::vector<Entry*>> _partners; // by class number: the entry for each injected member
    std::vector<Entry*> _made; // in order of creation
    std::vector<Instance> _replaced; // injected members may still point to them
    std::vector<Unfinished> _unfinished; // members whose object is still being constructed
};
