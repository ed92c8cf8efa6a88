#pragma once
#include "base/Object.h"
#include "wiring/Inject.h"
#include <map>
#include <memory>
#include <stdexcept>
#include <utility>

class BaseSignal;

// What somebody wants and nobody registered, or cannot have yet. The message names both.
class InjectionError : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

// Knows the one object of each class and name that the whole game shares, makes it when it is first asked for, and fills the
// Inject members of all who want it. It owns what it made until it goes itself.
class Injector {
public:
    Injector();
    ~Injector();
    Injector(const Injector&) = delete;
    Injector& operator=(const Injector&) = delete;

    // Registering the same again changes nothing. Something else may take its place until the first request.
    template <class T> void singleton(std::string_view name = {}) { add(typeKey<T>, name, &makeOne<T>); }
    // I is answered by the one T: interfaces, bases, second names.
    template <class I, class T> void bind(std::string_view name = {})
    {
        static_assert(std::is_base_of_v<I, T>);
        bind(typeKey<I>, name, typeKey<T>, &makeOne<T>, &cast<I, T>);
    }
    // A given value or Ref. A later one replaces it for those who are made after that.
    template <class T> void value(T value, std::string_view name = {}) { setValue(std::move(value), name); }
    void value(const char* text, std::string_view name = {}) { setValue(std::string(text), name); }
    // Somebody else's, who keeps it longer than the injector.
    template <class T> void share(T& part, std::string_view name = {}) { setShared(typeKey<T>, name, {&part, nullptr, nullptr}); }

    // The one that is registered, made now if need be. Nothing registered: InjectionError.
    template <class T> T& get(std::string_view name = {}) { return *static_cast<T*>(get(typeKey<T>, name)); }
    // The same, or none.
    template <class T> T* find(std::string_view name = {}) { return static_cast<T*>(find(typeKey<T>, name)); }
    template <class T> bool has(std::string_view name = {}) const { return known(typeKey<T>, name); }

    // A new one, filled, after its postConstruct.
    template <class T, class... A> Ref<T> make(A&&... arguments)
    {
        Ref<T> made = ::make<T>(std::forward<A>(arguments)...);
        fill(*made);
        return made;
    }
    // Injects the members of what others made (controls, rows) and runs its postConstruct; once for each object.
    void fill(Object&);

private:
    friend void detail::usedTooEarly(const void*, const TypeKey&);
    struct Instance {
        void* pointer = nullptr; // as the type that it is registered under
        Ref<Object> object; // one of these two keeps it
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
    void* instanceOf(Entry&); // makes it if need be
    void makeOne(Entry&);
    void injectInto(Object&);
    Entry* partnerFor(const Object&, const Wish&) const;
    void connectWaiting(Entry&);

    std::map<std::pair<const TypeKey*, std::string_view>, std::unique_ptr<Entry>> _entries; // by type and name
    std::vector<std::vector<Entry*>> _partners; // by class number: who fills its wishes
    std::vector<Entry*> _made; // in that order
    std::vector<Instance> _replaced; // members may still lead to them
    std::vector<Unfinished> _unfinished; // members whose partner is still in the making
};
