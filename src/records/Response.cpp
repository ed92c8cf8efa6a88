#include "records/Response.h"
#include "reflect/Describe.h"

namespace dataModel {

void Response::describe(Describe<Response>& c)
{
    using T = Response;
    c.fields<&T::status, &T::message, &T::systemNotice, &T::contextId, &T::version, &T::sessionVersion, &T::banned>();
    c.field<&T::events>().family("dataModel.event.socialEvents");
    c.field<&T::playerEvents>().family("dataModel.event.playerEvents");
}

void LeaveResponse::describe(Describe<LeaveResponse>& c)
{
    c.base<Response>();
    c.field<&LeaveResponse::currencies>();
}

}
