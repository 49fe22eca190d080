/*
 * Builds items from the goods table and updates them with the server's data. An item starts with
 * its table row, and Parse adds what belongs to the player's own stack. Names, descriptions and
 * the way of use come from ItemSpec and ItemUseTypeSpec, which read the item's row and paras in
 * turn. The other kinds, such as an action row, a choice from a box or a batch for sale, are
 * filled here too.
 */
#include "city/items/ItemModel.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSpec.h"
#include "city/items/ItemSystem.h"
#include "city/items/ShopSaleConfig.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardItemFactory.h"
#include "effects/BuffComputationSystem.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/data/SFSObject.h"

namespace {

// Shared by all unknown items. It lives as long as the program, so Config can point to it and is
// never null.
constexpr GoodsConfigLine noGoodsRow;

}  // namespace

ItemInfo::ItemInfo(Ptr<const GoodsConfigLine> config) : Config(config ? config : &noGoodsRow) {
    Category = EnumItemPresenterCategory::Item;
    RewardType = EnumRewardType::R_GOODS;
    if (config) Id = config->Id;
    ItemPresenterInfo::SetIcon(config ? std::string(config->GetIcon()) : GetUnknowIcon());
}

// For an id that isn't in the table this is the same as a null config: the item gets the empty row
// and the unknown icon, and the id isn't kept.
ItemInfo::ItemInfo(int32_t id, int64_t count) : ItemInfo(GoodsConfig::GetDataById(id)) { Count.SetValue(count); }

void ItemInfo::ParseData(const SFSObject& data) { Parse(data, /*marksNew=*/true); }
void ItemInfo::ParseOnInit(const SFSObject& data) { Parse(data, /*marksNew=*/false); }
// For a change of the stack alone: it marks nothing as new and doesn't look at the vanish time.
void ItemInfo::UpdateCriticalData(const SFSObject& data) { data.Take("uuid", UUID).Read("count", Count); }

// The count is set last, so that its listeners find the new values of all other fields.
void ItemInfo::Parse(const SFSObject& data, bool marksNew) {
    data.Take("uuid", UUID).Take("para1", Para1).Take("para2", Para2).Take("para3", Para3).Take("para4", Para4);
    data.Take("vanishTime", mVanishTime).Take("collect", Favourite);
    // Must follow the reading of vanishTime above. An item that vanishes at second 1000 still
    // counts at 1000 and is set to 0 from 1001 on.
    const bool hasVanished = VanishTime() > 0 && VanishTime() < TimeHelper::GetWorldTimestampInSec();
    const int64_t count = hasVanished ? 0 : data.EnsureGetLong("count");
    // Compared while Count still has the old value: going from 3 to 5 marks the item, and going
    // from 5 to 3 leaves the tag as it was.
    if (marksNew && count > Count.Value()) IsDispNewTag.SetValue(true);
    Count.SetValue(count);
}

// Asks the map that the bag has lent, if there is one, and otherwise the bag itself. Without any
// systems the answer is 0, which means that the item never vanishes.
int64_t ItemInfo::BagVanishTime() const {
    if (mBagVanishTimes) return mBagVanishTimes->IsEmpty() ? 0 : mBagVanishTimes->Get(Id);
    Ptr<ItemSystem> items = HasSystems() ? Systems().Item() : nullptr;
    return items ? items->BagItemManager().GetDynamicItemData(Id) : 0;
}

std::string ItemInfo::Name() const { return ItemSpec::GetName(*this); }
std::string ItemInfo::Desc() const { return ItemSpec::GetDesc(*this); }
HandlerType ItemInfo::GetHandlerType() const { return ItemUseTypeSpec::GetHandlerType(*this); }
int32_t ItemInfo::GetBuffStatus() const { return ParseNumber<int32_t>(Para1).value_or(Config->Status); }

std::string ItemInfo::GetItemBgIcon() const {
    const auto iconHas = [this](const char* word) { return Icon().find(word) != std::string::npos; };
    if (IsEmpty()) return "";
    // Items that belong to soldiers' skills have the frames of those. Today's table has no such item.
    if (!iconHas("SoldierSkill")) return ItemSpec::GetItemQualityBg(Color());
    // Tested before "Def", so an icon with both words gets the frame for "Att".
    if (iconHas("Att")) return "SoldierSkill_Att_0";
    return iconHas("Def") ? "SoldierSkill_Def_0" : "SoldierSkill_0";
}

// After a 1, the next para is a time.
int32_t ItemInfo::GetTimeDisplayWithSpeedUp() const {
    if (Para2 == "1") return NumberOrZero(Para3);
    if (Config->ParaType() != ParasType::IntAry) return 0;
    const std::vector<int32_t> paras = Config->Para2IntAry();
    return paras.size() > 2 && paras[1] == 1 ? paras[2] : 0;
}

void ItemInfo::InitShopSaleConfig() {
    auto sale = Make<ShopSaleConfig>();
    sale->OriginPrice = Config->Price();
    sale->GoldPrice = Config->Gold_Price;
    sale->Type = Config->Page;
    SetSaleConfig(sale);
}

// The texts set here are the ones shown, because HandItemInfo's Name and Desc bypass ItemSpec,
// which would find only the empty row.
Ref<HandItemInfo> HandItemInfo::CreateJoinAllianceInfo(Callback<Ptr<HandItemInfo>> action) {
    auto hand = Make<HandItemInfo>();
    hand->HandType = EnumHandType::JoinToAlliance;
    hand->SetIcon("allianceHelp_3");
    hand->SetName(Lang::GetString(251083));  // "Alliance Help"
    hand->SetDesc(Lang::GetString(119416));  // "Your allies can shorten this time."
    hand->ButtonName = Lang::GetString("assemble_in_alliance");
    hand->OnClickAction = std::move(action);
    return hand;
}

ChooseItemInfo::ChooseItemInfo(Ref<::ItemInfo> box, int32_t configId, int32_t count, bool isSelected)
    : UseItemInfo(std::move(box)),
      ItemInfo(RewardItemFactory::CreateRewardItem(configId, count)),
      ConfigId(configId),
      mCommonCount(count),
      IsSelected(isSelected) {}

VirtualItemInfo::VirtualItemInfo(const std::string& name, const std::string& desc, const std::string& icon,
                                 int64_t count) {
    Category = EnumItemPresenterCategory::VirtualItem;
    RewardType = EnumRewardType::R_UNKNOWN;
    SetName(name);
    SetDesc(desc);
    SetIcon(icon);
    Count.SetValue(count);
}

void BatchBuyItemModel::ParseFromConfig(Ref<::ItemInfo> item, std::string_view config) {
    std::vector<int32_t> numbers = ItemParaSpec::Para2IntAry(config);
    // Always two numbers from here on, so both reads below are valid: "10;500" means 10 for 500
    // gold, and a lone "10" gets a price of 0.
    numbers.resize(2);
    ItemInfo = std::move(item);
    BatchCount = numbers[0];
    OriginalPrice = numbers[1];
    // Worked out once, at parsing; an effect that changes later shows only after the next parsing.
    BuffPrice = Systems().BuffComputation()->GetAttributeValue(AttributeType::BuyGoodsGoldCost, OriginalPrice);
}
