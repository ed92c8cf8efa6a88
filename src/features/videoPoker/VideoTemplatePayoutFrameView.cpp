#include "videoPoker/VideoTemplatePayoutFrameView.h"

namespace view {

namespace {

SlotsTemplatePayoutFrameView::Game gameOf(const dataModel::spec::VideoPokerSpec& machine)
{
    constexpr int32_t usualFeed = 199;
    constexpr const char* usualLayout = "videoPoker/template/videoTemplatePayoutFrameView.json";
    return {.id = machine.id,
        .name = machine.getThemeName(),
        .theme = machine.themeName.empty() ? "TemplatePayoutFrame" : machine.themeName,
        .layout = machine.payoutFrameLayout.empty() ? usualLayout : machine.payoutFrameLayout,
        .fields = machine.themeName.empty() ? Value() : machine.plainFields(),
        .feedId = machine.bigWinFeedId > 0 ? machine.bigWinFeedId : usualFeed,
        .counter = "big_win_displayed_video_poker"};
}

}

VideoTemplatePayoutFrameView::VideoTemplatePayoutFrameView(const dataModel::spec::VideoPokerSpec& machine)
    : SlotsTemplatePayoutFrameView(gameOf(machine))
{
    setName("VideoPayoutFrame");
}

}
