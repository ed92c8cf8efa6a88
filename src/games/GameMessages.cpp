#include "games/GameMessages.h"
#include "texts/Translation.h"

namespace games {

using util::i18n::Translation;

Ref<dataModel::MessagePopupContent> failureNotice(const std::string& serversWords, BaseSignal& next)
{
    auto notice = make<dataModel::MessagePopupContent>();
    notice->title = Translation::get("UI", "BaseService_11");
    notice->message = serversWords.empty() ? Translation::get("UI", "BaseService_8") : serversWords;
    notice->button = "{UI.hudViewLayout_6}";
    notice->useKes = true;
    notice->buttonSignal = &next;
    return notice;
}

}
