#include "device/Spinner.h"
#include "device/Script.h"

namespace device {

void Spinner::turn(bool on)
{
    _script->write(on ? "spinner.show" : "spinner.hide");
    if (std::exchange(_isShown, on) != on)
        changed.dispatch();
}

}
