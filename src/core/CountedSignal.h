#pragma once
#include "wiring/Signal.h"

namespace signals {

// Passes on only every threshold-th dispatch to its listeners, then counts from 0 again. Owners raise the threshold for each
// thing that they wait for.
class CountedSignal : public BaseSignal {
public:
    explicit CountedSignal(int threshold = 1, std::string name = {})
        : BaseSignal(std::move(name))
        , threshold(threshold)
    {
    }

    int threshold;
    int remaining() const { return threshold - _count; }
    void reset() { _count = 0; }
    void clear()
    {
        reset();
        threshold = 1;
    }

protected:
    void deliver(const Arguments& values) override
    {
        if (++_count < threshold)
            return;
        reset();
        BaseSignal::deliver(values);
    }

private:
    int _count = 0;
};

}
