#pragma once
// Pictures that look blurred or squashed on a phone that is 1080 pixels wide, whatever the screen has now.

#include <string>

#include "engine/ui/Image.h"

// `scale` is how many pixels of this screen a unit of the image takes, across and up. Empty if it looks as it was
// drawn.
std::string FaultOfPicture(Image& image, Vector2 scale);
