#pragma once
#include "records/PlayerIdentity.h"
#include "records/Response.h"
#include "server/BaseService.h"
#include <map>

namespace dataModel {

// One of the player's accounts in another game of the house.
struct AltSummary : PlayerSummary {
    bool buyer = false;
    std::string incentiveCode, inboundIncentiveCode; // what begins a reward here, and one over there
    std::string productCode;
    static void describe(Describe<AltSummary>&);
};

struct AltSummaryResponse : Response {
    Dictionary<int32_t, Ref<const AltSummary>> alts; // by their ids
    static void describe(Describe<AltSummaryResponse>&);
};

}

namespace service {

// The player's accounts in the other games.
class AltSummaryService : public BaseService {
public:
    using Alts = std::map<int32_t, Ref<const dataModel::AltSummary>>;

    void requestSummaries(Callback<> done) { ask("common/getAltSummaries", std::move(done)); }
    const Alts& getAlts() const { return _alts; }
    Ref<const dataModel::AltSummary> SummaryFor(int32_t accountId) const;
    std::vector<int32_t> getKesIds() const;

protected:
    void ask(const char* path, Callback<> done);
    virtual bool replacesAll() const { return true; } // with each answer

private:
    void arrived(const dataModel::AltSummaryResponse&);
    Alts _alts;
    Callback<> _done;
};

// Those that have a reward to offer, one after another.
class GetIncentiveService : public AltSummaryService {
public:
    void requestSummaries(Callback<> done) { ask("common/getincentive", std::move(done)); }

private:
    bool replacesAll() const override { return false; }
};

class StartIncentiveService : public BaseService {
public:
    StartIncentiveService() { repeatsRequests = true; }
    void startIncentive(const std::string& incentiveCode);
    int32_t getStatus() const { return _status; } // of the last one

private:
    int32_t _status = 0;
};

}
