#pragma once
#include "core/IStatsController.h"
#include "net/scripted/ScriptedTransport.h"
#include "resources/ResourceManager.h"
#include "support/TestScreen.h"

// Measures are only written down.
class Tally : public Object, public service::IStatsController {
public:
    void event(const service::Counter& counter, uint32_t value, double) override
    {
        samples.push_back(counter.action + " " + counter.label + (counter.qualifier.empty() ? "" : " " + counter.qualifier));
        values.push_back(value);
    }
    std::vector<std::string> samples;
    std::vector<uint32_t> values;
};

// The game with its resources, and two content hosts that have what the test puts there.
struct Scene : TestScreen {
    Scene();

    using Lines = std::vector<std::string>;
    Lines asked(); // the files that were asked for since the last time, by their paths
    // Keeps what was told to whom: "Common loaded"
    template <class T> Callback<T&> tell(std::string who = {})
    {
        return scope.bind([this, who](T& resource) { told.push_back((who.empty() ? resource.name() : who) + " loaded"); });
    }
    template <class T> Callback<T&> tellFailure(std::string who = {})
    {
        return scope.bind([this, who](T& resource) { told.push_back((who.empty() ? resource.name() : who) + " failed"); });
    }
    Lines takeTold() { return std::exchange(told, {}); }
    void writeApp(const std::string& file, const Bytes&); // what came with the game
    Lines profile() const; // "id - holders"
    Lines logged();

    std::map<std::string, Bytes> files; // by path
    std::map<std::string, int> failures; // how often a file is not given out before it is
    std::string contentType = "image/webp";
    double delay = 0, lasts = 0; // seconds until a file comes, and until all of it is there

private:
    resources::ResourceManager& install();
    net::ScriptedTransport* _server = nullptr;
    size_t _asked = 0;

public:
    resources::ResourceManager& resources;
    Tally& tally;
    Lines told;
    Scope scope;
};

// Pictures of one colour, and descriptions of them.
display::Bitmap plainPicture(int width, int height, Color);
Bytes atlasDescription(std::string_view folder, std::string_view scale = "1"); // of a picture 16 x 8: Left, Right and a colour
Bytes fontDescription(); // the letter A, for the same picture
Bytes text(std::string);
