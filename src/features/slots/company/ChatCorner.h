#pragma once
#include "doors/Chat.h"
#include "slots/machine/MachinePart.h"

namespace mediator {

// The chat button of a machine, with the number of unread messages and, for some seconds, the newest one.
class ChatCorner : public MachinePart {
public:
    explicit ChatCorner(SlotMachineMediator&);
    void setUp() override;

private:
    void disposing() override;
    void open();
    void said(const dataModel::ChatData&);

    int _unread = 0;
    Call _hiding;
    InjectOptional<model::IChatModel> _chat;
    Inject<service::ISlotsService> _service;
};

}
