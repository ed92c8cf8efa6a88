#pragma once

namespace device {

// The game's code of a key, from the system's codes for its character and its position; 0 if it has none.
int keyCode(int character, int place);
int withoutNumLock(int character); // a key of the number pad is an arrow, for example; all others stay the same

}
