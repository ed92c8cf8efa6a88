#pragma once

class Kernel;

namespace animations {

void installAnimations(Kernel&);

}
