#pragma once
// The groups in which items are listed, and the ways they are used.

#include <cstdint>

enum class BagItemGroup : int32_t { All = 0, Resource, Speedup, Buff, Fuse, Others };
enum class ShopItemGroup : int32_t { Hot = 0, Resource, Speedup, Buff, Fuse, Others };

// Where the hot tab's offers come from.
enum class EnumHotGroup : int32_t { Hot_V1_Local = 0, Hot_V2_Server, Hot_V3_ToyPoint };

// Type2 of a speed-up.
enum class SpeedUpUsingGroup : int32_t {
    Common = 1,
    Troop,
    Soldier,
    Heal,
    Trap,
    Science,
    City,
    DuanZao,  // no queue takes cards of this group, nor of the next two: promotions take those of Soldier
    LongBi,
    SoldierPromotion = 11,
    Pack,
    AIRFORCE_MAKING,
    Others
};

// Type2 of a resource item.
enum class EnumResItemType : int32_t {
    None = -1,
    ResItem_Wood = 0,
    ResItem_Stone,
    ResItem_Iron,
    ResItem_Food,
    ResItem_Gold = 10,
    ResItem_VipUpgradePoint,
    ResItem_VipActive,
    ResItem_Power,
    ResItem_PromotionRell = 18,
    ResItem_ArmyCrystal = 62,
    ResItem_Copper = 400
};

enum class HandlerType : int32_t {
    NoImplement = -1,
    Default = 0,
    UseAll,
    Activity,
    PersonalDeco,
    UseEffectStatus,
    SpecialTrain,
    NewThanksGivingActivity,
    UseFreeCard,
    UseSpecialCurrency,
    MoveCity,
    FreeToChoose,
    OpenTile,
    BoxWithKey,
    ResourceSearch,
    CityDefenseWall,
    BuildingProductionUp,
    Coupon,
    SummonsVoucher,
    BattlefieldPass,
    RedPackage,
    NewYearWishMonster,
    LordIndividuation
};

// What he lacks when he asks where to get it.
enum class ApproachOfAchievingType : int32_t {
    None = 0,
    Res,
    SpdCard,
    HeroPiece,
    HeroUpgrade,
    HeroMaterial,
    HeroRank,
    HeroHonorRecruit,
    RTSSweepCard,
    VIPPoint,
    AirForceCoin,
    RobotParts,
    AirforceSciencePoint,
    LordTalentPoint
};
