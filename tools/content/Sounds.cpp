#include "Steps.h"
#include "data/Json.h"
#include <set>
#include <sstream>

// Makes tunes and effects. Tunes are ABC files, played with a sound font. Effects are lines of sox commands, which are mixed.
// Special lines in a tune: "%%effects reverb 40" applies effects of sox; "%%loop 962182s" is the length of the loop in samples,
// and what still sounds at its end is mixed into its beginning; "%%level -9" sets the volume in dB.
namespace pack {

namespace {

constexpr const char* orchestra = "/usr/share/sounds/sf3/MuseScore_General_Lite.sf3";
constexpr std::string_view effectsMark = "%%effects ", loopMark = "%%loop ", levelMark = "%%level ";

std::vector<std::string> words(const std::string& line)
{
    std::istringstream stream(line);
    std::vector<std::string> all;
    for (std::string word; stream >> word;)
        all.push_back(word);
    return all;
}

std::vector<std::string> linesOf(const Bytes& file)
{
    std::istringstream stream{std::string(file.text())};
    std::vector<std::string> lines;
    for (std::string line; std::getline(stream, line);)
        lines.push_back(line);
    return lines;
}

void append(std::vector<std::string>& command, const std::vector<std::string>& more)
{
    command.insert(command.end(), more.begin(), more.end());
}

void finish(Bench& bench, const std::string& sound, const std::vector<std::string>& effects, const std::string& made,
    const std::string& level = "-1.5")
{
    const std::string whole = bench.scratch("whole.wav"), file = bench.scratch("sound.mp3");
    std::vector<std::string> command = {"sox", "-R", sound, "-r", "44100", "-c", "2", "-b", "16", whole};
    append(command, effects);
    append(command, {"norm", level});
    run(command);
    run({"lame", "--quiet", "-V", "5", whole, file});
    bench.write(made, readFile(file));
}

// Commands for fluidsynth: whoever names no instrument plays the piano, as the accompaniment of chord symbols does. By itself,
// fluidsynth loads a piano for every voice, which takes longer than playing the tune.
std::string bandFor(const std::string& notes)
{
    std::string band = std::string("load ") + orchestra + " 0\nprog 9 0\n"; // the drums
    std::set<int> hasInstrument = {10};
    for (const std::string& event : linesOf(run({"mftext", notes}))) { // "Time=0  Program, chan=1 program=40"
        const bool isNote = event.find(" Note on,") != event.npos;
        if (!isNote && event.find(" Program,") == event.npos)
            continue;
        const int channel = std::atoi(event.c_str() + event.find("chan=") + std::string_view("chan=").size());
        if (hasInstrument.insert(channel).second && isNote)
            band += "prog " + std::to_string(channel - 1) + " 0\n";
    }
    return band;
}

void playTune(Bench& bench, const std::string& source, const std::string& made)
{
    const std::string score = bench.scratch("tune.abc"), notes = bench.scratch("tune.mid"), sound = bench.scratch("tune.wav");
    const std::string band = bench.scratch("band.txt");
    std::vector<std::string> effects;
    std::string plain, loop, level = "-1.5";
    for (const std::string& line : linesOf(bench.read(source))) {
        if (line.starts_with(effectsMark))
            append(effects, words(line.substr(effectsMark.size())));
        else if (line.starts_with(loopMark))
            loop = line.substr(loopMark.size());
        else if (line.starts_with(levelMark))
            level = line.substr(levelMark.size());
        else
            plain += line + "\n";
    }
    writeFile(score, plain);
    run({"abc2midi", score, "-silent", "-o", notes});
    writeFile(band, bandFor(notes));
    run({"fluidsynth", "-ni", "-q", "-o", "synth.dynamic-sample-loading=1", "-o", "synth.default-soundfont=", "-o",
        "player.reset-synth=0", "-f", band, "-g", "0.7", "-r", "44100", "-T", "wav", "-F", sound, notes});
    if (loop.empty())
        return finish(bench, sound, effects, made, level);
    const std::string first = bench.scratch("first.wav"), rest = bench.scratch("rest.wav"), around = bench.scratch("around.wav");
    run({"sox", "-R", sound, first, "trim", "0", "=" + loop});
    run({"sox", "-R", sound, rest, "trim", "=" + loop});
    run({"sox", "-R", "-m", "-v", "1", first, "-v", "1", rest, around, "trim", "0", "=" + loop});
    finish(bench, around, effects, made, level);
}

void makeEffect(Bench& bench, const std::string& source, const std::string& made)
{
    std::vector<std::string> layers;
    for (const std::string& line : linesOf(bench.read(source))) {
        if (line.empty() || line.starts_with('#'))
            continue;
        layers.push_back(bench.scratch("layer" + std::to_string(layers.size()) + ".wav"));
        std::vector<std::string> command = {"sox", "-R", "-n", "-r", "44100", "-c", "2", "-b", "24", layers.back()};
        append(command, words(line));
        run(command);
    }
    if (layers.empty())
        throw SourceError(source, "an effect without a sound");
    if (layers.size() == 1)
        return finish(bench, layers[0], {}, made);
    const std::string mixed = bench.scratch("mixed.wav");
    std::vector<std::string> command = {"sox", "-R", "-m"};
    append(command, layers);
    command.push_back(mixed);
    run(command);
    finish(bench, mixed, {}, made);
}

std::vector<Task> tasks(const Files& files)
{
    std::vector<Task> all;
    auto madeFrom = [](const std::string& source) {
        const std::string path = source.substr(0, source.rfind('.')) + ".mp3";
        return (path.starts_with("sounds/SlotThemes/") ? "served/" : "app/assets/") + path;
    };
    for (const std::string& source : files.list("sounds", ".abc"))
        all.push_back({source, {source}, [=](Bench& bench) { playTune(bench, source, madeFrom(source)); }});
    for (const std::string& source : files.list("sounds", ".sox"))
        all.push_back({source, {source}, [=](Bench& bench) { makeEffect(bench, source, madeFrom(source)); }});
    if (files.has("sounds/soundList.json"))
        all.push_back({"sounds/soundList.json", {"sounds/soundList.json"}, [](Bench& bench) {
                           bench.write("app/assets/soundData/soundList.json", json::write(bench.json(bench.sources()[0])));
                       }});
    return all;
}

}

const Step sounds{"sounds", __FILE__, tasks};

}
