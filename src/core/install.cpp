#include "Kernel.h"
#include "core/ConsoleModel.h"
#include "core/FPSTracker.h"
#include "core/PreloaderProgressTracker.h"
#include "core/ProcessManager.h"
#include "core/ProgressTrackerModel.h"

namespace features {

void installCore(Kernel& k)
{
    using namespace util;
    k.injector.singleton<processes::ProcessManager>();
    k.injector.singleton<FPSTracker>();
    k.injector.singleton<model::ConsoleModel>();
    k.injector.singleton<model::PreloaderProgressTracker>();
    k.injector.singleton<model::ProgressTrackerModel>();
}

}
