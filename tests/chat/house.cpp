#include "Talk.h"
#include "support/game/TestGame.h"

namespace {

house::Talk::Speaker speaker(const char* id, const char* name)
{
    return {Value::map({{"userId", id}, {"firstName", name}}), 1};
}

std::vector<std::string> saidBy(const house::Talk& talk, std::string_view id)
{
    std::vector<std::string> lines;
    const Value all = talk.said().since(0);
    for (const Value& each : all.items()) {
        if (each["sender"]["userId"] == Value(id))
            lines.push_back(each["message"].toText());
    }
    return lines;
}

}

TEST(Talk, WhoIsNamedAnswersAndWhoHasLeftDoesNot)
{
    const std::vector<house::Talk::Speaker> others{speaker("901", "Marlow"), speaker("923", "Yara"), speaker("-41", "Pip")};
    const auto guest = speaker("5", "Guest");
    const Value character = packedShelf().spec("ChattyPersonality", 6)["chat"];
    house::Talk talk(packedShelf(), "de_DE", 1'000'000);
    EXPECT_TRUE(talk.hear(guest, "Viel Glück, yara!", others, 1'000'000));
    talk.playOn(1'000'000);
    EXPECT_EQ(talk.said().since(0).size(), 1u) << "it takes a moment to write";
    talk.playOn(1'010'000);
    EXPECT_EQ(saidBy(talk, "923"), std::vector<std::string>{character["de_luck"][0].toText()});
    EXPECT_EQ(talk.said().since(0).size(), 2u);

    EXPECT_TRUE(talk.hear(guest, "And you, Yara?", others, 1'020'000));
    talk.leave("923");
    talk.playOn(1'040'000);
    EXPECT_EQ(saidBy(talk, "923").size(), 1u);

    talk.admire(others, 1'050'000);
    talk.playOn(1'070'000);
    EXPECT_GE(talk.said().since(1'050'000).size(), 1u) << "somebody is always pleased";
    for (int i = 0; i < 4; ++i)
        EXPECT_TRUE(talk.hear(guest, "Me again", {}, 1'080'000 + i));
    EXPECT_FALSE(talk.hear(guest, "Me again", {}, 1'081'000));
    EXPECT_TRUE(talk.hear(guest, "Me again", {}, 1'087'000));
}

TEST(Talk, NobodyRepeatsWhatWasJustSaid)
{
    constexpr double second = 1000, minute = 60 * second;
    std::vector<house::Talk::Speaker> others;
    for (const char* id : {"901", "905", "922", "923", "-41", "-42"})
        others.push_back(speaker(id, id));
    house::Talk talk(packedShelf(), "en_US", 0);
    std::map<std::string, double> last;
    double heard = 0;
    for (size_t turn = 0; turn < 300; ++turn) {
        constexpr const char* occasions[] = {"hello", "idle", "win", "bingo"};
        const double now = double(turn) * 30 * second;
        talk.react(others[turn % others.size()], occasions[turn % std::size(occasions)], others, now);
        if (turn % 7 == 0)
            talk.hear(speaker("5", "Guest"), "Thank you", others, now);
        talk.playOn(now);
        const Value lines = talk.said().since(heard);
        heard = talk.said().last();
        for (const Value& line : lines.items()) {
            const std::string said = line["message"].toText();
            if (line["sender"]["userId"] == Value("5") || said.starts_with(':')) // the guest, and smileys
                continue;
            const auto before = last.find(said);
            EXPECT_TRUE(before == last.end() || now - before->second > 9 * minute) << said;
            last[said] = now;
        }
    }
    EXPECT_GT(last.size(), 40u);
}

TEST(Talk, AnswersFitInEachLanguage)
{
    const Value sunshine = speaker("901", "Marlow").who, quietOne = speaker("907", "Mateo").who;
    for (const char* locale : {"en_US", "fr_FR", "ja_JP", "ar"}) {
        house::Talk talk(packedShelf(), locale, 0, false);
        for (const auto& [bundle, key] : {std::pair("Poker", "quickChat_4"), {"Social", "floater_popup_thank_you"}}) {
            const std::string thanks = packedShelf().text(bundle, key, locale);
            EXPECT_EQ(talk.replyTo(thanks, sunshine), "Always!") << locale << " " << thanks;
            EXPECT_EQ(talk.replyTo(thanks, quietOne), "gladly") << "letters have no smileys";
        }
        EXPECT_EQ(talk.replyTo("Hi!", quietOne), "hi :)");
    }
}
