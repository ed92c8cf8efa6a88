#include "wiring/MediatorMap.h"
#include "base/Error.h"
#include "reflect/Class.h"

MediatorMap::MediatorMap(Injector& injector)
    : _injector(injector)
{
}

MediatorMap::~MediatorMap()
{
    while (!_mediators.empty())
        _mediators.extract(_mediators.begin()).mapped()->dispose();
}

void MediatorMap::map(const Class& view, const TypeKey& mediator, Maker* make)
{
    if (_entries.size() <= view.number())
        _entries.resize(view.number() + 1);
    Entry& entry = _entries[view.number()];
    if (entry.mediator && entry.mediator != &mediator)
        throw std::logic_error(view.name() + " has a mediator already");
    entry = {&mediator, make};
}

void MediatorMap::enter(Object& view)
{
    size_t number = view.exactClass().number();
    if (number >= _entries.size() || !_entries[number].make || find(view))
        return;
    Ref<Mediator> mediator;
    try {
        mediator = _entries[number].make();
        mediator->_mediated = &view;
        _mediators[&view] = mediator;
        _injector.fill(*mediator);
        if (mediator->isDisposed())
            return; // the view has left meanwhile
        mediator->_isRegistered = true;
        mediator->onRegister();
    } catch (...) {
        report(std::current_exception(), "the mediator of " + view.exactClass().name());
        if (!mediator)
            return;
        if (find(view) == mediator.get())
            _mediators.erase(&view);
        mediator->dispose();
    }
}

void MediatorMap::leave(Object& view)
{
    auto found = _mediators.extract(&view);
    if (!found)
        return;
    Ref<Mediator> mediator = found.mapped();
    try {
        if (mediator->_isRegistered)
            mediator->onRemove();
    } catch (...) {
        report(std::current_exception(), "the mediator of " + view.exactClass().name());
    }
    mediator->dispose();
}

Mediator* MediatorMap::find(const Object& view) const
{
    auto found = _mediators.find(&view);
    return found == _mediators.end() ? nullptr : found->second.get();
}
