#pragma once
// Items: their data, what they can be turned into, and where to get them.

#include "config/ConfigTable.h"

// SupplyBox_1 takes a key. Types that no code names, such as SupplyBox_2, have no rules of their own, and no row has
// them now.
NAMED_ENUM(EnumItemType, Normal = 0, Queue = 1, SpeedUP = 2, Res = 3, StatusEffect = 4, IapGift = 5, Auto = 6,
           Equip = 7, AddArmys = 8, PutResPoint = 11, PutMonsterPoint = 12, ItemExchange = 13, LIGHTING_STRIKE = 14,
           SupplyBox_1 = 15, Building = 16, ITEM_TYPE_CHOOSE = 17, RareItem = 18, RaffleTickets = 19, ArmyPoint = 20,
           SupplyBox_2 = 21, Free_Card = 22, OptionalBox = 23, SummonsVoucher = 24, Coupon = 25, BattlefieldPass = 29,
           RedPackage = 30, NewYearWishMonster = 33, KingScore = 38, SupplyVoucher = 40, HeroRefteshTicket = 41,
           RtsAdmissionTicket = 42, RtsSweepingTicket = 43, AwakeSkillBook = 44, AwakeSkillBookPiece = 45,
           LordIndividuation = 46)
NAMED_ENUM(EnumItemColor, WHITE = 0, GREEN = 1, BLUE = 2, PURPLE = 3, ORANGE = 4, GOLDEN = 5, RED = 6)
enum class ParasType { None = 0, IntValue = 1, IntAry = 2, IntListAry = 3 };

// Reads the numbers in an item's parameter text: "5", "1;2" or "1;2|3;4". Parts that aren't numbers give 0.
namespace ItemParaSpec {
int32_t Para2Num(std::string_view text);  // -1 for a list
std::vector<int32_t> Para2IntAry(std::string_view text);
std::vector<std::vector<int32_t>> Para2ListIntAry(std::string_view text);
}  // namespace ItemParaSpec

// A kind of item. Ids without a row here are unknown.
struct GoodsConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view mIcon;
    std::string_view Description;
    EnumItemType mType = EnumItemType();
    int32_t mLv = 0;        // main-city level from which shops sell it
    int32_t mLv_Limit = 0;  // main-city level needed to use it
    EnumItemColor mColor = EnumItemColor();
    int16_t Page = 0;            // tab in the bag: 1 speed-up, 2 buff, 3 resource, 4 fuse if composable, else other
    int16_t Pages = 0;           // the same for the shop; below 1: not sold there
    int16_t Pagehot = 0;         // above 0: its position in the hot list
    bool Use = false;            // can be used in the bag
    int32_t Order_Num = 0;       // position in the bag
    int32_t Store_Order = 0;     // position in the shop
    int32_t Alliance_Order = 0;  // position in the alliance shop
    int32_t mPrice = 0;          // price in gold in the shop; below 1: not sold
    int32_t Gold_Price = 0;      // price in gold where it is used: renaming, talent reset, recruiting
    int32_t Price_All = 0;       // price in the alliance shop; below 1: not sold
    int32_t Price_Hot = 0;       // not used
    float Donate_Points = 0;     // what one is worth when it is handed in to the substitute event
    bool mIs_Gift = false;       // true: can't be given away
    std::string_view Version;    // the lowest client version that can use it
    int32_t Compose_Num = 0;     // how many of this item are needed to compose
    int32_t Target_Id = 0;       // the result
    int32_t Target_Num = 0;      // how many of the result
    int32_t Need_Gold = 0;       // not used
    std::string_view mSales;     // offers for larger numbers: count;gold|count;gold
    int16_t Type2 = 0;           // depends on the type: kind of resource, of speed-up (1: for every queue), of status
    int32_t Type3 = 0;           // 1: all lists of speed-ups have it
    std::string_view Para;       // depends on the type: an amount, a percentage, lists
    bool Useall = false;         // can be used all at once
    int32_t Status = 0;          // the status that it gives
    int32_t Can_Sell = 0;        // 1: can be sold in the bag
    int32_t Is_Show = 0;         // 1: hidden in the bag
    std::string_view Icon2;      // a second picture on its card
    int32_t Activity = 0;        // EnumActivityEventType of the event that it opens
    int32_t Act_Id = 0;          // not 0: the button of a normal item says "Go"
    int32_t Para2 = 0;           // the level of a box of blueprints
    int32_t Continuous_Use = 0;  // 1: can be used right where he is told that he got it
    int32_t Exchange_House = 0;  // 1: can be traded

    EnumItemType Type() const { return mType; }
    EnumItemColor Color() const { return mColor; }
    bool Is_Gift() const { return !mIs_Gift; }  // true: can be given away, the opposite of mIs_Gift
    int32_t GetLimitLv() const { return mLv; }
    int32_t GetLimitUseLv() const { return mLv_Limit; }
    std::string_view GetIcon() const;
    // Its price in shops; 0 while the server doesn't allow them to sell it.
    int32_t Price() const;
    std::string_view Sales() const;

    bool IsSpeedUpCard() const { return mType == EnumItemType::SpeedUP; }
    bool IsBuffItem() const;            // its card shows the percentage
    bool IsBuffCard() const;            // sold only in packs
    bool IsProtectItem() const;         // a shield
    bool IsAbandonedItem() const;       // not sold in any shop
    bool IsNewYearStickerItem() const;  // a pack of stickers: of use only while their event runs
    bool IsComposeItem() const;
    bool IsBlueprintBoxAndReturn() const;  // Para2 is added to its name

    // ---- Para as numbers. The "2" means "to": these don't read Para2 ----
    ParasType ParaType() const;
    int32_t Para2Num() const;
    std::vector<int32_t> Para2IntAry() const { return ItemParaSpec::Para2IntAry(Para); }
    std::vector<std::vector<int32_t>> Para2ListIntAry() const { return ItemParaSpec::Para2ListIntAry(Para); }

    // Names with a placeholder for the item's first number.
    static constexpr std::string_view ItemResName_Fomat_Para2[] = {"104388", "137489", "137498", "137499"};
    // Names and descriptions that are replaced while the player's gift-monster switch is on.
    static constexpr std::string_view GiftMonsterItems_NewName[] = {"104922", "104923", "104924"};
    static constexpr std::string_view GiftMonsterItems_NewDesc[] = {"160304", "160305", "160306", "119036"};
    static constexpr int32_t GiftMonsterItems_Para_Factor = 100;
    // They give Glory, which the offices of heroes cost.
    static constexpr int32_t GloryItems[] = {210293, 210435, 210749};
};
COLUMNS(GoodsConfig, GoodsConfigLine, Id, Name, mIcon, Description, mType, mLv, mLv_Limit, mColor, Page, Pages, Pagehot,
        Use, Order_Num, Store_Order, Alliance_Order, mPrice, Gold_Price, Price_All, Price_Hot, Donate_Points, mIs_Gift,
        Version, Compose_Num, Target_Id, Target_Num, Need_Gold, mSales, Type2, Type3, Para, Useall, Status, Can_Sell,
        Is_Show, Icon2, Activity, Act_Id, Para2, Continuous_Use, Exchange_House)
struct GoodsConfig : ConfigTable<GoodsConfigColumns> {
    // Types and ids of items that shops may not sell. The server sends them at each login.
    static void SetItemPressure(std::vector<int32_t> types, std::vector<int32_t> ids);
};

// The places where things can be obtained.
struct Approach_Of_AchievingConfigLine {
    int32_t Id = 0;
    int32_t Type1 = 0;           // ApproachOfAchievingType: what he lacks
    int32_t Type2 = 0;           // which of them, such as the kind of resource
    std::string_view Goto;       // ids of Approach_Of_Achieving_GotoConfig: 1|2
    std::string_view Gift_Name;  // the packs that have it
    std::string_view Goods_Id;   // or the items whose packs are offered
    int32_t Res_Type = 0;        // or the EnumIAPResType of the packs
};
COLUMNS(Approach_Of_AchievingConfig, Approach_Of_AchievingConfigLine, Id, Type1, Type2, Goto, Gift_Name, Goods_Id,
        Res_Type)
struct Approach_Of_AchievingConfig : ConfigTable<Approach_Of_AchievingConfigColumns> {};

// The target of a click on such a place.
struct Approach_Of_Achieving_GotoConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Icon;
    int32_t Type = 0;           // ApproachOfAchievingGotoType
    int32_t Goto = 0;           // where to, by type: a building, a kind of tile
    std::string_view Building;  // buildings that it takes: building;level|building;level
};
COLUMNS(Approach_Of_Achieving_GotoConfig, Approach_Of_Achieving_GotoConfigLine, Id, Name, Icon, Type, Goto, Building)
struct Approach_Of_Achieving_GotoConfig : ConfigTable<Approach_Of_Achieving_GotoConfigColumns> {};

// What he gets for selling an item.
struct Sell_ItemConfigLine {
    int32_t Id = 0;
    int32_t Target_Id = 0;
};
COLUMNS(Sell_ItemConfig, Sell_ItemConfigLine, Id, Target_Id)
struct Sell_ItemConfig : ConfigTable<Sell_ItemConfigColumns> {};

// The boxes of blueprints. Position isn't used.
struct Virtual_Blueprint_BoxConfigLine {
    int32_t Id = 0;
    int32_t Type = 0;       // the class of troops, from 0
    std::string_view Name;  // a format with that class
    int32_t Level = 0;
    int32_t Position = 0;
    std::string_view Desc;
    std::string_view Icon;
    int32_t Color = 0;
};
COLUMNS(Virtual_Blueprint_BoxConfig, Virtual_Blueprint_BoxConfigLine, Id, Type, Name, Level, Position, Desc, Icon,
        Color)
struct Virtual_Blueprint_BoxConfig : ConfigTable<Virtual_Blueprint_BoxConfigColumns> {};

// The materials for blueprints.
struct Virtual_Blueprint_MaterialConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Desc;
    std::string_view Icon;
    int32_t Color = 0;
};
COLUMNS(Virtual_Blueprint_MaterialConfig, Virtual_Blueprint_MaterialConfigLine, Id, Name, Desc, Icon, Color)
struct Virtual_Blueprint_MaterialConfig : ConfigTable<Virtual_Blueprint_MaterialConfigColumns> {};

// The experience that hero materials give, by the material's name. If a name has several rows, the last one is used.
struct MaterialConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    int32_t Points = 0;
};
COLUMNS(MaterialConfig, MaterialConfigLine, Id, Name, Points)
struct MaterialConfig : ConfigTable<MaterialConfigColumns> {};

// Chips of the tower defence.
struct Chip_DisplayConfigLine {
    int32_t Id = 0;
    std::string_view Icon;
    std::string_view Name;
    std::string_view Des;
};
COLUMNS(Chip_DisplayConfig, Chip_DisplayConfigLine, Id, Icon, Name, Des)
struct Chip_DisplayConfig : ConfigTable<Chip_DisplayConfigColumns> {};
