#include "Kernel.h"

namespace features {

void installCheats(Kernel&);
void installConsole(Kernel&);
void installConsoleCommands(Kernel&);
void installDebugPanel(Kernel&);
void installEnvironments(Kernel&);
void installSandboxes(Kernel&);

// Players get only the choice of a server, and only if an experiment allows it.
void installDeveloper(Kernel& k)
{
    installEnvironments(k);
    const auto* isDeveloper = k.injector.find<bool>("developerTools");
    if (!isDeveloper || !*isDeveloper)
        return;
    installCheats(k);
    installConsole(k);
    installConsoleCommands(k);
    installDebugPanel(k);
    installSandboxes(k);
}

}
