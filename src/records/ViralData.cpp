#include "records/ViralData.h"
#include "base/Bytes.h"
#include "base/Error.h"
#include "base/KernelParts.h"
#include "core/Serialization.h"
#include "data/Hash.h"
#include "data/Json.h"
#include "records/ViralSpecs.h"
#include "reflect/Describe.h"

namespace dataModel {

Ref<ViralRecordData> ViralRequestData::viralRecordData() const
{
    if (_record)
        return _record;
    const size_t dot = data.find('.');
    if (dot == data.npos)
        throw DataError("the request " + id + " brings no record");
    std::string code = data.substr(dot + 1, data.find('.', dot + 1) - dot - 1);
    constexpr const char* digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    code.resize(std::min(code.size(), code.find_first_not_of(digits))); // the padding may be missing or too long
    code.append((4 - code.size() % 4) % 4, '=');
    const Value record = json::read(hash::unbase64(code).text());
    util::Serialization serializer(util::Serialization::Lenient, &KernelParts::current().random);
    _record = serializer.fromObject<ViralRecordData>(record);
    if (!_record)
        throw DataError("the record of the request " + id + " is none");
    return _record;
}

void FacebookApplicationData::describe(Describe<FacebookApplicationData>& c)
{
    using T = FacebookApplicationData;
    c.fields<&T::name, &T::canvas_name, &T::id>();
    c.property(
        "namespace", [](const T& owner) { return owner._namespace; },
        [](T& owner, const std::string& name) { owner._namespace = name; });
}

void FacebookUserData::describe(Describe<FacebookUserData>& c)
{
    c.fields<&FacebookUserData::id, &FacebookUserData::name>();
}

void FacebookErrorData::describe(Describe<FacebookErrorData>& c)
{
    c.fields<&FacebookErrorData::message, &FacebookErrorData::type, &FacebookErrorData::code>();
}

void ViralRecordData::describe(Describe<ViralRecordData>& c)
{
    using T = ViralRecordData;
    c.fields<&T::type, &T::specId, &T::senderId, &T::created_ts, &T::appData, &T::appData2, &T::r>();
    c.property(
         "spec", [](const T& owner) { return owner.spec; }, nullptr)
        .alsoWritten();
}

void ViralRequestData::describe(Describe<ViralRequestData>& c)
{
    using T = ViralRequestData;
    c.fields<&T::id, &T::application, &T::to, &T::from, &T::message, &T::created_time, &T::action_type, &T::object_id, &T::type,
        &T::data, &T::error, &T::acceptButtonText, &T::dismissButtonText>();
    c.readOnly<&T::viralRecordData>().alsoWritten();
}

void ViralFeedAction::describe(Describe<ViralFeedAction>& c)
{
    c.fields<&ViralFeedAction::link, &ViralFeedAction::name>();
}

void ViralFeedResponse::describe(Describe<ViralFeedResponse>& c)
{
    using T = ViralFeedResponse;
    c.fields<&T::actions, &T::caption, &T::description, &T::link, &T::name, &T::picture, &T::ref, &T::specId, &T::to>();
}

void ViralAction::describe(Describe<ViralAction>& c)
{
    c.fields<&ViralAction::type, &ViralAction::item, &ViralAction::productId, &ViralAction::amount>();
}

void AcceptRequestResult::describe(Describe<AcceptRequestResult>& c)
{
    using T = AcceptRequestResult;
    c.fields<&T::request, &T::result, &T::message, &T::specId, &T::appData>();
}

}
