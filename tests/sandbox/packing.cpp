#include "Packer.h"
#include "support/TestDevice.h"
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace {

// A typical step: each sheet becomes a picture, and a list names all pictures.
std::vector<pack::Task> drawings(const pack::Files& files)
{
    std::vector<pack::Task> tasks;
    for (const std::string& path : files.list("art", ".svg")) {
        tasks.push_back({path, {"art/palette.txt", path}, [](pack::Bench& bench) {
                             const std::string& sheet = bench.sources()[1];
                             if (bench.read(sheet).isEmpty())
                                 throw pack::SourceError(sheet, "the frame \"Moon\" is missing");
                             bench.write("app/" + sheet, bench.read("art/palette.txt"));
                         }});
    }
    return tasks;
}

std::vector<pack::Task> lists(const pack::Files& files)
{
    return {{"list", files.list("app"), [](pack::Bench& bench) {
                 std::string names;
                 for (const std::string& source : bench.sources())
                     names += source + " ";
                 bench.write("served/list", names);
             }}};
}

class Packing : public testing::Test {
protected:
    Packing()
    {
        home.write("content/art/palette.txt", "dusk");
        home.write("content/art/one.svg", "one");
        home.write("content/art/sea/two.svg", "two");
    }
    pack::Outcome packAll()
    {
        const pack::Step steps[] = {{"drawings", __FILE__, drawings}, {"lists", __FILE__, lists}};
        return pack::pack(home.path + "/content", home.path + "/made", steps);
    }
    std::string made(const std::string& path) const
    {
        std::ifstream file(home.path + "/made/" + path);
        return file ? std::string{std::istreambuf_iterator<char>(file), {}} : "none";
    }
    TestHome home;
};

}

TEST_F(Packing, MakesOnlyWhatHasChanged)
{
    EXPECT_EQ(packAll().made, 3);
    EXPECT_EQ(made("served/list"), "app/art/one.svg app/art/sea/two.svg ");
    EXPECT_EQ(packAll().made, 0);

    home.write("content/art/one.svg", "another one");
    EXPECT_EQ(packAll().made, 1) << "the picture came out as before, so the list stands";

    home.write("content/art/palette.txt", "a brighter dusk");
    EXPECT_EQ(packAll().made, 3);
    EXPECT_EQ(made("app/art/one.svg"), "a brighter dusk");

    std::filesystem::remove(home.path + "/made/app/art/one.svg");
    EXPECT_EQ(packAll().made, 1);
    std::filesystem::remove(home.path + "/content/art/one.svg");
    packAll();
    EXPECT_EQ(made("app/art/one.svg"), "none");
    EXPECT_EQ(made("served/list"), "app/art/sea/two.svg ");
}

TEST_F(Packing, GoesOnWhereItWasStopped)
{
    const pack::Step steps[]
        = {{"drawings", __FILE__, drawings}, {"stop", __FILE__, [](const pack::Files&) -> std::vector<pack::Task> { throw 0; }}};
    EXPECT_ANY_THROW(pack::pack(home.path + "/content", home.path + "/made", steps));
    home.write("made/.scratch/7/tune.wav", "half a tune");
    EXPECT_EQ(packAll().made, 1) << "only the list";
    EXPECT_EQ(made(".scratch/7/tune.wav"), "none");
}

TEST_F(Packing, ForgetsAChangeThatWasUndoneAfterAStop)
{
    packAll();
    home.write("content/art/one.svg", "another one");
    const pack::Step steps[] = {{"drawings", __FILE__, [](const pack::Files& files) {
                                     std::vector<pack::Task> tasks = drawings(files);
                                     for (pack::Task& task : tasks)
                                         task.make = [](pack::Bench& bench) {
                                             bench.write("app/art/one.svg", "another picture");
                                             throw 0;
                                         };
                                     return tasks;
                                 }}};
    EXPECT_ANY_THROW(pack::pack(home.path + "/content", home.path + "/made", steps));
    home.write("content/art/one.svg", "one");
    packAll();
    EXPECT_EQ(made("app/art/one.svg"), "dusk");
}

TEST_F(Packing, ErrorsNameTheFileAndTheRestIsMade)
{
    home.write("content/art/one.svg", "");
    for (int time = 0; time < 2; ++time) {
        EXPECT_EQ(packAll().errors, std::vector<std::string>{"art/one.svg: the frame \"Moon\" is missing"});
        EXPECT_EQ(made("served/list"), "app/art/sea/two.svg ");
    }
    home.write("content/art/one.svg", "one");
    EXPECT_TRUE(packAll().errors.empty());
    EXPECT_EQ(made("served/list"), "app/art/one.svg app/art/sea/two.svg ");
}

TEST_F(Packing, ProgramsRunWithoutAShell)
{
    EXPECT_EQ(pack::run({"printf", "%s", "$HOME; `ls` 'x'"}).text(), "$HOME; `ls` 'x'");
    EXPECT_THROW(pack::run({"no such program"}), Error);
    EXPECT_THROW(pack::run({"sox", "-n", "-r", "44100", "-t", "raw", "/dev/full", "synth", "9"}), Error);
    try {
        pack::run({"ls", home.path + "/nowhere"});
        ADD_FAILURE() << "it cannot work";
    } catch (const Error& error) {
        EXPECT_NE(error.message().find("nowhere"), std::string::npos);
    }
}
