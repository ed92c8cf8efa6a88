#include "Kernel.h"
#include "fireflyWood/Fireflies.h"
#include "slots/classic/installTheme.h"

namespace features {

void installFireflyWood(Kernel& k)
{
    offerTheme<view::ZuririzezUdevuzuView>(k, "ZuririzezUdevuzu");
    k.classes.add<view::slots::ZuririzezUdevuzuBonusInfoView>();
}

}
