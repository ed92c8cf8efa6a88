#pragma once
#include "ui/listItemRenderer/BaseListItemRenderer.h"

namespace model {
class Inbox;
class InboxLooks;
}

namespace ui::listItemRenderer {

// A row of the inbox, with its one or two buttons.
class RequestListItemRenderer : public BaseListItemRenderer {
public:
    RequestListItemRenderer();
    static void describe(Describe<RequestListItemRenderer>&);

protected:
    void layoutComplete() override;
    void drawDataChange(const Value& data, resources::ResourceBundle&) override;

private:
    Inject<model::Inbox> _inbox;
    Inject<model::InboxLooks> _looks;
};

}
