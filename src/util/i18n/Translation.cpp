#include "util/i18n/Translation.h"
#include "Kernel.h"

namespace util::i18n {

namespace {

size_t endOfName(std::string_view text, size_t at)
{
    auto isPart = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
    };
    while (at < text.size() && isPart(text[at]))
        ++at;
    return at;
}

std::string lookUp(std::string_view bundle, std::string_view key, std::span<const Value> arguments)
{
    if (auto translations = Kernel::current().injector.find<ITranslations>())
        return translations->format(bundle, key, arguments);
    return "NB:" + std::string(bundle) + "." + std::string(key);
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
        return;
    }
}

std::string Translation::get(std::initializer_list<Value> arguments) const
{
    return _bundle.empty() ? _source : lookUp(_bundle, _key, {arguments.begin(), arguments.size()});
}

std::string Translation::get(std::string_view bundle, std::string_view key, std::initializer_list<Value> arguments)
{
    return lookUp(bundle, key, {arguments.begin(), arguments.size()});
}

Value Translation::jsonValue() const
{
    return _bundle.empty() ? _source : "{" + _bundle + "." + _key + "}";
}

}
