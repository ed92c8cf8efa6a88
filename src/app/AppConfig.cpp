#include "app/AppConfig.h"
#include "base/Error.h"
#include "base/Value.h"
#include "wiring/Injector.h"

void app::readAppConfig(Injector& injector, const Value& config, std::string_view platform)
{
    Value values = Value::map();
    for (std::string_view section : {std::string_view("common"), platform}) {
        for (const auto& [key, value] : config[section].entries())
            values.set(key, value);
    }
    for (const auto& [key, value] : values.entries()) {
        switch (value.kind()) {
        case Value::Kind::Text:
            injector.value(value.toText(), key);
            break;
        case Value::Kind::Number:
            injector.value(value.toNumber(), key);
            break;
        case Value::Kind::Flag:
            injector.value(value.truth(), key);
            break;
        case Value::Kind::List: {
            std::vector<std::string> texts;
            for (const Value& item : value.items())
                texts.push_back(item.toText());
            injector.value(std::move(texts), key);
            break;
        }
        default:
            throw DataError("The configuration's \"" + std::string(std::string_view(key)) + "\" is no text, number or list.");
        }
    }
}
