#include "time/Claim.h"
#include <vector>

// All claims, in chains by target and property. The table doesn't own them.
struct Claim::Table {
    std::vector<Claim*> chains = std::vector<Claim*>(64);
    size_t count = 0;
    uint64_t taken = 0;

    Claim*& chainOf(const Claim& claim)
    {
        size_t mixed = (reinterpret_cast<size_t>(claim._target) >> 4) * 0x9E3779B97F4A7C15u + claim._property;
        return chains[(mixed ^ mixed >> 32) & (chains.size() - 1)];
    }
    void grow()
    {
        std::vector<Claim*> old = std::exchange(chains, std::vector<Claim*>(chains.size() * 2));
        for (Claim* claim : old) {
            while (Claim* moved = claim) {
                claim = moved->_next;
                put(*moved);
            }
        }
    }
    void put(Claim& claim)
    {
        Claim*& first = chainOf(claim);
        claim._previous = nullptr;
        claim._next = first;
        if (first)
            first->_previous = &claim;
        first = &claim;
    }
};

Claim::Table& Claim::table()
{
    static Table& one = *new Table; // never deleted, because the last animations end with the program
    return one;
}

void Claim::take(const void* target, size_t property, const void* tree, bool backwards)
{
    if (_isLinked && (target != _target || property != _property))
        unlink();
    _target = target;
    _property = property;
    _tree = tree;
    for (Claim* other = table().chainOf(*this); other;) {
        Claim* next = other->_next;
        if (isRival(*other) && other->_tree != tree)
            other->unlink();
        other = next;
    }
    if (!backwards || _order == 0)
        _order = ++table().taken;
    link();
    settle();
}

void Claim::release()
{
    _order = 0;
    if (!_isLinked)
        return;
    unlink();
    settle();
}

void Claim::link()
{
    if (std::exchange(_isLinked, true))
        return;
    if (++table().count > table().chains.size())
        table().grow();
    table().put(*this);
}

void Claim::unlink()
{
    _isOurs = false;
    if (!std::exchange(_isLinked, false))
        return;
    --table().count;
    (_previous ? _previous->_next : table().chainOf(*this)) = _next;
    if (_next)
        _next->_previous = _previous;
}

// Gives the property to the latest of the remaining claims.
void Claim::settle() const
{
    Claim* last = nullptr;
    for (Claim* claim = table().chainOf(*this); claim; claim = claim->_next) {
        if (!isRival(*claim))
            continue;
        claim->_isOurs = false;
        if (!last || claim->_order > last->_order)
            last = claim;
    }
    if (last)
        last->_isOurs = true;
}
