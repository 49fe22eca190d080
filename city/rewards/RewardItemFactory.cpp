/*
 * Turns server records, table ids and the older keyed format into reward cards, and stores new
 * totals when the rewards already belong to the player. A record's type is looked up in
 * rewardKinds, whose functions make the card from a record or from an id; a type without a row
 * becomes an amount through MakeAmount. Lists that are only shown may come in a long or a short
 * form, so a card without a count is read again in the other one. For owned goods the old stock is
 * read before the new one is written, because the gain is the difference.
 */
#include "city/rewards/RewardItemFactory.h"

#include "alliance/core/AllianceSystem.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/specs/RewardSpec.h"
#include "city/items/ItemSpec.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/rewards/RewardInfo.h"
#include "config/general/EventTables.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/stock/HeroPieceMgr.h"
#include "net/data/SFSObject.h"

namespace RewardItemFactory {
namespace {

using enum EnumRewardType;

// The order of the keys is their priority. With "rewardAdd", "num", "c" a record that has c 1 and
// num 3 gives 3, with "count", "c", "num" it gives 1. If no key matches, the result is an empty
// value, which callers test or convert.
SFSValue FirstOf(const SFSObject& data, std::initializer_list<const char*> keys) {
    for (const char* key : keys)
        if (SFSValue value = data.GetData(key)) return value;
    return {};
}

// Null if "value" is a plain amount or missing, so callers tell the two shapes of a record apart
// by testing the result.
SFSObject ValueOf(const SFSObject& record) {
    const SFSValue value = record.GetData("value");
    return value.Is<SFSObject>() ? value.As<SFSObject>() : nullptr;
}

// Types that are neither a world resource nor one of the four alliance amounts become points, so
// each type gets a card. The class chosen here decides where HandleGetReward stores a total.
Ref<RewardInfo> MakeAmount(EnumRewardType type, int64_t count) {
    if (RewardSpec::IsWorldResource(type)) return Make<RewardResInfo>(type, count);
    if (type == R_HONOR || type == R_ALLIANCE_POINT || type == R_AllianceSuppily || type == R_AllianceScienceParts)
        return Make<RewardAllianceResInfo>(type, count);
    return Make<RewardPointInfo>(type, count);
}

Reward GoodsOfRecord(const SFSObject& record, bool isMyGotReward) {
    const SFSObject value = ValueOf(record);
    return value ? CreateItemInfoByItemSFSObj(value, isMyGotReward) : nullptr;
}

Reward GoodsOfId(const std::string& id, int64_t count) {
    const int32_t itemId = NumberOrZero(id);  // unknown goods show an empty card
    // The 0 for unknown goods matters to WithACount too: it marks the card as one to be read in
    // the other form.
    return Make<ItemInfo>(itemId, ItemSpec::IsItemGoods(itemId) ? count : 0);
}

// ---- currencies of events: only shown, not stored. Our game server sends only the boat race's ----

Reward CandyOfRecord(const SFSObject& record, bool) {
    // Comes in two shapes: an amount in "value" with the id beside it, or an object that holds
    // both as "rewardAdd" and "itemId".
    const SFSObject value = ValueOf(record);
    if (!value)
        return Make<RewardPointInfo>(R_HalloweenConsumeKandy, record.EnsureGetLong("value"), record.EnsureGetInt("id"));
    return Make<RewardPointInfo>(R_HalloweenConsumeKandy, value.EnsureGetLong("rewardAdd"),
                                 value.EnsureGetInt("itemId"));
}

Reward BoatRaceResOfRecord(const SFSObject& record, bool) {
    const SFSObject value = ValueOf(record);
    if (!value) return nullptr;
    return Make<RewardAllianceResInfo>(R_BoatRaceRes, FirstOf(value, {"rewardAdd", "value"}).ToLong(),
                                       value.EnsureGetInt("itemId"));
}

Reward LightDarkItemOfRecord(const SFSObject& record, bool) {
    const SFSObject value = ValueOf(record);
    // The card's texts and icon come from this row, so without an object or a row for its id there
    // is nothing to show and the result is null.
    const auto row = value ? Lightdark_ItemConfig::GetDataById(value.EnsureGetInt("itemId")) : nullptr;
    if (!row) return nullptr;
    return Make<VirtualItemInfo>(Lang::GetString(row->Name), Lang::GetString(row->Desc), std::string(row->Icon),
                                 value.EnsureGetLong("rewardAdd"));
}

// ---- the kinds ----

// Rewards that are more than an amount. If `ofId` is missing, they are created as an amount there.
struct RewardKind {
    EnumRewardType type;
    // Gets the flag for owned rewards, so this is the function that may store something. The one
    // below is told only an id and a count.
    Reward (*ofRecord)(const SFSObject& record, bool isMyGotReward);
    Reward (*ofId)(const std::string& id, int64_t count) = nullptr;
};
// Most makers exist in two overloads under one name; the type of the member they fill picks the
// right one. Leaving out the last entry makes it null, which also keeps ReadReward from trying the
// short form for that kind.
constexpr RewardKind rewardKinds[] = {
    {R_GOODS, GoodsOfRecord, GoodsOfId},
    {R_HERO_MATERIAL, CreateRewardHeroMaterial, CreateRewardHeroMaterial},
    {R_HEROBOX, CreateRewardHeroBox, CreateRewardHeroBox},
    {R_HEROPIECE, CreateRewardHeroPiece, CreateRewardHeroPiece},
    {R_AirforceEquip, CreateAirforceEquip, CreateAirforceEquip},
    {R_AirTetrisComponet, CreateAirTetrisComponet, CreateAirTetrisComponet},
    {R_AirplanePilot, CreateAirplanePilot, CreateAirplanePilot},
    {R_TroopsWeapon, CreateTroopsWeapon, CreateTroopsWeapon},
    {R_PlayGem, CreatePlayerGem, CreatePlayerGem},
    {R_TowerDefenceChip, CreateTowerDefenceChip},
    {R_NewYearSticker, CreateRewardNewYearStickerInfo},
    {R_HalloweenConsumeKandy, CandyOfRecord},
    {R_BoatRaceRes, BoatRaceResOfRecord},
    {R_LightDard, LightDarkItemOfRecord},
};

const RewardKind* KindOfReward(EnumRewardType type) {
    const auto found = std::ranges::find(rewardKinds, type, &RewardKind::type);
    // Null is no error: it means that the type is handled as an amount.
    return found == std::end(rewardKinds) ? nullptr : found;
}

// Goes through the overload for ids, which knows nothing of ownership, so the number found here is
// taken as the gain. An object may name its count and id in several ways; a plain "value" is the
// count itself and has no id.
Reward ShortRecord(EnumRewardType type, const SFSObject& record) {
    if (const SFSObject value = ValueOf(record))
        return CreateRewardItem(type, FirstOf(value, {"rewardAdd", "num", "c"}).ToLong(),
                                FirstOf(value, {"id", "item_id", "itemId", "i", "partId"}).ToUtfString());
    return CreateRewardItem(type, record.EnsureGetNumericByCast<int64_t>("value", 0), "");
}

// Servers send many lists that are only shown in either form: what gives no card with a count is read in the other one.
Reward WithACount(const Reward& reward, const auto& inOtherForm) {
    // The other form is read only if the first gave no card or a count of 0. If that one has no
    // count either, the first result stands, be it an empty card or null.
    if (reward && reward->Count.Value() != 0) return reward;
    const Reward otherReward = inOtherForm();
    return otherReward && otherReward->Count.Value() != 0 ? otherReward : reward;
}

Reward ReadReward(const SFSObject& record, bool isMyGotReward) {
    const EnumRewardType type{record.EnsureGetInt("type")};
    // A number that is no known type would otherwise end up as a card for points, since MakeAmount
    // accepts whatever it gets.
    if (!IsNamed(type)) return nullptr;
    const Reward reward = CreateRewardItem(type, record, isMyGotReward);
    const RewardKind* kind = KindOfReward(type);
    // An owned record is read once only, as its count is a total that the short form would show as
    // a gain. Kinds without ofId are left out as well: the short form would turn them into a plain
    // amount and lose what they are.
    const bool mayBeShort = !isMyGotReward && (!kind || kind->ofId);
    return mayBeShort ? WithACount(reward, [&] { return ShortRecord(type, record); }) : reward;
}

}  // namespace

ItemPresenterInfoList Parse2RewardList(const SFSArray& records, bool isMyGotReward) {
    ItemPresenterInfoList rewards;
    rewards.reserve(records.Size());
    for (const SFSValue& each : records)
        Guard("a reward", [&] {  // an invalid one doesn't affect the others
            if (const Reward reward = ReadReward(each.As<SFSObject>(), isMyGotReward)) rewards.push_back(reward);
        });
    return rewards;
}

Reward CreateRewardItem(EnumRewardType type, const SFSObject& record, bool isMyGotReward) {
    if (type == R_AirforceEquipMaterial_Deleted) return nullptr;
    // Kinds with a row do their own storing, if there is any; the lines below are for amounts
    // alone.
    if (const RewardKind* kind = KindOfReward(type)) return kind->ofRecord(record, isMyGotReward);
    Ref<RewardInfo> amount = MakeAmount(type, record.EnsureGetNumericByCast<int64_t>("value", 0));
    // "value" is the gain and "total" the new stock: a value of 50 with a total of 5000000000
    // shows 50 and stores 5000000000. Without "total" the card is made and nothing is stored.
    if (isMyGotReward && record.ContainsKey("total")) amount->HandleGetReward(record.EnsureGetLong("total"));
    return amount;
}

// Checks that the type is known before making a card, because the overload for a single record
// doesn't check it.
ItemPresenterInfoList CreateRewardItems(const SFSArray& records) {
    ItemPresenterInfoList rewards;
    for (const SFSObject& record : records.Objects())
        if (IsNamed(EnumRewardType{record.EnsureGetInt("type")}))
            if (Reward reward = CreateRewardItem(record)) rewards.push_back(reward);
    return rewards;
}

Reward CreateRewardItem(const SFSObject& record) {
    // Lives outside the guard, so that the card of the short form is still returned if reading the
    // full form fails.
    Reward reward;
    if (!record || !record.ContainsKey("type") || !record.ContainsKey("value")) return reward;
    Guard("RewardItemFactory.CreateRewardItem error", [&] {
        const EnumRewardType type{record.EnsureGetInt("type")};
        reward = ShortRecord(type, record);
        if (type != R_TroopsWeapon)  // a full record would store it as his own
            reward = WithACount(reward, [&] { return CreateRewardItem(type, record, /*isMyGotReward=*/false); });
    });
    return reward;
}

Reward CreateRewardItem(int32_t itemId, int64_t count) {
    return CreateRewardItem(RewardSpec::GetRewardType(itemId), count, std::to_string(itemId));
}

Reward CreateRewardItem(EnumRewardType type, int64_t count, const std::string& id) {
    if (type == R_AirforceEquipMaterial_Deleted) return nullptr;
    const RewardKind* kind = KindOfReward(type);
    // An amount doesn't carry the id along, so a kind without ofId shows here only as its type and
    // count. The explicit Reward gives both branches the same type.
    return kind && kind->ofId ? kind->ofId(id, count) : Reward(MakeAmount(type, count));
}

// A player with 10 packs gets a record with count 12: if it is his, the bag is set to 12 and the
// card shows 2; if it is only shown, the card shows 12 and the bag stays at 10. A "rewardAdd" of 5
// makes the card show 5 in both cases, while the bag still follows the total. Ids that are no
// goods give an empty card and leave the bag alone.
Ref<ItemInfo> CreateItemInfoByItemSFSObj(const SFSObject& value, bool isMyGotReward) {
    const int32_t id = FirstOf(value, {"itemId", "i", "id"}).ToInt();
    if (!ItemSpec::IsItemGoods(id)) return ItemInfo::CreateEmpty();
    const SFSValue total = FirstOf(value, {"count", "c", "num"});
    int64_t gain = total.ToLong();
    if (isMyGotReward && total) {  // if the record has none, a push brings his new stack
        BagItemMgr& bag = Bag();
        SFSObject stack = value;
        // The bag gets the total as "count", whichever of the three keys the record used.
        stack.PutLong("count", gain);
        // Has to come before the update: afterwards the bag holds the new total and the difference
        // would be 0.
        gain -= bag.GetItemCount(id);
        bag.UpdateItemInfo(id, stack);
    }
    value.Take("rewardAdd", gain);  // the gain itself, if the server tells it
    return Make<ItemInfo>(id, gain);
}

}  // namespace RewardItemFactory

Ref<ItemPresenterInfo> RewardSpec::GetInfoByTypeAndId(EnumRewardType type, int32_t rewardId) {
    using enum EnumRewardType;
    constexpr EnumRewardType things[] = {R_HERO_MATERIAL,     R_HEROBOX,       R_AirforceEquip,
                                         R_AirTetrisComponet, R_AirplanePilot, R_PlayGem};
    // Goods are checked against their table, while for the other kinds only the type is checked
    // here. Types outside the list give null, even if a card could be made for them elsewhere.
    const bool isKnown = type == R_GOODS ? ItemSpec::IsItemGoods(rewardId) : std::ranges::count(things, type) > 0;
    if (!isKnown) return nullptr;
    // The caller sets the count, except for pilots: there is always one.
    return RewardItemFactory::CreateRewardItem(type, type == R_AirplanePilot ? 1 : 0, std::to_string(rewardId));
}

// ---- the keyed form ----

namespace {

ItemPresenterInfoList ParseKeyedAmounts(const SFSObject& rewards) {
    using enum EnumRewardType;
    // The cards come out in the order of this table, whatever the order of the keys in the reply.
    constexpr std::pair<const char*, EnumRewardType> keys[] = {
        {"money", R_SILVER},
        {"food", R_FOOD},
        {"iron", R_IRON},
        {"stone", R_STONE},
        {"gold", R_GOLD},
        {"chip", R_CHIP},
        {"consumption_add", R_ServiceCenterCoin},
        {"exchange_point_add", R_ExchangeStorePoint},
        {"prepaid", R_PrerechargePoints},
        {"honor", R_HONOR},
        {"alliancepoint", R_ALLIANCE_POINT},
    };
    Ptr<AllianceSystem> alliances = Systems().Alliance();
    // Read before the loop, since HandleGetReward overwrites it there. With an old honour of 200
    // and a total of 250 the card shows 50; if the total isn't above the old value, the card shows
    // the total.
    const int64_t oldHonor = alliances ? alliances->AllianceMgr.MyAlliance->AllianceHonorPoint : 0;
    ItemPresenterInfoList amounts;
    // Servers send his new totals, also under the keys named "..._add". Only honour is shown as a gain.
    for (const auto& [key, type] : keys) {
        if (!rewards.ContainsKey(key)) continue;
        const int64_t total = rewards.EnsureGetLong(key);
        const bool isGainKnown = type == R_HONOR && oldHonor < total;
        Ref<RewardInfo> amount = RewardItemFactory::MakeAmount(type, isGainKnown ? total - oldHonor : total);
        amount->HandleGetReward(total);
        amounts.push_back(amount);
    }
    return amounts;
}

ItemPresenterInfoList ParseKeyedGoods(const SFSArray& goods, bool isSum) {
    BagItemMgr& bag = Bag();
    ItemPresenterInfoList gains;
    for (SFSObject stack : goods.Objects()) {
        const int32_t id = RewardItemFactory::FirstOf(stack, {"itemId", "item_id"}).ToInt();
        // Read anew for each entry, so a second entry with the same id builds on what the first
        // one stored.
        const int64_t had = bag.GetItemCount(id);
        const int64_t gain = RewardItemFactory::FirstOf(stack, {"count", "num"}).ToLong() - (isSum ? had : 0);
        if (!ItemSpec::IsItemGoods(id) || (isSum && gain < 0)) continue;  // a reward never takes items
        // This is the new stock in both modes. With 25 in the bag, a total of 26 is a gain of 1
        // and stores 26, while a gain of 26 stores 51.
        stack.PutLong("count", had + gain);
        bag.UpdateItemInfo(id, stack);
        gains.push_back(Make<ItemInfo>(id, gain));
    }
    return gains;
}

// The older format lists bare objects, but the makers take a record that has the object under
// "value".
SFSObject RecordAround(const SFSValue& value) {
    SFSObject record;
    record.PutData("value", value);
    return record;
}

}  // namespace

// Parsing is also what stores the rewards, so a reply must be parsed once: a second pass with
// isSum false adds its goods again. The flag concerns goods only; the amounts are totals in either
// case.
ItemPresenterInfoList RewardDataParser::Parse2ListItem(const SFSObject& rewards, bool isSum) {
    ItemPresenterInfoList list = ParseKeyedAmounts(rewards);
    for (const SFSValue& part : rewards.GetSFSArray("tetris"))
        if (auto component = RewardItemFactory::CreateAirTetrisComponet(RecordAround(part), /*isMyGotReward=*/true))
            list.push_back(component);
    for (const SFSValue& hero : rewards.GetSFSArray("hero"))  // not shown, but his from now on
        RewardItemFactory::CreateRewardHeroBox(RecordAround(hero), /*isMyGotReward=*/true);
    if (Ptr<HeroSystem> heroes = Systems().Hero(); heroes && rewards.ContainsKey("hero_part"))
        for (const auto& piece : heroes->HeroPieceManager.AddHeroPieceAry_Return(rewards.GetSFSArray("hero_part")))
            list.push_back(piece);
    const ItemPresenterInfoList goods = ParseKeyedGoods(rewards.GetSFSArray("goods"), isSum);
    list.insert(list.end(), goods.begin(), goods.end());
    return list;
}

Ref<ItemPresenterInfo> RewardAsPoints(EnumRewardType type, const std::string& id, int64_t count) {
    // Text that is no number becomes -1, the id for "the type says it all".
    return Make<RewardPointInfo>(type, count, ParseNumber<int32_t>(id).value_or(-1));
}

Ref<ItemPresenterInfo> RewardAsPoints(EnumRewardType type, const SFSObject& record) {
    using RewardItemFactory::FirstOf;
    // A weapon with only a "specId" becomes a card with the count 1. Counts below 1 are raised to
    // 1 as well, so these cards always have one.
    const SFSObject value = RewardItemFactory::ValueOf(record);
    if (!value) return nullptr;
    // A thing without a count is a single one.
    return RewardAsPoints(type, FirstOf(value, {"specId", "partId", "itemId", "id", "i"}).ToUtfString(),
                          std::max<int64_t>(FirstOf(value, {"rewardAdd", "num", "c", "count"}).ToLong(), 1));
}
