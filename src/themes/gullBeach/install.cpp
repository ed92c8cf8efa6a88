#include "Kernel.h"
#include "gullBeach/Beach.h"
#include "slots/classic/installTheme.h"

namespace features {

void installGullBeach(Kernel& k)
{
    offerTheme<view::DuvodizeZavorivView>(k, "DuvodizeZavoriv");
}

}
