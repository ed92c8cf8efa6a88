#pragma once

class Kernel;

namespace util {

// What all features stand on: process managers, the console's log, progress, the queue of server actions.
void installCore(Kernel&);

}
