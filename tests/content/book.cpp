#include "Task.h"
#include "data/Json.h"
#include "device/DeviceInfo.h"
#include "display/ImageFiles.h"
#include "display/text/Fonts.h"
#include "kit/Button.h"
#include "kit/Gallery.h"
#include "kit/Label.h"
#include "kit/ScrollText.h"
#include "kit/Slider.h"
#include "kit/TextInput.h"
#include "kit/TextRenderer.h"
#include "media/Sound.h"
#include "model/ILayoutDataModel.h"
#include "net/Net.h"
#include "net/scripted/ScriptedTransport.h"
#include "resources/ResourceManager.h"
#include "service/Forward.h"
#include "service/IAssetManifestService.h"
#include "service/IStatsService.h"
#include "support/TestScreen.h"
#include "support/VideoFile.h"
#include "support/game/TestGame.h"
#include "ui/controls/AnimatedDisplayObjectContainer.h"
#include "ui/controls/Controls.h"
#include "ui/controls/Countdown.h"
#include "ui/controls/Drawer.h"
#include "ui/controls/MiniMenuView.h"
#include "ui/controls/ProfilePic.h"
#include "ui/controls/VAVIvade.h"
#include "ui/controls/ZAZParticleSystem.h"
#include "ui/controls/ZAZVideo.h"
#include "ui/listItemRenderer/ProfileListItemRenderer.h"
#include "ui/theme/VuzoDesktopTheme.h"
#include "util/DeviceProfile.h"
#include "util/Forward.h"
#include "util/LocUtil.h"
#include "util/i18n/I18NManager.h"
#include "util/i18n/Translation.h"
#include "view/BaseView.h"
#include "view/ConcurrentsView.h"
#include "view/Forward.h"
#include "viewLayout/Forward.h"
#include "viewLayout/LayoutLibrary.h"
#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;
using viewLayout::LayoutEntry;

namespace {

// Controls that layouts name before the game has them. Whoever adds one takes it from here.
const std::map<std::string_view, std::string_view> awaited = {};

Value readJson(const std::string& place)
{
    return json::read(pack::readFile(place).text());
}

class Page : public view::BaseView {
public:
    Page(const std::string& layout, Value context)
        : BaseView(layout)
    {
        _showActivity = false;
        _viewContext = std::move(context);
    }
};

// What a ship sees that sails by.
Bytes voyage()
{
    const display::Bitmap coast = display::readImage(pack::readFile(packedContent() + "/app/assets/images2/Map/Land1.webp"));
    return VideoFile{.width = 480, .height = 256}.write(75, [&](display::Bitmap& picture, int i) {
        const double zoom = 0.42;
        picture.fill(0xE0708A);
        picture.draw(
            coast, display::Transform::scaled(zoom, zoom) * display::Transform::moved(-100 - i, 256 - coast.height() * zoom));
    });
}

// The window of a laptop, and all that ships with the game.
struct Book : TestScreen {
    Book()
        : TestScreen({1280, 720})
    {
        const std::string app = packedContent() + "/app";
        for (const auto& file : fs::directory_iterator(app))
            fs::copy(file.path(), fs::path(options.content) / file.path().filename(), fs::copy_options::recursive);
        auto transport = std::make_unique<net::ScriptedTransport>(*this);
        transport->answerWith([this](const net::WireRequest& request) -> net::WireAnswer {
            if (request.address.target.find("Voyage.mp4") != std::string::npos)
                return {{.status = 200, .body = voyage()}};
            asked.push_back(request.address.text);
            return {{.end = net::HttpAnswer::BadStatus, .status = 404}};
        });
        net::installNet(*this, std::move(transport));
        util::installCore(*this);
        injector.get<device::DeviceInfo>().application.domain = "vesperoll.example";
        injector.value("https://vsr.vesperoll.example/", "serverUrl");
        injector.value("1", "appVersion");
        injector.value(time.epochMilliseconds(), "gameStartTime");
        injector.value("https://assets1.vesperoll.example/", "assetUrls");
        injector.value("1", "buildStamp");
        injector.value("casino", "product");
        injector.value(std::vector<std::string>{"map:4001"}, "availableGames");
        service::installServices(*this);
        util::i18n::installTranslations(*this);
        viewLayout::installViewLayout(*this);
        resources::installResources(*this);
        view::installViews(*this);
        ui::installControls(*this);
        classes.add<ui::controls::ProfilePic, ui::controls::ProfilePicBase, ui::controls::MiniMenuView, view::ConcurrentsView>();
        classes.add<ui::listItemRenderer::ProfileListItemRenderer>();
        util::DeviceProfile{"window", 1280, 720, 160, util::CANONICAL_DPI, util::ASSET_PROFILE_HIRES, ".wide"}.apply(
            *display, {1280, 720});

        util::i18n::I18NManager::current()->setBundles(readJson("content/texts/en.json"));
        const Value faces = readJson(app + "/fonts/faces.json");
        for (const Value& face : faces.items())
            display::Fonts::current().addFace(
                face["family"].toText(), face["bold"].truth(), face["italic"].truth(), app + "/fonts/" + face["file"].toText());
        theme = injector.make<ui::theme::VuzoDesktopTheme>(stage(),
            make<display::TextureAtlas>(display::Texture::fromBitmap(display::readImage(pack::readFile(app + "/vuzo.png"))),
                readJson(app + "/vuzo.json")));
        injector.get<service::IAssetManifestService>().loadAssetManifest();
        frames(5);
        for (const auto& file : fs::recursive_directory_iterator("content/layouts")) {
            if (file.path().extension() == ".json")
                store().addLayoutData(
                    file.path().lexically_relative("content/layouts").string(), withStandIns(readJson(file.path().string())));
        }
    }

    Ref<kit::Theme> theme;
    model::ILayoutDataModel& store() { return injector.get<model::ILayoutDataModel>(); }

    // A layout names classes that come later: the picture shows something in their place.
    Value withStandIns(const Value& value)
    {
        Value result = value;
        if (value.kind() == Value::Kind::Map) {
            for (const auto& [key, part] : value.entries()) {
                if (auto known = awaited.find(part.text()); key == "_type" && known != awaited.end())
                    result.set(key, std::string(known->second));
                else
                    result.set(key, withStandIns(part));
            }
        } else if (value.kind() == Value::Kind::List) {
            result = Value::list();
            for (const Value& part : value.items())
                result.add(withStandIns(part));
        }
        return result;
    }

    std::vector<std::string> asked;
};

bool isEngineKey(std::string_view key)
{
    static const std::set<std::string_view> others = {"_type", "_style", "id", "name", "group", "style", "children", "layer",
        "depth", "context", "overrides", "useTextureScale", "buttonProperties"};
    return others.contains(key) || named<viewLayout::Key>(key.substr(0, key.find('.')));
}

// What is wrong with the entries of a layout and with the controls made of them.
void check(const std::string& page, Page& view, const std::vector<LayoutEntry>& entries)
{
    Rect grid;
    auto isThere = [&](const std::string& id) { return bool(view.layoutBundle()->texture(id, grid)); };
    for (const LayoutEntry& entry : entries) {
        const std::string where = page + ", " + entry.id + ": ";
        for (const auto& [key, value] : entry.config.entries()) {
            const std::string_view name = std::string_view(key);
            if (entry.type && !isEngineKey(name) && !entry.type->field(name) && !awaited.contains(entry.typeName)
                && entry.typeName != "ui.controls.LayoutGroup")
                ADD_FAILURE() << where << "a " << entry.typeName << " has no \"" << name << '"';
            const bool isPicture = name.find("extureId") != name.npos || name.ends_with("IconId") || name == "iconId";
            const std::string id = value.textOr("");
            if (!isPicture || id.empty())
                continue;
            const bool isFamily = (name == "textureId" && entry.type && entry.type->isA<kit::Button>()) || name == "iconId";
            EXPECT_TRUE(isThere(isFamily ? id + "_NonFocus" : id)) << where << "there is no picture " << id;
        }
        display::DisplayObject* control = view.layout().getControlById(entry.id, true);
        const std::string text = dynamic_cast<kit::Label*>(control) ? std::string(dynamic_cast<kit::Label*>(control)->text())
            : dynamic_cast<kit::Button*>(control)                   ? std::string(dynamic_cast<kit::Button*>(control)->label())
                                                                    : "";
        EXPECT_FALSE(text.starts_with("NK:") || text.starts_with("NB:")) << where << "there is no text " << text.substr(3);
        check(page, view, entry.children);
    }
}

// The animations of its containers find everything that they move.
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

// Every layout that ships is opened as the game does it, and its picture saved in build/screens: look through them after every
// change of art.
TEST(Content, EveryLayoutOpensAndHasItsPictures)
{
    fs::create_directories("build/screens");
    const Value pages = readJson("tests/content/pages.json");
    std::set<std::string> shown;
    Book book;
    for (const Value& page : pages.items()) {
        const std::string layout = page["layout"].toText();
        std::string name = page["name"].textOr(layout.substr(0, layout.size() - 5));
        shown.insert(layout);
        auto view = book.injector.make<Page>(layout, page["context"].isNone() ? Value::map() : page["context"]);
        book.stage().addChild(view);
        for (int i = 0; i < 200 && !view->isLoaded(); ++i)
            book.frames(1);
        ASSERT_TRUE(view->isLoaded()) << layout;
        check(name, *view,
            viewLayout::LayoutLibrary::current().prepare(layout, book.store().getLayoutData(layout), book.store())->controls);

        for (const auto& [id, values] : page["show"].entries()) {
            display::DisplayObject* control = view->layout().getControl(std::string_view(id));
            ASSERT_TRUE(control) << layout << " has no " << std::string_view(id);
            Typing typing;
            for (const auto& [key, value] : values.entries())
                EXPECT_TRUE(control->exactClass().field(key) && control->exactClass().field(key)->set(*control, value, typing))
                    << layout << ", " << std::string_view(id) << "." << std::string_view(key);
        }
        view->layout().invalidateControls(true, true);
        book.frames(10);
        std::ranges::replace(name, '/', ' ');
        std::ofstream("build/screens/" + name + ".png", std::ios::binary)
            << display::writePng(book.picture({.scale = 1280. / 1056, .background = 0x3C4A86})).text();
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

// What the kit's controls look like where no layout says more.
TEST(Content, PlainControlsWearTheTheme)
{
    Book book;
    auto page = make<display::Container>();
    book.stage().addChild(page);
    showControls(*page);
    auto button = make<kit::Button>();
    button->setPadding({4, 4, 4, 4});
    auto bar = make<kit::ScrollBar>();
    for (kit::Control* control : std::initializer_list<kit::Control*>{button.get(), bar.get()})
        book.stage().addChild(control);
    EXPECT_EQ(button->padding().left, 10) << "code speaks before the theme";
    EXPECT_FALSE(bar->thumb().skin(kit::ButtonSkin::Default)) << "its sheet is not there yet";
    book.frames(60);
    EXPECT_TRUE(bar->thumb().skin(kit::ButtonSkin::Default));
    EXPECT_EQ(book.asked, std::vector<std::string>());
    pack::writeFile("build/screens/plain controls.png",
        display::writePng(book.picture({.of = page.get(), .scale = 1.6, .background = 0x26346B})).text());
}

// Three moments of one screen, each below the last.
TEST(Content, TheKeeperSparksAndFilmsMove)
{
    Book book;
    media::Mixer mixer(book.loop);
    book.injector.share(mixer);
    book.store().addLayoutData("moving.json", readJson("tests/content/moving.json"));
    auto view = book.injector.make<Page>("moving.json", Value::map());
    book.stage().addChild(view);
    book.frames(60);
    auto* keeper = dynamic_cast<ui::controls::VAVIvade*>(view->layout().getControl("keeper"));
    auto* sparks = dynamic_cast<ui::controls::ZAZParticleSystem*>(view->layout().getControl("sparks"));
    auto* film = dynamic_cast<ui::controls::ZAZVideo*>(view->layout().getControl("film"));
    ASSERT_TRUE(keeper && sparks && film);
    EXPECT_TRUE(keeper->isPlaying());
    EXPECT_GT(sparks->numParticles(), 5);
    EXPECT_EQ(film->texture()->width(), 480);
    display::Bitmap strip(1056, 3 * 330);
    for (int moment = 0; moment < 3; ++moment) {
        strip.draw(book.picture({.of = view.get()}), display::Transform::moved(0, moment * 330));
        book.seconds(0.7);
    }
    pack::writeFile("build/screens/moving.png", display::writePng(strip).text());
    view->dispose();
}

// Our own fonts lack these letters.
TEST(Content, LoginIsReadableInEveryScript)
{
    for (const std::string language : {"ja", "ar"}) {
        Book book;
        ui::theme::VuzoDesktopTheme::UseEmbeddedFonts = !util::LocUtil::LocaleUsesSystemFont(language);
        util::i18n::I18NManager::current()->setBundles(readJson(packedContent() + "/served/texts/" + language + ".json"));
        auto view = book.injector.make<Page>("mobileLoginViewLayout2.json", Value::map());
        book.stage().addChild(view);
        book.frames(60);
        auto& label = dynamic_cast<kit::Button&>(*view->layout().getControl("guestLoginButton")).textRenderer();
        EXPECT_FALSE(dynamic_cast<kit::FieldTextRenderer&>(label).embedFonts()) << language;
        pack::writeFile("build/screens/login, " + language + ".png",
            display::writePng(book.picture({.scale = 1280. / 1056, .background = 0x3C4A86})).text());
        ui::theme::VuzoDesktopTheme::UseEmbeddedFonts = true;
    }
}

TEST(Content, ClocksRunOut)
{
    Book book;
    Scope scope;
    const auto pie = book.injector.make<ui::controls::TimerPie>(), second = book.injector.make<ui::controls::TimerPie>();
    const auto ball = book.injector.make<ui::controls::TimerBall>();
    int updates = 0, ends = 0;
    double x = 20;
    for (ui::controls::Countdown* clock : std::initializer_list<ui::controls::Countdown*>{pie.get(), second.get(), ball.get()}) {
        book.stage().addChild(clock);
        clock->setX(x);
        clock->setY(20);
        x += 110;
    }
    pie->play(10, scope.bind([&] { ++ends; }), scope.bind([&] { ++updates; })); // the time runs while it loads
    book.frames(30);
    EXPECT_EQ(ball->progress(), 0);
    ball->play(10, scope.bind([&] { ++ends; }));
    book.seconds(2.5);
    second->play(10, scope.bind([&] { ++ends; }));
    book.seconds(3);
    EXPECT_NEAR(pie->progress(), 0.6, 0.01);
    EXPECT_GT(updates, 100);
    EXPECT_NEAR(ball->progress(), 0.55, 0.01);
    pack::writeFile("build/screens/clocks.png", display::writePng(book.picture({.scale = 2, .background = 0x26346B})).text());

    ball->play(10, scope.bind([&] { ends += 10; }));
    book.seconds(5);
    EXPECT_EQ(ends, 1) << "only the last one that was started counts";
    second->complete();
    EXPECT_EQ(ends, 2);
    second->complete();
    EXPECT_EQ(ends, 2);
    ball->removeFromParent(true);
    book.seconds(6);
    EXPECT_EQ(ends, 2) << "nobody sees it any more";
}

TEST(Content, ProfilePicturesLeadToTheirPlayers)
{
    struct Profiles : service::IStatsService {
        void getPlayerProfile(const std::string& userId, bool force, const std::string&) override
        {
            opened += userId + (force ? "! " : " ");
        }
        void getMovers(const std::string&) override { }
        std::string opened;
    } profiles;
    Book book;
    book.injector.share<service::IStatsService>(profiles);
    auto player = make<dataModel::PlayerIdentity>();
    player->userId = "42";
    player->setFirstName("Marlow");
    player->lastName = "Finch";
    std::vector<Ref<ui::controls::ProfilePic>> pictures;
    for (int i = 0; i < 4; ++i) {
        pictures.push_back(book.injector.make<ui::controls::ProfilePic>());
        pictures[i]->setX(20 + i * 100);
        pictures[i]->setY(20);
        pictures[i]->setPlayerId(i < 3 ? player : nullptr);
        pictures[i]->circularMask = i == 1;
        pictures[i]->profileFrameVisible = pictures[i]->nameBannerVisible = i != 1;
        pictures[i]->openProfileOnClick = i != 2;
        book.stage().addChild(pictures[i]);
    }
    book.frames(60);
    EXPECT_FALSE(pictures[3]->visible()) << "nobody is there";
    const double scale = 1280. / 1056;
    for (int i = 0; i < 4; ++i)
        book.hand.tap({(60. + i * 100) * scale, 60 * scale});
    EXPECT_EQ(profiles.opened, "42! 42! ");
    pack::writeFile("build/screens/players.png", display::writePng(book.picture({.scale = 2, .background = 0x3C4A86})).text());
    pictures[0]->setPlayerId(nullptr);
    book.frames(2);
    EXPECT_FALSE(pictures[0]->visible());
}

TEST(Content, DrawersSlideOut)
{
    Book book;
    book.store().addLayoutData("drawers.json", json::read(R"({"extends": "lantern.json", "controls": [
        {"style": "panel", "id": "upper", "x": 40, "y": 0, "width": 400, "height": 300},
        {"style": "coral", "id": "upperHandle", "label": "Quests", "x": 140, "y": 280, "width": 200, "height": 66},
        {"style": "panel", "id": "left", "x": 0, "y": 350, "width": 500, "height": 220},
        {"style": "teal", "id": "leftHandle", "label": "Friends", "x": 470, "y": 430, "width": 180, "height": 66}]})"));
    auto view = book.injector.make<Page>("drawers.json", Value::map());
    book.stage().addChild(view);
    book.frames(60);
    auto drawer = [&](const std::string& content, ui::controls::Drawer::Side side) {
        return make<ui::controls::Drawer>(
            view->layout().getControl(content + "Handle"), view->layout().getControl(content), side);
    };
    const auto upper = drawer("upper", ui::controls::Drawer::SIDE_TOP), left = drawer("left", ui::controls::Drawer::SIDE_LEFT);
    book.frames(2);
    const double scale = 1280. / 1056;
    book.hand.tap({240 * scale, 33 * scale});
    book.seconds(0.2);
    book.hand.tap({90 * scale, 460 * scale});
    book.seconds(0.25);
    EXPECT_GT(view->layout().getControl("upperHandle")->y(), 100);
    EXPECT_GT(view->layout().getControl("leftHandle")->x(), 50);
    pack::writeFile(
        "build/screens/drawers.png", display::writePng(book.picture({.scale = scale, .background = 0x3C4A86})).text());
}

// The pages of pictures and letters, on the ground that most of them lie on.
TEST(Content, AllPicturesAreInTheBook)
{
    fs::create_directories("build/screens");
    for (const std::string folder : {"images2", "images2/Fonts"}) {
        for (const auto& file : fs::directory_iterator(packedContent() + "/app/assets/" + folder)) {
            if (file.path().extension() != ".webp")
                continue;
            const display::Bitmap page = display::readImage(pack::readFile(file.path().string()));
            display::Bitmap sheet(page.width(), page.height());
            sheet.fill(0x3C4A86);
            sheet.draw(page, {});
            pack::writeFile("build/screens/pictures " + file.path().stem().string() + ".png", display::writePng(sheet).text());
        }
    }
}

TEST(Content, EverySoundThatIsListedIsThere)
{
    std::vector<Value> lists = {readJson(packedContent() + "/app/assets/soundData/soundList.json")};
    for (const auto& file : fs::recursive_directory_iterator("content/layouts")) {
        if (file.path().extension() == ".json")
            lists.push_back(readJson(file.path().string())["sound"]);
    }
    for (const Value& list : lists) {
        for (const char* kind : {"soundList", "musicList"}) {
            for (const auto& [id, sound] : list[kind].entries()) {
                const std::string url = sound["url"].toText();
                EXPECT_TRUE(fs::exists(packedContent() + "/app/assets/" + url) || fs::exists(packedContent() + "/served/" + url))
                    << std::string_view(id) << ": " << url;
            }
        }
    }
}

TEST(Content, HelpLeadsToPagesThatAreThere)
{
    const std::string host = "https://assets1.vesperoll.example/";
    const Value settings = readJson("content/specs/HelpMenuSettings.json");
    for (const Value& entry : settings.items()[0]["helpEntries"].items()) {
        const std::string url = entry["url"].toText();
        ASSERT_TRUE(url.starts_with(host)) << url;
        EXPECT_TRUE(fs::exists(packedContent() + "/served/" + url.substr(host.size(), url.find('?') - host.size()))) << url;
    }
}
