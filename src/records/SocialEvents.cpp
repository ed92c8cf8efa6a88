#include "records/SocialEvents.h"
#include "reflect/Describe.h"

namespace dataModel::event::socialEvents {

void Chat::describe(Describe<Chat>& c)
{
    c.base<SocialEvent>();
    c.fields<&Chat::message, &Chat::seatNumber>();
}

void MoversListChange::describe(Describe<MoversListChange>& c)
{
    using T = MoversListChange;
    c.base<SocialEvent>();
    c.fields<&T::lastMoversIndex, &T::nextMoversIndex, &T::game>();
    c.field<&T::pendingReward>().family("dataModel").elseDeclared();
}

void NowPlaying::describe(Describe<NowPlaying>& c)
{
    c.base<SocialEvent>();
    c.fields<&NowPlaying::tableId, &NowPlaying::specId>();
}

void Haaaay::describe(Describe<Haaaay>& c)
{
    c.base<SocialEvent>();
}

void SocialEventsData::describe(Describe<SocialEventsData>& c)
{
    c.field<&SocialEventsData::events>().family("dataModel.event.socialEvents").typedBy("type");
}

}
