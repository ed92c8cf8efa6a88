#include "Kernel.h"
#include "slots/classic/installTheme.h"
#include "zuririzezUdevuzu/Fireflies.h"

namespace features {

void installZuririzezUdevuzu(Kernel& k)
{
    offerTheme<view::ZuririzezUdevuzuView>(k, "ZuririzezUdevuzu");
    k.classes.add<view::slots::ZuririzezUdevuzuBonusInfoView>();
}

}
