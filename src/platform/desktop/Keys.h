#pragma once

namespace device {

// The game's code of a key, from the system's codes for its character and its position; 0 if it has none.
int keyCode(int character, int place);

}
