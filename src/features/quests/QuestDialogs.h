#pragma once
#include "base/Object.h"
#include "display/Forward.h"
#include <functional>

class Kernel;

namespace dataModel::event::playerEvents {
struct QuestUpdate;
}
namespace dataModel::spec {
struct Quest;
}

namespace view {

using MakeQuestView
    = std::function<Ref<display::DisplayObject>(const dataModel::spec::Quest&)>; // "QuestDialogView", "MysteryBoxQuestDialogView"
using MakeQuestCompleteView = std::function<Ref<display::DisplayObject>(
    const dataModel::spec::Quest&, const dataModel::event::playerEvents::QuestUpdate&)>; // "QuestCompleteDialogView"

void offerQuestDialogs(Kernel&);
void offerMysteryBoxes(Kernel&);

}
