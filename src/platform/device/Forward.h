#pragma once

namespace device {

class Ads;
class Alerts;
class Attribution;
class Billing;
class Browser;
class Clipboard;
class Files;
class Input;
class LifeCycle;
class MemoryWatch;
class NativeLog;
class OfferWall;
class PageView;
class Pages;
class Panels;
class Pictures;
class Push;
class Script;
class SecureStore;
class SocialNetwork;
class Spinner;
class Vibration;
class Window;
struct DeviceInfo;
struct Finger;
struct Invocation;
struct Key;
struct Panel;
struct Screen;
struct StartOptions;

}
