#pragma once

// Mystery chests. Each opens when four other players have given a key.
namespace house {

class Casino;
class Guest;

// Grants a new chest when one is due, and adds a neighbour's key to each open one from time to time.
void fillChests(Guest&, Casino&);

}
