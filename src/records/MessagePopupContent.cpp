#include "records/MessagePopupContent.h"
#include "reflect/Describe.h"

void dataModel::PlayerMessage::describe(Describe<PlayerMessage>& c)
{
    using T = PlayerMessage;
    c.fields<&T::id, &T::senderId, &T::senderNetworkId, &T::specId, &T::title, &T::message, &T::signedData, &T::created,
        &T::expires, &T::networkId>();
}

namespace signals {

Ref<dataModel::MessagePopupContent> DisplayMessagePopupSignal::tell(const Notice& notice)
{
    auto content = make<dataModel::MessagePopupContent>();
    content->title = notice.title;
    content->message = notice.message;
    if (!notice.button.empty())
        content->button = notice.button;
    content->useKes = notice.useKes;
    content->persist = notice.persist;
    content->closeButton = notice.closeButton;
    if (notice.next)
        content->buttonSignal = notice.next;
    dispatch(*content);
    return content;
}

Ref<dataModel::MessagePopupContent> DisplayMessagePopupSignal::ask(const Question& question)
{
    auto content = make<dataModel::MessagePopupContent>();
    content->title = question.title;
    content->message = question.message;
    content->button = question.yes;
    content->cancelButton = question.no;
    content->closeButton = question.closeButton;
    for (const auto& [signal, answer] :
        {std::pair{content->buttonSignal, question.whenYes}, {content->closeSignal, question.whenNo}}) {
        if (answer)
            signal->add(Bound{[answer] { answer(); }, answer.era()});
    }
    dispatch(*content);
    return content;
}

}
