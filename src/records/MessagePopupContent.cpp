#include "records/MessagePopupContent.h"

namespace signals {

void DisplayMessagePopupSignal::tell(const Notice& notice)
{
    auto content = make<dataModel::MessagePopupContent>();
    content->title = notice.title;
    content->message = notice.message;
    content->button = notice.button;
    content->useKes = notice.useKes;
    if (notice.next)
        content->buttonSignal = notice.next;
    dispatch(*content);
}

}
