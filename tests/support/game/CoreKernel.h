#pragma once
#include "app/Features.h"
#include "support/TestKernel.h"
#include "support/game/Silence.h"

// A kernel with the parts that all features need.
class CoreKernel : public TestKernel {
public:
    CoreKernel()
    {
        features::installCore(*this);
        features::installGames(*this);
        installSilence(*this);
    }
};
