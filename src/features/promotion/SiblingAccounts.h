#pragma once
#include "records/PlayerIdentity.h"
#include "records/Response.h"
#include "server/BaseService.h"
#include <map>

namespace dataModel {

// The player's account in another game of the makers.
struct AltSummary : PlayerSummary {
    bool buyer = false;
    std::string incentiveCode, inboundIncentiveCode; // codes that start a reward in this game, and in the other one
    std::string productCode;
    static void describe(Describe<AltSummary>&);
};

struct AltSummaryResponse : Response {
    Dictionary<int32_t, Ref<const AltSummary>> alts; // by account id
    static void describe(Describe<AltSummaryResponse>&);
};

}

namespace service {

// Loads the player's accounts in other games.
class AltSummaryService : public BaseService {
public:
    using Alts = std::map<int32_t, Ref<const dataModel::AltSummary>>;

    void requestSummaries(Callback<> done) { ask("common/getAltSummaries", std::move(done)); }
    const Alts& getAlts() const { return _alts; }
    Ref<const dataModel::AltSummary> SummaryFor(int32_t accountId) const;
    std::vector<int32_t> getKesIds() const;

protected:
    void ask(const char* path, Callback<> done);
    virtual bool replacesAll() const { return true; } // true: an answer replaces all earlier ones

private:
    void arrived(const dataModel::AltSummaryResponse&);
    Alts _alts;
    Callback<> _done;
};

// Loads the accounts that offer a reward. Each answer adds to the list.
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
    int32_t getStatus() const { return _status; } // status code of the last answer

private:
    int32_t _status = 0;
};

}
