#include "Casino.h"
#include "Secrets.h"

// What players' games send their makers: here it is only counted.
namespace house {

void serveCaptures(Routes& routes)
{
    for (const char* path : {"capture/screenshot", "capture/console"})
        routes.post(path, [](Turn&) { return Value::map({{"captureId", newSecret()}}); });
}

}
