/*
 * Keeps the city's tower bases as the server reports them, works out what they give to the battle,
 * and sends the player's requests to change them. The first data and later pushes go through the
 * same parser, which updates mBases in place. A base is built from the tables with its towers at
 * no stars, and the server's record then fills in the stars and the active tower. When stars may
 * have changed, the effect sums are renewed before RefreshTowerStatus tells the listeners.
 * Questions about a base that the server hasn't named yet get the table's answer or a neutral one.
 */
#include "towerdefence/system/TDBuildingDataProvider.h"

#include "app/KelSystemManager.h"
#include "city/buildings/control/BuildingCommands.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/combat/MiniGameTables.h"
#include "effects/BuffComputationSystem.h"
#include "engine/text/Parse.h"
#include "net/NetSystem.h"
#include "net/line/SFSClientAgent.h"
#include "towerdefence/TDSystem.h"
#include "ui/alerts/ToastOf.h"

// ---- towers ----

TowerItemCfg::TowerItemCfg(int32_t id) {
    const auto row = T_TowerbeanConfig::GetDataById(id);
    if (!row) return;
    Name = row->Name;
    Pic = row->Pic;
    MaxStar = row->Max;
    CardItem = row->Card_Item;
    for (auto [tower, star] : ParsePairs(row->Unlock)) StarLimits.push_back({tower, star});
    // An entry needs exactly three numbers (star, effect, value), and others are skipped. From
    // "2;70;5|3;70" only the first gives a bonus: 5 for effect 70 at star 2.
    for (std::string_view entry : Split(row->Buff, '|'))
        if (const std::vector<int32_t> parts = ParseNumbers(entry, ';'); parts.size() == 3)
            StarAttrs.push_back({parts[0], static_cast<GameEffect>(parts[1]), parts[2]});
}

// An item that the bag can't give counts as not enough, even at a price of 0.
bool TowerItemUpStarConsume::IsEnough() const {
    Ptr<ItemInfo> item = Bag().EnsureGetItemById(ConsumeId);
    return item && item->Count.Value() >= ConsumeNum;
}

std::vector<TowerItemUpStarConsume> TowerItemInfo::NextStarConsumes() const {
    return Systems().TDSys()->BuildingDataProvider->GetUpStarConsumes(Id, CurStar);
}

// Without a price in the table the list is empty and all_of gives true, so this alone doesn't say
// that there is a next star. CanUpgrade checks MaxStar as well.
bool TowerItemInfo::CanPayNextStar() const {
    return std::ranges::all_of(NextStarConsumes(), &TowerItemUpStarConsume::IsEnough);
}

// Ignores limits for towers that belong to no base.
Ptr<const TowerItemStarLimit> TowerItemInfo::MissingStars() const {
    // Finds the first unmet limit in the table's order; a limit of 3 stars is met at 3. The result
    // is the address of an element in this item's own Cfg, so it is good only as long as the item
    // lives.
    const auto missing = std::ranges::find_if(Cfg.StarLimits, [](const TowerItemStarLimit& limit) {
        Ptr<TowerItemInfo> required = Systems().TDSys()->BuildingDataProvider->FindTowerItem(limit.LimitTowerItemId);
        return required && required->CurStar < limit.LimitTowerItemStar;
    });
    return missing == Cfg.StarLimits.end() ? nullptr : &*missing;
}

// ---- bases ----

TowerBaseBuildingCfg::TowerBaseBuildingCfg(EnumBuildingType type) {
    // The scan goes on after a match, so the last row for the building wins. Without a row both
    // lists stay empty and the base has no towers.
    for (const auto& row : Td_Gun_BuildingConfig::DataList()) {
        if (row.Building != static_cast<int32_t>(type)) continue;
        TowerIds = ParseNumbers(row.Gun);
        UnLockChipPosLevels = ParseNumbers(row.Unlockchippos);
    }
}

// Stars of 3, 1 and 5 against a Star of 3 give 2, so IsActive holds for a Count of 2 and fails for
// 3.
int32_t TowerBaseStarAttrCfg::ActiveCount(const RefList<TowerItemInfo>& towerItems) const {
    return static_cast<int32_t>(std::ranges::count_if(towerItems, [&](auto& item) { return item->CurStar >= Star; }));
}

TowerBaseModel::TowerBaseModel(EnumBuildingType type) : BuildingType(type), Cfg(type) {
    // The towers are made here, without stars and inactive. Records from the server only fill them
    // in: ParseServerData skips an ability whose id isn't among them.
    for (int32_t id : Cfg.TowerIds) TowerItems.push_back(Make<TowerItemInfo>(id));
    // Every base has the same bonuses, and counts its own towers for them.
    for (const auto& row : T_TowermasterbeanConfig::DataList())
        TowerBaseStarAttrCfgs.push_back(
            {row.Starcount, row.Towercount, static_cast<GameEffect>(row.Effectid), row.Para});
}

void TowerBaseModel::ParseServerData(const SFSObject& data) {
    data.Read("b_uuid", BuildingUUid);
    // Clears the flags first, so that a formerly active tower which the record leaves out doesn't
    // stay active beside the new one. Stars aren't cleared: a tower that isn't named keeps its
    // own.
    for (const Ref<TowerItemInfo>& item : TowerItems) item->IsActive = false;
    for (const SFSObject& ability : data.GetSFSArray("abilities").Objects())
        if (Ptr<TowerItemInfo> item = Item(ability.EnsureGetInt("a_id")))
            ability.Read("star", item->CurStar).Read("active", item->IsActive);
}

Ptr<TowerItemInfo> TowerBaseModel::Item(int32_t towerId) const {
    for (const Ref<TowerItemInfo>& item : TowerItems)
        if (item->Id == towerId) return item;
    return nullptr;
}

Ptr<TowerItemInfo> TowerBaseModel::ActiveItem() const {
    for (const Ref<TowerItemInfo>& item : TowerItems)
        if (item->IsActive) return item;
    return nullptr;
}

// ---- from the server ----

void TDBuildingDataProvider::InitTowerBaseModels(const SFSObject* data) {
    // Without the key nothing changes: the bases known so far and their effect sums stay.
    if (!data || !data->ContainsKey("building_ability")) return;
    for (const SFSObject& base : data->GetSFSArray("building_ability").Objects()) InitTowerBaseModel(base);
    RefreshEffects();
}

// Updates the objects in place, as open windows refer to the base and its towers.
void TDBuildingDataProvider::InitTowerBaseModel(const SFSObject& data) {
    const auto type = static_cast<EnumBuildingType>(data.EnsureGetInt("b_id"));
    Ref<TowerBaseModel>& base = mBases[type];
    // A base comes into being with the first record that names its b_id. Until then GetModel finds
    // none, and its callers have to check for that.
    if (!base) base = Make<TowerBaseModel>(type);
    base->ParseServerData(data);
}

void TDBuildingDataProvider::RegisterPush() {
    // A push holds one base, in the form of an element of "building_ability". The sums are renewed
    // before the listeners are told, so that they read the new values.
    const Callback<SFSObject> update(this, [this](const SFSObject& push) {
        InitTowerBaseModel(push);
        RefreshEffects();
        RefreshTowerStatus.OnNext();
    });
    SFSClientAgent& server = mParentSystem.Manager().Net()->SFS();
    server.AddPushCommandHandler("push.building.ability", update).AddTo(Disposables());
}

void TDBuildingDataProvider::RefreshEffects() {
    // Starts from nothing, as adding to the old sums would count a bonus twice. Bases add up: if
    // two of them each earn a 5 for the same effect, its value is 10.
    EffectValues.Clear();
    for (const auto& [type, base] : mBases)
        for (const TowerBaseStarAttrCfg& bonus : base->TowerBaseStarAttrCfgs)
            if (bonus.IsActive(base->TowerItems))
                EffectValues[bonus.GameEffectId] += static_cast<float>(bonus.AttrValue);
}

// ---- questions ----

Ptr<TowerItemInfo> TDBuildingDataProvider::FindTowerItem(int32_t towerId) const {
    // Searches only the bases that the server has named. A tower of another base gives null, and
    // MissingStars then lets its limit pass.
    for (const auto& [type, base] : mBases)
        if (Ptr<TowerItemInfo> item = base->Item(towerId)) return item;
    return nullptr;
}

Ptr<TowerItemInfo> TDBuildingDataProvider::TowerCenterItem() const {
    Ptr<TowerBaseModel> centre = GetModel(EnumBuildingType::ASSEMBLY_PLANT);
    return centre ? centre->Item(TowerCenterID) : nullptr;
}

// Nothing in our data changes this price yet, so the included server takes the table's.
std::vector<TowerItemUpStarConsume> TDBuildingDataProvider::GetUpStarConsumes(int32_t towerId, int32_t star) const {
    std::vector<TowerItemUpStarConsume> costs;
    BuffComputationSystem& effects = *Systems().BuffComputation();
    for (const auto& row : Td_Building_Ability_Up_StarConfig::DataList()) {
        // The price stands in the row of the star to be reached: going from 2 to 3 takes the row
        // with Star 3. If there is none, the list stays empty.
        if (row.Ability_Id != towerId || row.Star != star + 1) continue;
        // The count depends on the effects that hold at this moment, so NextStarConsumes asks
        // again each time and stores nothing.
        for (auto [id, count] : ParsePairs(row.Need_Item))
            costs.push_back({id, effects.GetAttributeValue(AttributeType::TD_PROPS_CONSUMPTION, count)});
    }
    return costs;
}

// The centre's item is left out because its star is the level of bought towers, not a kind that
// can stand on the map.
auto TDBuildingDataProvider::GetAllTowerItems() const -> Cards {
    Cards cards;
    for (const auto& [type, base] : mBases)
        for (const Ref<TowerItemInfo>& item : base->TowerItems)
            if (item->Id != TowerCenterID && item->CurStar >= 1)
                cards.Set(item->Id, {item->Id, item->IsActive, item->CurStar});
    return cards;
}

auto TDBuildingDataProvider::GetDefaultActiveTowerList() const -> Cards {
    Cards cards;
    // Each entry pairs a base with the stage that has to be won for it. If two bases lead to the
    // same tower, the first one stays.
    for (const auto& [type, stage] : mParentSystem.UnLockTowerLevelInfo)
        if (const auto card = GetDefaultActiveTowerByMaxStage(stage, type); card && !cards.Has(card->m_CfgId))
            cards.Set(card->m_CfgId, *card);
    return cards;
}

std::optional<Save_TowerLevelInfo> TDBuildingDataProvider::GetDefaultActiveTowerByMaxStage(
    int32_t stage, EnumBuildingType type) const {
    // Having won exactly this stage is enough: with a MaxStage of 5, stage 5 gives a tower and
    // stage 6 none.
    if (mParentSystem.BattleDataManager->MaxStage() < stage) return {};
    return GetDefultActivedTowerByBuildingType(type);
}

Save_TowerLevelInfo TDBuildingDataProvider::GetDefultActivedTowerByBuildingType(EnumBuildingType type) const {
    Ptr<TowerBaseModel> base = GetModel(type);
    if (Ptr<TowerItemInfo> item = base ? base->ActiveItem() : nullptr) return {item->Id, true, item->CurStar};
    // Read from the table, as the base may not have come from the server yet. The first tower is
    // given as active with one star, whatever the model says of it; a building without towers
    // gives id 0.
    const std::vector<int32_t> ids = TowerBaseBuildingCfg(type).TowerIds;
    return {ids.empty() ? 0 : ids.front(), true, 1};
}

EnumBuildingType TDBuildingDataProvider::GetBuildingTypeByTowerId(int32_t towerId) const {
    const auto row = T_TowerbeanConfig::GetDataById(towerId);
    return static_cast<EnumBuildingType>(row ? row->Building : 0);
}

int32_t TDBuildingDataProvider::GetActivedTowerIdByBuildingType(EnumBuildingType type) const {
    Ptr<TowerBaseModel> base = GetModel(type);
    return base && base->ActiveItem() ? base->ActiveItem()->Id : -1;
}

// Until the server has named the centre, towers are bought at level 1.
int32_t TDBuildingDataProvider::GetInitTowerLv() const { return TowerCenterItem() ? TowerCenterItem()->CurStar : 1; }

bool TDBuildingDataProvider::CanAnyTowerItemUpgrade() const {
    // The centre is one of the bases, so its item can make this true as well.
    return std::ranges::any_of(mBases, [this](const auto& base) { return CanTowerBaseUpgrade(base.first); });
}

bool TDBuildingDataProvider::CanTowerCenterUpgrade() const {
    return TowerCenterItem() && TowerCenterItem()->CanUpgrade();
}

bool TDBuildingDataProvider::CanTowerBaseUpgrade(EnumBuildingType type) const {
    Ptr<TowerBaseModel> base = GetModel(type);
    // Looks at all towers of the base, not just the active one. An unknown base gives false.
    return base && std::ranges::any_of(base->TowerItems, [](const auto& item) { return item->CanUpgrade(); });
}

// ---- requests ----

void TDBuildingDataProvider::ActiveTower(EnumBuildingType type, const std::string& buildingUid, int32_t towerId,
                                         Callback<> callback) {
    // Runs when the reply comes, long after the call has returned, so the arguments are captured
    // by value. Until then the old tower stays active. The loop sets and clears in one pass, which
    // leaves towerId as the base's only active tower.
    const auto activated = [=, this](const SFSObject&) {
        if (Ptr<TowerBaseModel> base = GetModel(type))
            for (const Ref<TowerItemInfo>& item : base->TowerItems) item->IsActive = item->Id == towerId;
        RefreshTowerStatus.OnNext();
        callback();
    };
    ActiveTowerItemCommand(buildingUid, towerId).Waiting().Send({this, activated});
}

void TDBuildingDataProvider::TowerItemUpStar(EnumBuildingType type, const std::string& buildingUid, int32_t towerId,
                                             Callback<> callback) {
    // The order matters: first the star and the bag, then the sums that depend on stars, and last
    // the listeners and the caller, who may ask at once for CanUpgrade or the next price.
    const auto raised = [=, this](const SFSObject& reply) {
        ToastOf(type == EnumBuildingType::ASSEMBLY_PLANT ? "upgrade_success" : "evolution_success");
        if (Ptr<TowerBaseModel> base = GetModel(type)) OnStarRaised(*base, towerId, reply);
        RefreshEffects();
        RefreshTowerStatus.OnNext();
        callback();
    };
    TowerItemUpStarCommand(buildingUid, towerId).Waiting().Send({this, raised});
}

void TDBuildingDataProvider::OnStarRaised(TowerBaseModel& base, int32_t towerId, const SFSObject& reply) {
    // One request is worth one star, which is added here without reading it from the reply. The
    // bag's counts, in contrast, are taken from the reply.
    if (Ptr<TowerItemInfo> item = base.Item(towerId)) ++item->CurStar;
    for (const SFSObject& stack : reply.GetSFSArray("items").Objects()) Bag().UpdateItemCount(stack);
    // Another tower of the base, which waited for this star: it gets its first one for free.
    if (const SFSObject unlock = reply.GetSFSObject("unlock"))
        if (Ptr<TowerItemInfo> item = base.Item(unlock.EnsureGetInt("a_id")))
            unlock.Read("star", item->CurStar).Read("active", item->IsActive);
}
