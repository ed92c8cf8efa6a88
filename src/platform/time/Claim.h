#pragma once
#include <cstddef>
#include <cstdint>

// Decides which of several tweens may change a property: the one that began last. An older tween stops changing it until its next
// cycle or restart, so that a tween that hides a panel wins over one that is still showing it. Within one tree of animations the
// older tween gets the property back when time runs backwards over the start of the later one.
class Claim {
public:
    explicit Claim(bool& isOurs)
        : _isOurs(isOurs)
    {
    }
    ~Claim() { unlink(); }
    Claim(Claim&& unused) noexcept // only before take()
        : _isOurs(unused._isOurs)
    {
    }

    // `tree` is the root animation that the claim belongs to. If time runs backwards, a claim keeps its place in the order.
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

    bool& _isOurs; // true while the tween may change the property
    bool _isLinked = false;
    uint64_t _order = 0;
    const void* _target = nullptr;
    const void* _tree = nullptr;
    size_t _property = 0;
    Claim* _previous = nullptr;
    Claim* _next = nullptr;
};
