#include "videoPoker/VideoTemplatePayoutFrameView.h"

namespace view {

namespace {

SlotsTemplatePayoutFrameView::Game gameOf(const dataModel::spec::VideoPokerSpec& machine)
{
    constexpr int32_t usualFeed = 199;
    constexpr const char* usualLayout = "videoPoker/template/videoTemplatePayoutFrameView.json";
    Value fields;
    for (const Field& field : machine.exactClass().fields()) {
        if (!machine.themeName.empty() && field.type().isPlain() && field.isReadable())
            fields.set(field.name(), field.get(machine));
    }
    return {.id = machine.id,
        .name = machine.getThemeName(),
        .theme = machine.themeName.empty() ? "TemplatePayoutFrame" : machine.themeName,
        .layout = machine.payoutFrameLayout.empty() ? usualLayout : machine.payoutFrameLayout,
        .fields = std::move(fields),
        .feedId = machine.bigWinFeedId > 0 ? machine.bigWinFeedId : usualFeed,
        .counter = "big_win_displayed_video_poker"};
}

}

VideoTemplatePayoutFrameView::VideoTemplatePayoutFrameView(const dataModel::spec::VideoPokerSpec& machine)
    : SlotsTemplatePayoutFrameView(gameOf(machine))
{
}

}
