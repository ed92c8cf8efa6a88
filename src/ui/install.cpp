#include "Kernel.h"
#include "kit/TextEditor.h"
#include "server/StatsController.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/Countdown.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/OdometerLabel.h"
#include "ui/controls/Scale9TiledImage.h"
#include "ui/controls/ShakeContainer.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZAnimation.h"
#include "ui/controls/ZAZFrameClip.h"
#include "ui/controls/ZAZImage.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "ui/controls/ZAZProgressBar.h"
#include "ui/controls/ZAZQuad.h"
#include "ui/controls/ZAZSprite3D.h"
#include "ui/controls/ZAZTextInput.h"
#include "ui/controls/ZAZTiledImage.h"
#include "ui/controls/ZAZTiledList.h"
#include "ui/controls/ZAZToggleSwitch.h"
#include "ui/controls/ZAZTooltipButton.h"
#include "ui/controls/ZAZVideo.h"
#include "ui/controls/support/Gradient.h"
#include "ui/controls/support/SkeletonStore.h"
#include "ui/controls/text/ZAZTextFieldTextRenderer.h"
#include "ui/listItem/MultiSelectListItem.h"
#include "viewLayout/UIFactory.h"

namespace ui {

using namespace controls;

namespace {

// Buttons of a view's own layout are counted in statistics; instances of styles aren't, because there are many.
template <class B> void buildButton(util::UIFactory& factory, Injector& injector)
{
    factory.builds<B>([&factory, &injector] {
        const bool isCounted = !factory.viewName.empty();
        return make<B>(isCounted ? injector.find<service::StatsController>() : nullptr, factory.viewName + "-");
    });
}

}

}

namespace features {

void installUi(Kernel& kernel)
{
    using namespace ui;
    kernel.classes.add<AnimatedDisplayObjectContainer, AnimatedLabel, OdometerLabel, animations::AnimationTween>();
    kernel.classes.add<ZAZAnimation, ZAZFrameClip, ShakeContainer>();
    kernel.classes.add<LocLabel, LocLabelImage, text::ZAZTextFieldTextRenderer, support::Gradient>();
    kernel.classes.add<ZAZButton, ZAZButtonToggle, ZAZRadioButton, ZAZTooltipButton, ButtonWithTooltip, RadioButtonWithTooltip>();
    kernel.classes.add<ZAZToggleSwitch, ZAZTextInput, ZAZProgressBar>();
    kernel.classes.add<ZAZImage, ZAZQuad, ZAZTiledImage, Scale9TiledImage>();
    kernel.classes.add<ZAZList, ZAZTiledList, ZAZVerticalList, ZAZHorizontalList, ZAZTiledRowsList, ZAZTiledColumnsList>();
    kernel.classes.add<listItem::MultiSelectListItem>();
    kernel.classes.add<ZAZSprite3D, ZAZBillboard, ZAZSprite3Dos>();
    kernel.classes.add<ZAZParticleSystem, VAVIvade, ZAZVideo, TimerPie, TimerBall>();
    kernel.injector.singleton<support::SkeletonStore>();

    kernel.injector.singleton<util::UIFactory>();
    util::UIFactory& factory = kernel.injector.get<util::UIFactory>();
    buildButton<ZAZButton>(factory, kernel.injector);
    buildButton<ZAZButtonToggle>(factory, kernel.injector);
    buildButton<ZAZTooltipButton>(factory, kernel.injector);
    factory.builds<LocLabel>([] {
        auto label = make<LocLabel>();
        if (auto* renderer = dynamic_cast<kit::FieldTextRenderer*>(&label->textRenderer()))
            renderer->setSnapToPixels(false);
        return label;
    });
    factory.builds<display::Image>([] { return make<ZAZImage>(); });
    factory.builds<display::Quad>([] { return make<ZAZQuad>(); });
    auto tiled = [] { return make<ZAZTiledImage>(ZAZImage::dummyTexture()); };
    factory.builds<ZAZTiledImage>(tiled);
    factory.builds<kit::TiledImage>(tiled);
    factory.builds<Scale9TiledImage>([] {
        return make<Scale9TiledImage>(make<kit::Scale9Textures>(ZAZImage::dummyTexture(), Rect{0, 0, 4, 4}));
    });
}

}
