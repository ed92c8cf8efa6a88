#pragma once

class Kernel;

namespace features {

void installDrinkKing(Kernel&);

}
