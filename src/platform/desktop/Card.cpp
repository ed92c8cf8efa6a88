#include "desktop/Card.h"
#include "base/Error.h"
#include "desktop/Parts.h"
#include "display/Canvas.h"
#include "display/Image.h"
#include "display/ImageFiles.h"
#include "display/Quad.h"
#include "display/Touch.h"
#include "display/text/TextField.h"

namespace device {

namespace {

using namespace display;
using namespace parts;

constexpr double edge = 24, gap = 16, rowHeight = 40, barHeight = 8; // in units of the card

}

Card::Card(Panels& panels, Size stage)
    : _panels(panels)
    , _stage(stage)
    , _unit(std::min(stage.width / 1280, stage.height / 720))
    , _body(make<Container>())
    , _width(std::min(560 * _unit, stage.width))
{
    auto darkness = make<Quad>(stage.width, stage.height, 0x000000);
    darkness->setAlpha(0.6);
    addChild(darkness);
    addChild(_body);

    const Panel& panel = *panels.shown();
    addHead(panel.app);
    _bottom = _headHeight + edge * _unit;
    addText(panel.title, 26 * _unit, true);
    addText(panel.text, 20 * _unit, false);
    addPicture(panel.picture);
    addQuote(panel.quote);
    addPeople(panel.people);
    addChoices(panel.choices, panel.choosesPeople);
    if (panel.lasts > 0)
        addBar();
    addButtons(panel.buttons);

    auto background = make<Canvas>();
    const double height = _bottom + (edge - gap) * _unit, radius = 12 * _unit;
    if (_headHeight > 0) {
        background->beginFill(accent);
        addRounded(*background, {0, 0, _width, _headHeight + 2 * radius}, radius);
    }
    background->beginFill(paper);
    addRounded(*background, {0, _headHeight, _width, height - _headHeight}, radius);
    if (_headHeight > 0)
        background->rectangle({0, _headHeight, _width, radius});
    _body->addChildAt(background, 0);
    place(*_body, (stage.width - _width) / 2, (stage.height - _body->height()) / 2);
}

void Card::addHead(const std::string& app)
{
    if (app.empty())
        return;
    _headHeight = std::round(56 * _unit);
    // The badge shows two people.
    auto badge = make<Canvas>();
    const double middle = _headHeight / 2, size = 32 * _unit;
    for (const auto& [x, color] : {std::pair(0.72, shade), {0.3, paper}}) {
        badge->beginFill(color);
        badge->circle(x * size, middle - size * 0.2, size * 0.2);
        badge->polygon({{(x - 0.3) * size, middle + size * 0.4}, {(x - 0.27) * size, middle + size * 0.2},
            {(x - 0.15) * size, middle + size * 0.07}, {(x + 0.15) * size, middle + size * 0.07},
            {(x + 0.27) * size, middle + size * 0.2}, {(x + 0.3) * size, middle + size * 0.4}});
    }
    place(*badge, edge * _unit, 0);
    _body->addChild(badge);
    auto name = parts::text(app, 22 * _unit, true, paper);
    place(*name, edge * _unit + size * 1.4, (_headHeight - name->height()) / 2);
    _body->addChild(name);
}

void Card::addText(const std::string& text, double size, bool bold)
{
    if (text.empty())
        return;
    auto field = parts::text(text, size, bold);
    field->setWordWrap(true);
    field->setWidth(_width - 2 * edge * _unit);
    place(*field, edge * _unit, _bottom);
    _body->addChild(field);
    _bottom += field->height() + gap * _unit;
}

// Shows the picture on black, in the room that title and buttons leave.
void Card::addPicture(const Bytes& file)
{
    if (file.isEmpty())
        return;
    const double width = _width - 2 * edge * _unit,
                 height = std::min(width * 0.75, _stage.height - _bottom - (2 * edge + 2 * gap + rowHeight) * _unit);
    auto ground = make<Quad>(width, height, 0x000000);
    place(*ground, edge * _unit, _bottom);
    _body->addChild(ground);
    try {
        auto picture = make<Image>(Texture::fromBitmap(readImage(file)));
        const double scale = std::min(width / picture->width(), height / picture->height());
        picture->setScaleX(scale);
        picture->setScaleY(scale);
        place(*picture, edge * _unit + (width - picture->width()) / 2, _bottom + (height - picture->height()) / 2);
        _body->addChild(picture);
        addViewfinder({picture->x(), picture->y(), picture->width(), picture->height()});
    } catch (const DataError&) { // an unreadable picture leaves the box black
    }
    _bottom += height + gap * _unit;
}

void Card::addViewfinder(const Rect& area)
{
    const double inset = 14 * _unit, length = 34 * _unit, line = 3 * _unit;
    auto corners = make<Canvas>();
    corners->beginFill(paper, 0.9);
    for (const bool isRight : {false, true}) {
        for (const bool isLow : {false, true}) {
            const double x = isRight ? area.width - inset : inset, y = isLow ? area.height - inset : inset;
            corners->rectangle({x - isRight * length, y - isLow * line, length, line});
            corners->rectangle({x - isRight * line, y + (isLow ? -length : line), line, length - line});
        }
    }
    place(*corners, area.x, area.y);
    _body->addChild(corners);
}

void Card::addQuote(const std::string& quote)
{
    if (quote.empty())
        return;
    auto field = parts::text(quote, 20 * _unit);
    field->setWordWrap(true);
    field->setWidth(_width - (2 * edge + 2.5 * gap) * _unit);
    auto box = make<Canvas>();
    box->beginFill(shade);
    addRounded(*box, {0, 0, _width - 2 * edge * _unit, field->height() + 2 * gap * _unit}, 8 * _unit);
    box->beginFill(accent);
    box->rectangle({0, 8 * _unit, 4 * _unit, field->height() + (2 * gap - 16) * _unit});
    place(*box, edge * _unit, _bottom);
    place(*field, (edge + 1.25 * gap) * _unit, _bottom + gap * _unit);
    _body->addChild(box);
    _body->addChild(field);
    _bottom += field->height() + 3 * gap * _unit;
}

// Shows up to five people side by side. If there are more, the last place shows their number.
void Card::addPeople(const std::vector<std::string>& people)
{
    if (people.empty())
        return;
    constexpr size_t most = 5;
    const double column = (_width - 2 * edge * _unit) / most, size = 52 * _unit;
    const size_t shown = people.size() > most ? most - 1 : people.size();
    for (size_t i = 0; i < std::min(people.size(), most); ++i) {
        const bool isRest = i == shown;
        auto face = parts::face(isRest ? "+ " + std::to_string(people.size() - shown) : people[i], size);
        auto name = parts::text(isRest ? "more" : people[i].substr(0, people[i].find(' ')), 16 * _unit);
        const double middle = edge * _unit + column * (double(i) + 0.5);
        place(*face, middle - size / 2, _bottom);
        place(*name, middle - name->width() / 2, _bottom + size + 4 * _unit);
        _body->addChild(face);
        _body->addChild(name);
    }
    _bottom += size + (24 + gap) * _unit;
}

void Card::addChoices(const std::vector<std::string>& choices, bool arePeople)
{
    if (choices.empty())
        return;
    double row = std::round(rowHeight * _unit), width = _width - 2 * edge * _unit;
    // The height between the text above and the buttons below.
    double room = _stage.height - _bottom - (2 * edge + 2 * gap + rowHeight) * _unit;
    _listHeight = row * std::clamp(std::floor(room / row), 1., double(choices.size()));
    auto frame = make<Container>();
    frame->setClipRect(Rect{0, 0, width, _listHeight});
    place(*frame, edge * _unit, _bottom);
    _body->addChild(frame);
    _list = make<Container>();
    frame->addChild(_list);
    for (size_t i = 0; i < choices.size(); ++i) {
        auto mark = make<Quad>(width, row, shade);
        mark->setY(double(i) * row);
        mark->setAlpha(0);
        _list->addChild(mark);
        _marks.push_back(mark);
        auto label = text(choices[i], 20 * _unit);
        const double indent = arePeople ? row + 4 * _unit : 8 * _unit;
        if (arePeople) {
            auto face = parts::face(choices[i], row - 8 * _unit);
            place(*face, 6 * _unit, double(i) * row + 4 * _unit);
            face->setTouchable(false);
            _list->addChild(face);
        }
        place(*label, indent, double(i) * row + (row - label->height()) / 2);
        label->setTouchable(false);
        _list->addChild(label);
        onTap(*mark, bind([this, i] { choose(int(i)); }));
    }
    listen(*_list, EventType::Touch, [this](const TouchEvent& event) {
        if (const Touch* touch = event.touch(_list.get(), TouchPhase::Moved))
            scroll(touch->movement().y);
    });
    listen(*_list, EventType::Wheel, [this, row](const WheelEvent& event) { scroll(event.notches.y * row); });
    _bottom += _listHeight + gap * _unit;
    choose(0);
}

void Card::choose(int choice)
{
    if (_marks.empty())
        return;
    _marks[_choice]->setAlpha(0);
    _choice = std::clamp(choice, 0, int(_marks.size()) - 1);
    DisplayObject& mark = *_marks[_choice];
    mark.setAlpha(1);
    double top = mark.y() + _list->y();
    scroll(top < 0 ? -top : std::min(0., _listHeight - top - mark.height()));
}

void Card::scroll(double distance)
{
    double least = _listHeight - _marks.back()->y() - _marks.back()->height();
    _list->setY(std::clamp(_list->y() + distance, least, 0.));
}

void Card::addBar()
{
    double width = _width - 2 * edge * _unit;
    for (Color color : {shade, accent}) {
        auto bar = make<Quad>(width, barHeight * _unit, color);
        place(*bar, edge * _unit, _bottom);
        _body->addChild(bar);
        _bar = bar;
    }
    _bottom += (barHeight + gap) * _unit;
    listen(*this, EventType::EnterFrame, &Card::advance);
}

// Aligned to the right, in several rows if necessary. The first button is the leftmost one.
void Card::addButtons(const std::vector<std::string>& buttons)
{
    auto row = make<Container>();
    double height = std::round(rowHeight * _unit), right = _width - edge * _unit;
    for (size_t i = buttons.size(); i-- > 0;) {
        auto button = make<Button>(buttons[i], height, i == 0, bind([this, i] { _panels.press(int(i), _choice); }));
        double width = button->width();
        if (right - width < edge * _unit && right < _width - edge * _unit) {
            right = _width - edge * _unit;
            _bottom += height + gap / 2 * _unit;
        }
        place(*button, right - width, _bottom);
        row->addChild(button);
        right -= width + gap / 2 * _unit;
    }
    if (!buttons.empty())
        _bottom += height + gap * _unit;
    _body->addChild(row);
    _buttons = row;
    advance();
}

void Card::advance()
{
    double progress = _panels.progress();
    if (_bar)
        _bar->setScaleX(progress);
    _buttons->setAlpha(progress < 1 ? 0.4 : 1);
}

void Card::keyed(const KeyEvent& event)
{
    if (event.type() == EventType::KeyDown) {
        _heldKey = event.code;
        if (event.code == Key::Up || event.code == Key::Down)
            choose(_choice + (event.code == Key::Up ? -1 : 1));
    } else if (std::exchange(_heldKey, 0) == event.code) {
        // Act on the release: after a press the card would be gone, and the game would get the release.
        if (event.code == Key::Enter || event.code == Key::KeypadEnter)
            _panels.press(0, _choice);
        else if (event.code == Key::Escape)
            _panels.pressEscape(_choice);
    }
}

}
