#pragma once

class Kernel;

namespace view {

// The layers of the "contextView", dialogs and message popups. Behind the views.
void installPopups(Kernel&);

}
