#pragma once
// The picture of a frame: all cameras with their canvases, and what lies on the screen itself.

#include "engine/draw/Texture.h"

namespace Frame {

void Show();                         // in the window; nothing without one
Ref<Texture> Capture();              // as it would look now, with or without a window
void Save(const std::string& path);  // the same as a PNG file

}  // namespace Frame
