#include "accounts/LoginData.h"
#include "core/Serialization.h"
#include "reflect/Describe.h"

namespace dataModel {

Ref<const LoginData> LoginData::read(const Value& answer)
{
    auto data = make<LoginData>();
    util::Serialization(util::Serialization::Lenient).copyFields(answer, *data);
    return data;
}

void LoginData::describe(Describe<LoginData>& c)
{
    using T = LoginData;
    c.fields<&T::status, &T::contextId, &T::userId, &T::sessionStartTime, &T::tags, &T::newUser, &T::totalPurchaseAmountInUSD>();
}

void CreateUserResponse::describe(Describe<CreateUserResponse>& c)
{
    c.base<Response>();
    c.field<&CreateUserResponse::kesId>();
}

}
