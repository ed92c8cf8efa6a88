#pragma once

class Kernel;

namespace sounds {

class BaseSoundManager;
class ISoundManager;
class MiniSoundManager;
class Sound;
class SoundManager;

// The sounds of all screens. Behind the resources.
void installSounds(Kernel&);

}
