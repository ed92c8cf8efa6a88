#pragma once

class Kernel;

namespace features {

void installCollectionDialogs(Kernel&);

}
