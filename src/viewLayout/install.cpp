#include "Kernel.h"
#include "viewLayout/LayoutDataModel.h"
#include "viewLayout/LayoutGroup.h"
#include "viewLayout/LayoutLibrary.h"
#include "viewLayout/UIFactory.h"

namespace features {

void installViewLayout(Kernel& kernel)
{
    using namespace viewLayout;
    kernel.classes.add<ui::controls::LayoutGroup>();
    kernel.injector.singleton<BaseSignal>("InitialDataBarrier");
    kernel.injector.bind<model::ILayoutDataModel, model::LayoutDataModel>();
    kernel.injector.singleton<LayoutLibrary>();
    kernel.injector.singleton<util::UIFactory>();
}

}
