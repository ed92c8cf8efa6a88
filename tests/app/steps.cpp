#include "device/LifeCycle.h"
#include "walk/Walk.h"

static const Steps steps([](Walk& walk) {
    const int away = walk.pick(300);
    walk.may("away for " + std::to_string(away) + " s", [&walk, away] {
        walk.get<device::LifeCycle>().deactivate();
        walk.frames(2);
        walk.step(away);
        walk.get<device::LifeCycle>().activate();
    });
    walk.may("reloads", [&] { walk.signal("ReloadClientSignal").dispatch(); });
});
