#pragma once
// The decorations that a player can put around his city, and their bundles.

#include "assets/bundles/AssetBundleLocator.h"
#include "engine/core/Callback.h"

namespace HomeGroundSpec {

bool IsLegalSkin(int32_t skinId);  // there is such a skin, and its bundle is here
// For unknown skins: the plain decoration's assets.
AssetBundleLocator GetAssetbundleLocatorById(int32_t skinId);
AssetBundleGroupLocator GetAssetBundleGroupLocator(int32_t skinId);
AssetBundleLocator DefaultAssetBundleLocator();
// Whether the decoration's files are here. With `showView` the player is asked to download those that aren't; the
// callback runs once they are. In the tutorial he isn't asked, and the answer is true at once.
bool EnsureAssetsReady(int32_t skinId, bool showView, Callback<> callback = nullptr);

}  // namespace HomeGroundSpec
