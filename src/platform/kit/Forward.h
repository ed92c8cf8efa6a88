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

// Registers the classes of the controls, so that data can create them.
void installKit(Kernel&);

}
