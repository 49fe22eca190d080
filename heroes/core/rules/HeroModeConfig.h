#pragma once
// The table rows of one kind of hero. An unknown kind has those of the unknown hero.

#include "config/combat/HeroTables.h"
#include "ui/items/ItemPresenterInfo.h"

class HeroModeConfig {
public:
    HeroModeConfig() = default;
    explicit HeroModeConfig(int32_t specId);

    Ptr<const HeroConfigLine> MainConfig;
    Ptr<const Hero_BaseConfigLine> BaseConfig;
    Ptr<const Hero_Base_5_StarConfigLine> BaseConfig_5Star;
    Ptr<const Hero_Base_CnConfigLine> BaseConfig_CN, BaseConfig_5Star_CN;  // the Chinese channel's own pictures
    Ptr<const Hero_StarConfigLine> StarConfig;                             // these two follow the card
    Ptr<const Hero_LevelConfigLine> RankLevelConfig;
    bool IsUnknow = true;

    std::string GetName() const;
    EnumHeroAttrType Type() const { return MainConfig ? MainConfig->Type : EnumHeroAttrType::Unknown; }
    int32_t GetPieceCount() const { return MainConfig ? MainConfig->Piece_Count : 0; }
    bool IsFreeCompose() const { return MainConfig && MainConfig->Isfree == "true"; }  // nobody calls it

    // ---- stars and levels ----
    int32_t GetMaxStar() const;
    int32_t GetMaxLevel() const;  // at the highest star
    int32_t GetMaxLevelWithCurStar() const;
    int32_t GetNeedLevelWithNextStar() const { return StarConfig ? StarConfig->Unlock_Next_Star_Level : 1; }
    ItemPresenterInfoList GetNeedItemForUpgradeStar() const;  // materials after effects, then items

    // ---- quality ----
    std::string_view Q() const { return BaseConfig ? BaseConfig->Q() : "C"; }
    bool IsHeroS() const { return Q() == "S"; }
    bool IsHeroA() const { return Q() == "A"; }
    bool IsHeroB() const { return Q() == "B"; }
    bool IsHeroC() const { return Q() == "C"; }
    int32_t GetSortQ() const;  // S: 3, A: 2, B: 1, any other: 0
    std::string GetQualityIcon() const;
    std::string GetQualityBigBGCardLarge() const;
    std::string GetQualitySmallBGCardLarge() const;
    std::string GetHeadBgInnerImg() const;
    std::string GetHeadBgOutlineImg() const;

private:
    void LoadConfigWithSpecId(int32_t specId);
    bool HasKnownQuality() const { return GetSortQ() > 0 || IsHeroC(); }
};
