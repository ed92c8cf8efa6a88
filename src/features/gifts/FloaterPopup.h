#pragma once

class Kernel;

namespace features {

void installFloaterPopups(Kernel&);

}
