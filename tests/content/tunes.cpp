#include "Packer.h"
#include "Steps.h"
#include "support/TestDevice.h"

TEST(Tunes, PlayOnThePianoWhatNamesNoInstrument)
{
    TestHome home;
    pack::writeFile(home.path + "/content/sounds/song.abc",
        "X:1\nT:Song\nM:4/4\nL:1/4\nQ:1/4=240\nK:C\nV:1\n%%MIDI program 71\nc4|z4|z4|\"C\"z4|\n");
    const pack::Step steps[] = {pack::sounds};
    ASSERT_EQ(pack::pack(home.path + "/content", home.path + "/made", steps).errors, std::vector<std::string>());
    // 16 bits for each of two channels
    const Bytes played = pack::run({"lame", "--quiet", "--decode", "-t", home.path + "/made/app/assets/sounds/song.mp3", "-"});
    constexpr size_t fourthBar = size_t(3) * 44100 * 4;
    ASSERT_GT(played.size(), fourthBar);
    int loudest = 0;
    for (size_t at = fourthBar + 1; at < played.size(); at += 2) // the higher byte
        loudest = std::max(loudest, std::abs(int(int8_t(played.text()[at]))));
    EXPECT_GT(loudest, 10);
}
