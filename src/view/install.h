#pragma once

class Kernel;

namespace view {

// What all views stand on. Behind services, resources and the layout engine.
void installViews(Kernel&);

}
