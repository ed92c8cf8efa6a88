#pragma once

class Kernel;

namespace service {

// What players send each other through their network, and stories on their pages. Behind the friends.
void installSharing(Kernel&);

}
