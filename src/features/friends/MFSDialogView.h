#pragma once
#include "records/FriendRequests.h"
#include "view/offerDialog.h"

namespace mediator {
class MFSDialogViewMediator;
}

namespace view {

// Lets the player select the friends for a request.
class MFSDialogView : public DialogFor<mediator::MFSDialogViewMediator> {
public:
    using Friends = std::vector<Ref<dataModel::PlayerSummary>>;
    MFSDialogView(const dataModel::MFSRequestData& request, Friends friends)
        : DialogFor("MFSDialogView", "mfsDialogViewLayout.json")
        , mfsRequestData(&request)
        , friendList(std::move(friends))
    {
    }
    const Ref<const dataModel::MFSRequestData> mfsRequestData;
    const Friends friendList;
};

void offerFriendSelector(Kernel&);
void offerFriends(Kernel&); // the dialog that lists all friends

}
