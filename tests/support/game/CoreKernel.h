#pragma once
#include "support/TestKernel.h"
#include "util/Forward.h"

// A kernel with what all features stand on.
class CoreKernel : public TestKernel {
public:
    CoreKernel() { util::installCore(*this); }
};
