#pragma once

class Kernel;

namespace viewLayout {

// The store of layouts, their engine, and the controls that no screen can do without.
void installViewLayout(Kernel&);

}
