#pragma once
#include "core/install.h"
#include "games/install.h"
#include "support/TestKernel.h"

// A kernel with what all features stand on.
class CoreKernel : public TestKernel {
public:
    CoreKernel()
    {
        util::installCore(*this);
        model::installGames(*this);
    }
};
