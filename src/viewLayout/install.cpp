#include "viewLayout/install.h"
#include "Kernel.h"
#include "viewLayout/LayoutDataModel.h"
#include "viewLayout/LayoutGroup.h"
#include "viewLayout/LayoutLibrary.h"
#include "viewLayout/UIFactory.h"

namespace viewLayout {

void installViewLayout(Kernel& kernel)
{
    kernel.classes.add<ui::controls::LayoutGroup>();
    kernel.injector.singleton<BaseSignal>("InitialDataBarrier");
    kernel.injector.bind<model::ILayoutDataModel, model::LayoutDataModel>();
    kernel.injector.singleton<LayoutLibrary>();
    kernel.injector.singleton<util::UIFactory>();
}

}
