#include "popups/MessagePopupDialogView.h"

namespace view {

MessagePopupDialogView::MessagePopupDialogView(Ref<dataModel::MessagePopupContent> content, bool useKes)
    : BaseDialog2View(useKes ? "messagePopupWithKesLayout.json" : "messagePopup2ViewLayout.json")
    , content(std::move(content))
{
}

}
