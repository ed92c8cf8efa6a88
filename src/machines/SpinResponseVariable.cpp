#include "machines/SpinResponseVariable.h"
#include "core/StringUtil.h"
#include "reflect/Describe.h"

namespace dataModel::slots {

uint32_t SpinResponseVariable::triggersIn(std::string_view words)
{
    std::string plain = util::StringUtil::lowerCase(words);
    std::erase_if(plain, [](unsigned char letter) { return std::isspace(letter); });
    if (plain.empty())
        plain = TRIGGER_DEFAULT;
    uint32_t triggers = 0;
    for (std::string_view word : util::StringUtil::split(plain, '|')) {
        if (word == TRIGGER_DEFAULT)
            return TRIGGERFLAG_ONCHANGE;
        if (word == TRIGGER_ONINIT)
            triggers |= TRIGGERFLAG_ONINIT;
        else if (word == TRIGGER_ONCHANGE)
            triggers |= TRIGGERFLAG_ONCHANGE;
        else if (word == TRIGGER_ONSAME)
            triggers |= TRIGGERFLAG_ONSAME;
    }
    return triggers;
}

void SpinResponseVariable::describe(Describe<SpinResponseVariable>& c)
{
    using T = SpinResponseVariable;
    c.fields<&T::serverVar, &T::clientVar, &T::currentValue, &T::defaultValue, &T::triggerFlags>();
}

ShownVariable::ShownVariable(const SpinResponseVariable& pattern)
    : _triggers(SpinResponseVariable::triggersIn(pattern.triggerFlags))
    , _isNamed(!pattern.clientVar.empty())
{
}

ShownVariable::Telling ShownVariable::refresh(int32_t value)
{
    const bool hasChanged = value != _seen;
    _seen = value;
    const bool isFirst = !_wasTold && _triggers & SpinResponseVariable::TRIGGERFLAG_ONINIT;
    const bool isSame = !hasChanged && _triggers & SpinResponseVariable::TRIGGERFLAG_ONSAME;
    const bool isDue = _isNamed && (isFirst || isSame || (hasChanged && _triggers & SpinResponseVariable::TRIGGERFLAG_ONCHANGE));
    _wasTold |= isDue;
    return {isDue, isFirst || isSame};
}

}
