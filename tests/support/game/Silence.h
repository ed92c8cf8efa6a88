#pragma once
#include "Kernel.h"
#include "core/IStatsController.h"
#include "sounds/SoundManager.h"

// For tests that install only some features: sounds without an output, which nobody hears, and statistics that nobody reads.
inline void installSilence(Kernel& kernel)
{
    struct Unread : service::IStatsController {
        void event(const service::Counter&, uint32_t, double) override { }
    };
    kernel.injector.bind<sounds::ISoundManager, sounds::SoundManager>();
    kernel.injector.bind<service::IStatsController, Unread>();
}
