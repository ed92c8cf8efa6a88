#include "app/AndroidUtil.h"
#include "content/Book.h"
#include "kit/Button.h"
#include "kit/Label.h"
#include "kit/TextRenderer.h"
#include "support/game/TestGame.h"
#include "texts/I18NManager.h"
#include "texts/LocUtil.h"
#include "texts/Translation.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/ZAZImage.h"
#include "ui/theme/VuzoDesktopTheme.h"
#include "viewLayout/LayoutLibrary.h"
#include <filesystem>

namespace fs = std::filesystem;
using viewLayout::LayoutEntry;

namespace {

bool isEngineKey(std::string_view key)
{
    static const std::set<std::string_view> others = {"_type", "_style", "id", "name", "group", "style", "children", "layer",
        "depth", "context", "overrides", "useTextureScale", "buttonProperties"};
    return others.contains(key) || named<viewLayout::Key>(key);
}

// Checks the entries of a layout and the controls created from them.
void check(const std::string& page, Page& view, const std::vector<LayoutEntry>& entries)
{
    Rect grid;
    auto isThere = [&](const std::string& id) {
        grid = {};
        return bool(view.layoutBundle()->texture(id, grid));
    };
    for (const LayoutEntry& entry : entries) {
        const std::string where = page + ", " + entry.id + ": ";
        for (const auto& [key, value] : entry.config.entries()) {
            // Without the variant's ending.
            const std::string_view name = std::string_view(key).substr(0, std::string_view(key).find('.'));
            if (entry.type && !isEngineKey(name) && !entry.type->field(name) && entry.typeName != "ui.controls.LayoutGroup")
                ADD_FAILURE() << where << "a " << entry.typeName << " has no \"" << name << '"';
            const bool isPicture = name.find("extureId") != name.npos || name.ends_with("IconId") || name == "iconId";
            const std::string id = view.layout().context.substitute(value.textOr(""));
            if (!isPicture || id.empty())
                continue;
            const bool isFamily = (name == "textureId" && entry.type && entry.type->isA<kit::Button>()) || name == "iconId";
            EXPECT_TRUE(isThere(isFamily ? id + "_NonFocus" : id)) << where << "there is no picture " << id;
            EXPECT_TRUE(grid == Rect() || !entry.type || !entry.type->isA<ui::controls::ZAZImage>())
                << where << "only a Scale9Image shows " << id;
        }
        display::DisplayObject* control = view.layout().getControlById(entry.id, true);
        const std::string text = dynamic_cast<kit::Label*>(control) ? std::string(dynamic_cast<kit::Label*>(control)->text())
            : dynamic_cast<kit::Button*>(control)                   ? std::string(dynamic_cast<kit::Button*>(control)->label())
                                                                    : "";
        EXPECT_FALSE(text.starts_with("NK:") || text.starts_with("NB:")) << where << "there is no text " << text.substr(3);
        check(page, view, entry.children);
    }
}

std::string nameOf(const Value& page)
{
    const std::string layout = page["layout"].toText();
    std::string name = page["name"].textOr(layout.substr(0, layout.size() - 5));
    std::ranges::replace(name, '/', ' ');
    return name;
}

// "waitsFor" lists classes of a page that this test doesn't register; such a page isn't opened here. When all of them are
// registered, the list must go.
bool isWaiting(const Book& book, const Value& page)
{
    bool isIncomplete = false;
    for (const Value& name : page["waitsFor"].items())
        isIncomplete |= !book.classes.find(name.toText());
    EXPECT_TRUE(isIncomplete || page["waitsFor"].isNone()) << nameOf(page) << " waits for nothing any more";
    return isIncomplete;
}

// Opens a page with the values it has during a game.
Ref<Page> open(Book& book, const Value& page)
{
    auto view = book.injector.make<Page>(page["layout"].toText(), page["context"].isNone() ? Value::map() : page["context"]);
    book.stage().addChild(view);
    for (int i = 0; i < 200 && !view->isLoaded(); ++i)
        book.frames(1);
    for (const auto& [id, values] : page["show"].entries()) {
        display::DisplayObject* control = view->layout().getControl(std::string_view(id));
        Typing typing;
        for (const auto& [key, value] : values.entries()) {
            const Field* field = control ? control->exactClass().field(key) : nullptr;
            EXPECT_TRUE(field && field->set(*control, value, typing))
                << nameOf(page) << ", " << std::string_view(id) << "." << std::string_view(key);
        }
    }
    view->layout().invalidateControls(true, true);
    book.frames(10);
    return view;
}

// Each button that is shown can be reached. Some pages wait beside the screen or above it, but nothing comes up from below.
void checkButtons(const std::string& page, display::Container& container)
{
    const Size screen = container.stage()->size();
    for (int i = 0; i < container.numChildren(); ++i) {
        auto* child = dynamic_cast<display::Container*>(container.childAt(i));
        if (!child || !child->visible() || child->clipRect())
            continue;
        const Rect box = child->bounds(child->stage());
        if (dynamic_cast<kit::Button*>(child))
            EXPECT_TRUE(box.y + box.height <= screen.height + 4 || box.x < 0 || box.x + box.width > screen.width)
                << page << ": \"" << child->name() << "\" ends below the screen";
        else
            checkButtons(page, *child);
    }
}

// Plays all animations of the page; each must find its targets.
void playAll(const std::string& page, display::Container& container)
{
    for (int i = 0; i < container.numChildren(); ++i) {
        display::DisplayObject& child = *container.childAt(i);
        if (auto* animated = dynamic_cast<ui::controls::AnimatedDisplayObjectContainer*>(&child)) {
            for (const std::string& name : animated->animationNames())
                EXPECT_NO_THROW(animated->play(name)) << page << ", " << animated->name() << ": " << name;
        }
        if (auto* inner = dynamic_cast<display::Container*>(&child))
            playAll(page, *inner);
    }
}

}

// Opens each layout as the game does, and writes its picture to build/screens: look through them after each change of art.
TEST(Content, EveryLayoutOpensAndHasItsPictures)
{
    const Value pages = readJson("tests/content/pages.json");
    std::set<std::string> shown;
    Book book;
    for (const Value& page : pages.items()) {
        const std::string layout = page["layout"].toText(), name = nameOf(page);
        shown.insert(layout);
        if (isWaiting(book, page))
            continue;
        const Ref<Page> view = open(book, page);
        ASSERT_TRUE(view->isLoaded()) << layout;
        savePicture(name, book.picture({.scale = pixelsPerPoint, .background = behindPages}));
        check(name, *view,
            viewLayout::LayoutLibrary::current().prepare(layout, book.store().getLayoutData(layout), book.store())->controls);
        checkButtons(name, *view);
        playAll(name, *view);
        book.frames(30);
        view->dispose();
        book.frames(2);
    }
    EXPECT_EQ(book.asked, std::vector<std::string>()) << "these files don't ship with the game";
    for (const auto& file : fs::recursive_directory_iterator("content/layouts")) {
        const std::string layout = fs::relative(file.path(), "content/layouts").string();
        if (file.is_regular_file() && !readJson(file.path().string())["controls"].isNone()) {
            EXPECT_TRUE(shown.contains(layout)) << layout << " has no page in tests/content/pages.json";
        }
    }
}

TEST(Content, PagesFitTabletsAndPhones)
{
    const struct {
        const char* name;
        device::Screen screen;
    } devices[] = {{"tablet", {2048, 1536, 264}}, {"phone", {2340, 1080, 400}}}; // the squarest and the widest
    const Value pages = readJson("tests/content/pages.json");
    for (const auto& device : devices) {
        const auto& [width, height, dpi] = device.screen;
        const util::DeviceProfile profile = util::AndroidUtil::createDeviceProfile(width, height, dpi);
        Book book(profile, {960, std::round(960. * height / width)});
        const double scale = 960 / book.stage().size().width;
        for (const Value& page : pages.items()) {
            const std::string name = device.name + ("/" + nameOf(page));
            if (isWaiting(book, page))
                continue;
            const Ref<Page> view = open(book, page);
            EXPECT_TRUE(view->isLoaded()) << name;
            EXPECT_EQ(view->layout().numDeferred(), 0u) << name << " lacks pictures";
            checkButtons(name, *view);
            savePicture(name, book.picture({.scale = scale, .background = behindPages}));
            view->dispose();
            book.frames(1);
        }
    }
}

// The game's own fonts don't have these letters.
TEST(Content, LoginIsReadableInEveryScript)
{
    for (const std::string language : {"ja", "ar"}) {
        Book book;
        ui::theme::VuzoDesktopTheme::UseEmbeddedFonts = !util::LocUtil::LocaleUsesSystemFont(language);
        util::i18n::I18NManager::current()->setBundles(readJson(packedContent() + "/served/texts/" + language + ".json"));
        auto view = book.injector.make<Page>("mobileLoginViewLayout2.json");
        book.stage().addChild(view);
        book.frames(60);
        auto& label = dynamic_cast<kit::Button&>(*view->layout().getControl("guestLoginButton")).textRenderer();
        EXPECT_FALSE(dynamic_cast<kit::FieldTextRenderer&>(label).embedFonts()) << language;
        savePicture("login, " + language, book.picture({.scale = pixelsPerPoint, .background = behindPages}));
        ui::theme::VuzoDesktopTheme::UseEmbeddedFonts = true;
    }
}
