#include "content/Book.h"
#include "Task.h"
#include "app/Features.h"
#include "data/Json.h"
#include "device/DeviceInfo.h"
#include "display/ImageFiles.h"
#include "display/text/Fonts.h"
#include "hud/ConcurrentsView.h"
#include "hud/MiniMenuView.h"
#include "hud/ProfileListItemRenderer.h"
#include "inbox/RequestListItemRenderer.h"
#include "net/Net.h"
#include "net/scripted/ScriptedTransport.h"
#include "resources/IAssetManifestService.h"
#include "slots/BangupOdometerLabel.h"
#include "slots/SlotsPaytableView.h"
#include "support/VideoFile.h"
#include "support/game/Silence.h"
#include "support/game/TestGame.h"
#include "texts/I18NManager.h"
#include "ui/controls/ProfilePic.h"
#include "ui/theme/VuzoDesktopTheme.h"
#include "viewLayout/ILayoutDataModel.h"
#include "viewLayout/ViewLayout.h"
#include <filesystem>

namespace fs = std::filesystem;

Value readJson(const std::string& place)
{
    return json::read(pack::readFile(place).text());
}

void savePicture(const std::string& name, const display::Bitmap& picture)
{
    pack::writeFile("build/screens/" + name + ".png", display::writePng(picture).text());
}

namespace {

// A film along the coast of the map.
Bytes voyage()
{
    const display::Bitmap coast = display::readImage(pack::readFile(packedContent() + "/app/assets/images2/Map/Land1.webp"));
    return VideoFile{.width = 480, .height = 256}.write(75, [&](display::Bitmap& picture, int i) {
        const double zoom = 0.42;
        picture.fill(0xE0708A);
        picture.draw(
            coast, display::Transform::scaled(zoom, zoom) * display::Transform::moved(-100 - i, 256 - coast.height() * zoom));
    });
}

}

Book::Book(const util::DeviceProfile& device, Size pixels)
    : TestScreen(pixels, packedContent() + "/app")
{
    const std::string app = packedContent() + "/app";
    auto transport = std::make_unique<net::ScriptedTransport>(*this);
    transport->answerWith([this](const net::WireRequest& request) -> net::WireAnswer {
        if (request.address.target.find("Voyage.mp4") != std::string::npos)
            return {{.status = 200, .body = voyage()}};
        // Pictures of machines come from the content hosts; the address has their original path.
        const std::string& target = request.address.target;
        const size_t path = target.find("?orig=images2/SlotThemes/");
        const std::string place = packedContent() + "/served/" + target.substr(path == target.npos ? 0 : path + 6);
        if (path != target.npos && fs::exists(place))
            return {{.status = 200, .body = pack::readFile(place)}};
        asked.push_back(request.address.text);
        return {{.end = net::HttpAnswer::BadStatus, .status = 404}};
    });
    net::installNet(*this, std::move(transport));
    features::installCore(*this);
    installSilence(*this);
    injector.get<device::DeviceInfo>().application.domain = "vesperoll.example";
    injector.value("https://vsr.vesperoll.example/", "serverUrl");
    injector.value("1", "appVersion");
    injector.value(time.epochMilliseconds(), "gameStartTime");
    injector.value("https://assets1.vesperoll.example/", "assetUrls");
    injector.value("1", "buildStamp");
    injector.value("casino", "product");
    injector.value(std::vector<std::string>{"map:4001"}, "availableGames");
    features::installServer(*this);
    features::installLanguages(*this);
    features::installViewLayout(*this);
    features::installResources(*this);
    features::installView(*this);
    features::installUi(*this);
    classes.add<ui::controls::ProfilePic, ui::controls::ProfilePicBase, ui::controls::MiniMenuView, view::ConcurrentsView>();
    classes.add<ui::listItemRenderer::ProfileListItemRenderer, ui::listItemRenderer::RequestListItemRenderer,
        ui::controls::BangupOdometerLabel>();
    features::installPaytables(*this);
    viewLayout::ViewLayout::useDevice(device, *display, pixels);

    util::i18n::I18NManager::current()->setBundles(readJson("content/texts/en.json"));
    const Value faces = readJson(app + "/fonts/faces.json");
    for (const Value& face : faces.items())
        display::Fonts::current().addFace(
            face["family"].toText(), face["bold"].truth(), face["italic"].truth(), app + "/fonts/" + face["file"].toText());
    theme = injector.make<ui::theme::VuzoDesktopTheme>(stage(),
        make<display::TextureAtlas>(
            display::Texture::fromBitmap(display::readImage(pack::readFile(app + "/vuzo.png"))), readJson(app + "/vuzo.json")));
    injector.get<service::IAssetManifestService>().loadAssetManifest();
    frames(5);
    for (const auto& file : fs::recursive_directory_iterator("content/layouts")) {
        if (file.path().extension() == ".json")
            store().addLayoutData(file.path().lexically_relative("content/layouts").string(), readJson(file.path().string()));
    }
}
