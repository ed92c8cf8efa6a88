#pragma once

class Kernel;

namespace sounds {

// The sounds of all screens. Behind the resources.
void installSounds(Kernel&);

}
