#include "base/Numbers.h"
#include "time/Tween.h"
#include "time/Warnings.h"

TweenData::TweenData(const Value& data)
{
    auto number = [](const Value& value, double otherwise) {
        double read = value.isPlain() ? value.toNumber() : unset;
        return isSet(read) ? read : otherwise;
    };
    for (const auto& [key, value] : data.entries()) {
        if (key == "delay")
            settings.delay = number(value, 0);
        else if (key == "ease")
            settings.ease = Ease::named(value.text());
        else if (key == "repeat")
            settings.repeat = toInt32(number(value, 0));
        else if (key == "repeatDelay")
            settings.repeatDelay = number(value, 0);
        else if (key == "yoyo")
            settings.yoyo = value.truth();
        else if (key == "reversed")
            settings.reversed = value.truth();
        else if (key == "paused")
            settings.paused = value.truth();
        else if (key == "immediateRender")
            settings.immediateRender = value.truth();
        else if (key == "bezier")
            settings.path = Path::read(value);
        else if (key == "useFrames" && value.truth())
            warnOnce("Animations count in seconds; \"useFrames\" is not possible.");
        else if (key != "useFrames" && key != "overwrite")
            changes.push_back({std::string(std::string_view(key)), value});
    }
}
