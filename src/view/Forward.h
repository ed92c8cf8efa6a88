#pragma once

class Kernel;

namespace view {

class BaseView;
class SharedContext;

// What all views stand on. Behind services, resources and the layout engine.
void installViews(Kernel&);

}
