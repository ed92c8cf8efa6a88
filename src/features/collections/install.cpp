#include "Kernel.h"
#include "collections/CollectibleButton.h"
#include "collections/CollectionButton.h"
#include "collections/CollectionDialogs.h"
#include "collections/CollectionServices.h"
#include "collections/CollectionStoryView.h"
#include "collections/CollectionTrayView.h"
#include "collections/CollectionsAtMachine.h"

namespace features {

void installCollections(Kernel& k)
{
    k.injector.singleton<model::Collected>();
    k.injector.singleton<BaseSignal>("ProgressStorySignal"); // a piece was bought
    k.injector.singleton<service::CollectionResetService>();
    k.injector.singleton<service::CollectionsStoreService>();
    k.injector.bind<service::ICollectionsAwardService, service::CollectionsAwardService>();
    k.classes.add<view::CollectionStoryView, view::CollectionTrayView, ui::controls::CollectibleButton,
        ui::listItemRenderer::CollectionButton>();
    installCollectionDialogs(k);
    mediator::addMachinePart<mediator::CollectionsAtMachine>(k.injector);
}

}
