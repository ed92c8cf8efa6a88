#pragma once
#include "videoPoker/VideoPokerData.h"
#include "view/BaseView.h"
#include <array>

namespace model {
class IGameSpecs;

// The video poker machine that the player opens from its lobby.
class SimpleGameModel : public Object {
public:
    Ref<const VideoPokerThemeStateModel> themeState; // none: the jackpot isn't known
    void resetGame() { themeState = nullptr; }
};

}

namespace view {

// A video poker machine with five cards.
class VideoPokerView : public BaseView {
public:
    static constexpr size_t numCards = 5;
    explicit VideoPokerView(int32_t specId);
    const Ref<const dataModel::spec::VideoPokerSpec>& spec() const { return _spec; } // none if the machine doesn't exist any more
    std::array<bool, numCards> holdCards{};
    void onCardFlip(int32_t card); // called by the layout's animations
    static void describe(Describe<VideoPokerView>&);

protected:
    void postConstruct() override;

private:
    const int32_t _specId;
    Ref<const dataModel::spec::VideoPokerSpec> _spec;
    Inject<model::IGameSpecs> _specs;
};

}
