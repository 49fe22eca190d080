#pragma once
// The constants and enumerations of heroes.

#include "config/ConfigEnums.h"
#include "engine/core/Ref.h"
#include "engine/math/Vector.h"

class HeroCardInfo;
using HeroCards = RefList<HeroCardInfo>;

// Station: on a guard post. Expeditions: marching. Back: no longer a prisoner, but not available yet.
NAMED_ENUM(EnumHeroStatus, Idle, Station, Expeditions, Captured_Not_Death, Captured_Can_Death, Death, Back)
// Whose card it is. HeroPiece: shown for the hero's pieces. VirtualOfficer: suggested for an office. Others: another
// player's. Experience: offered for a trial; once it runs, the hero counts as the player's (MySelf).
enum class EnumHeroDataSource { MySelf, HandBook, HeroPiece, VirtualOfficer, PreviewHero, Others, Experience };
enum class HeroGroup { All, Diplomacy, Attack, Defense, Affairs, Tech, SpecializedSkills, Others };
enum class EnumHeroCardMiddleStyle {
    Normal,
    IAP_Piece,
    Handbook,
    Empty,
    BuySlot,
    OfficeEmpty,
    OfficeAdd,
    Replace,
    ReplaceAdd,
    ReplaceUnknow,
    LimitTimeExperience
};
enum class EnumHeroGradeLevel { GRADE_1 = 1, GRADE_2, GRADE_3 };

namespace HeroConst {
constexpr int32_t UNKNOW_HERO_SPEC_ID = 9999, DefaultHeroId = 9999;  // an unknown hero's kind and picture
constexpr int32_t MIN_HERO_SPEC_ID = 2001, MAX_HERO_SPEC_ID = 3000;
// Long ids: kind * 100000 + star * 1000 + level. Of heroes, and of the cards that give
// experience and rank points; ItemSpec::IsHeroTypeBigId takes all three ranges together.
constexpr int32_t MIN_HERO_STAR_LV_ID = 200101001, MAX_HERO_STAR_LV_ID = 300005999;
constexpr int32_t MIN_HERO_EXP_STAR_LV_ID = 900001001, MAX_HERO_EXP_STAR_LV_ID = 999905999;
constexpr int32_t MIN_HERO_RANK_STAR_LV_ID = 800001001, MAX_HERO_RANK_STAR_LV_ID = 899905999;
constexpr int32_t HeroSpecId_5Star_Begin = 100000;  // ids of the handbook above it hold a star
constexpr int32_t MIN_RTS_SKILL_ID = 10000;         // battle skills are above it; none has this id

constexpr int32_t DefaultMaxLv_Star = 10;  // the level cap of a star without a row
constexpr int32_t UnLockSpecSkillStar = 5, UnLockAwakeSkillStar = 6;
constexpr int32_t Max_Lv = 80, New_Max_Lv = 120, Real_New_Max_Lv = 150;  // plain, expanded, with awake skills
constexpr int32_t HeroRankUpgradeUnlockLv = 9;                           // of the main building
// The last rank level has a single stage.
constexpr int32_t MaxRankLevel = 12, MaxStagePerRankLevel = 5, MaxRankStage = MaxRankLevel * MaxStagePerRankLevel - 4;
constexpr const char* IAP_HERO_UUID = "IAP_HERO";  // of heroes shown in an offer; none has it yet

inline const Vector2 DefaultHeroImgRect{286, 445};
inline const Vector3 DefaultHeroHeadRect{130, 150, 150};

int32_t MaxStar();  // six with awake skills, else five
}  // namespace HeroConst

namespace HeroQuality {
constexpr std::string_view S = "S", A = "A", B = "B", C = "C";
}

namespace HeroIds {  // kinds that have, or once had, rules of their own
constexpr int32_t Id_2063 = 2063, Id_2078 = 2078, Id_2094 = 2094, Id_2097 = 2097, Id_2124 = 2124, Id_2147 = 2147,
                  Id_2154 = 2154, Id_JP_2127 = 2127, Id_JP_2128 = 2128;
constexpr int32_t CaptainRay = 2086, NoraSwift = 2088, AdjutantMia = 2089;  // of the lessons; Mia is the first hero
}  // namespace HeroIds
