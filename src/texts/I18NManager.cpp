#include "texts/I18NManager.h"
#include "base/KernelParts.h"
#include "wiring/Injector.h"
#include <algorithm>

namespace util::i18n {

namespace {

uint32_t lastGeneration = 0;

std::string inCase(std::string_view text, bool isUpper)
{
    std::string result(text);
    for (char& c : result) {
        if ((c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'))
            c = isUpper ? char(c & ~0x20) : char(c | 0x20);
    }
    return result;
}

}

Locale::Locale(std::string_view id)
{
    std::string script;
    for (size_t begin = 0; begin <= id.size();) {
        const size_t end = std::min(id.find_first_of("-_", begin), id.size());
        std::string_view part = id.substr(begin, end - begin);
        if (part.starts_with('#'))
            part.remove_prefix(1);
        if (begin == 0)
            language = inCase(part, false);
        else if (part.size() == 4 && part.find_first_of("0123456789") == part.npos)
            script = inCase(part, false);
        else if (region.empty() && (part.size() == 2 || part.size() == 3))
            region = inCase(part, true);
        else if (!part.empty())
            variant += (variant.empty() ? "" : "_") + std::string(part);
        begin = end + 1;
    }
    if (language == "nb" || language == "no")
        language = "nn"; // the game has only one Norwegian translation
    if (language == "zh" && region.empty() && !script.empty())
        region = script == "hant" ? "TW" : "CN";
}

std::string Locale::name() const
{
    std::string name = language;
    for (const std::string* part : {&region, &variant}) {
        if (!part->empty())
            name += "-" + *part;
    }
    return name;
}

std::vector<std::string> Locale::parts() const
{
    std::vector<std::string> parts{language, region, variant};
    parts.erase(std::remove(parts.begin() + 1, parts.end(), std::string()), parts.end());
    return parts;
}

std::string_view TranslationBundle::getString(std::string_view key) const
{
    const Entry* entry = _entries.find(key);
    return entry ? std::string_view(entry->text) : std::string_view();
}

Shared<const TranslationPattern> TranslationBundle::pattern(std::string_view key) const
{
    const Entry* entry = _entries.find(key);
    if (!entry || entry->text.empty())
        return {};
    if (!entry->pattern)
        entry->pattern = Shared<const TranslationPattern>(new TranslationPattern(entry->text));
    return entry->pattern;
}

I18NManager::I18NManager()
    : _locale("en_US")
    , _localeId("en_US")
    , _generation(++lastGeneration)
{
}

I18NManager* I18NManager::current()
{
    return KernelParts::current().injector.find<I18NManager>();
}

const std::string& I18NManager::localeId()
{
    static const std::string american = "en_US";
    const I18NManager* manager = current();
    return manager ? manager->_localeId : american;
}

void I18NManager::setLocale(const Locale& locale)
{
    _locale = locale.language == "es" ? Locale("es_MX") : locale; // the game's Spanish texts are Mexican
    _localeId = _locale.name();
    std::replace(_localeId.begin(), _localeId.end(), '-', '_');
    _localeId += "@numbers=latn"; // always Western digits, because some counters use drawn ones
}

void I18NManager::setBundles(const Value& data)
{
    for (const auto& [name, texts] : data.entries()) {
        std::unique_ptr<TranslationBundle>& bundle = _bundles[name];
        if (!bundle)
            bundle = bundleClass(std::string(std::string_view(name)));
        for (const auto& [key, text] : texts.entries())
            bundle->addObject(key, text.toText());
    }
    _isReady = true;
}

const TranslationBundle* I18NManager::getBundle(std::string_view name) const
{
    const std::unique_ptr<TranslationBundle>* bundle = _bundles.find(name);
    return bundle ? bundle->get() : nullptr;
}

void I18NManager::clearAll()
{
    _bundles.clear();
    clearShown();
}

void I18NManager::clearShown()
{
    _generation = ++lastGeneration;
}

std::string pseudolocalized(std::string_view text)
{
    // One glyph for each character from blank to "~".
    static constexpr std::string_view glyphs[] = {" ", "¡", "″", "♯", "€", "‰", "⅋", "´", "{", "}", "⁎", "⁺", "،", "‐", "·", "/",
        "0", "1", "2", "3", "4", "5", "6", "7", "8", "9", "∶", "⁏", "<", "≂", ">", "¿", "՞", "Å", "B", "Ç", "Ð", "É", "F", "Ĝ",
        "Ĥ", "Î", "Ĵ", "Ķ", "Ļ", "M", "Ñ", "Ö", "Þ", "Q", "Ŕ", "Š", "Ţ", "Û", "Ṽ", "Ŵ", "Ẋ", "Ý", "Ž", "⁅", "∖", "⁆", "˄", "‿",
        "‵", "å", "b", "ç", "ð", "é", "f", "ĝ", "ĥ", "î", "ĵ", "ķ", "ļ", "m", "ñ", "ö", "þ", "ǫ", "ŕ", "š", "ţ", "û", "v", "ŵ",
        "ẋ", "ý", "ž", "(", "¦", ")", "˞"};
    static_assert(std::size(glyphs) == '~' - ' ' + 1);
    std::string result = "[";
    for (char c : text) {
        if (c >= ' ' && c <= '~')
            result += glyphs[c - ' '];
        else
            result += c;
    }
    return result + "]";
}

}
