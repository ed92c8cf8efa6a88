#include "Casino.h"
#include "Secrets.h"

// Screenshots and logs that clients send: only acknowledged, not stored.
namespace house {

void serveCaptures(Routes& routes)
{
    for (const char* path : {"capture/screenshot", "capture/console"})
        routes.post(path, [](Turn&) { return Value::map({{"captureId", newSecret()}}); });
}

}
