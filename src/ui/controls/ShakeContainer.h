#pragma once
#include "core/ProcessManager.h"
#include "ui/ScreenShaker.h"
#include "viewLayout/LayoutGroup.h"

namespace ui::controls {

// Shakes together with all of its children.
class ShakeContainer : public LayoutGroup {
public:
    ShakeContainer();
    void shakeScreen(double magnitude, double violence, double timeToShake); // points, seconds
    void stopShake();
    static void describe(Describe<ShakeContainer>&);

protected:
    void disposing() override;

private:
    util::ScreenShaker _shaker;
    Ref<processes::MiniProcessManager> _miniProcessManager;
    Call _stop;
};

}
