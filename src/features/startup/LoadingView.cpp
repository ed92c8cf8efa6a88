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
    const Bar bar{getControl("pbRail"), getControl("pbLeftEndFill"), getControl("pbRailFill"), getControl("pbRightEndFill"),
        getControl("pbFillShadow")};
    if (!bar.rail || !bar.leftEnd || !bar.fill || !bar.rightEnd || !bar.shadow)
        return;
    for (display::DisplayObject* part : {bar.leftEnd, bar.fill, bar.rightEnd, bar.shadow})
        part->setVisible(false);
    _bar = bar;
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
    else {
        for (display::DisplayObject* part : {_bar->leftEnd, _bar->fill, _bar->rightEnd, _bar->shadow})
            part->setVisible(false);
    }
}

void LoadingView::drawBar(const Bar& bar, double share)
{
    constexpr double widestShadow = 40, shadowBelowFill = 8;
    if (auto* text = getControl<ui::controls::LocLabel>("loadingText"))
        text->setData({std::floor(share * 100)});
    if (share > 0)
        fadeIn(*bar.leftEnd);
    bar.fill->setVisible(true);
    bar.fill->setWidth(std::floor(bar.rail->width() * share));
    const double edge = bar.fill->x() + bar.fill->width();
    bar.shadow->setVisible(true);
    bar.shadow->setX(edge);
    bar.shadow->setY(bar.fill->y() + shadowBelowFill);
    bar.shadow->setWidth(std::clamp(bar.rail->x() + bar.rail->width() - edge, 0., widestShadow));
    if (share > 0.999)
        fadeIn(*bar.rightEnd);
    else
        bar.rightEnd->setVisible(false);
}

void LoadingView::fadeIn(display::DisplayObject& end)
{
    if (end.visible())
        return;
    end.setVisible(true);
    end.setAlpha(0);
    Tween::to(end, 0.1, {{"alpha", 1}});
}

}
