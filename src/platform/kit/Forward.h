#pragma once

class Kernel;

namespace kit {

class Button;
class Control;
class Focus;
class ItemRenderer;
class Label;
class List;
class ScrollContainer;
class Scroller;
class Services;
class TextEditor;
class TextInput;
class TextRenderer;
class Theme;
class Toggle;

// Makes the classes of this room known to data.
void installKit(Kernel&);

}
