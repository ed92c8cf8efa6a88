#include "Kernel.h"
#include "slots/classic/installTheme.h"
#include "zodizuVadodurezaduZizera/BunBoat.h"
#include "zodizuVadodurezaduZizera/Kitchen.h"

namespace features {

void installZodizuVadodurezaduZizera(Kernel& k)
{
    installTheme<view::ZodizuVadodurezaduZizeraView, mediator::ZodizuVadodurezaduZizeraMediator>(k, "ZodizuVadodurezaduZizera");
    k.mediators.map<view::ZodizuVadodurezaduZizeraBonusGameView, mediator::ZodizuVadodurezaduZizeraBonusGameMediator>();
}

}
