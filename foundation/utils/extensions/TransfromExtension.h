#pragma once
// Sizes and scales of rectangles. Sizes are set with the anchors kept. Scales set the depth to 0, which
// suits only what is flat. Except for Reset, only tests call these functions.

#include "engine/object/Node.h"

namespace TransfromExtension {

void Reset(Ptr<Node> transform);

// These set the size that the layout prefers, and add the padding.
float PreferredWidth(Ptr<Node> rt, float widthPadding = 0);
float PreferredHeight(Ptr<Node> rt, float heightPadding = 0);
void PreferredSize(Ptr<Node> rt, float widthPadding = 0, float heightPadding = 0);

void SetAnchorsAround(Ptr<Node> rt);  // fills its parent
void SetScale(Ptr<Node> rt, float width, float height);
void SetScale(Ptr<Node> rt, float value);
void SetScaleByParent(Ptr<Node> rt);                 // as large as fits into the parent's rectangle
void SetScaleByHeight(Ptr<Node> obj, float height);  // these two resize, in the same proportions
void SetScaleByWidth(Ptr<Node> obj, float width);
void SetSize(Ptr<Node> obj, Vector2 size);

}  // namespace TransfromExtension
