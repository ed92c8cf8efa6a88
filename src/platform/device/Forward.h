#pragma once

namespace device {

class Files;
class Input;
class LifeCycle;
class SecureStore;
class Window;
struct DeviceInfo;
struct Finger;
struct Invocation;
struct Key;
struct StartOptions;

}
