#pragma once
// Fits pictures into their boxes, and flies cards in and out.

#include "engine/core/Callback.h"
#include "engine/math/Vector.h"

class Image;
class Node;

namespace ItemHelper {
void AutoScaleFromParent(Ptr<Node> child, Ptr<Node> parent, float border);  // it only shrinks
void AutoSizeFromParent(Ptr<Node> child, Ptr<Node> parent, float border);
void AutoScaleBySize(Ptr<Image> image, Vector2 size);  // at its own proportions; it may grow
inline void AutoScaleBySize(Ptr<Image> image, float maxSize) { AutoScaleBySize(image, Vector2{maxSize, maxSize}); }

void BeginMove(Ptr<Node> card, Vector3 from, Vector3 to);
void EndMove(Ptr<Node> card, Callback<> onComplete);  // to the middle of the screen, where it shrinks away
void CloneCardAndEndMove(Ptr<Node> card);             // the card itself stays
}  // namespace ItemHelper
