#pragma once
// The names of heroes' sprites, and where their heads are in their photos.

#include <string>

#include "heroes/core/HeroDefines.h"

namespace HeroIconSpec {

constexpr const char* GetHeroPowerIcon() { return "hero_power_icon"; }
constexpr const char* GetHeroLevelIcon() { return "hv_level"; }
constexpr const char* GetHeroLeaderShipIcon() { return "hv_troop"; }
constexpr const char* GetHeroAtkRanageIcon() { return "icon_hero_range"; }
constexpr const char* GetHeroBloodIcon() { return "icon_hero_health"; }
constexpr const char* GetHeroMoveSpeedIcon() { return "icon_hero_move_speed"; }
constexpr const char* GetHeroDamagePerSecondIcon() { return "icon_hero_dps"; }
constexpr const char* GetDefaultHeadBgInnerImg() { return "hv_head_bg"; }
constexpr const char* GetDefaultHeadBgOutlineImg() { return "hv_head"; }

std::string GetQualityIcon(std::string_view quality);
std::string GetHeadBgInnerImg(std::string_view quality);
std::string GetHeadBgOutlineImg(std::string_view quality);
std::string GetPieceHeadBgOutlineImg(std::string_view quality);
std::string GetCardLargeQualityBigBG(std::string_view quality);
std::string GetCardLargeQualitySmallBG(std::string_view quality);
int32_t GetItemColor(std::string_view quality);  // among other rewards: an EnumItemColor

std::string GetAttrTypeIcon(EnumHeroAttrType type);
const char* GetRankBG(int32_t rankLevel);
std::string GetRankIcon(int32_t rankLevel);
std::string GetRankStageIcon(int32_t rankSmallStage);  // 0: that of the highest rank
const char* GetLevelBgImg(int32_t level, int32_t maxLevel);
const char* GetHeroStatusImg(EnumHeroStatus status);  // empty where there is none. Unused: we have no such pictures

Vector2 GetHeroImgRect(int32_t specId, bool isUsing5Star);  // the size of the photo
Vector3 GetHeadRect(int32_t specId, bool isUsing5Star);     // from the left, from the top, and its side
int32_t GetHeadAnchorX(int32_t specId, bool isUsing5Star);  // what HeroCardMiddle centres; 0: the middle

}  // namespace HeroIconSpec
