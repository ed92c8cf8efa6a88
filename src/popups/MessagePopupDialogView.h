#pragma once
#include "records/MessagePopupContent.h"
#include "view/BaseDialog2View.h"

namespace view {

// Shows a message or a question with up to three buttons.
class MessagePopupDialogView : public BaseDialog2View {
public:
    explicit MessagePopupDialogView(Ref<dataModel::MessagePopupContent>, bool useKes = false);
    const Ref<dataModel::MessagePopupContent> content;
};

}
