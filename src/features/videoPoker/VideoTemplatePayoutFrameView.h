#pragma once
#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "videoPoker/VideoPokerData.h"

namespace view {

// Celebrates the big wins of a video poker machine.
class VideoTemplatePayoutFrameView : public SlotsTemplatePayoutFrameView {
public:
    explicit VideoTemplatePayoutFrameView(const dataModel::spec::VideoPokerSpec&);
};

}
