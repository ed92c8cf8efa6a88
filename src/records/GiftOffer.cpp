#include "records/GiftOffer.h"
#include "core/StringUtil.h"
#include "reflect/Describe.h"

void dataModel::GiftableFriend::describe(Describe<GiftableFriend>& c)
{
    c.base<PlayerSummary>();
    c.field<&GiftableFriend::giftType>();
}

namespace dataModel::social {

void SendGiftData::setGift(std::string type, uint32_t specId, uint32_t quantity)
{
    _giftType = std::move(type);
    _specId = specId;
    _quantity = quantity;
}

Value SendGiftData::data() const
{
    Value data = Value::map();
    auto setText = [&](const char* name, const std::string& text) {
        if (!text.empty())
            data.set(name, text);
    };
    if (_giftOfferId > 0)
        data.set("giftOfferId", _giftOfferId);
    if (isSet(productId) && productId != 0)
        data.set("productId", productId);
    if (_acceptedIds) // an empty list is sent, too
        data.set("acceptedIds", util::StringUtil::join(*_acceptedIds, ","));
    setText("recipientId", recipientId);
    setText("customMessage", customMessage);
    setText("customImage", customImage);
    if (!_giftType.empty() && _specId > 0 && _quantity > 0) {
        data.set("giftType", _giftType);
        data.set("specId", _specId);
        data.set("quantity", _quantity);
    }
    return data;
}

void GiftingOpportunity::describe(Describe<GiftingOpportunity>& c)
{
    c.fields<&GiftingOpportunity::id, &GiftingOpportunity::specId, &GiftingOpportunity::rewards>();
}

void GiftOffer::describe(Describe<GiftOffer>& c)
{
    using T = GiftOffer;
    c.base<GiftingOpportunity>();
    c.fields<&T::gifter, &T::customMessage, &T::customImage, &T::recipients>();
}

void SocialGift::describe(Describe<SocialGift>& c)
{
    using T = SocialGift;
    c.fields<&T::timestamp, &T::rewards, &T::customMessage, &T::customImage, &T::specId, &T::from, &T::to>();
}

void SocialGiftReceive::describe(Describe<SocialGiftReceive>& c)
{
    c.base<SocialGift>();
    c.field<&SocialGiftReceive::sender>();
}

void SocialGiftSend::describe(Describe<SocialGiftSend>& c)
{
    c.base<SocialGift>();
    c.field<&SocialGiftSend::receiver>();
}

void SendGiftResponse::describe(Describe<SendGiftResponse>& c)
{
    c.base<Response>();
    c.fields<&SendGiftResponse::currency, &SendGiftResponse::newBalance>();
}

}
