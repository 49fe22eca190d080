#pragma once
// Small helpers without a home of their own. Only tests use them.

#include <string>
#include <string_view>

#include "engine/math/Vector.h"
#include "engine/object/Node.h"

namespace Util {

// Rectangles that only touch along an edge don't overlap.
inline bool IsCollsionWithRect(const Rect& rect1, const Rect& rect2) { return rect1.Overlaps(rect2); }
// "255,0,128". For any other text, white and an explanation.
std::string ToColor(std::string_view txt, Color& color);
Color ToColor(std::string_view txt);

}  // namespace Util

namespace ParticleSystemHelper {
// Tints all particle effects from a node on down.
void SetMaterialColor(Ptr<Node> trans, const Color& color);
}  // namespace ParticleSystemHelper
