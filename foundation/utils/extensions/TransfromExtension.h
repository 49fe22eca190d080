#pragma once
// Sizes and scales of rectangles. Sizes are set with the anchors kept. Scales set the depth to 0, which
// suits only what is flat. Except for Reset, only tests call these functions.

#include "engine/object/Node.h"

namespace TransfromExtension {

void Reset(Ptr<Node> node);

// These set the size that the layout prefers, and add the padding.
float PreferredWidth(Ptr<Node> node, float widthPadding = 0);
float PreferredHeight(Ptr<Node> node, float heightPadding = 0);
void PreferredSize(Ptr<Node> node, float widthPadding = 0, float heightPadding = 0);

void SetAnchorsAround(Ptr<Node> node);  // fills its parent
void SetScale(Ptr<Node> node, float width, float height);
void SetScale(Ptr<Node> node, float value);
void SetScaleByParent(Ptr<Node> node);                // as large as fits into the parent's rectangle
void SetScaleByHeight(Ptr<Node> node, float height);  // these two resize, in the same proportions
void SetScaleByWidth(Ptr<Node> node, float width);
void SetSize(Ptr<Node> node, Vector2 size);

}  // namespace TransfromExtension
