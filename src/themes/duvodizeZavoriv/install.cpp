#include "Kernel.h"
#include "duvodizeZavoriv/Beach.h"
#include "slots/classic/installTheme.h"

namespace features {

void installDuvodizeZavoriv(Kernel& k)
{
    offerTheme<view::DuvodizeZavorivView>(k, "DuvodizeZavoriv");
}

}
