#pragma once

namespace display {

class Bitmap;
class Canvas;
class Container;
class DisplayObject;
class Display;
class Event;
class EventTarget;
class Filter;
class Gestures;
class Image;
class Painter;
class Quad;
class QuadBatch;
class Sprite3D;
class Stage;
class Texture;
class TextureAtlas;
class Touch;
class TouchEvent;
class Transform;
enum class BlendMode : unsigned char;
enum class Smoothing : unsigned char;
struct ColorMatrix;
struct Vertex;

}
