#include "texts/Translation.h"
#include "base/Log.h"
#include "texts/I18NManager.h"

namespace util::i18n {

namespace {

constexpr size_t mostArguments = 5;

size_t endOfName(std::string_view text, size_t at)
{
    auto isPart = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
    };
    while (at < text.size() && isPart(text[at]))
        ++at;
    return at;
}

Translation reference(std::string_view bundle, std::string_view key)
{
    return Translation("{" + std::string(bundle) + "." + std::string(key) + "}");
}

}

Translation::Translation(const Value& source)
    : _source(source.toText())
    , _key(_source)
{
    const std::string_view text = _source;
    for (size_t open = text.find('{'); open != text.npos; open = text.find('{', open + 1)) {
        const size_t dot = endOfName(text, open + 1), end = endOfName(text, dot + 1);
        if (dot == open + 1 || dot >= text.size() || text[dot] != '.' || end == dot + 1 || end >= text.size() || text[end] != '}')
            continue;
        _bundle = text.substr(open + 1, dot - open - 1);
        _key = text.substr(dot + 1, end - dot - 1);
        _isReference = true;
        return;
    }
}

std::string Translation::get(std::span<const Value> arguments) const
{
    if (arguments.size() > mostArguments)
        return {};
    if (!hasBundle())
        return _source;
    const I18NManager* manager = I18NManager::current();
    if (!_pattern || !manager || _generation != manager->generation()) {
        _pattern = nullptr;
        const TranslationBundle* bundle = this->bundle();
        if (!bundle) {
            log(Level::TRACE, "Warning: No bundle named '" + _bundle + "' found for txln '" + _key + "'");
            return "NB:" + raw();
        }
        _pattern = bundle->pattern(_key);
        if (!_pattern) {
            log(Level::TRACE, "Warning: No txln named '" + _key + "' in bundle '" + _bundle + "'");
            return "NK:" + raw();
        }
        _generation = manager->generation();
    }
    std::string text = process(_pattern->segments, arguments);
    return manager->usePseudoloc ? pseudolocalized(text) : text;
}

std::string Translation::get(std::string_view bundle, std::string_view key, std::initializer_list<Value> arguments)
{
    return reference(bundle, key).get(arguments);
}

std::optional<std::string> Translation::forceGet(
    std::string_view bundle, std::string_view key, std::initializer_list<Value> arguments)
{
    const I18NManager* manager = I18NManager::current();
    const TranslationBundle* texts = manager ? manager->getBundle(bundle) : nullptr;
    const Translation translation = reference(bundle, key);
    if (!texts || texts->getString(key).empty() || !translation.hasBundle() || arguments.size() > mostArguments)
        return {};
    return translation.get(arguments);
}

void Translation::clear()
{
    if (I18NManager* manager = I18NManager::current())
        manager->clearShown();
}

const TranslationBundle* Translation::bundle() const
{
    const I18NManager* manager = I18NManager::current();
    return manager ? manager->getBundle(_bundle) : nullptr;
}

void Translation::setBundleName(std::string name)
{
    _bundle = std::move(name);
    _pattern = nullptr;
}

void Translation::setRawKey(std::string key)
{
    _key = std::move(key);
    _pattern = nullptr;
}

Value Translation::jsonValue() const
{
    return hasBundle() ? "{" + raw() + "}" : _source;
}

}
