#pragma once
// What kinds of packs there are, where the shop shows them, and what they sell.

#include "engine/core/Enum.h"

// A page of the shop.
enum class EnumPageType : int32_t {
    ClassicPermanent = 0,
    DayRecommand = 1,
    NewUI = 2,
    TimeLimit = 3,
    Daily = 4,
    Week = 5,
    Month = 6
};

// What permanent packs help with: the options of the shop's group list.
enum class EnumIapGroup : int32_t {
    None = -2,
    All = -1,
    Other = 0,
    Building = 1,
    Hero = 2,
    HeroCultivation = 3,
    Solider = 4,
    AirForce = 5,
    Battle = 6,
    Res = 7,
    Tech = 8,
    Privilege = 9,
    WeaponDesign = 10
};

// The pages of the shop by their tabs; the fourth has two.
enum class IAPShopTabEnum : int32_t { GoldRecharge = 0, RecommendGift = 1, IAPGroup = 2, Tab4 = 3, LimitIAP = 4 };
enum class IAPShopTab4Enum : int32_t { OptionalStore = 0, HeroShop = 1 };

// How to search for triggered packs (EnumIapType::Trigger, 10).
enum class EnumIAPItemType : int32_t {
    TriggerIapType10 = 0,  // by items that they hold, without the events' packs
    GiftItem = 1,          // by their own ids
    ActivityItem = 2       // by items that they hold, of the events' packs
};

// Whether a list of packs has tabs beside its title. With them the title of EquipHellfire is "Refit".
enum class EnumPackageListViewContentType : int32_t { SetAsideTitle = 0, SetAsideTitleAndTabs = 1 };

// The stamp on a pack's corner.
enum class EnumIconStamp : int32_t {
    None = 0,
    HotDeal = 1,
    BIG_SALE = 2,
    ONLY_ONCE = 3,
    LastChance = 4,
    OMG = 5,
    MustHave = 6,
    OFF_50 = 7,
    Rare = 8,
    Free = 9,
    Recommended = 10,
    Premium = 11,
    Limited = 12,
    All_Server_Limited = 13
};

// The last two share 99, as the server numbers them.
NAMED_ENUM(EnumIapType, GoldPack = 1, GoldDailyLimit, GoldFirst, Unknow, MonthCard, WeekCard, Unknow_7, Unknow_8,
           Unknow_9, Trigger, Unknow_11, Unknow_12, ToyPoints, Unknow_14, AirPlanet, Unknow_16, Bank, Robot,
           PrivlegePack, DailySpecial, CityGrowthFund, Investment_Plan_7_Day, DailySpecialOfferPack, VIP,
           Poker_1_Dollar, ChristmasMember, AllianceGroupBuy, LotteryBox, GloryCode, Unkove, ToyPoints_PayOthers,
           AirPlanetReform, BattleGame, DiscountShop, ChargeLottery, CamelStore, BattlePass, MEMBER_ACTIVATE,
           ACT_VOUCHER, PACHINKO, DONATE_DISCOUNT, ChristmasGiftCard, GloryCodeV2 = 48, EXPERIENCE_GOODS = 50,
           MYSTERIOUS_GOODS = 51, CHRISTMAS2020_PRIVILEGE = 53, OptionPack = 99, BugKiller = 99)

// What a pack is bought for. Only those whose type is Others stand in the shop's groups.
NAMED_ENUM(EnumIAPResType, Others = -1, Wood, Stone, Iron, Food, ThanksgivingReel = 31, SkyPoint, FloorUnlock,
           HeroHonor, MilitaryBoost, MarchSizeIncrease, SciencePoint1, SciencePoint2, EquipHellfire,
           AirforceLotteryCard, HeroReplaceRefreshCard, RTSChallengeOpenCard, RTSSweepCard, RTSChallengeBoxKey,
           SoldierStrengthenGift1, SoldierStrengthenGift2, SoldierStrengthenGift3, SoldierStrengthenGift4,
           SoldierSpecialTrainItem1, SoldierSpecialTrainItem2, SoldierSpecialTrainItem3, SoldierSpecialTrainItem4,
           AirforceEquipIdentifyItem, AirforceEquipExchangeItem, AirforceEquipStrengthenItem,
           ItemThanksgivingExchageTicket, ItemHalloweenLotteryTicket, HeroShop, ItemChristmas2017MoneyTreeLotteryTicket,
           ChristmasHeroRecruit, ChristmasSolder_1, ChristmasSolder_2, ChristmasSolder_3, ChristmasSolder_4,
           AirplaneComponetGift, Horn, ThirtyDayRewardGift, JointUpHeroGift, BlackBoxGift = 71, SpeedCard_Soldier,
           SpeedCard_Heal, SpeedCard_Trap, SpeedCard_Science, SpeedCard_City, Christmas2018_Gift, ChristmasMembersGift,
           LordExpGift, PackageDiscount1, PackageDiscount2, RTSSweepTicket, Pilot, MemberExchange = 85,
           MemeberExchangePopUp, Christmas2019Army1 = 88, Christmas2019Army2, Christmas2019Army3, Christmas2019Army4,
           StarConsume, QualityConsume, LevelConsume, MemeberExchangeDiamondPopUp, SVipDaily, Puzzle, Agent_Slot_1,
           Agent_Slot_2, Agent_Slot_3, Agent_Slot_4, Agent_Slot_5, Agent_Slot_6, Agent_Slot_7, Agent_Slot_8,
           Agent_Slot_9, Agent_Slot_10, Agent_Slot_11, Agent_Slot_12, TreasureMap = 111, WoodenHammer, IronHammer,
           GoldHammer, Christmas2020Army1, Christmas2020Army2, Christmas2020Army3, Christmas2020Army4,
           ActivityItem = 999)
