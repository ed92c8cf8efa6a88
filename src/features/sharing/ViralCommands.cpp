#include "sharing/ViralCommands.h"
#include "base/Log.h"
#include "doors/Friends.h"
#include "doors/Sharing.h"
#include "popups/GenericToasterModel.h"
#include "records/IGameSpecs.h"
#include "records/ViralSpecs.h"

namespace command::viral {

using namespace dataModel;

void SendRequestCommand::execute(const MFSRequestData& data, const std::vector<Ref<PlayerSummary>>& friends)
{
    constexpr size_t mostReceivers = 50;
    const auto kind = _specs->getSpec<spec::ViralRequestSpec>(data.requestSpecId);
    const auto invitation = _specs->getSpec<spec::ViralRequestSpec>(data.inviteSpecId);
    if (!kind)
        return;

    struct Batch {
        const spec::ViralRequestSpec* kind;
        service::IViralService::Names ids = {}, names = {};
    } invited{invitation.get()}, asked{kind.get()};
    auto send = [&](Batch& batch, size_t least) {
        if (batch.ids.size() < least)
            return;
        _viral->sendRequest(*batch.kind, Value::map({{"productSpecId", data.productSpecId}}), batch.ids, batch.names);
        batch = {batch.kind};
    };
    for (const auto& each : friends) {
        if (invitation && each->status == PlayerSummary::INVITE) {
            invited.ids.push_back(each->networkUserId);
            invited.names.push_back(each->fullName());
        } else
            asked.ids.push_back(each->networkUserId);
        send(invited, mostReceivers);
        send(asked, mostReceivers);
    }
    send(invited, 1);
    send(asked, 1);
}

void RecordRequestSentCommand::execute(const RequestSentInfo& info)
{
    _viral->confirmRequestSent(info);
    _friends->recordRequestSent(info);
    _friendsChanged->dispatch();
}

void DisplayRequestSentToasterCommand::execute(const RequestSentInfo& info)
{
    const struct {
        int32_t kind;
        const char* text;
    } texts[] = {{1, "{UI.InvitesSent_2ln}"}, {2, "{UI.sent_chip_gifts_label}"}, {3, "{UI.sent_poke}"},
        {19, "{UI.sent_social_spin_gifts_label}"}, {20, "{UI.sent_social_bet_gifts_label}"}, {21, "{UI.sent_drink_gifts_label}"},
        {22, "{UI.sent_tournament_entry_gifts_label}"}};

    auto show = [this](const char* text, std::vector<Value> parameters = {}) {
        _toasters->queueToaster({.viewLayoutUrl = "labelToasterLayout.json",
            .labels = {{.controlId = "label", .translation = util::i18n::Translation(text), .params = std::move(parameters)}}});
    };
    if (info.facebookError)
        return show("{UI.facebook_error}");
    if (info.recipientIds.empty())
        return;
    log(Level::DEBUG,
        "sent viral id: " + std::to_string(info.requestSpecId) + " to " + std::to_string(info.recipientIds.size())
            + " recipients");
    for (const auto& [kind, text] : texts) {
        if (kind == info.requestSpecId)
            show(text, {info.recipientIds.size()});
    }
}

}
