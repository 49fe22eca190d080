/*
 * Keeps the player's troop weapons by uuid, works out what they give, and sends the orders that
 * change them. Designs from the server pass through SetWeapon, which updates a known model in
 * place, so whoever holds that model sees the change. After an order's reply, items and weapons
 * are stored first, then the effect totals are rebuilt, and then Refresh tells the open pages.
 * OnInitialize has to run before totals are built, because suits missing from SuitEffectDictionary
 * add nothing.
 */
#include "city/troops/weapons/TroopsWeaponDataProvider.h"

#include <set>

#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/operations/PanelSources.h"
#include "city/resources/ResourceSystem.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

// A price has only one item: the first in the list.
std::optional<TroopsWeaponGoods> FirstGoodsOf(const SFSObject& entry, std::string_view key) {
    // A wrong type, an empty list, a blank id or a missing count all mean "no price". The callers
    // then leave that level or colour out of their maps, so a missing key there has the same
    // meaning.
    if (!entry.GetData(key).Is<SFSArray>()) return {};
    const std::vector<SFSObject> items = entry.GetSFSArray(key).Objects();
    if (items.empty() || items[0].EnsureGetUtfString("item_id").empty() || !items[0].ContainsKey("count")) return {};
    return TroopsWeaponGoods{items[0].EnsureGetUtfStringAsInt("item_id", 0), items[0].EnsureGetInt("count")};
}

// "ni" is the price of the next colour. An empty one means that neither of a colour's prices counts.
bool IsClosedColor(const SFSObject& color) {
    // An entry without "ni" is not closed, so its "ii" price can still be stored. With "ni"
    // present but an empty list, even a valid "ii" is ignored.
    const SFSValue next = color.GetData("ni");
    return next && (!next.Is<SFSArray>() || next.As<SFSArray>().Objects().empty());
}

// Adds to what `sums` already holds, so one map can collect several types. Rolled values of 2 and
// 3 and a base value of 5 for the same effect make 10. ConfigLine is read without a test: pass
// only maps from GetEquipedWeaponModelDictionaryByType, which leaves out weapons without one.
template <class SUMS>
void AddEffectValues(SUMS& sums, const OrderedMap<int32_t, Ref<TroopsWeaponModel>>& weapons) {
    for (const auto& [part, weapon] : weapons) {
        for (const auto& [id, rolled] : weapon->RandomEffect) sums[rolled.EffectId] += rolled.EffectValue;
        sums[weapon->ConfigLine->Base_Effect] += weapon->ConstEffectValue;
    }
}

}  // namespace

void TroopsWeaponDataProvider::OnLoaded() {
    // Registering once is enough: EffectProvider stays the same object, and RefreshEffectValue
    // only rewrites the values inside it.
    if (Ptr<BuffComputationSystem> effects = mParentSystem.Manager().BuffComputation())
        effects->RegisterSystemEffectProvider(SystemEffectType::TroopsWeaponEffect, EffectProvider)
            .AddTo(Disposables());
}

void TroopsWeaponDataProvider::OnInitialize() {
    // GetSuitEffectDictionary hands out pointers into these lists, so filling them a second time
    // would leave such pointers dangling.
    if (!SuitEffectDictionary.IsEmpty()) return;
    // The types get their empty lists first. A configuration row whose type has no list is skipped
    // below.
    for (const auto& look : TroopsWeaponDefines::Types()) SuitEffectDictionary.Set(look.Type, {});
    for (const SuitConfigLine& row : SuitConfig::DataList())
        if (auto* suits = SuitEffectDictionary.Find(row.Arms_Type)) suits->emplace_back(row);
}

// Takes `designs` as the complete list: a stored weapon that is not in it is dropped, and an empty
// list drops them all.
void TroopsWeaponDataProvider::ParseFrom(const SFSArray& designs) {
    std::set<std::string> listedUuids;
    for (const SFSObject& design : designs.Objects()) listedUuids.insert(SetWeapon(design)->Uuid);
    // After a short loss of the line, the reply may have been lost that would have removed those he recycled.
    for (const std::string& uuid : AllTroopsWeaponDictionary.Keys())
        if (!listedUuids.contains(uuid)) AllTroopsWeaponDictionary.Remove(uuid);
    // Comes after the removal, so that weapons just dropped no longer count.
    EffectProvider->RefreshEffectValue(*this);
}

// Tells only the listeners of this one weapon. Rebuilding the totals and raising the provider's
// own Refresh are left to the callers, which may store several weapons in a row.
Ref<TroopsWeaponModel> TroopsWeaponDataProvider::SetWeapon(const SFSObject& design) {
    const std::string uuid = design.EnsureGetUtfString("uuid");
    Ref<TroopsWeaponModel> weapon = AllTroopsWeaponDictionary.Get(uuid);
    // A uuid not seen before, or none at all, starts from a new model of its specId, which the
    // design then fills.
    if (!weapon) weapon = GetWeaponModelBySpecId(design.EnsureGetUtfStringAsInt("specId", 0));
    weapon->ParseFrom(design);
    // Stored before the weapon's Refresh is raised, so a listener that looks it up by uuid finds
    // it. Without a uuid it is only returned, for display.
    if (!uuid.empty()) AllTroopsWeaponDictionary.Set(uuid, weapon);
    weapon->Refresh.OnNext();
    return weapon;
}

// ---- weapons ----

bool TroopsWeaponDataProvider::IsWeaponConfigBySpecId(int32_t specId) { return bool(UnitConfig::GetDataById(specId)); }

Ref<TroopsWeaponModel> TroopsWeaponDataProvider::GetWeaponModelBySpecId(int32_t specId) {
    return Make<TroopsWeaponModel>(UnitConfig::GetDataById(specId));
}

Ptr<TroopsWeaponModel> TroopsWeaponDataProvider::GetOwnWeaponModelByUuid(const std::string& uuid) const {
    return AllTroopsWeaponDictionary.Get(uuid);
}

Ptr<TroopsWeaponModel> TroopsWeaponDataProvider::GetEquipedWeaponModelByTypeAndPart(EnumTroopsWeaponType type,
                                                                                    int32_t part) const {
    // The first match in the dictionary's order wins. An empty slot gives null.
    for (const auto& [uuid, weapon] : AllTroopsWeaponDictionary)
        if (weapon->Equip && weapon->Type() == type && weapon->Part() == part) return weapon;
    return nullptr;
}

auto TroopsWeaponDataProvider::SortedWeapons(const std::function<bool(const TroopsWeaponModel&)>& isWanted) const
    -> Weapons {
    Weapons found;
    for (const auto& [uuid, weapon] : AllTroopsWeaponDictionary)
        if (isWanted(*weapon)) found.push_back(weapon);
    // Colour decides before level: a weapon of a higher colour at level 1 comes before one of a
    // lower colour at level 30. Equal ones keep the dictionary's order, so the list doesn't jump
    // between calls.
    std::ranges::stable_sort(found, std::greater(),
                             [](const auto& weapon) { return std::pair(weapon->WeaponColor, weapon->Lv); });
    return found;
}

auto TroopsWeaponDataProvider::GetWeaponModelListByTypeAndPart(EnumTroopsWeaponType type, int32_t part) const
    -> Weapons {
    return SortedWeapons([=](const TroopsWeaponModel& each) { return each.Type() == type && each.Part() == part; });
}

auto TroopsWeaponDataProvider::GetUnEquipedWeaponModelListByTypeAndPart(EnumTroopsWeaponType type, int32_t part) const
    -> Weapons {
    return SortedWeapons(
        [=](const TroopsWeaponModel& each) { return !each.Equip && each.Type() == type && each.Part() == part; });
}

auto TroopsWeaponDataProvider::GetUnEquipedWeaponModelList() const -> Weapons {
    return SortedWeapons([](const TroopsWeaponModel& each) { return !each.Equip; });
}

auto TroopsWeaponDataProvider::getAllEquipedWeaponModelList() const -> Weapons {
    Weapons all = AllTroopsWeaponDictionary.Values();
    // ConfigLine is not tested here, so callers have to do that before they read it.
    std::erase_if(all, [](const auto& weapon) { return !weapon->Equip; });
    return all;
}

OrderedMap<int32_t, Ref<TroopsWeaponModel>> TroopsWeaponDataProvider::GetEquipedWeaponModelDictionaryByType(
    EnumTroopsWeaponType type) const {
    OrderedMap<int32_t, Ref<TroopsWeaponModel>> byPart;
    // ConfigLine is tested before the type is asked for, and AddEffectValues relies on that test.
    // As the key is the part, a slot counts once.
    for (const auto& [uuid, weapon] : AllTroopsWeaponDictionary)
        if (weapon->Equip && weapon->ConfigLine && weapon->Type() == type) byPart.Set(weapon->Part(), weapon);
    return byPart;
}

// ---- effects ----

OrderedMap<int32_t, const TroopsWeaponSuitEffect*> TroopsWeaponDataProvider::GetSuitEffectDictionary(
    EnumTroopsWeaponType type) const {
    // The key is the number of pieces the suit needs. The values point into SuitEffectDictionary
    // and don't own anything. A type without a list gives an empty map.
    OrderedMap<int32_t, const TroopsWeaponSuitEffect*> byPieces;
    if (const auto* suits = SuitEffectDictionary.Find(type))
        for (const TroopsWeaponSuitEffect& suit : *suits) byPieces.Set(suit.ConfigLine.Num, &suit);
    return byPieces;
}

EnumTroopsWeaponColor TroopsWeaponDataProvider::GetSuitColor(const TroopsWeaponSuitEffect& suit) const {
    using enum EnumTroopsWeaponColor;
    const Weapons equipped = GetEquipedWeaponModelDictionaryByType(suit.ConfigLine.Arms_Type).Values();
    // The count runs on from the best colour to the worst, as a better piece also serves in a
    // lesser suit. With two Orange, one Purple and one Blue, a suit of four counts 2, 3, 4 and is
    // Blue, while a suit of two is already Orange. The order of the colours in the loop must stay
    // as it is.
    int32_t pieces = 0;
    for (EnumTroopsWeaponColor color : {Orange, Purple, Blue, Green}) {
        pieces += std::ranges::count_if(equipped, [=](const auto& weapon) { return weapon->WeaponColor == color; });
        if (pieces >= suit.ConfigLine.Num) return color;
    }
    return None;
}

std::map<GameEffect, double> TroopsWeaponDataProvider::MergeSingleEffect(EnumTroopsWeaponType type) const {
    std::map<GameEffect, double> sums;
    AddEffectValues(sums, GetEquipedWeaponModelDictionaryByType(type));
    return sums;
}

// Suits are not included, unlike in the totals of EffectProvider.
TroopsWeaponEffectSums TroopsWeaponDataProvider::MergeAllEffect() const {
    TroopsWeaponEffectSums sums;
    for (const auto& look : TroopsWeaponDefines::Types())
        AddEffectValues(sums, GetEquipedWeaponModelDictionaryByType(look.Type));
    return sums;
}

// ---- prices ----

void TroopsWeaponDataProvider::SendGetConfigCmd() {
    // Refresh comes last, so that pages redraw with the new prices and alliance effects together.
    // It is forced because its value may already be empty.
    const auto onReply = [this](const SFSObject& reply) {
        ParseLevelFrom(reply);
        ParseColorFrom(reply);
        AllianceEffectHandler.ParseFrom(reply);
        Refresh.SetValueAndForceNotify("");
    };
    Command("troop.design.config").Send({this, onReply});
}

void TroopsWeaponDataProvider::ParseLevelFrom(const SFSObject& reply) {
    const SFSArray levels = reply.GetSFSArray("levels");
    // Without "levels" the old prices stay. With it they are all replaced, so a level no longer
    // listed loses its price.
    if (!levels) return;
    LevelCost.Clear();
    for (const SFSObject& each : levels.Objects())
        if (const auto cost = FirstGoodsOf(each, "item"); cost && each.ContainsKey("level"))
            LevelCost.Set(each.EnsureGetInt("level"), *cost);
}

void TroopsWeaponDataProvider::ParseColorFrom(const SFSObject& reply) {
    const SFSArray colors = reply.GetSFSArray("colors");
    if (!colors) return;
    BreakCost.Clear();
    InheritCost.Clear();
    for (const SFSObject& each : colors.Objects()) {
        // Skipping the entry leaves the colour out of both maps, which were cleared above.
        if (!each.ContainsKey("color") || IsClosedColor(each)) continue;
        const auto color = static_cast<EnumTroopsWeaponColor>(each.EnsureGetInt("color"));
        // The two prices are independent: a colour with a valid "ni" but no "ii" gets a BreakCost
        // and no InheritCost.
        if (const auto cost = FirstGoodsOf(each, "ni")) BreakCost.Set(color, *cost);
        // "ii" is the price of moving an effect of this colour.
        if (const auto cost = FirstGoodsOf(each, "ii")) InheritCost.Set(color, *cost);
    }
}

// ---- orders ----

void TroopsWeaponDataProvider::SendLevelupCmd(const std::string& uuid) {
    SendChange(Command("troop.design.levelup").PutUtfString("uuid", uuid), "upgrade_success");
}

void TroopsWeaponDataProvider::SendBreakColorCmd(const std::string& uuid) {
    // "The weapon has a new colour!"
    SendChange(Command("troop.design.break.color").PutUtfString("e", uuid), "165146");
}

void TroopsWeaponDataProvider::SendReplaceCmd(const std::string& oldUuid, const std::string& newUuid) {
    Command order("troop.design.replace");
    // An empty uuid is left out of the order, not sent as an empty text.
    if (!oldUuid.empty()) order.PutUtfString("old_uuid", oldUuid);
    if (!newUuid.empty()) order.PutUtfString("new_uuid", newUuid);
    // SendChange runs this after UpdateData has set Refresh to empty, so the new uuid is the value
    // that remains. If newUuid is empty too, Refresh already has that value.
    SendChange(order, "", {this, [this, newUuid] { Refresh.SetValue(newUuid); }});
}

void TroopsWeaponDataProvider::SendInheritedCmd(const std::string& targetUuid, const std::string& uuid,
                                                int32_t targetEffectId, int32_t effectId, Callback<> onDone) {
    // A weapon and its effect: "a" gets the effect of "o", in place of its own.
    SendChange(Command("troop.design.inherited")
                   .PutUtfString("ae", targetUuid)
                   .PutUtfString("oe", uuid)
                   .PutUtfString("ai", std::to_string(targetEffectId))
                   .PutUtfString("oi", std::to_string(effectId)),
               "165149", std::move(onDone));  // "The effect is inherited."
}

void TroopsWeaponDataProvider::SendChange(Command order, std::string_view successKey, Callback<> onDone) {
    // `successKey` is captured as a view and read when the reply arrives, so its text must outlive
    // the request. The callers pass literals.
    const auto onChanged = [=, this](const SFSObject& reply) {
        if (!successKey.empty()) ToastOf(successKey);
        // Items go first because UpdateData ends by raising Refresh, and pages that redraw then
        // should read the new counts.
        UpdateItems(reply);
        UpdateData(reply);
        onDone();
    };
    order.Waiting().OnError(&ToastError).Send({this, onChanged});
}

void TroopsWeaponDataProvider::UpdateData(const SFSObject& reply) {
    // Weapons are stored before the totals below are rebuilt from them. Keys that the reply lacks
    // are passed over.
    for (const char* key : {"o", "a", "td", "new_td", "old_td"})  // each command has its own
        if (const SFSObject design = reply.GetSFSObject(key)) SetWeapon(design);
    EffectProvider->RefreshEffectValue(*this);
    AllianceEffectHandler.GenerateSelfEffectDatas();
    // A reply without "power" leaves the old value in place.
    if (reply.ContainsKey("power")) Me().PowerModel.TroopsWeaponPower.SetValue(reply.EnsureGetLong("power"));
    Refresh.SetValueAndForceNotify("");
}

// The reply to a level-up has several stacks, all others have one.
void TroopsWeaponDataProvider::UpdateItems(const SFSObject& reply) {
    auto book = [](const SFSObject& stack, std::string_view countKey) {
        if (stack.ContainsKey(countKey))
            Bag().UpdateItemCount(stack.EnsureGetUtfStringAsInt("item_id", 0), stack.EnsureGetInt(countKey));
    };
    // Read without a fixed type, since the shape decides the name of the count: "item_count" in a
    // single object, "num" in a list. Anything else books nothing.
    const SFSValue items = reply.GetData("items");
    if (items.Is<SFSObject>()) book(items.As<SFSObject>(), "item_count");
    if (items.Is<SFSArray>())
        for (const SFSObject& stack : items.As<SFSArray>().Objects()) book(stack, "num");
}

void TroopsWeaponDataProvider::SendRecycleInfoCmd(const std::string& uuid, Callback<int32_t> onCount) {
    Command("troop.design.recycle.num.get")
        .PutUtfString("uuid", uuid)
        .LeadsOn()
        .Send({this, [onCount](const SFSObject& reply) { onCount(reply.EnsureGetInt("n")); }});
}

void TroopsWeaponDataProvider::SendRecycleCmd(const std::vector<std::string>& uuids) {
    SFSArray list;
    for (const std::string& uuid : uuids) list.AddUtfString(uuid);
    // Keeps its own copy of the uuids, because the reply comes after the caller's list may be
    // gone.
    auto onRecycled = [this, uuids](const SFSObject& reply) {
        // Removes what was sent, not what the reply names. The effect totals are not rebuilt here,
        // so the uuids must be of weapons that are not in use.
        for (const std::string& uuid : uuids) AllTroopsWeaponDictionary.Remove(uuid);
        Refresh.SetValueAndForceNotify("");
        if (const SFSArray items = reply.GetSFSArray("items"))
            Systems().Item()->GetRewardController().HandleMyRewardSFSAry(items, EnumRewardAlertType::ShowRewardList);
    };
    Command("troop.design.recycle").PutSFSArray("uuids", list).Waiting().OnError(&ToastError).Send({this, onRecycled});
}

// ---- as rewards ----

// If it has a uuid, it belongs to the player.
RewardItemFactory::Reward RewardItemFactory::CreateTroopsWeapon(const SFSObject& record, bool) {
    const SFSObject design = record.GetSFSObject("value");
    if (!design) return nullptr;
    TroopsWeaponDataProvider& weapons = Systems().Player()->TroopsWeaponDataProvider;
    // With a uuid, making the reward already puts the weapon among his own. Doing it again for the
    // same record updates the same model and adds no second one.
    const Ref<TroopsWeaponModel> weapon = weapons.SetWeapon(design);
    if (!weapon->Uuid.empty()) weapons.Refresh.SetValueAndForceNotify("");  // open pages mark its slot
    return weapon;
}

RewardItemFactory::Reward RewardItemFactory::CreateTroopsWeapon(const std::string& id, int64_t count) {
    // This model has no uuid and stays out of the dictionary, so it serves for display only. Its
    // number of copies is in Count.
    const auto weapon = TroopsWeaponDataProvider::GetWeaponModelBySpecId(NumberOrZero(id));
    weapon->Count.SetValue(count);
    return weapon;
}
