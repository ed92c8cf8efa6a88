#pragma once

class Kernel;

namespace view {

void offerLevelUp(Kernel&); // "LevelUpDialogView"

}
