#pragma once
// The games that were begun on this device: the first one remembers the others.

#include <vector>

#include "devserver/DevServer.h"

std::vector<DevPlayer*> GamesOfDevice(DevServer& server);
