/*
 * Turns a hero's quality, rank, stage, level and status into sprite names, and reads the measures
 * of photos from the hero tables. The names are put together from text alone, and nothing here
 * checks that such a sprite exists. The three photo getters at the end share MeasuresOf, so for
 * the same arguments the size, the head and the anchor come from the same row.
 */
#include "heroes/core/rules/HeroIconSpec.h"

#include <algorithm>

#include "config/combat/HeroTables.h"
#include "config/general/GoodsTables.h"
#include "engine/text/Format.h"
#include "engine/text/Utf.h"

namespace {

// The defaults hold for a kind that has no base row.
struct PhotoMeasures {
    Vector2 size = HeroConst::DefaultHeroImgRect;
    Vector3 head = HeroConst::DefaultHeroHeadRect;
    int32_t anchorX = 0;
};

PhotoMeasures MeasuresOf(int32_t specId, bool isUsing5Star) {
    const auto read = [](const auto& row) -> PhotoMeasures {
        // A negative X or Y becomes 0, so a head at X = -12 starts at the left edge; the side and
        // the anchor are taken as they are.
        return {Vector2(row.W1, row.H1), Vector3(std::max(0, row.X), std::max(0, row.Y), row.W), row.Anchor_X};
    };
    const auto base = Hero_BaseConfig::GetDataById(specId);
    // The base row decides first: without it a five-star row isn't used either.
    if (!base) return {};
    const auto fiveStars = Hero_Base_5_StarConfig::GetDataById(specId);
    // A kind without a five-star row keeps its base photo, even if five stars are asked for.
    return isUsing5Star && fiveStars ? read(*fiveStars) : read(*base);
}

}  // namespace

namespace HeroIconSpec {

std::string GetQualityIcon(std::string_view quality) { return "hv_icon_" + LowerAscii(std::string(quality)); }
std::string GetHeadBgInnerImg(std::string_view quality) { return "hv_head_bg_" + LowerAscii(std::string(quality)); }
std::string GetHeadBgOutlineImg(std::string_view quality) { return "hv_head_" + LowerAscii(std::string(quality)); }
std::string GetPieceHeadBgOutlineImg(std::string_view quality) { return GetHeadBgOutlineImg(quality) + "_1"; }
std::string GetCardLargeQualitySmallBG(std::string_view quality) { return GetCardLargeQualityBigBG(quality) + "_s"; }

// Upper case here, unlike the names above. The small one appends a fixed "_s", which is no
// quality: "A" gives "bg_hero_large_card_A_s".
std::string GetCardLargeQualityBigBG(std::string_view quality) {
    return "bg_hero_large_card_" + UpperAscii(std::string(quality));
}

int32_t GetItemColor(std::string_view quality) {
    constexpr std::pair<std::string_view, EnumItemColor> colors[] = {{HeroQuality::S, EnumItemColor::GOLDEN},
                                                                     {HeroQuality::A, EnumItemColor::ORANGE},
                                                                     {HeroQuality::B, EnumItemColor::PURPLE},
                                                                     {HeroQuality::C, EnumItemColor::BLUE}};
    // Compared as it comes, without the change of case that the sprite names get; a quality that
    // isn't in the list is WHITE.
    for (const auto& [of, color] : colors)
        if (of == quality) return static_cast<int32_t>(color);
    return static_cast<int32_t>(EnumItemColor::WHITE);
}

std::string GetAttrTypeIcon(EnumHeroAttrType type) { return Format("hero_type_{0}", type); }

// Ranks below 5 and above 12 share the plain background; the picture changes at 5, 9 and 12.
const char* GetRankBG(int32_t rankLevel) {
    if (rankLevel < 5 || rankLevel > 12) return "hv_rank";
    if (rankLevel <= 8) return "hv_rank5-8";
    return rankLevel <= 11 ? "hv_rank9-11" : "hv_rank12";
}

// A rank out of range shows the icon of rank 1 rather than a name without a sprite.
std::string GetRankIcon(int32_t rankLevel) {
    return Format("hv_rank_{0}", rankLevel >= 1 && rankLevel <= HeroConst::MaxRankLevel ? rankLevel : 1);
}

std::string GetRankStageIcon(int32_t rankSmallStage) {
    if (rankSmallStage < 1 || rankSmallStage > HeroConst::MaxStagePerRankLevel) return "hv_rank_stage_max";
    return Format("hv_rank_stage_{0}", rankSmallStage);
}

const char* GetLevelBgImg(int32_t level, int32_t maxLevel) {
    return level == maxLevel ? "hero_lv_max_bg" : "hero_lv_bg";
}

const char* GetHeroStatusImg(EnumHeroStatus status) {
    if (status == EnumHeroStatus::Station) return "hero_inwork";
    return status == EnumHeroStatus::Expeditions ? "hero_inbattle" : "";
}

Vector2 GetHeroImgRect(int32_t specId, bool isUsing5Star) { return MeasuresOf(specId, isUsing5Star).size; }
Vector3 GetHeadRect(int32_t specId, bool isUsing5Star) { return MeasuresOf(specId, isUsing5Star).head; }
int32_t GetHeadAnchorX(int32_t specId, bool isUsing5Star) { return MeasuresOf(specId, isUsing5Star).anchorX; }

}  // namespace HeroIconSpec
