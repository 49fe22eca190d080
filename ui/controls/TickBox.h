#pragma once

#include "engine/ui/Image.h"

// The picture of a box with or without a tick.
void ShowTick(Ptr<Image> box, bool isTicked);
