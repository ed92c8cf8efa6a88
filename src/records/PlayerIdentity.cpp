#include "records/PlayerIdentity.h"
#include "core/StringUtil.h"
#include "data/Hash.h"
#include "records/CurrencyType.h"
#include "records/Drink.h"
#include "reflect/Describe.h"
#include "texts/I18NManager.h"
#include <unicode/coll.h>

namespace dataModel {

namespace {

constexpr double hour = 3600000;

int rankOf(const PlayerSummary& player)
{
    return player.status == PlayerSummary::ONLINE ? 2
        : player.status == PlayerSummary::OFFLINE ? 1
        : player.status == PlayerSummary::INVITE  ? 0
                                                  : -1;
}

std::string lastNameOf(const PlayerSummary& player)
{
    const std::string name = player.fullName();
    return player.lastName.empty() ? name.substr(name.rfind(' ') + 1) : player.lastName;
}

}

bool PlayerIdentity::isLoggedInAsGuest() const
{
    return network == enums::Network::KESTRIMO_GAMES && util::StringUtil::lowerCase(_firstName.substr(0, 5)) == "guest";
}

std::string PlayerIdentity::abbreviatedName() const
{
    std::string name = _firstName; // without line breaks
    if (!lastName.empty()) {
        size_t end = 1;
        while (end < lastName.size() && (uint8_t(lastName[end]) & 0xC0) == 0x80)
            ++end;
        name += " " + lastName.substr(0, end) + (isBot() ? "" : ".");
    }
    std::ranges::replace_if(
        name, [](char c) { return uint8_t(c) < ' '; }, ' ');
    return shown(name);
}

bool PlayerIdentity::isCalled(const std::string& part) const
{
    // İpek and Işıl have other small letters than Ida: either pair counts.
    return std::ranges::any_of(std::array{U_FOLD_CASE_DEFAULT, U_FOLD_CASE_EXCLUDE_SPECIAL_I}, [&](uint32_t pairs) {
        const auto folded = [pairs](const std::string& text) { return icu::UnicodeString::fromUTF8(text).foldCase(pairs); };
        const icu::UnicodeString wanted = folded(part).trim();
        return wanted.isEmpty() || folded(fullName()).indexOf(wanted) >= 0 || folded(abbreviatedName()).indexOf(wanted) >= 0;
    });
}

std::string PlayerIdentity::getHouseSuit() const
{
    if (!isBot())
        return houseSuit;
    const double id = readNumber(userId);
    return std::isfinite(id) ? std::string(HOUSE_SUIT[size_t(std::fmod(std::abs(id), 4))]) : std::string();
}

void PlayerIdentity::computeHoursSinceLogin(double serverTime)
{
    hoursSinceLogin = lastLogin.isSet() ? clampToInt32(std::floor((serverTime - lastLogin.milliseconds) / hour)) : 999;
}

std::string PlayerIdentity::getGravatarImage(std::string_view service, std::string_view email)
{
    return std::string(service) + hash::md5(util::StringUtil::lowerCase(util::StringUtil::trim(email))) + "?s=200&d=identicon";
}

Ref<PlayerIdentity> PlayerIdentity::clone() const
{
    auto copy = make<PlayerIdentity>();
    copy->userId = userId;
    copy->_firstName = _firstName;
    copy->_fullName = _fullName;
    copy->lastName = lastName;
    copy->imageUrl = imageUrl;
    copy->network = network;
    copy->platform = platform;
    copy->networkUserId = networkUserId;
    copy->lastLogin = lastLogin;
    copy->locale = locale;
    copy->currentLogin = currentLogin;
    copy->houseSuit = houseSuit;
    return copy;
}

int PlayerSummary::compare(const PlayerSummary& a, const PlayerSummary& b)
{
    const int rankA = rankOf(a), rankB = rankOf(b);
    if (rankA < 0 || rankB < 0)
        return 0;
    if (rankA == 0 && rankB == 0)
        return a.chips > b.chips ? 1 : -1;
    return rankA < rankB ? -1 : rankA > rankB;
}

void PlayerSummary::sortForLists(std::vector<Ref<PlayerSummary>>& players)
{
    std::ranges::stable_sort(players, std::greater(), [](const Ref<PlayerSummary>& player) {
        const int rank = rankOf(*player);
        return std::pair(rank, rank == 0 && isSet(player->chips) ? player->chips : 0);
    });
}

void PlayerSummary::sortByLastName(std::vector<Ref<PlayerSummary>>& players)
{
    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<icu::Collator> collator(
        icu::Collator::createInstance(icu::Locale(util::i18n::I18NManager::localeId().c_str()), error));
    auto compare = [&](const std::string& a, const std::string& b) {
        return collator ? int(collator->compareUTF8(a, b, error)) : a.compare(b);
    };
    std::ranges::stable_sort(players, [&](const auto& a, const auto& b) {
        const int order = compare(lastNameOf(*a), lastNameOf(*b));
        return order ? order < 0 : compare(a->fullName(), b->fullName()) < 0;
    });
}

std::string PlayerSummary::profileText(std::string_view name) const
{
    const std::string* text = profileCustomFields.find(name);
    return text ? *text : std::string();
}

Date PlayerSummary::getViralSentTime(int32_t requestSpecId) const
{
    const Date* time = viralsSent.find(requestSpecId);
    return time ? *time : Date();
}

std::string GamePlayerIdentity::toString() const
{
    return PlayerIdentity::toString() + " seat:" + numberText(seatNum) + " tableBalance:" + numberText(tableBalance);
}

void PlayerIdentity::describe(Describe<PlayerIdentity>& c)
{
    using T = PlayerIdentity;
    c.fields<&T::userId, &T::lastName, &T::imageUrl, &T::network, &T::platform, &T::networkUserId, &T::lastLogin, &T::locale,
        &T::currentLogin, &T::houseSuit, &T::_online, &T::hoursSinceLogin>();
    c.property<&T::firstName, &T::setFirstName>();
    c.property<&T::fullName, &T::setFullName>();
}

void PlayerSummary::describe(Describe<PlayerSummary>& c)
{
    using T = PlayerSummary;
    c.base<PlayerIdentity>();
    c.fields<&T::suggestedBuddy, &T::status, &T::chips, &T::xp, &T::level, &T::viralsSent, &T::tableSpecId, &T::gameSpecClass,
        &T::vipPoints, &T::profileIsPrivate, &T::availableGiftName, &T::inboundViralCTR, &T::outboundViralCTR,
        &T::unopenedMysteryChests, &T::profileCustomFields, &T::balances, &T::availableGifts>();
}

void TablePlayer::removeDrink(int32_t instanceId, const spec::SpecReference& reference)
{
    const auto found = std::ranges::find_if(activeDrinks, [&](const auto& each) {
        return each && each->id == instanceId && each->specReference && each->specReference->specId == reference.specId;
    });
    if (found != activeDrinks.end())
        activeDrinks.erase(found);
}

void TablePlayer::describe(Describe<TablePlayer>& c)
{
    using T = TablePlayer;
    c.base<PlayerIdentity>();
    c.fields<&T::tournamentClass, &T::tournamentEntryId, &T::vipSpecId, &T::botsAllowed, &T::activeDrinks>();
}

void GamePlayerIdentity::describe(Describe<GamePlayerIdentity>& c)
{
    c.base<PlayerIdentity>();
    c.fields<&GamePlayerIdentity::tableBalance, &GamePlayerIdentity::seatNum>();
}

void GameReference::describe(Describe<GameReference>& c)
{
    c.fields<&GameReference::gameSpecClass, &GameReference::gameSpecId, &GameReference::gameId>();
}

}
