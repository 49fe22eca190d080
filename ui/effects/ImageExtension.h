#pragma once
// Graphics greyed out, faded and coloured, and images that fit into a box.

#include "assets/bundles/AssetBundleLocator.h"
#include "engine/ui/Image.h"
#include "foundation/utils/extensions/ColorExtension.h"

namespace ImageExtension {

// Two greys that look alike: that of SetGrayForUI, and that of SetGrayForChildren. The second one comes from a bundle:
// none, after a line in the log, when it is missing.
Ptr<Material> UIGrayMatV2();
Ptr<Material> ImageGrayMaterial();
AssetBundleLocator GetAssetBundleResPath(const std::string& directory);

void SetGrayForUI(Ptr<Graphic> graphic, bool gray);
void SetGrayForUI(Ptr<Node> go, bool gray);
void SetGrayForChildren(Ptr<Node> go, bool gray);  // with the node itself; inactive ones stay
void SetAlpha(Ptr<Graphic> graphic, float alpha);
void SetGameColor(Ptr<Image> image, GameStandardColor color);
void SetGameColor(Ptr<Node> imageGO, GameStandardColor color);
Color ColorFromRGB(int32_t RGB);
bool IsAlphaChanged(float oldAlpha, float newAlpha, float minStep = 1 / 255.0f);

// The image gets a size in its picture's proportions: the box's width, or its height. ExpandSize and ExpandSizeTo take
// the side by which the picture exceeds the box more. A border is taken off.
void ExpandWidth(Ptr<Image> image, float width);
void ExpandHeight(Ptr<Image> image, float height);
void ExpandSize(Ptr<Image> image, Vector2 size);
void ExpandSizeTo(Ptr<Image> image, Ptr<Node> reference, Vector2 border = {});
void ExpandSizeToWidth(Ptr<Image> image, Ptr<Node> reference, Vector2 border = {});
void ExpandSizeToHeight(Ptr<Image> image, Ptr<Node> reference, Vector2 border = {});

}  // namespace ImageExtension
