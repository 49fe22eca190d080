#pragma once
// Fits pictures into their boxes, and animates cards that fly in and out. Nobody calls the first two and the last one.

#include "engine/core/Callback.h"
#include "engine/math/Vector.h"

class Image;
class Node;

namespace ItemHelper {
void AutoScaleFromParent(Ptr<Node> child, Ptr<Node> parent, float border);  // `border` may stick out; never enlarges it
void AutoSizeFromParent(Ptr<Node> child, Ptr<Node> parent, float border);   // leaves `border` free on each side
void AutoScaleBySize(Ptr<Image> image, Vector2 size);  // keeps the proportions; may also enlarge it
inline void AutoScaleBySize(Ptr<Image> image, float maxSize) { AutoScaleBySize(image, Vector2{maxSize, maxSize}); }

void BeginMove(Ptr<Node> card, Vector3 from, Vector3 to);
void EndMove(Ptr<Node> card, Callback<> onComplete);  // flies to the middle of the screen and shrinks away
void CloneCardAndEndMove(Ptr<Node> card);             // the original card stays
}  // namespace ItemHelper
