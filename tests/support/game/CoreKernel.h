#pragma once
#include "app/Features.h"
#include "support/TestKernel.h"

// A kernel with what all features stand on.
class CoreKernel : public TestKernel {
public:
    CoreKernel()
    {
        features::installCore(*this);
        features::installGames(*this);
    }
};
