#include "promotion/SiblingAccounts.h"
#include "reflect/Describe.h"

namespace dataModel {

void AltSummary::describe(Describe<AltSummary>& c)
{
    using T = AltSummary;
    c.base<PlayerSummary>();
    c.fields<&T::buyer, &T::incentiveCode, &T::inboundIncentiveCode, &T::productCode>();
}

void AltSummaryResponse::describe(Describe<AltSummaryResponse>& c)
{
    c.base<Response>();
    c.field<&AltSummaryResponse::alts>();
}

}

namespace service {

void AltSummaryService::ask(const char* path, Callback<> done)
{
    _done = std::move(done);
    post(path, &AltSummaryService::arrived);
}

void AltSummaryService::arrived(const dataModel::AltSummaryResponse& answer)
{
    if (replacesAll())
        _alts.clear();
    for (const auto& [id, summary] : answer.alts)
        _alts[id] = summary;
    const Callback<> done = _done; // a copy, because the callback may send the next request
    done();
}

Ref<const dataModel::AltSummary> AltSummaryService::SummaryFor(int32_t accountId) const
{
    const auto found = _alts.find(accountId);
    return found == _alts.end() ? nullptr : found->second;
}

std::vector<int32_t> AltSummaryService::getKesIds() const
{
    std::vector<int32_t> ids;
    for (const auto& [id, summary] : _alts)
        ids.push_back(id);
    return ids;
}

void StartIncentiveService::startIncentive(const std::string& incentiveCode)
{
    post("common/startincentive", {{"incentiveCode", incentiveCode}},
        [this](const Value& answer) { _status = answer["statusCode"].toInt32(); });
}

}
