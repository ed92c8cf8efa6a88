#include "records/ChatSpecs.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

void EmojisSpec::describe(Describe<EmojisSpec>& c)
{
    c.base<BaseSpec>();
    c.fields<&EmojisSpec::iconURL>();
}

void EmojisPackage::describe(Describe<EmojisPackage>& c)
{
    using T = EmojisPackage;
    c.base<BaseSpec>();
    c.fields<&T::preferredCurrency, &T::purchasePrice, &T::emojiPackage, &T::iconURL, &T::packageIds>();
}

void RandomChatSpec::describe(Describe<RandomChatSpec>& c)
{
    using T = RandomChatSpec;
    c.base<BaseSpec>();
    c.fields<&T::disappointment, &T::praise, &T::dealerTipChat>();
}

void ChattyPersonality::describe(Describe<ChattyPersonality>& c)
{
    using T = ChattyPersonality;
    c.base<BaseSpec>();
    c.fields<&T::personalityName, &T::comment, &T::riskTolerance, &T::chatProbabilty, &T::chat>();
}

}

void dataModel::ReactionContextData::describe(Describe<ReactionContextData>& c)
{
    using T = ReactionContextData;
    c.fields<&T::nextReactionContest, &T::messageSymbols, &T::messages>();
}
