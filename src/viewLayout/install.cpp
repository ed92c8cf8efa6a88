#include "Kernel.h"
#include "model/LayoutDataModel.h"
#include "ui/controls/LayoutGroup.h"
#include "util/UIFactory.h"
#include "viewLayout/Forward.h"
#include "viewLayout/LayoutLibrary.h"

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
