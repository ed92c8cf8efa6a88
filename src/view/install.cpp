#include "Kernel.h"
#include "doors/ActivityIndicatorSignal.h"
#include "view/SharedContext.h"
#include "viewLayout/LayoutDataService.h"

namespace features {

void installView(Kernel& kernel)
{
    using namespace view;
    kernel.injector.singleton<BaseSignal>("LayoutDataLoadedSignal");
    kernel.injector.bind<service::ILayoutDataService, service::LayoutDataService>();
    kernel.injector.singleton<SharedContext>();
    kernel.injector.singleton<signals::ActivityIndicatorSignal>();
}

}
