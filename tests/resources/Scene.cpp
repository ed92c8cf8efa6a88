#include "resources/Scene.h"
#include "app/Features.h"
#include "core/ConsoleModel.h"
#include "core/DeviceProfile.h"
#include "core/GraphicsUtil.h"
#include "device/DeviceInfo.h"
#include "net/Net.h"
#include "viewLayout/ViewLayout.h"
#include <filesystem>
#include <fstream>

using namespace net;

namespace {

// Extracts "images2/Common.webp" from both kinds of addresses.
std::string pathOf(const std::string& address)
{
    if (size_t at = address.find("orig="); at != address.npos)
        return address.substr(at + 5);
    const size_t path = address.find('/', 8) + 1;
    return address.substr(path, address.find('?') - path);
}

}

Scene::Scene()
    : TestScreen({64, 48})
    , resources(install())
    , tally(dynamic_cast<Tally&>(injector.get<service::IStatsController>()))
{
}

resources::ResourceManager& Scene::install()
{
    auto transport = std::make_unique<ScriptedTransport>(*this);
    _server = transport.get();
    _server->answerWith([this](const WireRequest& request) -> WireAnswer {
        if (isCut)
            return {{.end = HttpAnswer::NoConnection, .errorText = "a tunnel"}, delay};
        const std::string path = pathOf(request.address.text);
        auto file = files.find(path);
        if (file == files.end() || failures[path]-- > 0)
            return {{.end = HttpAnswer::BadStatus, .errorText = "not there", .status = 404}, delay};
        const auto end = breaks[path]-- > 0 ? HttpAnswer::Broken : HttpAnswer::Complete;
        return {{.end = end, .status = 200, .headers = {{"Content-Type", contentType}}, .body = file->second}, delay, lasts};
    });
    installNet(*this, std::move(transport));
    features::installCore(*this);
    injector.get<device::DeviceInfo>().application.domain = "maker.example";
    injector.value("https://game.maker.example/", "serverUrl");
    injector.value("1.2.3", "appVersion");
    injector.value(time.epochMilliseconds(), "gameStartTime");
    injector.value("https://one.maker.example/ https://two.maker.example/", "assetUrls");
    injector.value("1", "buildStamp");
    features::installServer(*this);
    injector.bind<service::IStatsController, Tally>();
    features::installViewLayout(*this);
    features::installResources(*this);
    viewLayout::ViewLayout::useDevice(util::DEVICE_PROFILE_IPAD, *display, {64, 48});
    util::GraphicsUtil::useDownsample = false;
    return injector.get<::resources::ResourceManager>();
}

Scene::Lines Scene::asked()
{
    Lines names;
    for (; _asked < _server->requests().size(); ++_asked)
        names.push_back(pathOf(_server->requests()[_asked].address.text));
    return names;
}

Scene::Lines Scene::logged()
{
    Lines lines;
    for (const auto& line : injector.get<model::ConsoleModel>().consoleHistory())
        lines.push_back(line.text);
    return lines;
}

void Scene::writeApp(const std::string& file, const Bytes& content)
{
    const std::filesystem::path place = options.content + "/" + file;
    std::filesystem::create_directories(place.parent_path());
    std::ofstream(place) << content.text();
}

Scene::Lines Scene::profile() const
{
    Lines lines;
    std::string line;
    for (std::istringstream text(resources.profile()); std::getline(text, line);)
        lines.push_back(line);
    return lines;
}

display::Bitmap plainPicture(int width, int height, Color color)
{
    display::Bitmap bitmap(width, height);
    bitmap.fill(color);
    return bitmap;
}

Bytes atlasDescription(std::string_view folder, std::string_view scale)
{
    const std::string name(folder);
    return text(R"({"imagePath":"x.png","scale":)" + std::string(scale) + R"(,"SubTexture":[
        {"name":")"
        + name + R"(/Left","x":0,"y":0,"width":8,"height":8,"scale9":"2,2,4,4"},
        {"name":")"
        + name + R"(/Right","x":8,"y":0,"width":8,"height":8},
        {"name":")"
        + name + R"(/Guide","x":0,"y":0,"width":1,"height":1,"color":"0xcf8600"}]})");
}

Bytes fontDescription()
{
    return text(R"(<font><info size="8"/><common lineHeight="8" base="6" scaleW="16" scaleH="8" pages="1"/><chars count="1">
        <char id="65" x="0" y="0" width="8" height="8" xoffset="0" yoffset="0" xadvance="8"/></chars></font>)");
}

Bytes text(std::string content)
{
    return Bytes(std::move(content));
}
