#pragma once
#include "poker/table/TablePanels.h"

namespace dataModel::spec {
struct EmojisPackage;
}
namespace model {
class IGameSpecs;
class PokerTableModel;
class ZAZSlotsPlayerModel;
}
namespace service {
class PokerService;
}
namespace signals {
struct DisplayInsufficientFundsSignal;
}
namespace ui::controls {
class AnimatedDisplayObjectContainer;
}

namespace mediator {

class HudCurtain;

// The panel beside a seat: recent emoji, packages with more emoji, and buttons for a profile and a gift. Only one panel is open
// at a time.
class EmojiPanel : public view::SeatPanel {
public:
    static constexpr int EMOJI_COOLDOWN = 10; // seconds until the next emoji can be sent from this panel
    EmojiPanel(view::PokerTableView&, view::SeatView&);
    void toggleSideBar() override;
    void toggleVertBar() override;
    void updateEmojisOnBuy() override;
    bool isOpen() const override { return _isOpen; }

private:
    using EmojisPackage = dataModel::spec::EmojisPackage;
    void postConstruct() override;
    void disposing() override;
    FrameClock& clock() override;
    template <class T = display::DisplayObject> T* find(std::string_view name, int index = 0) const;

    bool isAtLowerEdge() const;
    void open(std::string side);
    void close();
    void play(const std::string& movement);
    void expand();
    void choosePackage(int32_t id);
    bool owns(const EmojisPackage&) const;
    void setNewEmojiButtons(const EmojisPackage&);
    void fill(const char* grid, const std::vector<int32_t>& emojis, bool isOpen);
    void onEmojiClick(int32_t id);
    void cool();
    void setCooling(bool isCooling);
    void buyPackage();
    void refused(const std::string& path);

    view::PokerTableView& _table;
    view::SeatView& _seat;
    Weak<ui::controls::AnimatedDisplayObjectContainer> _panel;
    std::string _side;
    bool _isOpen = false;
    int32_t _package = 1;
    int _secondsLeft = 0;
    int32_t _pendingPackage = 0; // paid, but perhaps not unlocked by the server yet
    Call _cooling;
    Inject<HudCurtain> _hud;
    Inject<model::IGameSpecs> _specs;
    Inject<model::PokerTableModel> _model;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::PokerService> _service;
    Inject<signals::DisplayInsufficientFundsSignal> _insufficientFunds;
    std::map<const display::DisplayObject*, int32_t> _emojis; // spec id of the emoji on each button
};

}
