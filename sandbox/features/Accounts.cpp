#include "Calendar.h"
#include "Casino.h"
#include "People.h"
#include "base/Text.h"
#include "guest/Missions.h"

namespace house {

namespace {

bool isId(std::string_view text)
{
    return !text.empty() && text.size() <= 9 && text[0] != '0' && text.find_first_not_of("0123456789") == text.npos;
}

// Clients remember their account id. If the server has lost its file of guests, it creates the account again, at level 6 so that
// the player isn't treated as a beginner.
Guest* guestOf(Casino& casino, std::string_view id)
{
    constexpr int level = 6;
    if (Guest* known = casino.guest(id))
        return known;
    if (!isId(id) || !neighbour(casino.shelf(), id).isNone())
        return nullptr;
    Guest& back = casino.open(std::string(id));
    for (const Value& step : casino.shelf().spec("LevelSpec", 1)["xpToNextLevel"].items()) {
        if (back.level() < level)
            back.xp += step.toNumber();
    }
    return &back;
}

// A simple check for an e-mail address.
bool isAddress(std::string_view text)
{
    const size_t at = text.find('@'), dot = text.rfind('.');
    return at != text.npos && at > 0 && text.find('@', at + 1) == text.npos && dot != text.npos && dot > at + 1
        && dot + 1 < text.size() && std::ranges::none_of(text, [](char letter) { return uint8_t(letter) <= ' '; });
}

// Keyboards add a blank to an address that they complete.
std::string_view emailIn(const Fields& form)
{
    const std::string_view typed = form.text("email");
    return typed.substr(0, typed.find_last_not_of(' ') + 1);
}

Guest* findByEmail(Casino& casino, std::string_view email)
{
    return email.empty() ? nullptr : casino.find([&](const Guest& guest) { return guest.access.email == email; });
}

Answer create(OpenTurn& turn, const std::deque<std::string>& tokens)
{
    const Fields& form = turn.request.form;
    if (std::ranges::find(tokens, form.text("createToken")) == tokens.end())
        return turn.fail("This device has not asked for an account");
    const std::string_view email = emailIn(form);
    if (!form.text("email").empty() && !isAddress(email))
        return turn.fail("This is no e-mail address");
    if (const Guest* owner = findByEmail(turn.casino, email)) { // the same player, if the first answer got lost on its way
        if (owner->access.password.empty() || !opens(form.text("password"), owner->access.password))
            return turn.fail("There is an account with this e-mail address");
        return Value::map({{"kesId", owner->id}});
    }
    constexpr size_t longestName = 100; // bytes
    const std::string name = form.text("name", longestName);
    // A device has one account without e-mail address for each name; creating it again returns the same one.
    const std::string device(form.text("email").empty() ? form.text("zazDevice") : "");
    Guest* known = device.empty()
        ? nullptr
        : turn.casino.find([&](const Guest& guest) { return guest.access.device == device && guest.name == name; });
    Guest& guest = known ? *known : turn.casino.open();
    if (!name.empty())
        guest.name = name;
    guest.access.email = email;
    guest.access.password = lockedPassword(form.text("password"));
    guest.access.device = device;
    if (!known && !guest.access.email.empty())
        guest.addBonus("EMAIL_ADDRESS");
    if (!known && form.text("optIn") == "true") {
        guest.access.emailOptedIn = true;
        guest.addBonus("EMAIL_OPT_IN");
    }
    return Value::map({{"kesId", guest.id}});
}

// The account that a login may use, or null. An account without e-mail address, password or network id belongs to the first
// device that uses it.
Guest* findLogin(OpenTurn& turn)
{
    const Fields& form = turn.request.form;
    Guest* guest = form.has("email") ? findByEmail(turn.casino, emailIn(form)) : guestOf(turn.casino, form.text("kesId"));
    if (!guest)
        return nullptr;
    Access& access = guest->access;
    if (form.has("kesPw"))
        return access.takesPassword(form.text("kesPw")) ? guest : nullptr;
    const std::string device(form.text("zazDevice"));
    const bool hasToken = form.has("kesOtl") && access.hasToken(device);
    const bool hasSecret = !access.email.empty() || !access.password.empty() || !guest->networkId.empty();
    if (hasToken ? !access.takesToken(device, form.text("kesOtl")) : form.has("email") || hasSecret)
        return nullptr;
    if (!hasSecret && access.device.empty())
        access.device = device;
    return hasToken || access.device == device ? guest : nullptr;
}

Guest* findFriend(OpenTurn& turn)
{
    const std::string networkId(turn.request.form.text("facebookId"));
    // The simulated network gives this token.
    if (networkId.empty() || turn.request.form.text("authToken") != "person-" + networkId)
        return nullptr;
    if (Guest* known = turn.casino.find([&](const Guest& guest) { return guest.networkId == networkId; }))
        return known;
    Guest& guest = turn.casino.open({}, "FACEBOOK");
    guest.networkId = networkId;
    const Value people = turn.casino.shelf().json("people.json");
    for (const Value& person : people["people"].items()) {
        if (person["id"].text() == networkId) {
            guest.name = person["name"].toText();
            guest.access.email = person["email"].textOr("");
            guest.picture = person["picture"].textOr("");
        }
    }
    return &guest;
}

// Writes an e-mail with a new password. Until that is used, the old one stays valid, because anybody can ask for this.
Answer sendPassword(OpenTurn& turn, Value& letters)
{
    constexpr size_t length = 8;
    const std::string_view email = emailIn(turn.request.form);
    if (Guest* guest = findByEmail(turn.casino, email); guest && !guest->access.password.empty()) {
        const std::string password = newSecret().substr(0, length);
        guest->access.sentPassword = lockedPassword(password);
        letters.add(Value::map({{"to", email}, {"password", password}}));
    }
    return Value::map();
}

// The experiments of a guest. Players of the social network see ads for other games from their second day on. The client then
// shows one in each lobby, so whoever has seen them is left in peace for a week.
Value tagsFor(const OpenTurn& turn, Guest& guest)
{
    constexpr const char* missions = "exp.daily_challenges.on";
    constexpr double betweenAds = 7 * 86'400'000.; // milliseconds
    const int days = guest.daysKnown(turn.casino.now());
    Value tags
        = Value::list({"exp.announcer_sounds.on", "exp.big_win_screenshot.attached_photo", "exp.bustout_mobile_offerwall.on",
            "exp.applovin_show_ads.v1", "exp.poker.on", "exp.keno.on", "exp.bingo.on", "exp.new_player_entry.mapLobby"});
    for (const std::string& tag : turn.casino.plan().tags())
        tags.add(tag);
    if (!guest.networkId.empty() && days > 0 && turn.casino.now() - guest.seen.lastAd > betweenAds) {
        for (const char* tag : {"exp.all_xpromos.on", "exp.xpromo_tidepool.install"})
            tags.add(tag);
    }
    if (const Season season = seasonAt(turn.casino.now()); !season.theme.empty()) {
        for (const char* tag : {"exp.holiday_bonus_amount_buyer.p50", "exp.holiday_bonus_amount_nonbuyer.p50"})
            tags.add(tag);
        tags.add("exp.holiday_theme." + std::string(season.theme));
    }
    if (turn.casino.rules.hasTour) {
        guest.missions.takeTurns(turn.casino.now());
        if (guest.missions.areOn)
            tags.add(missions);
    }
    guest.missions.areOn = std::ranges::find(tags.items(), Value(missions)) != tags.items().end();
    return tags;
}

Answer login(OpenTurn& turn)
{
    const bool isSocial = turn.request.form.has("authToken");
    Guest* guest = isSocial ? findFriend(turn) : findLogin(turn);
    if (!guest)
        return turn.fail("The e-mail address or the password is wrong");
    guest->onlyGame = turn.request.form.text("onlyGame");
    if (!guest->isHere(turn.casino.now())) // otherwise the client has only renewed the session
        tellFriends(turn.casino, *guest, Value::map({{"type", "Haaaay"}}));
    turn.cookie = turn.casino.admit(*guest, std::string(turn.request.form.text("zazDevice")), turn.request.session,
        turn.request.form.text("staysInGame") == "true");
    turn.known = guest;
    turn.bringsNews = isSocial;
    Value answer = Value::map({{"userId", guest->id}, {"sessionStartTime", turn.casino.now()}, {"tags", tagsFor(turn, *guest)},
        {"newUser", std::exchange(guest->access.isNew, false)}, {"totalPurchaseAmountInUSD", guest->spending.total}});
    if (isSocial) { // the client doesn't ask for the rest of "common/playerData" after this
        answer.set("player", guest->record());
        answer.set("totalPurchasedToday", guest->spending.today(turn.casino.now()));
        answer.set("emailOptedIn", guest->access.emailOptedIn);
    }
    return answer;
}

Answer playerData(Turn& turn)
{
    if (turn.request.form.text("newContext") == "true")
        turn.guest.access.contextId = newSecret();
    turn.guest.sales.sort(turn.casino.now());
    turn.guest.bingo.refillBeans();
    // Each lobby asks for this. Whoever comes there without chips, and hasn't taken the free ones, is offered them again.
    constexpr double minute = 60'000;
    if (turn.guest.chips < Guest::cheapestSpin && turn.guest.help.isDueChips(turn.casino.now())
        && turn.casino.now() - turn.guest.help.offered > minute)
        turn.guest.help.offered = 0;
    return Value::map({{"player", turn.guest.record()}, {"totalPurchasedToday", turn.guest.spending.today(turn.casino.now())},
        {"totalPurchaseAmountInUSD", turn.guest.spending.total}, {"emailOptedIn", turn.guest.access.emailOptedIn},
        {"showXPromo", false}, {"isIpadPlayer", false}});
}

}

void serveAccounts(Routes& routes)
{
    // The last ones stay valid, because several players may create their accounts at the same time.
    auto createTokens = std::make_shared<std::deque<std::string>>();
    routes.open("user/requestcreate", [createTokens](OpenTurn& turn) {
        constexpr size_t keptTokens = 64;
        createTokens->push_back(newSecret());
        if (createTokens->size() > keptTokens)
            createTokens->pop_front();
        return turn.text(createTokens->back());
    });
    routes.open("user/create", [createTokens](OpenTurn& turn) { return create(turn, *createTokens); });
    routes.open("user/requestotl", [](OpenTurn& turn) {
        std::string token = newSecret();
        // The guest may have logged in on another device a moment ago. This one needs a valid token nevertheless.
        if (const auto [guest, device] = turn.casino.loginOf(turn.request.session); guest)
            guest->access.giveToken(device, token);
        return turn.text(token);
    });
    routes.open("user/status", [](OpenTurn& turn) -> Answer {
        if (const std::string_view id = turn.request.form.text("kesId"); !isId(id) && !turn.casino.guest(id))
            return turn.fail("There is no such account");
        return Value::map({{"userStatus", "ACTIVE"}});
    });
    routes.open("user/login", login);
    routes.open("user/logout", [](OpenTurn& turn) {
        turn.known = nullptr; // nobody reads this answer: what the player hasn't heard yet waits for the next login
        return Value::map();
    });
    for (const char* path : {"user/verify", "user/reverify", "user/setidentity"})
        routes.open(path, [](OpenTurn&) { return Value::map(); });
    const auto letters = std::make_shared<Value>(Value::list()); // that the player's mail program hasn't fetched yet
    routes.open("user/resetpassword", [letters](OpenTurn& turn) { return sendPassword(turn, *letters); });
    routes.open("kits/mail", [letters](OpenTurn&) { return Value::map({{"letters", std::exchange(*letters, Value::list())}}); });

    routes.post("common/playerData", playerData);
    routes.post("common/emailoptout", [](Turn& turn) {
        turn.guest.access.emailOptedIn = turn.request.form.text("optout") == "false";
        return Value::map();
    });
    routes.post("common/setAppRatingPromptElligibility", [](Turn& turn) {
        turn.guest.seen.mayBeAskedForStars = turn.request.form.text("elligible") == "true";
        return Value::map();
    });
    routes.quiet({"common/gcmDeviceID", "bj/sendXpromoEmail"});
    routes.post("common/setlocale", [](Turn& turn) {
        turn.guest.locale = turn.request.form.text("locale");
        return Value::map();
    });
}

}
