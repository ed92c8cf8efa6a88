#include "wiring/Injector.h"
#include "reflect/Class.h"

struct Injector::Entry {
    enum State { Idle, Making, Ready };

    const TypeKey& type;
    const std::string name;
    Recipe* recipe = nullptr;
    Entry* source = nullptr; // set by bind(): the entry that has the instance, which `cast` converts
    Cast* cast = nullptr;
    Instance instance;
    State state = Idle;
    bool wasAsked = false;

    Entry& origin() { return source ? source->origin() : *this; }
    void* pointer() const { return source ? cast(source->pointer()) : instance.pointer; }
    std::string text() const { return std::string(type.name) + (name.empty() ? "" : " \"" + name + "\""); }
};

struct Injector::Unfinished {
    Ref<Object> owner;
    void* member;
    Entry* partner;
};

namespace {

// The injector that is filling an object right now.
Injector* busy = nullptr;

struct Busy {
    explicit Busy(Injector* injector)
        : outer(std::exchange(busy, injector))
    {
    }
    ~Busy() { busy = outer; }
    Injector* const outer;
};

void lead(void* member, void* partner)
{
    *static_cast<uintptr_t*>(member) = reinterpret_cast<uintptr_t>(partner);
}

}

void detail::usedTooEarly(const void* member, const TypeKey& type)
{
    if (busy) {
        for (const auto& each : busy->_unfinished) {
            if (each.member == member)
                throw InjectionError(each.owner->exactClass().printedName() + " uses " + each.partner->text()
                    + " while that one is still being made");
        }
    }
    throw InjectionError("a " + std::string(type.name) + " was used before one was injected");
}

Injector::Injector() = default;

Injector::~Injector()
{
    // Dispose of all objects before any of them is freed: they may still call each other.
    while (!_made.empty()) {
        Ref<Object> last = _made.back()->instance.object;
        _made.pop_back();
        if (last)
            last->dispose();
    }
    _unfinished.clear();
    for (auto& [key, entry] : _entries)
        entry->instance.object = nullptr;
    for (Instance& instance : _replaced)
        instance.object = nullptr;
    freeReleasedObjects();
}

Injector::Entry* Injector::known(const TypeKey& type, std::string_view name) const
{
    auto found = _entries.find({&type, name});
    return found == _entries.end() ? nullptr : found->second.get();
}

Injector::Entry& Injector::entry(const TypeKey& type, std::string_view name)
{
    if (Entry* there = known(type, name))
        return *there;
    auto made = std::make_unique<Entry>(Entry{type, std::string(name)});
    Entry& entry = *made;
    _entries.emplace(std::pair(&type, std::string_view(entry.name)), std::move(made));
    return entry;
}

void Injector::add(const TypeKey& type, std::string_view name, Recipe* recipe)
{
    become(entry(type, name), recipe, nullptr, nullptr);
}

void Injector::bind(const TypeKey& type, std::string_view name, const TypeKey& target, Recipe* recipe, Cast* cast)
{
    Entry* source = known(target, {});
    if (!source)
        become(*(source = &entry(target, {})), recipe, nullptr, nullptr);
    if (Entry& bound = entry(type, name); &bound != source)
        become(bound, nullptr, source, cast);
}

void Injector::become(Entry& entry, Recipe* recipe, Entry* source, Cast* cast)
{
    if (entry.recipe == recipe && entry.source == source)
        return;
    if (entry.wasAsked || entry.instance.pointer)
        throw InjectionError(entry.text() + " is in use and cannot become another one");
    entry.recipe = recipe;
    entry.source = source;
    entry.cast = cast;
    entry.state = Entry::Idle;
}

void Injector::setShared(const TypeKey& type, std::string_view name, Instance instance)
{
    Entry& given = entry(type, name);
    if (given.instance.pointer)
        _replaced.push_back(std::move(given.instance));
    given.instance = std::move(instance);
    given.recipe = nullptr;
    given.source = nullptr;
    given.state = Entry::Ready;
}

void* Injector::valueAt(const TypeKey& type, std::string_view name) const
{
    Entry* there = known(type, name);
    return there ? there->instance.pointer : nullptr;
}

void* Injector::get(const TypeKey& type, std::string_view name)
{
    if (void* found = find(type, name))
        return found;
    throw InjectionError("nobody registered " + Entry{type, std::string(name)}.text());
}

void* Injector::find(const TypeKey& type, std::string_view name)
{
    Entry* there = known(type, name);
    return there ? instanceOf(*there) : nullptr;
}

void* Injector::instanceOf(Entry& entry)
{
    if (entry.state == Entry::Ready && !entry.source)
        return entry.instance.pointer;
    Entry& origin = entry.origin();
    entry.wasAsked = true;
    if (origin.state == Entry::Making)
        throw InjectionError(origin.text() + " was asked for while it is still being made");
    if (origin.state == Entry::Idle)
        makeOne(origin);
    return entry.pointer();
}

void Injector::makeOne(Entry& entry)
{
    Busy here(this);
    entry.state = Entry::Making;
    try {
        entry.instance = entry.recipe(entry.name);
        Object* object = entry.instance.object.get();
        if (object && ObjectKeeper::beginFilling(*object))
            injectInto(*object);
        entry.state = Entry::Ready;
        connectWaiting(entry);
        if (object)
            ObjectKeeper::postConstruct(*object);
    } catch (...) {
        entry.state = Entry::Idle;
        if (entry.instance.object)
            entry.instance.object->dispose();
        _replaced.push_back(std::exchange(entry.instance, {}));
        throw;
    }
    _made.push_back(&entry);
}

void Injector::fill(Object& object)
{
    if (!ObjectKeeper::beginFilling(object))
        return;
    Busy here(this);
    injectInto(object);
    ObjectKeeper::postConstruct(object);
}

void Injector::injectInto(Object& object)
{
    const Class& described = object.exactClass();
    const size_t number = described.number(), count = described.wishes().size();
    if (count == 0)
        return;
    if (_partners.size() <= number)
        _partners.resize(number + 1);
    _partners[number].resize(count);
    for (size_t i = 0; i < count; ++i) {
        const Wish& wish = described.wishes()[i];
        void* member = reinterpret_cast<std::byte*>(&object) + wish.offset;
        Entry* partner = _partners[number][i];
        if (!partner)
            partner = _partners[number][i] = partnerFor(object, wish);
        if (wish.kind.copy) {
            if (partner)
                wish.kind.copy(member, instanceOf(*partner));
        } else if (partner && partner->origin().state == Entry::Making)
            _unfinished.push_back({&object, member, partner});
        else if (void* instance = partner ? instanceOf(*partner) : nullptr; instance || wish.kind.isOptional)
            lead(member, instance);
    }
}

Injector::Entry* Injector::partnerFor(const Object& object, const Wish& wish) const
{
    Entry* found = known(wish.kind.type, wish.name);
    if (found || wish.kind.isOptional)
        return found;
    std::string message = object.exactClass().printedName() + " wants " + Entry{wish.kind.type, std::string(wish.name)}.text()
        + ", which nobody registered";
    for (const auto& [key, entry] : _entries) {
        if (!wish.name.empty() && key.second == wish.name)
            message += "; there is " + entry->text();
    }
    throw InjectionError(message);
}

void Injector::connectWaiting(Entry& finished)
{
    std::erase_if(_unfinished, [&](const Unfinished& each) {
        if (&each.partner->origin() != &finished)
            return false;
        lead(each.member, each.partner->pointer());
        return true;
    });
}
