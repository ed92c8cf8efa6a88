#include "poker/controls/Notices.h"
#include "Kernel.h"
#include "animations/AnimationUtil.h"
#include "display/Stage.h"
#include "poker/PokerTableModel.h"
#include "poker/controls/TableControls.h"
#include "poker/table/TablePanels.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "ui/controls/ZAZQuad.h"
#include "view/ViewLayerManager.h"

namespace view {

namespace {

using animations::AnimationUtil;

// Where the HUD's bar ends: its menu comes out there. Unset without a HUD.
double lowerEndOfBar(const ViewLayerManager& layers)
{
    auto* hud = dynamic_cast<BaseView*>(layers.layer(Layer::HUD).childByName("HUD"));
    const auto* menu = hud ? hud->getControl("miniMenu", true) : nullptr;
    return menu && menu->parent() ? menu->parent()->toStage({0, menu->y()}).y : unset;
}

// Announces the first blinds of a tournament, and higher ones. Without amounts: the player has to wait for their turn to post a
// blind.
class BlindsNotificationView : public BaseView {
public:
    BlindsNotificationView(double big, double small)
        : BaseView("poker/dialogs/blindsNotificationLayout.json")
        , _big(big)
        , _small(small)
    {
        _showActivity = false;
    }

private:
    void layoutComplete() override
    {
        for (const auto& [id, blind] : {std::pair("bigBlind", _big), {"smallBlind", _small}}) {
            if (auto* label = getLocLabel(id))
                label->setData({blind});
        }
        const auto* spec = _model->tableSpec();
        const bool isFirst = spec && spec->blindSchedule && !spec->blindSchedule->smallBlinds.empty()
            && spec->blindSchedule->smallBlinds.front() == _small;
        if (auto* title = getLocLabel("blindsTitle", true); title && isFirst)
            title->setText("{Poker.lobbyTable_blinds}");
        whenTouched(getControl("dim"), bind([this] { goAway(); }));
        play("intro_", bind(&BlindsNotificationView::goAway));
    }
    void play(const std::string& movement, Callback<> done)
    {
        const bool isHigher = _big > 0 && _small > 0;
        AnimationUtil::animate(getControl("body"), movement + (isHigher ? "blindsIncreasing" : "waitingOnPosition"), done);
    }
    void goAway()
    {
        if (!std::exchange(_isLeaving, true))
            play("outro_", bind([this] { removeFromParent(true); }));
    }

    const double _big, _small;
    bool _isLeaving = false;
    Inject<model::PokerTableModel> _model;
};

// A speech bubble at a seat, with a shortened chat line.
class PokerChatBubbleView : public BaseView {
public:
    static constexpr double DEFAULT_WIDTH = 75;
    static constexpr size_t LENGTH_LIMIT = 20; // characters
    explicit PokerChatBubbleView(const std::string& line)
        : BaseView("poker/frontend/pokerChatBubble.json")
        , _line(shortChatLine(line))
    {
        _showActivity = false;
    }

private:
    void layoutComplete() override
    {
        write("chatMessage", _line);
        for (const auto& [id, alpha] : {std::pair("chatBubbleStretchy", 0.), {"chatBubbleStretchyFlip", 1.}}) {
            if (auto* bubble = getControl(id, true)) // layouts have one for each direction
                bubble->setAlpha(alpha);
        }
        afterFrames(1, &PokerChatBubbleView::fit); // the label has been measured by then
    }
    // Where the place for the bubble ends: at the blinds' clock if this is beside it, or at the edge of the screen.
    double rightEnd(const Rect& box) const
    {
        for (display::DisplayObject* each = parent(); each; each = each->parent()) {
            auto* table = dynamic_cast<PokerTableView*>(each);
            auto* controls = table ? dynamic_cast<TableControlsView*>(table->getChildByNameR(TableControlsView::NAME)) : nullptr;
            const auto* place = controls ? controls->getControl("blindTimer", true) : nullptr;
            if (!place || !place->visible())
                continue;
            const Rect clock = controls->getButton("blindButton")->bounds(stage());
            if (clock.y < box.y + box.height && box.y < clock.y + clock.height)
                return clock.x;
        }
        return stage()->size().width;
    }
    void fit()
    {
        constexpr double atLeast = 20;
        auto* label = getLabel("chatMessage");
        auto* bubble = getControl("chatBubbleStretchyFlip");
        if (!label || !bubble)
            return;
        const double wide = label->width();
        const double margin = std::max(atLeast, std::trunc(DEFAULT_WIDTH - wide));
        bubble->setWidth(wide + margin);
        label->setX(label->x() + margin / 2);
        const Rect box = bubble->bounds(stage());
        if (const double outside = box.x + box.width - rightEnd(box); outside > 0)
            setX(x() + parent()->fromStage({0, 0}).x - parent()->fromStage({outside, 0}).x);
        if (const double hidden = lowerEndOfBar(*_layers) - box.y; hidden > 0)
            setY(y() + parent()->fromStage({0, hidden}).y - parent()->fromStage({0, 0}).y);
        AnimationUtil::animate(this, "reveal", bind([this] { removeFromParent(true); }), false);
    }

    const std::string _line;
    Inject<ViewLayerManager> _layers;
};

// Shows the kind of game and the stakes below the HUD.
class ExtraInfoView : public TablePanel {
public:
    static constexpr const char* NAME = "ExtraInfoView";
    explicit ExtraInfoView(PokerTableView& table)
        : TablePanel("poker/table/ExtraInfoLayout.json", table)
    {
        setName(NAME);
    }

private:
    void layoutComplete() override
    {
        auto *background = getControl<ui::controls::ZAZQuad>("background"),
             *gradient = getControl<ui::controls::ZAZQuad>("fauxGradient");
        if (background && gradient) {
            for (int corner = 0; corner < 4; ++corner) {
                gradient->setCornerColor(corner, background->color());
                gradient->setCornerAlpha(corner, corner % 2 == 0 ? background->alpha() : 0);
            }
        }
        if (const double bar = lowerEndOfBar(*_layers); isSet(bar) && parent())
            setY(parent()->fromStage({0, bar}).y);
        const auto& spec = *table.tableSpec;
        const double small = table.tableSpec->blindSchedule && !spec.blindSchedule->smallBlinds.empty()
            ? spec.blindSchedule->smallBlinds.front()
            : 1;
        if (auto* label = getLocLabel("stakesLabel", true)) {
            const double factor = spec.limitPoker ? 2 : 1;
            label->setText(spec.tournament ? "{Poker.table_cup}"
                    : spec.limitPoker      ? "{Poker.table_limit}"
                                           : "{Poker.table_noLimit}");
            label->setData({tableAmount(small * factor), tableAmount(std::trunc(small * spec.blindRatio) * factor)});
        }
    }

    Inject<ViewLayerManager> _layers;
};

}

// Counts characters, not bytes, of the UTF-8 text.
std::string shortChatLine(std::string_view line)
{
    constexpr size_t longest = PokerChatBubbleView::LENGTH_LIMIT, shortest = 11;
    size_t count = 0, end = line.size(), blank = line.npos;
    for (size_t at = 0; at < line.size(); ++at) {
        if ((uint8_t(line[at]) & 0xC0) == 0x80)
            continue;
        if (line[at] == ' ' && count >= shortest && count <= longest)
            blank = at;
        if (count == longest)
            end = at;
        ++count;
    }
    if (count <= longest)
        return std::string(line);
    return std::string(line.substr(0, blank == line.npos ? end : blank)) + "...";
}

}

namespace features {

void installPokerNotices(Kernel& k)
{
    using namespace view;
    k.injector.value(MakeBlindsNotice([](double big, double small) { return make<BlindsNotificationView>(big, small); }),
        "BlindsNotificationView");
    k.injector.value(
        MakeChatBubble([](const std::string& line) { return make<PokerChatBubbleView>(line); }), "PokerChatBubbleView");
    k.injector.value(MakeTablePanel([](PokerTableView& table) { return make<ExtraInfoView>(table); }), "ExtraInfoView");
}

}
