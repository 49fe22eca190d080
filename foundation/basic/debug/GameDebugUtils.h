#pragma once
// Puts an object in front of the main camera, to see whether a texture or a template works.

#include "engine/draw/Texture.h"
#include "engine/object/Node.h"

namespace GameDebugUtils {
void CreateTextureCube(Ptr<Texture> texture);
void CreateGo(Ptr<Node> original);
}  // namespace GameDebugUtils
