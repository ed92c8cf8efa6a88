#pragma once

namespace net {

class AddressBook;
class HttpCall;
class HttpClient;
class Load;
class LoadQueue;
class Reachability;
class Transport;
class WebSocket;
struct Address;
struct Header;
struct HttpAnswer;
struct HttpEvents;
struct HttpRequest;

}
