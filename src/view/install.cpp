#include "Kernel.h"
#include "service/LayoutDataService.h"
#include "signals/ActivityIndicatorSignal.h"
#include "view/Forward.h"
#include "view/SharedContext.h"

namespace view {

void installViews(Kernel& kernel)
{
    kernel.injector.singleton<BaseSignal>("LayoutDataLoadedSignal");
    kernel.injector.bind<service::ILayoutDataService, service::LayoutDataService>();
    kernel.injector.singleton<SharedContext>();
    kernel.injector.singleton<signals::ActivityIndicatorSignal>();
}

}
