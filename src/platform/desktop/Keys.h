#pragma once

namespace device {

// The code that the game knows a key by, from the system's numbers for its character and its place; 0 for keys without one.
int keyCode(int character, int place);

}
