#pragma once
// The head for a march's target that isn't a player: a picture, or a snapshot of its building. The view must keep the
// handle, which owns the snapshot; an empty one is filled.

#include <string>

#include "engine/core/Ref.h"

class RenderTextureImageHandle;
class Sprite;
class UIPlayerHead;
enum class EnumTileType : int32_t;

namespace TargetHeadUtils {

Ptr<Sprite> GetTargetHeadSpriteByName(const std::string& name);
// The headquarters of that level, in the player's own skin. Nothing calls it.
void SetTargetHeadSpriteByMainBuild(int32_t buildLevel, Ptr<UIPlayerHead> head, Ref<RenderTextureImageHandle>& handler);
// Thrones, military bases and alliances' headquarters; other kinds leave the head as it is.
void SetBuildSpriteByName(EnumTileType type, Ptr<UIPlayerHead> head, Ref<RenderTextureImageHandle>& handler,
                          int32_t level = 0);

}  // namespace TargetHeadUtils
