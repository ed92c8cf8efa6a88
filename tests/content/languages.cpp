#include "content/Book.h"
#include "data/Json.h"
#include "display/text/TextField.h"
#include "kit/Button.h"
#include "kit/Label.h"
#include "kit/TextRenderer.h"
#include "texts/I18NManager.h"
#include "texts/LocUtil.h"
#include "ui/theme/VuzoDesktopTheme.h"
#include "viewLayout/LayoutLibrary.h"
#include <filesystem>
#include <regex>

namespace fs = std::filesystem;
using util::i18n::I18NManager;
using viewLayout::Key;
using viewLayout::LayoutEntry;

namespace {

// A label or button with limited space.
struct Sign {
    std::string where, text;
    Value looks;
};

class Signs {
public:
    Signs(Book& book, std::set<std::string>& known)
        : _texts(readJson("content/texts/en.json"))
        , _known(known)
    {
        std::map<std::string, Value> shown;
        const Value pages = readJson("tests/content/pages.json");
        for (const Value& page : pages.items())
            shown[page["layout"].toText()] = page["show"];
        for (const auto& file : fs::recursive_directory_iterator("content/layouts")) {
            _layout = fs::relative(file.path(), "content/layouts").string();
            _shown = shown[_layout];
            if (file.is_regular_file())
                collect(viewLayout::LayoutLibrary::current()
                            .prepare(_layout, book.store().getLayoutData(_layout), book.store())
                            ->controls,
                    book.stage().size().width);
        }
    }
    std::vector<Sign> all;

private:
    void collect(const std::vector<LayoutEntry>& entries, double around)
    {
        for (const LayoutEntry& entry : entries) {
            double width = widthOf(entry, Key::Width, around);
            if (!isSet(width))
                width = around - widthOf(entry, Key::Left, around) - widthOf(entry, Key::Right, around);
            if (!isSet(width))
                width = widthOf(entry, Key::MaxWidth, around);
            if (isSet(width) && entry.type)
                add(entry, width);
            collect(entry.children, width);
        }
    }
    static double widthOf(const LayoutEntry& entry, Key key, double around)
    {
        using Form = viewLayout::Setting::Form;
        const viewLayout::Setting& setting = entry[key];
        return setting.form == Form::Number ? setting.number : setting.form == Form::Percent ? setting.number * around : unset;
    }

    void add(const LayoutEntry& entry, double width)
    {
        const std::string member = entry.type->isA<kit::Button>() ? "label" : "text";
        const Value& shown = _shown[_shown.has(entry.id) ? entry.id : entry.group];
        const std::string text = (shown.has(member) ? shown : entry.config)[member].textOr("");
        const size_t dot = text.find('.');
        if (!text.starts_with('{') || !text.ends_with('}') || dot == text.npos)
            return;
        const std::string bundle = text.substr(1, dot - 1), key = text.substr(dot + 1, text.size() - dot - 2);
        if (!_texts[bundle].has(key))
            return;
        Value looks = Value::map({{"x", 0}, {"y", 0}, {"width", width}});
        for (const auto& [name, value] : entry.config.entries()) {
            static const std::set<std::string_view> taken = {"_type", "textRendererProperties", "labelProperties", "labelFormat",
                "height", "minHeight", "maxHeight", "paddingLeft", "paddingRight", "paddingTop", "paddingBottom"};
            if (taken.contains(std::string_view(name).substr(0, std::string_view(name).find('.'))))
                looks.set(name, value);
        }
        looks.set("data", shown.has("data") ? shown["data"] : Value::list({12, 12, 12}));
        const size_t digits = key.find_first_not_of("0123456789");
        for (const auto& [other, unused] : _texts[bundle].entries()) { // "4101_name" stands for the names of all machines
            const std::string_view name = other;
            const bool isMeant = shown.has(member) && digits > 0 && digits != key.npos
                ? name.find_first_not_of("0123456789") != 0 && name.ends_with(key.substr(digits))
                : name == key;
            if (!isMeant)
                continue;
            Value sign = looks;
            sign.set(member, "{" + bundle + "." + std::string(name) + "}");
            if (!_known.insert(json::write(sign)).second) // machines share their bars
                continue;
            sign.set("id", "sign" + std::to_string(all.size()));
            all.push_back({_layout + ", " + entry.id, sign[member].toText(), sign});
        }
    }

    const Value _texts;
    std::set<std::string>& _known; // already checked, on any device
    std::string _layout;
    Value _shown;
};

// The problem with a text in its control; empty if it can be read.
std::string complaint(kit::Control& control)
{
    constexpr double smallest = 11, small = 16, least = 0.62; // in points; `least` is a share of the size in the layout
    auto* label = dynamic_cast<kit::Label*>(&control);
    auto* button = dynamic_cast<kit::Button*>(&control);
    auto* renderer = dynamic_cast<kit::FieldTextRenderer*>(label ? &label->textRenderer()
            : button                                             ? &button->textRenderer()
                                                                 : nullptr);
    if (!renderer || !renderer->textFormat())
        return "";
    control.validate();
    const auto wished = make<display::TextField>();
    display::TextSettings format = *renderer->textFormat();
    format.embedded = renderer->embedFonts();
    wished->setFormat(format);
    wished->setText(renderer->field().text());
    const double scale = renderer->field().lineHeight() / wished->lineHeight(), size = format.size * scale;
    const bool isCut = renderer->field().text().ends_with("…") && !renderer->text().ends_with("…");
    bool isTorn = false; // a word doesn't fit its line; in some scripts a line can break between any letters
    if (renderer->wordWrap() && renderer->embedFonts()) {
        const std::regex letters("[^\\s-]+");
        const std::string text = renderer->field().text();
        for (std::sregex_iterator word(text.begin(), text.end(), letters), end; word != end; ++word) {
            wished->setText(word->str());
            isTorn |= wished->widthAt(size) > renderer->actualWidth() + 1;
        }
    }
    if (!isCut && !isTorn && (size >= smallest || scale > 0.95) && (size >= small || scale >= least))
        return "";
    return (isCut           ? "cut"
                   : isTorn ? "torn"
                            : std::to_string(int(size)) + " of " + std::to_string(int(format.size)) + " points")
        + ": " + renderer->text();
}

}

// No text may be cut or too small, in any language.
TEST(Content, SignsHaveRoomForEveryLanguage)
{
    const std::pair<const util::DeviceProfile&, Size> devices[]
        = {{util::DEVICE_PROFILE_N10, {1280, 800}}, {util::DEVICE_PROFILE_N5, {1280, 720}}};
    std::map<std::string, std::set<std::string>> complaints;
    std::set<std::string> known;
    for (const auto& [device, pixels] : devices) {
        Book book(device, pixels);
        const std::vector<Sign> signs = Signs(book, known).all;
        Value controls = Value::list();
        for (const Sign& sign : signs)
            controls.add(sign.looks);
        book.store().addLayoutData("signs.json", Value::map({{"simple", 1}, {"controls", controls}}));
        for (std::string_view name : util::LocUtil::SUPPORTED_LANGUAGES) {
            const std::string language = util::LocUtil::findLocaleIdForLanguage(name);
            ui::theme::VuzoDesktopTheme::UseEmbeddedFonts = !util::LocUtil::LocaleUsesSystemFont(language);
            I18NManager::current()->clearAll();
            I18NManager::current()->setBundles(readJson("content/texts/en.json"));
            I18NManager::current()->setBundles(readJson("content/texts/" + language + ".json"));
            const auto page = book.injector.make<Page>("signs.json");
            book.stage().addChild(page);
            book.frames(10);
            ASSERT_TRUE(page->isLoaded());
            for (size_t i = 0; i < signs.size(); ++i) {
                const std::string found = complaint(*page->layout().getControl<kit::Control>("sign" + std::to_string(i)));
                if (!found.empty())
                    complaints[signs[i].where + " " + signs[i].text].insert(language + ", " + found);
            }
            page->dispose();
            book.frames(2);
        }
        ui::theme::VuzoDesktopTheme::UseEmbeddedFonts = true;
    }
    EXPECT_GT(known.size(), 300u);
    for (const auto& [sign, languages] : complaints) {
        for (const std::string& language : languages)
            ADD_FAILURE() << sign << ": " << language;
    }
}

// The direction of a text depends on its first letter. If that can be a Latin one, the text must begin with an invisible
// right-to-left mark.
TEST(Content, ArabicSentencesBeginAtTheRight)
{
    const std::regex latinFirst("^[^{A-Za-z\\x80-\\xFF]*(\\{[0-9](\\}|,number)|[A-Za-z])"), arabic("[\\xD8-\\xDB]");
    const Value texts = readJson("content/texts/ar.json");
    for (const auto& [bundle, entries] : texts.entries()) {
        for (const auto& [key, text] : entries.entries())
            EXPECT_FALSE(std::regex_search(text.toText(), arabic) && std::regex_search(text.toText(), latinFirst))
                << std::string_view(bundle) << "." << std::string_view(key) << ": " << text.toText();
    }
}
