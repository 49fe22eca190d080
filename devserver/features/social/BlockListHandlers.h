#pragma once

#include "devserver/DevPlayer.h"

void BlockInChat(DevPlayer& player, const std::string& uid);  // his messages aren't shown any more
