#pragma once
#include "videoPoker/VideoPokerData.h"
#include "view/BaseView.h"
#include <array>

namespace model {
class IGameSpecs;

// The machine that the player goes to, as its lobby knows it.
class SimpleGameModel : public Object {
public:
    Ref<const VideoPokerThemeStateModel> themeState; // none: nothing is known of its jackpot
    void resetGame() { themeState = nullptr; }
};

}

namespace view {

// Five cards on the planks of an old ship, under one lamp.
class VideoPokerView : public BaseView {
public:
    static constexpr size_t numCards = 5;
    explicit VideoPokerView(int32_t specId);
    const Ref<const dataModel::spec::VideoPokerSpec>& spec() const { return _spec; } // none: the server doesn't know it any more
    std::array<bool, numCards> holdCards{};
    void onCardFlip(int32_t card); // for the layout's animations
    static void describe(Describe<VideoPokerView>&);

protected:
    void postConstruct() override;

private:
    const int32_t _specId;
    Ref<const dataModel::spec::VideoPokerSpec> _spec;
    Inject<model::IGameSpecs> _specs;
};

}
