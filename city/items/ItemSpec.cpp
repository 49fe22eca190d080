/*
 * Works out how an item is named, described, framed and used, from its table row and a few live
 * facts such as its vanish time, a running event or the player's name. GetName and GetDesc try the
 * special cases first and end with the row's plain text, while GetHandlerType takes the first rule
 * that holds. The Type2 functions read one and the same number as a resource or as a speed-up
 * group, depending on the kind of row. No results are kept, so each call reflects the current
 * state.
 */
#include "city/items/ItemSpec.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "activities/stores/superreward/ThanksgivingRechargeActivity.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemModel.h"
#include "config/combat/HeroSkillTables.h"
#include "config/types/ItemIds.h"
#include "config/types/ResourceType.h"
#include "engine/math/Vector.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/skills/HeroSkillSpec.h"
#include "heroes/core/stock/HeroStockCards.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "ui/richtext/AsTyped.h"

namespace {

template <class List, class T>
bool IsListed(const List& list, const T& value) {
    return std::ranges::find(list, value) != std::end(list);
}

// Some texts are replaced while stamina is counted in hundredths.
template <class Keys>
bool IsReplaced(const Keys& keys, std::string_view key) {
    // Both must hold: a listed key keeps its usual text while the switch is off.
    return IsListed(keys, key) && Tuning().Switch.ItemSwitch.GiftMonsterChange;
}

// The first match wins, so a replaced name gets neither the class in brackets nor a number.
std::string BaseName(const GoodsConfigLine& row) {
    if (IsReplaced(row.GiftMonsterItems_NewName, row.Name)) return Lang::GetString(std::string(row.Name) + "_tmp");
    const std::string name = Lang::GetString(row.Name);
    if (row.IsBlueprintBoxAndReturn()) return name + "(" + Lang::GetString("activity_build_class", row.Para2) + ")";
    // The translated name has a place for the first number of Para2, which is passed with a space
    // after it: 50 goes in as "50 ". A row whose name is listed therefore must have at least one
    // number there.
    if (IsListed(row.ItemResName_Fomat_Para2, row.Name)) return Format(name, Format("{0} ", row.Para2IntAry().front()));
    return name;
}

// A book and its piece both lead to the same skill. The type is tested first, so other items don't
// cost a walk through the table. Null also comes back for a book that no skill names, and GetDesc
// has a text for that case.
Ptr<const AwakeskillConfigLine> AwakeSkillOfBook(const GoodsConfigLine& book) {
    if (book.Type() != EnumItemType::AwakeSkillBook && book.Type() != EnumItemType::AwakeSkillBookPiece) return nullptr;
    for (const AwakeskillConfigLine& skill : AwakeskillConfig::DataList())
        if (skill.Skill_Book == book.Id || skill.Skill_Book_Piece == book.Id) return &skill;
    return nullptr;
}

// True while the super rewards' event has its festival look: its item has another description then.
bool IsOfAnniversary() {
    const auto event = GetActivity<SuperReward::ThanksgivingRechargeActivity>();
    return event && event->Info.Skin == SkinActivityInfoBase::HasSkin;
}

// Some descriptions have a place for a value. None: this one hasn't.
std::optional<std::string> DescWithValue(const GoodsConfigLine& row, const std::string& text) {
    constexpr int32_t firstWithHisName = 213415, lastWithHisName = 213417;
    constexpr int32_t firstWithRobotLevel = 211737, lastWithRobotLevel = 211740;  // the main building's, for a robot
    if (row.Id >= firstWithHisName && row.Id <= lastWithHisName) return Format(text, AsTyped(Me().Name.Value()));
    if (row.Id >= firstWithRobotLevel && row.Id <= lastWithRobotLevel) {
        const Ref<CrazyRobot::CrazyRobotModel> robot = CrazyRobot::GetRobot("10700");
        return Format(text, robot ? robot->Mlv : 30);  // 30: its event's data are missing
    }
    if (const auto skill = AwakeSkillOfBook(row)) {
        const float effect = HeroAwakeSkillDataProvider::GetAwakeSkillEffectValue(skill->Skill_Id, 1);
        return Format(text, HeroSkillSpec::GetAwakeSkillValue(skill->Skill_Id, effect).FormatValue);
    }
    return {};
}

}  // namespace

// Tells whether the goods table has a row for the id; the player needn't own the item.
bool ItemSpec::IsItemGoods(int32_t id) { return bool(GoodsConfig::GetDataById(id)); }
bool ItemSpec::IsHero(int32_t id) { return HeroCardInfo::IsHero(HeroSpec::GetSafeHeroSpecId(id)); }
bool ItemSpec::IsHeroExpCard(int32_t id) { return HeroExpCardInfo::IsExpCard(HeroSpec::GetSafeHeroSpecId(id)); }
bool ItemSpec::IsHeroRankCard(int32_t id) { return HeroRankCardInfo::IsRankCard(HeroSpec::GetSafeHeroSpecId(id)); }

std::string ItemSpec::GetHeroMaterialName(int32_t id) { return HeroMaterialConfig::FindByItemId(id).Key; }

int32_t ItemSpec::GetHeroMaterialId(const std::string& name) { return HeroMaterialConfig::Find(name).ItemId; }

// Appends in a fixed order: the base name, then the word for a book or its piece, then the date
// until which the item lasts.
std::string ItemSpec::GetName(const ItemInfo& item) {
    const GoodsConfigLine& row = *item.Config;
    // An unknown item has the empty row and ends here, without a date.
    if (row.Name.empty()) return Lang::GetString("item_not_fond");
    std::string name = BaseName(row);
    if (row.Type() == EnumItemType::AwakeSkillBook) name += " " + Lang::GetString("awake_30");  // "Skill Book"
    // "Skill Book Piece"
    if (row.Type() == EnumItemType::AwakeSkillBookPiece) name += " " + Lang::GetString("awake_33");
    // Covers the item's own time as well as the bag's; 0 means that it never vanishes, so nothing
    // is added.
    if (item.VanishTime() > 0)
        name += Format(" ({0}{1})", Lang::GetString("month_card_next_reward1"),  // "until "
                       TimeHelper::GetGameSampleTimeString(static_cast<double>(item.VanishTime())));
    return name;
}

// The order of the checks decides the text, because each early return skips what follows. A
// tradable item gets its note on trading and nothing else, even if its description has a place for
// a value.
std::string ItemSpec::GetDesc(const ItemInfo& item) {
    const GoodsConfigLine& row = *item.Config;
    if (row.Description.empty()) return "";
    std::string text = Lang::GetString(row.Description);
    if (item.IsExchange()) return text + Lang::GetString("TradingLine_Sell12");  // " It can be traded."
    if (row.Id == ItemIds::RewardCard && IsOfAnniversary()) return Lang::GetString("3rdAnniversay_163725s");
    // Comes before the replaced texts, so an item with a value keeps its usual description even if
    // that one is listed for replacement.
    if (const std::optional<std::string> filled = DescWithValue(row, text)) return *filled;
    if (IsReplaced(row.GiftMonsterItems_NewDesc, row.Description))
        return Lang::GetString(std::string(row.Description) + "_tmp");
    // Only plain descriptions get this far, so a replaced text never has this note added.
    if (!row.Is_Gift()) text += Lang::GetString(165418);  // " It can't be given away."
    // " It awakens a hero's skill.": of a book whose skill isn't known, as the others have returned above
    if (row.Type() == EnumItemType::AwakeSkillBook) text += Lang::GetString("awake_31");
    return text;
}

// The quality is the index: 2 gives 0x0084ffff, and 5 and 6 share one colour. Anything outside 0
// to 6, such as -1 or 7, is white.
Color ItemSpec::GetItemQualityColor(int32_t color) {
    constexpr uint32_t colors[] = {0xe3e3e3ff, 0x24ff00ff, 0x0084ffff, 0xf600ffff, 0xff8a00ff, 0xff0000ff, 0xff0000ff};
    constexpr uint32_t white = 0xffffffff;
    return Color::FromHex(color >= 0 && color < std::ssize(colors) ? colors[color] : white);
}

// Goes by the same index as the colours, but falls back to the first frame: 7 gives "tool_1". The
// two highest qualities share "tool_6". Both lists need an entry when a quality is added.
const char* ItemSpec::GetItemQualityBg(int32_t color) {
    constexpr const char* sprites[] = {"tool_1", "tool_2", "tool_3", "tool_4", "tool_5", "tool_6", "tool_6"};
    return color >= 0 && color < std::ssize(sprites) ? sprites[color] : sprites[0];
}

// A hero's number appears from 2 on, anything else's from 1 on, so a count of 1 is shown on an
// item but not on a hero.
bool ItemSpec::IsDisplayItemNumber(const ItemPresenterInfo& info) {
    return info.Count.Value() > (info.Category == EnumItemPresenterCategory::Hero ? 1 : 0);
}

// Several rules can hold for one item, so their order is part of the result. An item with an event
// in its paras is handled as Activity even if its type is Coupon, but the ids listed above that
// rule keep their own handler. The general rule for Useall stands last so that it doesn't hide a
// more specific one.
HandlerType ItemUseTypeSpec::GetHandlerType(const ItemInfo& item) {
    using namespace ItemIds;
    using enum HandlerType;
    using Type = EnumItemType;
    const GoodsConfigLine& row = *item.Config;
    const auto isOneOf = [&](std::initializer_list<int32_t> ids) { return IsListed(ids, row.Id); };
    // All conditions are evaluated while this array is built, before the loop looks at the first.
    // Each one must therefore be valid for any row, the empty one included, and can't rely on an
    // earlier rule having failed.
    const std::pair<bool, HandlerType> rules[] = {
        // the first that holds
        {isOneOf({AssaultDrillManual, ArmourDrillManual, SurvivalDrillManual, ForcedMarchManual}), SpecialTrain},
        {isOneOf({ExchangeStone,
                  SupplyTicket,
                  SupplyTicket2,
                  SupplyTicket3,
                  RenameCard,
                  RecruitingOrder,
                  EliteRecruitingOrder,
                  GreatOrderOfHonour,
                  OrderOfHonour,
                  ConfidentialOrder,
                  Horn,
                  SignalBeacon,
                  TransferRequest,
                  TransferRequest2,
                  FormerCurrency1,
                  FormerCurrency3,
                  FormerCurrency2,
                  PresentCard,
                  BraveMission,
                  HeroSwitchCoin,
                  TrainingPlan,
                  ChristmasShopCoin,
                  LinkRecruitingOrder}),
         UseSpecialCurrency},
        {row.Id == Unusable, NoImplement},
        {row.Id == RewardCard, NewThanksGivingActivity},
        {row.Id == SupplyRadar, ResourceSearch},
        {isOneOf({HospitalBoost, WoodBoost, OtherWoodBoost, FoodBoost, IronBoost, StoneBoost, CrystalBoost}),
         BuildingProductionUp},
        {!item.GetActId().empty(), Activity},
        {isOneOf({RandomRelocator, AllianceRelocator}), MoveCity},
        {row.Type() == Type::RareItem, PersonalDeco},
        {row.Type() == Type::StatusEffect, UseEffectStatus},
        {row.Type() == Type::Free_Card, UseFreeCard},
        {row.Type() == Type::OptionalBox, FreeToChoose},
        {row.Id == LandPermit, OpenTile},
        {row.Type() == Type::SupplyBox_1, BoxWithKey},
        {row.Id == WallRepairKit, CityDefenseWall},
        {row.Type() == Type::Coupon, Coupon},
        {row.Type() == Type::SummonsVoucher, SummonsVoucher},
        {row.Type() == Type::BattlefieldPass, BattlefieldPass},
        {row.Type() == Type::NewYearWishMonster, NewYearWishMonster},
        {row.Type() == Type::RedPackage, RedPackage},
        {row.Type2 == ItemType2Spec::KingScore, UseAll},
        {row.Type() == Type::LordIndividuation, LordIndividuation},
        {row.Useall, UseAll},
    };
    for (const auto& [holds, type] : rules)
        if (holds) return type;
    return Default;
}

// Type2 has this meaning only in a row of type Res; in other rows the same number stands for
// something else, so they give None.
EnumResItemType ItemType2Spec::Type2ToEnumResItemType(const ItemInfo& item) {
    return item.Config->Type() == EnumItemType::Res ? EnumResItemType{item.Config->Type2} : EnumResItemType::None;
}

// The number is converted before the row's type is known, so both tests are needed: a row of
// another type that happens to have Wood's number gives NotResource, and so does a Res row with
// any resource besides these four.
EnumWorldResourceType ItemType2Spec::BasicResourceIn(const GoodsConfigLine& row) {
    using enum EnumWorldResourceType;
    const EnumWorldResourceType kind{row.Type2};
    const bool isBasic = kind == Wood || kind == Stone || kind == Iron || kind == Food;
    return row.Type() == EnumItemType::Res && isBasic ? kind : NotResource;
}

// Groups 1 to 9 and 11 to 13 pass. A speed-up card with 0, 10 or 14 becomes Others, as does every
// item that isn't such a card, whatever its Type2. A new group above 13 needs the upper limit
// raised as well.
SpeedUpUsingGroup ItemType2Spec::Type2ToSpeedUpUsingGroup(const ItemInfo& item) {
    const int32_t group = item.Config->Type2;
    // No group has the number 10.
    const bool isKnown = item.Config->IsSpeedUpCard() && group >= 1 && group <= 13 && group != 10;
    return isKnown ? SpeedUpUsingGroup{group} : SpeedUpUsingGroup::Others;
}
