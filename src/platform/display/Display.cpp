#include "display/Display.h"
#include "Kernel.h"
#include "device/DeviceInfo.h"
#include "device/Input.h"
#include "device/Window.h"
#include "display/Canvas.h"
#include "display/Errors.h"
#include "display/Filters.h"
#include "display/Image.h"
#include "display/QuadBatch.h"
#include "display/Sprite3D.h"
#include "display/TextureMemory.h"
#include "display/Touch.h"
#include "display/gl/Gpu.h"
#include "display/text/TextField.h"

namespace display {

namespace {

std::unique_ptr<Gpu> openGpu(const device::Window& window)
{
    return std::make_unique<Gpu>(window.gpu().ends_with("(software)"));
}

// From the stage's points to the window's pixels. An area of whole pixels rarely has exactly the stage's shape. Texts are only
// sharp with the same scale in both directions, so this cuts off a part of a pixel rather than squeezing the stage.
Transform toPixels(Size stage, const Rect& area)
{
    const double across = area.width / stage.width, down = area.height / stage.height, larger = std::max(across, down);
    const bool isSameShape = stage.width * larger < area.width + 1 && stage.height * larger < area.height + 1;
    return (isSameShape ? Transform::scaled(larger, larger) : Transform::scaled(across, down)) * Transform::moved(area.x, area.y);
}

}

void installDisplay(Kernel& kernel)
{
    kernel.classes.add<Container, Image, Quad, QuadBatch, Canvas, Sprite3D, TextField>();
    kernel.classes.add<ColorMatrixFilter, BlurFilter, GlowFilter, DropShadowFilter, BevelFilter>();
}

Display::Display(Ref<device::Window> window)
    : _window(std::move(window))
    , _gpu(openGpu(*_window))
    , _stage(make<Stage>())
    , _topStage(make<Stage>())
    , _hands(*_stage, *_topStage)
{
    TextureMemory::restore();
    listen(_window->uncovered, [this] { _isUncovered = true; });
    listen(_window->contextLost, &Display::lose);
    listen(_window->contextCreated, &Display::restore);
    listen(_window->resized, &Display::resizeWindow);
}

void Display::postConstruct()
{
    resizeWindow(_window->pixels());
    setViewport({0, 0, _window->pixels().width, _window->pixels().height});
    openDoor(*_stage);
    openDoor(*_topStage);

    listen(_input->fingers, &Display::touch);
    listen(_input->wheel, [this](Point at, Point notches) { _hands.turnWheel(at, notches); });
    listen(_input->keys, [this](const device::Key& key) { _hands.press(key); });
    MainLoop& loop = mainLoop();
    loop.on(MainLoop::Advance, bind(&Display::advance));
    loop.on(MainLoop::Draw, bind(&Display::draw));
}

void Display::openDoor(Stage& stage)
{
    KernelParts& kernel = KernelParts::current();
    stage.watch(Entry::Members, bind([&kernel](DisplayObject& object) { kernel.injector.fill(object); }));
    stage.watch(Entry::Mediator, bind([&kernel](DisplayObject& object) { kernel.mediators.enter(object); }),
        bind([&kernel](DisplayObject& object) { kernel.mediators.leave(object); }));
}

Display::~Display() = default;

void Display::disposing()
{
    _topStage->dispose();
    _stage->dispose();
    lose();
    Scoped::disposing();
}

void Display::lose()
{
    TextureMemory::lose();
    _gpu = nullptr;
}

void Display::restore()
{
    if (!_gpu) {
        _gpu = openGpu(*_window);
        TextureMemory::restore();
    }
    _isUncovered = true;
    Errors errors;
    errors.guard([&] { _stage->dispatch(EventType::ContextCreated); });
    errors.guard([] { TextureMemory::tellRestored(); });
    errors.rethrow();
}

void Display::setViewport(Rect pixels)
{
    if (pixels.isEmpty() || (pixels == _viewport && _stage->size() == _toldSize))
        return;
    _viewport = pixels;
    _isUncovered = true;
    _toldSize = _stage->size();
    _hands.setViewport(pixels);
    _stage->setPointsPerInch(_info->screen.dpi * _toldSize.width / pixels.width);
    _stage->dispatch(EventType::Resize);
}

void Display::resizeWindow(Size pixels)
{
    _topStage->setSize(pixels);
    _topStage->setPointsPerInch(_info->screen.dpi);
    _topStage->dispatch(EventType::Resize);
}

void Display::touch(const std::vector<device::Finger>& fingers)
{
    _hands.touch(fingers);
    // While a finger is down, the mouse pointer keeps its shape.
    if (std::all_of(fingers.begin(), fingers.end(), [](const auto& finger) { return finger.phase == TouchPhase::Hover; }))
        _window->setHandPointer(_topStage->wantsHandPointer() || _stage->wantsHandPointer());
}

void Display::advance(const Frame& frame)
{
    _topStage->enterFrame(frame.elapsed);
    _stage->enterFrame(frame.elapsed);
}

bool Display::draw()
{
    if (!_gpu)
        return false;
    Size window = _window->pixels();
    bool isSame = !_isUncovered && _stage->changedIn() <= _drawnIn && _topStage->changedIn() <= _drawnIn
        && _textureChanges == TextureMemory::changes() && window == _drawnSize;
    if (isSame) {
        if (comparesPictures) {
            DrawList list;
            record(list);
            if (!list.looksLike(_list))
                throw std::logic_error("Something that shows has changed without saying so.");
        }
        return false;
    }
    record(_list);
    _gpu->show(_list, {{int(window.width), int(window.height)}, _viewport, _stage->color()});
    _window->present();
    if (const std::optional<GpuError> lack = TextureMemory::takeLack())
        later(0, [this, lack] { lackedMemory.dispatch(*lack); });

    _isUncovered = false;
    _drawnIn = DisplayObject::nextPicture++;
    _drawnSize = window;
    _textureChanges = TextureMemory::changes();
    return true;
}

void Display::record(DrawList& list)
{
    list.clear();
    Size stage = _stage->size(), window = _window->pixels();
    Painter(list, _viewport, toPixels(stage, _viewport)).draw(*_stage);
    Painter(list, {0, 0, window.width, window.height}, {}).draw(*_topStage);
}

Bitmap Display::picture(const PictureOptions& options)
{
    if (!_gpu)
        return {};
    DisplayObject& object = options.of ? *options.of : *_stage;
    Rect box = options.of ? object.boundsThrough(object.placement()) : Rect{0, 0, _stage->size().width, _stage->size().height};
    PixelSize size{int(box.width * options.scale), int(box.height * options.scale)};
    DrawList list;
    Painter painter(list, {0, 0, double(size.width), double(size.height)},
        Transform::moved(-box.x, -box.y) * Transform::scaled(options.scale, options.scale));
    painter.drawShape(object);
    ++DisplayObject::nextPicture;
    return _gpu->picture(list, size, options.background);
}

int Display::largestTexture() const
{
    return _gpu ? _gpu->largestTexture() : 0;
}

}
