#include "offers/MOTD.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

void MOTD::describe(Describe<MOTD>& c)
{
    using T = MOTD;
    c.base<BaseSpec>();
    c.fields<&T::startDate, &T::endDate, &T::minLevel, &T::maxLevel, &T::platform, &T::belowVersion, &T::clientVersion,
        &T::aboveVersion, &T::experiments, &T::slotsSpecIds, &T::imageUrl, &T::title, &T::subTitle, &T::moreButtonUrl>();
}

void MOTDQueue::describe(Describe<MOTDQueue>& c)
{
    c.base<BaseSpec>();
    c.fields<&MOTDQueue::announcement, &MOTDQueue::queue>();
}

}
