#pragma once
#include <cstddef>
#include <cstdint>

// Of two tweens of one property the one that began later has it; the older one leaves it alone until its next cycle or
// restart. So what hides a panel wins over what is just showing it. Within one tree of animations nothing is lost for good:
// when time runs back over the beginning of the later one, the older one has the property again.
class Claim {
public:
    explicit Claim(bool& isOurs)
        : _isOurs(isOurs)
    {
    }
    ~Claim() { unlink(); }
    Claim(Claim&& unused) noexcept // only before it is taken
        : _isOurs(unused._isOurs)
    {
    }

    // tree: the whole animation that the claim belongs to. Backwards, an old claim keeps its place in the order of its tree.
    void take(const void* target, size_t property, const void* tree, bool backwards);
    void release();
    uint64_t order() const { return _order; } // among all claims; 0 before it is taken and once it is released

private:
    struct Table;
    static Table& table();
    bool isRival(const Claim& other) const { return other._target == _target && other._property == _property; }
    void link();
    void unlink();
    void settle() const;

    bool& _isOurs; // whether it has the property now
    bool _isLinked = false;
    uint64_t _order = 0;
    const void* _target = nullptr;
    const void* _tree = nullptr;
    size_t _property = 0;
    Claim* _previous = nullptr;
    Claim* _next = nullptr;
};
