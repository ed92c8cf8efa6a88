#include "display/Display.h"
#include "device/Window.h"
#include "display/TextureMemory.h"
#include "display/gl/Gpu.h"

namespace display {

namespace {

// A real GPU smooths edges; a software driver has no time for it.
std::unique_ptr<Gpu> openGpu(const device::Window& window)
{
    return std::make_unique<Gpu>(!window.gpu().ends_with("(software)"));
}

}

Display::Display(Ref<device::Window> window)
    : _window(std::move(window))
    , _gpu(openGpu(*_window))
    , _stage(make<Stage>())
    , _topStage(make<Stage>())
{
    setViewport({0, 0, _window->pixels().width, _window->pixels().height});
    TextureMemory::restore();
    listen(_window->uncovered, [this] { _isUncovered = true; });
    listen(_window->contextLost, &Display::lose);
    listen(_window->contextCreated, &Display::restore);
}

Display::~Display() = default;

void Display::disposing()
{
    lose();
    _topStage->dispose();
    _stage->dispose();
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
    TextureMemory::tellRestored();
}

void Display::setViewport(Rect pixels)
{
    if (pixels == _viewport || pixels.isEmpty())
        return;
    _viewport = pixels;
    _isUncovered = true;
}

bool Display::draw()
{
    if (!_gpu)
        return false;
    Size window = _window->pixels();
    _topStage->setSize(window);
    bool isSame = !_isUncovered && _stage->changedIn() <= _drawnIn && _topStage->changedIn() <= _drawnIn
        && _textureChanges == TextureMemory::changes() && window == _drawnSize;
    if (isSame)
        return false;

    _list.clear();
    Size stage = _stage->size();
    Transform toViewport
        = Transform::scaled(_viewport.width / stage.width, _viewport.height / stage.height) * Transform::moved(_viewport.x, _viewport.y);
    Painter(_list, _viewport, toViewport).draw(*_stage);
    Painter(_list, {0, 0, window.width, window.height}, {}).draw(*_topStage);
    _gpu->show(_list, {{int(window.width), int(window.height)}, _viewport, _stage->color()});
    _window->present();

    _isUncovered = false;
    _drawnIn = DisplayObject::nextPicture++;
    _drawnSize = window;
    _textureChanges = TextureMemory::changes();
    return true;
}

Bitmap Display::picture(const PictureOptions& options)
{
    if (!_gpu)
        return {};
    DisplayObject& object = options.of ? *options.of : *_stage;
    Rect box = options.of ? object.boundsThrough(object.placement()) : Rect {0, 0, _stage->size().width, _stage->size().height};
    PixelSize size {int(box.width * options.scale), int(box.height * options.scale)};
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
