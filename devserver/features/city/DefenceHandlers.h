#pragma once
#include "devserver/DevPlayer.h"

int64_t WholeWall(DevPlayer& lord);  // its defence when nothing has burnt
