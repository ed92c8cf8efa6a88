#include "help/KeyboardShortcutsViewMediator.h"
#include "player/PlayerModel.h"

namespace mediator {

// Only who has bought something may send bots to a table.
void KeyboardShortcutsViewMediator::layoutComplete()
{
    for (const char* id : {"bots_label", "bots_key"}) {
        if (display::DisplayObject* control = getControl(id))
            control->setVisible(player && player->buyer);
    }
}

}
