#pragma once
#include "wiring/Injector.h"
#include "wiring/Scoped.h"
#include <unordered_map>

// Connects one view to the rest of the game while that view is on the stage.
class Mediator : public Scoped {
protected:
    Object& mediated() const { return *_mediated; } // there before postConstruct
    virtual void onRegister() { } // its view has entered the stage
    virtual void onRemove() { } // and leaves it now

private:
    friend class MediatorMap;
    Ref<Object> _mediated;
    bool _isRegistered = false;
};

// Gives each view that enters the stage a mediator of its own. The view's exact class decides.
class MediatorMap {
public:
    explicit MediatorMap(Injector&);
    ~MediatorMap();

    template <class V, class M> void map() { map(classOf<V>(), typeKey<M>, &makeOne<M>); }

    // For the stage, with each object that comes and goes. A mediator that cannot be made is reported; its view stays without.
    void enter(Object&);
    void leave(Object&);

    Mediator* find(const Object& view) const;

private:
    using Maker = Ref<Mediator>();
    struct Entry {
        const TypeKey* mediator = nullptr;
        Maker* make = nullptr;
    };

    template <class M> static Ref<Mediator> makeOne() { return ::make<M>(); }
    void map(const Class& view, const TypeKey& mediator, Maker*);

    Injector& _injector;
    std::vector<Entry> _entries; // by the view's class number
    std::unordered_map<const Object*, Ref<Mediator>> _mediators; // by view
};
