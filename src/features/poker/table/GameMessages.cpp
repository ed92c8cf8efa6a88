#include "poker/table/GameMessages.h"
#include "animations/AnimationUtil.h"
#include "chat/ExtendedChatModel.h"
#include "kit/Label.h"
#include "poker/table/PokerTableView.h"

namespace view {

using animations::AnimationUtil;

FrameClock& GameMessages::clock()
{
    return _table.clock();
}

void GameMessages::add(const std::string& message)
{
    _waiting.push_back(message);
    if (!_next.isPending())
        showNext();
}

void GameMessages::showNext()
{
    constexpr double forEach = 2.5, untilAllGo = 3; // seconds
    auto* place = _table.getControl<display::Container>("gameMessageParent", true);
    if (_waiting.empty()) {
        _end = later(untilAllGo, &GameMessages::cleanUp);
        return;
    }
    _end.cancel(); // the new message would vanish with the others before it can be read
    if (!place || !_table.layout().hasStyle("messageContainerStyle"))
        return;
    const int numBefore = place->numChildren();
    const Ref<display::DisplayObject> shown = _table.instantiateStyle("messageContainerStyle", place);
    auto* container = dynamic_cast<display::Container*>(shown.get());
    auto* label = container ? dynamic_cast<kit::Label*>(BaseView::findChildByNameR("messageLabel", *container)) : nullptr;
    if (!label) {
        shown->removeFromParent();
        return;
    }
    shown->setX(0);
    shown->setY(0);
    label->setPlainText(dataModel::ExtendedChatData::onDark(_waiting.front()));
    _waiting.pop_front();
    AnimationUtil::animate(shown.get(), "reveal", {}, true);
    _next = later(forEach, &GameMessages::showNext);
    for (int i = 0; i < numBefore; ++i) {
        display::DisplayObject& older = *place->childAt(i);
        older.setY(older.y() - older.height());
        if (older.alpha() > 0) // it would fade out once more
            AnimationUtil::animate(&older, "shift");
    }
}

void GameMessages::cleanUp()
{
    auto* place = _table.getControl<display::Container>("gameMessageParent", true);
    _leaving = place ? place->numChildren() : 0;
    for (int i = 0, count = _leaving; i < count; ++i)
        AnimationUtil::animate(place->childAt(i), "cleanUp", bind(&GameMessages::gone));
}

void GameMessages::gone()
{
    if (--_leaving > 0)
        return;
    if (auto* place = _table.getControl<display::Container>("gameMessageParent", true))
        place->removeChildren();
}

}
