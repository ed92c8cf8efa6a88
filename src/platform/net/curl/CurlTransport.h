#pragma once
#include "net/Transport.h"

namespace net {

// The real network, on a thread of its own.
std::unique_ptr<Transport> makeCurlTransport(const AddressBook&);

}
