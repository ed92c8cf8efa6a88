#include "Casino.h"
#include "Contests.h"
#include "base/Error.h"
#include "base/Numbers.h"
#include "data/Hash.h"
#include "data/Json.h"
#include <algorithm>

// Posts and pictures that players publish on the social network.
namespace house {

namespace {

// A text in the guest's language, with their name for "{0}". The signs around it keep an Arabic name from turning the text.
Value textOf(const Turn& turn, const Value& reference)
{
    std::string said = turn.casino.shelf().said(reference.text(), turn.guest.locale);
    if (const size_t name = said.find("{0}"); name != said.npos)
        said.replace(name, 3, "\u2068" + turn.guest.name + "\u2069");
    return said;
}

Answer buildFeed(Turn& turn)
{
    const int id = toInt32(turn.request.form.number("feedSpecId"));
    const Value& kind = turn.casino.shelf().spec("ViralFeedSpec", id);
    if (kind.isNone())
        return turn.fail("There is no such post");
    return Value::map({{"specId", id}, {"name", textOf(turn, kind["name"])}, {"caption", textOf(turn, kind["name"])},
        {"description", textOf(turn, kind["description"])}, {"ref", kind["ref"]},
        {"picture", "https://content1.vesperoll.example/content/" + kind["picture"].toText()},
        {"link", "https://social.vesperoll.example/vesperoll/feed/" + std::to_string(id) + "?code=" + turn.guest.id},
        {"to", turn.request.form.text("to")}, {"actions", Value::list()}});
}

// The parts of a multipart form, by name.
std::map<std::string, Bytes, std::less<>> partsOf(const Bytes& body)
{
    std::map<std::string, Bytes, std::less<>> parts;
    const std::string_view text = body.text();
    const std::string line = "\r\n" + std::string(text.substr(0, text.find("\r\n")));
    for (size_t at = 0; at < text.size();) {
        const size_t name = text.find("name=\"", at), begin = text.find("\r\n\r\n", at), end = text.find(line, begin);
        if (name == text.npos || begin == text.npos || end == text.npos || name > begin)
            break;
        parts[std::string(text.substr(name + 6, text.find('"', name + 6) - name - 6))] = body.slice(begin + 4, end - begin - 4);
        at = end + line.size();
    }
    return parts;
}

Answer uploadCredentials(Turn& turn)
{
    const std::string secret = newSecret();
    turn.guest.profile.uploadKey = "players/" + secret + ".jpg";
    return Value::map({{"bucketURL", "https://vsr.vesperoll.example/storage"}, {"formKey", turn.guest.profile.uploadKey},
        {"formCredential", "house"}, {"formAlgorithm", "AWS4-HMAC-SHA256"}, {"formDate", "20200101T000000Z"},
        {"securityToken", secret}, {"encodedPolicy", "e30="}, {"signature", secret}, {"filename", "picture.jpg"}});
}

Answer store(OpenTurn& turn)
{
    const auto parts = partsOf(turn.request.body);
    const auto key = parts.find("key"), file = parts.find("file");
    const bool isExpected = key != parts.end() && file != parts.end() && !key->second.isEmpty()
        && turn.casino.find([&](const Guest& guest) { return guest.profile.uploadKey == key->second.text(); });
    if (!isExpected)
        return Reply{.status = 403};
    turn.casino.pictures[std::string(key->second.text())] = file->second;
    return Reply{.status = 204};
}

}

void serveSocial(Routes& routes)
{
    routes.post("getImageUploadCredentials", uploadCredentials);
    routes.open("storage", store);
    routes.post("profilepic/upload", [](Turn& turn) {
        const std::string_view address = turn.request.form.text("profileUrl");
        if (std::ranges::none_of(
                turn.casino.pictures, [&](const auto& each) { return address.find(each.first) != address.npos; }))
            return turn.fail("There is no such picture");
        if (turn.guest.picture.empty())
            turn.guest.addBonus("PROFILE_PIC");
        turn.guest.picture = address;
        return Value::map();
    });
    routes.post("common/buildFeed", buildFeed);
    routes.post("common/feedSent", [](Turn& turn) {
        const int id = toInt32(turn.request.form.number("feedSpecId"));
        if (turn.casino.shelf().spec("ViralFeedSpec", id).isNone())
            return turn.fail("There is no such post");
        turn.guest.friends.feedsSent[id] = turn.casino.now();
        return Value::map();
    });
    routes.quiet({"common/ogSent"});
    routes.post("common/claimTournamentBounty", [](Turn& turn) {
        contests::payBounty(turn);
        return turn.text("[]", "application/json");
    });
    // Posts have no gifts yet.
    routes.post("common/ogRewardClaim", [](Turn&) {
        return Value::map({{"status", "FAIL"}, {"messageTxnBundle", "Virals"}, {"messageTxnKey", "og_gone"}});
    });
}

}
