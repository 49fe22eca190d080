#pragma once
// The log of the alliance's boat. The server sends each line as a text's key with its arguments.

#include <string>

class SFSArray;

namespace BoatRace {

std::string LogOf(const SFSArray& lines);

}  // namespace BoatRace
