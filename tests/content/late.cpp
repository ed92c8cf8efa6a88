#include "content/Book.h"
#include "resources/resourceTypes/BaseResource.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include <chrono>
#include <thread>

namespace {

using Lines = std::vector<std::string>;

std::string placeOf(const display::DisplayObject& object)
{
    char text[100];
    std::snprintf(text, sizeof text, "%.0f x %.0f at %.0f, %.0f", object.width(), object.height(), object.x(), object.y());
    return text;
}

// Some controls keep invisible children for later use.
std::vector<display::DisplayObject*> shownIn(const display::Container& container)
{
    std::vector<display::DisplayObject*> shown;
    for (int i = 0; i < container.numChildren(); ++i) {
        if (container.childAt(i)->visible())
            shown.push_back(container.childAt(i));
    }
    return shown;
}

void compare(const std::string& path, display::DisplayObject& late, display::DisplayObject& early, Lines& differences)
{
    auto differs = [](double a, double b) { return std::abs(a - b) > 1; };
    if (differs(late.x(), early.x()) || differs(late.y(), early.y()) || differs(late.width(), early.width())
        || differs(late.height(), early.height()))
        differences.push_back(path + ": late " + placeOf(late) + ", early " + placeOf(early));
    if (dynamic_cast<ui::controls::AnimatedDisplayObjectContainer*>(&early))
        return; // animated objects are at other places each time
    auto *a = dynamic_cast<display::Container*>(&late), *b = dynamic_cast<display::Container*>(&early);
    if (!a || !b)
        return;
    const auto lateOnes = shownIn(*a), earlyOnes = shownIn(*b);
    if (lateOnes.size() != earlyOnes.size()) {
        differences.push_back(
            path + ": late " + std::to_string(lateOnes.size()) + " children, early " + std::to_string(earlyOnes.size()));
        return;
    }
    for (size_t i = 0; i < lateOnes.size(); ++i) {
        const std::string& name = earlyOnes[i]->name();
        compare(path + "/" + (name.empty() ? std::to_string(i) : name), *lateOnes[i], *earlyOnes[i], differences);
    }
}

bool isComplete(Page& view)
{
    for (const auto& [name, resource] : view.resourceBundle().getResources()) {
        if (resource && !resource->isLoaded() && !resource->didFail())
            return false;
    }
    return view.isLoaded();
}

Ref<Page> open(Book& book, const Value& page)
{
    auto view = book.injector.make<Page>(page["layout"].toText(), page["context"].isNone() ? Value::map() : page["context"]);
    book.stage().addChild(view);
    for (int i = 0; i < 3000 && !isComplete(*view); ++i) {
        book.frames(1);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    book.frames(30);
    return view;
}

}

// A screen that was shown before its pictures were loaded must look the same afterwards as one that had them at once.
TEST(Content, LatePicturesChangeNoPlaces)
{
    Book book;
    DrawingPause pause = book.loop.pauseDrawing();
    book.loop.workers = 2;
    std::set<std::string> done;
    const Value pages = readJson("tests/content/pages.json");
    for (const Value& page : pages.items()) {
        const std::string layout = page["layout"].toText();
        if (!page["waitsFor"].isNone() || !done.insert(layout).second)
            continue;
        const Ref<Page> late = open(book, page), early = open(book, page);
        Lines differences;
        compare(layout, *late, *early, differences);
        for (const std::string& difference : differences)
            ADD_FAILURE() << difference;
        late->dispose();
        early->dispose();
        book.frames(3);
    }
}
