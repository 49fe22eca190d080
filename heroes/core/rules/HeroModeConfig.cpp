/*
 * Collects the table rows for one kind of hero and derives the name, the star and level limits,
 * the star costs and the quality pictures from them. The constructor settles once whether the kind
 * is unknown, and this picks the base rows. It doesn't set StarConfig, so the answers about the
 * current star hold only after the owner of the object has set it.
 */
#include "heroes/core/rules/HeroModeConfig.h"

#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/rules/HeroDynamicConfig.h"
#include "heroes/core/rules/HeroIconSpec.h"
#include "heroes/core/stock/HeroStockCards.h"

namespace {

// Without a star row the cap is level 1. The switch chooses the column, so one star can have two
// caps.
int32_t LevelCapOf(Ptr<const Hero_StarConfigLine> star) {
    if (!star) return 1;
    return HeroSources::Switches().HeroLevelExpandSwitch ? star->New_Max_Lv : star->Max_Lv;
}

}  // namespace

int32_t HeroConst::MaxStar() { return HeroSources::Switches().HeroAwakeSkill ? 6 : 5; }

HeroModeConfig::HeroModeConfig(int32_t specId) : MainConfig(HeroConfig::GetDataById(specId)) {
    constexpr int32_t unknown = HeroConst::UNKNOW_HERO_SPEC_ID;
    // Three cases are unknown: no main row, the unknown hero's own id, and no base row.
    IsUnknow = !MainConfig || specId == unknown || !Hero_BaseConfig::GetDataById(specId);
    // A hero who only lacks a base row keeps the own name and type.
    if (!MainConfig) MainConfig = HeroConfig::GetDataById(unknown);
    // After this a hero who only lacks a base row has the own main row but the unknown hero's
    // pictures and quality.
    LoadConfigWithSpecId(IsUnknow ? unknown : specId);
}

void HeroModeConfig::LoadConfigWithSpecId(int32_t specId) {
    BaseConfig = Hero_BaseConfig::GetDataById(specId);
    BaseConfig_CN = Hero_Base_CnConfig::GetDataById(specId);
    BaseConfig_5Star = Hero_Base_5_StarConfig::GetDataById(specId);
    BaseConfig_5Star_CN = Hero_Base_5_Star_CnConfig::GetDataById(specId);
}

std::string HeroModeConfig::GetName() const {
    return Lang::GetString(Format("HeroName_{0}", MainConfig ? MainConfig->Id : HeroConst::UNKNOW_HERO_SPEC_ID));
}

int32_t HeroModeConfig::GetMaxStar() const {
    // Has to come first, since a default-made object is unknown and has no MainConfig to read
    // below.
    if (IsUnknow) return 0;
    if (!HeroSources::Heroes().HeroDataHandler.CanShowFiveStarHero(MainConfig->Id)) return 4;
    // The lower limit wins: Max_Star 6 while HeroAwakeSkill is off gives 5.
    return std::min<int32_t>(HeroConst::MaxStar(), MainConfig->Max_Star);
}

int32_t HeroModeConfig::GetMaxLevel() const { return LevelCapOf(Hero_StarConfig::GetDataById(GetMaxStar())); }
int32_t HeroModeConfig::GetMaxLevelWithCurStar() const { return LevelCapOf(StarConfig); }

ItemPresenterInfoList HeroModeConfig::GetNeedItemForUpgradeStar() const {
    if (!StarConfig) return {};
    ItemPresenterInfoList needs = HeroDynamicConfig::GetConditionCfgForUpgradeStar(Type(), StarConfig->Id);
    // The list holds new cards, so changing counts here touches no one else's. The count is worked
    // out from Tag, and entries that aren't material cards keep theirs.
    for (const Ref<ItemPresenterInfo>& need : needs)
        if (const Ptr<HeroMaterialCardInfo> material = Cast<HeroMaterialCardInfo>(need))
            material->Count.SetValue(HeroSources::Effected(AttributeType::HeroEvolveMaterialCost, material->Tag));
    return needs;
}

int32_t HeroModeConfig::GetSortQ() const {
    if (IsHeroS()) return 3;
    if (IsHeroA()) return 2;
    return IsHeroB() ? 1 : 0;
}

std::string HeroModeConfig::GetQualityIcon() const { return HeroIconSpec::GetQualityIcon(Q()); }
std::string HeroModeConfig::GetQualityBigBGCardLarge() const { return HeroIconSpec::GetCardLargeQualityBigBG(Q()); }
std::string HeroModeConfig::GetQualitySmallBGCardLarge() const { return HeroIconSpec::GetCardLargeQualitySmallBG(Q()); }

// GetSortQ is 0 both for C and for an unknown quality, so HasKnownQuality asks for C separately. A
// missing base row counts as C and doesn't get the default picture.
std::string HeroModeConfig::GetHeadBgInnerImg() const {
    return HasKnownQuality() ? HeroIconSpec::GetHeadBgInnerImg(Q()) : HeroIconSpec::GetDefaultHeadBgInnerImg();
}

std::string HeroModeConfig::GetHeadBgOutlineImg() const {
    return HasKnownQuality() ? HeroIconSpec::GetHeadBgOutlineImg(Q()) : HeroIconSpec::GetDefaultHeadBgOutlineImg();
}
