#pragma once

class Kernel;

namespace app {

// Gives the game its media::Mixer and lets it be heard. Without a loudspeaker, or when asked to be silent, all sounds still run
// to their ends.
void installSound(Kernel&, bool isSilent);

}
