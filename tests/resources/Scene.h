#pragma once
#include "core/IStatsController.h"
#include "net/scripted/ScriptedTransport.h"
#include "resources/ResourceManager.h"
#include "support/TestScreen.h"

// Records all statistics.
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

// The game's resources, with two content hosts whose files the test provides.
struct Scene : TestScreen {
    Scene();

    using Lines = std::vector<std::string>;
    Lines asked(); // paths of the files requested since the last call
    // Callbacks that record their resource, as in "Common loaded".
    template <class T> Callback<T&> tell(std::string who = {})
    {
        return scope.bind([this, who](T& resource) { told.push_back((who.empty() ? resource.name() : who) + " loaded"); });
    }
    template <class T> Callback<T&> tellFailure(std::string who = {})
    {
        return scope.bind([this, who](T& resource) { told.push_back((who.empty() ? resource.name() : who) + " failed"); });
    }
    Lines takeTold() { return std::exchange(told, {}); }
    void writeApp(const std::string& file, const Bytes&); // a file that ships with the game
    Lines profile() const; // resources in memory, as "id - holders"
    Lines logged();

    std::map<std::string, Bytes> files; // by path
    std::map<std::string, int> failures; // how often a file's request fails before it succeeds
    std::map<std::string, int> breaks; // how often the line breaks in the middle of a file
    bool isCut = false; // there is no network
    std::string contentType = "image/webp";
    double delay = 0, lasts = 0; // seconds until a file begins to arrive, and until it is complete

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

// A picture of one colour, and descriptions of pictures.
display::Bitmap plainPicture(int width, int height, Color);
// For a picture of 16 x 8 pixels: Left, Right and a colour.
Bytes atlasDescription(std::string_view folder, std::string_view scale = "1");
Bytes fontDescription(); // the letter A, on the same picture
Bytes text(std::string);
