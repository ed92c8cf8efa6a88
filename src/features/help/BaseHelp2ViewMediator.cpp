#include "help/BaseHelp2ViewMediator.h"
#include "display/Stage.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

using view::BaseView;
using view::HelpTopic;

namespace {

constexpr size_t mostOpenable = 5;
constexpr double widestMessages = 350;

// Places the label in the box of its title, or beside the box if that is too small.
void placeLabel(display::DisplayObject& label, const Rect& box, Size screen)
{
    if (box.width * 0.95 >= label.width() && box.height >= 2 * label.height()) { // a lower box has no room for the label
        label.setWidth(box.width * 0.95);
        label.setHeight(box.height);
        return;
    }
    const double left = -box.x, right = std::max(left, screen.width - box.x - label.width());
    const bool isRoomBelow = box.y + box.height + 15 + label.height() < screen.height;
    label.setX(std::clamp((box.width - label.width()) / 2, left, right));
    label.setY(isRoomBelow ? box.height + 15 : -15 - label.height());
}

}

void BaseHelp2ViewMediator::viewLoaded()
{
    HelpOverlayMediator::viewLoaded();
    std::ranges::copy_if(view().data(), std::back_inserter(_topics),
        [this](const HelpTopic& topic) { return !topic.pages.empty() && isWanted(topic.pages[0]) && controlOf(topic.pages[0]); });
}

void BaseHelp2ViewMediator::layoutComplete()
{
    // The player may have left the explained screen meanwhile.
    std::erase_if(_topics, [this](const HelpTopic& topic) { return !controlOf(topic.pages[0]); });
    for (size_t topic = 0; topic < _topics.size(); ++topic)
        addTitle(topic);
    HelpOverlayMediator::layoutComplete();
}

// Titles: each has a frame, a label and a button

void BaseHelp2ViewMediator::addTitle(size_t index)
{
    auto* titles = getControl<display::Container>("controlsTitles");
    if (!titles)
        return;
    using Box = ui::controls::AnimatedDisplayObjectContainer;
    Ref<Box> box = dynamic_cast<Box*>(view().instantiateStyle("content", titles, false).get());
    if (!box || box->numChildren() < 3)
        return;
    const Rect place = HelpHole::placeOf(*controlOf(_topics[index].pages[0]));
    const Point corner = titles->fromStage({place.x, place.y});
    spread(*box, {corner.x, corner.y, place.width, place.height});
    const Size screen = view().stage()->size();
    display::DisplayObject& frame = *box->childAt(0);
    const double left = frame.x() - 15, right = left + place.width + 38; // a control at the screen's edge doesn't push them out
    const double first = std::max(left, -place.x), last = std::min(right, screen.width - place.x);
    spread(frame, {first, frame.y() - 11, last - first, place.height + 30});
    placeLabel(*box->childAt(1), place, screen);
    write(box->getChildByNameR("title"), util::i18n::Translation(_topics[index].title).get());
    display::DisplayObject& button = *box->childAt(2);
    button.setX(place.width - button.width());
    button.setY(place.height - button.height());
    if (index < mostOpenable)
        listen(button, display::EventType::Triggered, [this, index] { open(index); });
    later(0.3 + 0.5 * double(index), [box] {
        box->setVisible(true);
        box->play("intro");
    });
}

void BaseHelp2ViewMediator::pagesRead()
{
    play("hide");
    setShown("controlsTitles", true);
    for (const char* control : {"buttonGroup", "leftGroup", "rightGroup", "quadGroup", "tutorialButtonMask"})
        setShown(control, false);
    _open.reset();
}

// One topic

void BaseHelp2ViewMediator::open(size_t topic)
{
    _open = topic;
    setShown("controlsTitles", false);
    setShown("buttonGroup", true);
    setContextText("infoTitle", util::i18n::Translation(_topics[topic].title).get());
    spreadMessages(_topics[topic]);
    _entrance = "show";
    showPage(0);
}

// Messages on the right side keep their right edge.
void BaseHelp2ViewMediator::spreadMessages(const HelpTopic& topic)
{
    const bool isRight = topic.direction == HelpTopic::Right;
    const std::string side = isRight ? "right" : "left";
    auto* group = getControl<display::Container>(side + "Group");
    if (!group)
        return;
    group->setVisible(true);
    if (!isSet(topic.width))
        return;
    const double shift = isRight ? std::trunc(widestMessages - topic.width) : 0;
    const double way = isRight ? shift - std::exchange(_shift, shift) : 0;
    group->setWidth(topic.width);
    for (const char* part : {"BG", "Title"}) {
        if (display::DisplayObject* found = BaseView::findChildByNameR(side + part, *group)) {
            found->setWidth(topic.width);
            found->setX(found->x() + way);
        }
    }
    for (const char* label : {"moreTitle", "info"}) {
        if (display::DisplayObject* found = BaseView::findChildByNameR(label, *group))
            found->setWidth(topic.width * 0.9);
    }
}

std::span<const view::HelpPage> BaseHelp2ViewMediator::pages() const
{
    return _open ? std::span(_topics[*_open].pages) : std::span<const view::HelpPage>();
}

std::string BaseHelp2ViewMediator::helper() const
{
    return _open ? "helper" + std::to_string(*_open) + std::to_string(page()) : "";
}

void BaseHelp2ViewMediator::say(const std::string& message)
{
    play(std::exchange(_entrance, "transition"));
    setContextText("pages", util::i18n::Translation::get("UI", "help_pages", {page() + 1, pages().size()}));
    setContextText("infoMessage", message);
}

void BaseHelp2ViewMediator::pointAt(const view::HelpPage&, display::DisplayObject& control)
{
    if (_topics.size() == 1)
        setNextText("OK");
    const HelpHole hole(control);
    if (display::DisplayObject* mask = getControl("tutorialButtonMask")) {
        spread(*mask, hole.area);
        mask->setVisible(true);
    }
    hole.cover(view());
    setShown("quadGroup", true);
}

void BaseHelp2ViewMediator::play(const char* animation) const
{
    auto* group = getControl<ui::controls::AnimatedDisplayObjectContainer>("helpGroup");
    if (group && group->hasAnimation(animation))
        group->play(animation);
}

}
