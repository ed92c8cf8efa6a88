#pragma once

class Kernel;

namespace app {

// Installs the media::Mixer and plays its output. Without a sound device, or with isSilent, sounds still run to their ends.
void installSound(Kernel&, bool isSilent);

}
