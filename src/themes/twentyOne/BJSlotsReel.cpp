#include "twentyOne/BJSlotsReel.h"
#include "reflect/Describe.h"

namespace util {

void BJSlotsReel::describe(Describe<BJSlotsReel>& c)
{
    c.base<DrumReel>();
}

}
