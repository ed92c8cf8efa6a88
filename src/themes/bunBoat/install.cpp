#include "Kernel.h"
#include "bunBoat/BunBoat.h"
#include "bunBoat/Kitchen.h"
#include "slots/classic/installTheme.h"

namespace features {

void installBunBoat(Kernel& k)
{
    installTheme<view::ZodizuVadodurezaduZizeraView, mediator::ZodizuVadodurezaduZizeraMediator>(k, "ZodizuVadodurezaduZizera");
    k.mediators.map<view::ZodizuVadodurezaduZizeraBonusGameView, mediator::ZodizuVadodurezaduZizeraBonusGameMediator>();
}

}
