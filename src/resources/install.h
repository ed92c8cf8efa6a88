#pragma once

class Kernel;

namespace resources {

// Pictures, sounds and data of the game, from its own files or the content hosts. Behind device, network, core and services; the
// values "assetUrls" and "buildStamp" say where they are.
void installResources(Kernel&);

}
