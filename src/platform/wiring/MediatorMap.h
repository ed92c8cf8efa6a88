#pragma once
#include "wiring/Injector.h"
#include "wiring/Scoped.h"
#include <unordered_map>

// Connects one view to the rest of the game while that view is on the stage.
class Mediator : public Scoped {
protected:
    Object& mediated() const { return *_mediated; } // the view; set before postConstruct()
    virtual void onRegister() { } // the view has entered the stage
    virtual void onRemove() { } // the view is leaving the stage

private:
    friend class MediatorMap;
    Ref<Object> _mediated;
    bool _isRegistered = false;
};

// Creates a mediator for each view that enters the stage, chosen by the view's exact class.
class MediatorMap {
public:
    explicit MediatorMap(Injector&);
    ~MediatorMap();

    template <class V, class M> void map() { map(classOf<V>(), typeKey<M>, &makeOne<M>); }

    // Called by the stage for each object that enters or leaves it. If a mediator can't be created, the error is reported and the
    // view stays without one.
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
