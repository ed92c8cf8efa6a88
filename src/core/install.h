#pragma once

class Kernel;

namespace util {

// What all features stand on: process managers, the console's log, progress.
void installCore(Kernel&);

}
