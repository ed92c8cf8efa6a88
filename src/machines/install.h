#pragma once

class Kernel;

namespace dataModel {

// The records of slot machines and their spins.
void installMachines(Kernel&);

}
