#include "device/Alerts.h"
#include "device/Script.h"

namespace device {

void Alerts::show(std::string title, std::string message, std::vector<std::string> buttons, Callback<int> pressed)
{
    _shown.clear();
    Act act{.name = "alert", .fields = Value::map({{"title", title}, {"message", message}, {"buttons", Value::list()}})};
    Value labels;
    for (const std::string& button : buttons) {
        labels.add(button);
        act.answers.push_back(Value::map({{"answer", act.answers.size()}}));
    }
    act.fields.set("buttons", labels);
    pressed.atClose([close = Callback<>(_shown.bind([this] { _shown.clear(); }))] { close(); });
    act.panel = {.title = std::move(title), .text = std::move(message), .buttons = std::move(buttons)};
    _script->ask(std::move(act), _shown.bind([pressed](const Value& answer) { pressed(answer["answer"].toInt32()); }));
}

}
