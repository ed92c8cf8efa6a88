#include "startup/LoadingView.h"
#include "time/Tween.h"
#include "ui/controls/LocLabel.h"

namespace view {

LoadingView::LoadingView()
    : BaseView("loadingViewLayout.json")
{
    setName(NAME);
}

void LoadingView::layoutComplete()
{
    _bar = {getControl("pbRail"), getControl("pbLeftEndFill"), getControl("pbRailFill"), getControl("pbRightEndFill"),
        getControl("pbFillShadow")};
    hideFill(*_bar);
}

void LoadingView::hideFill(const Bar& bar)
{
    for (display::DisplayObject* part : {bar.leftEnd, bar.fill, bar.rightEnd, bar.shadow})
        setShown(part, false);
}

void LoadingView::setProgress(double share)
{
    if (removed())
        return;
    _progress = share;
    if (!_bar)
        return;
    if (share >= 0)
        drawBar(*_bar, std::min(share, 1.));
    else
        hideFill(*_bar);
}

void LoadingView::drawBar(const Bar& bar, double share)
{
    constexpr double widestShadow = 40, shadowBelowFill = 8;
    if (auto* text = getControl<ui::controls::LocLabel>("loadingText"))
        text->setData({std::floor(share * 100)});
    if (!bar.rail || !bar.fill)
        return;
    showEnd(bar.leftEnd, share > 0);
    bar.fill->setVisible(true);
    bar.fill->setWidth(std::floor(bar.rail->width() * share));
    if (bar.shadow) {
        const double edge = bar.fill->x() + bar.fill->width();
        bar.shadow->setVisible(true);
        bar.shadow->setX(edge);
        bar.shadow->setY(bar.fill->y() + shadowBelowFill);
        bar.shadow->setWidth(std::clamp(bar.rail->x() + bar.rail->width() - edge, 0., widestShadow));
    }
    showEnd(bar.rightEnd, share > 0.999);
}

void LoadingView::showEnd(display::DisplayObject* end, bool isShown)
{
    if (!end || end->visible() == isShown)
        return;
    end->setVisible(isShown);
    if (!isShown)
        return;
    end->setAlpha(0);
    Tween::to(*end, 0.1, {{"alpha", 1}});
}

}
