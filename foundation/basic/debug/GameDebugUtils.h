#pragma once
// Puts an object into the world, to see whether a texture or a template works. Nobody uses it.

#include "engine/draw/Texture.h"
#include "engine/object/Node.h"

namespace GameDebugUtils {
void CreateTextureCube(Ptr<Texture> texture);
void CreateGo(Ptr<Node> original);
}  // namespace GameDebugUtils
