#pragma once
#include <utility>

// Sets a variable until the end of the scope, however that ends.
template <class T> class During {
public:
    During(T& place, T next)
        : _place(place)
        , _before(std::exchange(place, std::move(next)))
    {
    }
    ~During() { _place = std::move(_before); }
    During(const During&) = delete;
    During& operator=(const During&) = delete;

private:
    T& _place;
    T _before;
};
