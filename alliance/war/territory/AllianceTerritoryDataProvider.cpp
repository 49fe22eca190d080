/*
 * Keeps what the server tells of the alliance's fortresses and super mines, answers questions
 * about them, sends the requests to upgrade them, and turns the territory's effects into buff
 * values. A reply to RequestTerritoryData replaces the data in three steps: conditions, buildings,
 * then placeholders for whatever isn't there. The placeholders must come last, as they fill the
 * gaps and take their costs from the conditions. The effects arrive separately through InitEffect
 * and UpdateEffect, and GetEffectValue multiplies their factors with the config's values when
 * asked. Without an alliance, PurgeData empties buildings and factors.
 */
#include "alliance/war/territory/AllianceTerritoryDataProvider.h"

#include "alliance/core/AllianceCommon.h"
#include "alliance/war/territory/TerritoryModels.h"
#include "config/general/AllianceTables.h"
#include "engine/text/Parse.h"
#include "net/Command.h"
#include "ui/alerts/ToastOf.h"

namespace {

// An index outside the list gives 0 instead of an error, also while the list is still empty. With
// 3, 5, 7, index 2 gives 7, while 3 and -1 give 0.
int32_t ValueAtLevel(const std::vector<int32_t>& values, int32_t level) {
    return level >= 0 && level < std::ssize(values) ? values[level] : 0;
}

// Looks with find, because the index operator would add an empty entry for each unknown key, and
// the loops over the maps follow the pointers without a check. An unknown key gives null.
template <class Map, class Key>
auto FindTerritory(const Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : found->second;
}

// Astate_None passes here too. IsBuilt differs from this in that one state, so choose between them
// with care.
bool IsPastBuilding(const TerritoryModel& fortress) {
    return fortress.Stat != EnumAreaState::Astate_Building && fortress.Stat != EnumAreaState::Astate_BeforeBuild;
}

bool IsBuilt(const TerritoryModel& fortress) {
    return IsPastBuilding(fortress) && fortress.Stat != EnumAreaState::Astate_None;
}

}  // namespace

AllianceTerritoryDataProvider::AllianceTerritoryDataProvider(AllianceSystem& system) : KelSystemController(system) {}

void AllianceTerritoryDataProvider::OnLoaded() {
    Alliances::WhenWithoutAlliance({this, &AllianceTerritoryDataProvider::PurgeData}).AddTo(Disposables());
}

// The effect values from the config stay, since they don't belong to an alliance; with factors of
// 0 they yield 0. Clearing mHasData lets InitEffect accept the next data as a first part again.
void AllianceTerritoryDataProvider::PurgeData() {
    mPositiveFactor = mNegativeFactor = MyTerritoryAreaMaxLevel = Num = 0;
    TerritoryAreaActive = mHasData = false;
    mTerritoryAreas.clear();
    mTerritoryRes.clear();
}

// ---- questions ----

int32_t AllianceTerritoryDataProvider::RangeOfLevel(int32_t level) const { return ValueAtLevel(Ranges, level - 1); }

// This list begins with level 0, that of the ranges with level 1.
int32_t AllianceTerritoryDataProvider::FortressLevelToUpgradeMine(int32_t level) const {
    // The level is used unshifted. With a list of 10, 20, 30, level 1 gives 20 here, but 10 in
    // RangeOfLevel, which subtracts 1. Past the end both give 0.
    return ValueAtLevel(ResMaxLv, level);
}

// Worked out from the present fortresses at each call, so it also falls when the highest one is
// gone. Without a built one it is 0.
int32_t AllianceTerritoryDataProvider::GetMaxTerritoryLevel() const {
    int32_t highest = 0;
    for (const auto& [id, fortress] : mTerritoryAreas)
        if (IsBuilt(*fortress)) highest = std::max(highest, fortress->Level);
    return highest;
}

// Once a reply has been read, a configured fortress that isn't built is found as a placeholder,
// not as null. Null means an unknown id, or that no data has come.
Ref<TerritoryModel> AllianceTerritoryDataProvider::GetTerritoryModelByAreaId(int32_t id) const {
    return FindTerritory(mTerritoryAreas, id);
}

Ref<TerritoryModel> AllianceTerritoryDataProvider::GetTerritoryModelByResType(EnumWorldResourceType type) const {
    return FindTerritory(mTerritoryRes, type);
}

// The placeholders for mines are in this map as well, so their points are in the list too.
std::vector<int64_t> AllianceTerritoryDataProvider::TerritoryResPoints() const {
    std::vector<int64_t> points;
    for (const auto& [type, mine] : mTerritoryRes) points.push_back(mine->PointId);
    return points;
}

// ---- requests ----

void AllianceTerritoryDataProvider::RequestTerritoryData(Callback<> callback, bool leadsOn) {
    // The data is stored before the callback runs, so the caller can read the new state in it.
    const auto onReply = [this, callback](const SFSObject& reply) {
        ReceiveAllianceTerritoryData(reply);
        callback();
    };
    Command command("territory.check");
    if (leadsOn)
        command.LeadsOn();
    else
        command.Loading();
    command.Send({this, onReply});
}

void AllianceTerritoryDataProvider::RequestAreaUpgradeTerritory(int64_t pointId, const std::string& uuid,
                                                                Callback<> callback) {
    // The remaining gold is taken over first, so the callback and those who listen to
    // UpgradeSucceedProperty already see it. The stored fortress isn't changed here: its new level
    // comes with the next territory data.
    const auto onReply = [this, callback](const SFSObject& reply) {
        reply.Take("remainGold", Me().Gold);
        ToastOf("upgrade_success");
        callback();
        UpgradeSucceedProperty.OnNext(1);
    };
    Command("territory.upgrade").PutLong("point", pointId).PutUtfString("uid", uuid).Waiting().Send({this, onReply});
}

void AllianceTerritoryDataProvider::RequestAreaResUpgradeTerritory(int64_t pointId, const std::string& uuid,
                                                                   Callback<> callback) {
    // Unlike the upgrade of a fortress, this reads nothing from the reply and shows no toast. Both
    // end with the same signal, so a listener can't tell from it which kind was upgraded.
    const auto onReply = [this, callback] {
        callback();
        UpgradeSucceedProperty.OnNext(1);
    };
    Command("territory.resource.upgrade")
        .PutLong("point", pointId)
        .PutUtfString("uid", uuid)
        .Waiting()
        .Send({this, onReply});
}

void AllianceTerritoryDataProvider::RequestCheckIfStorageInTerritory(Callback<bool> callback) {
    RequestKickoutMemberCheckIfStorageInTerritory(Me().Uid, callback);
}

void AllianceTerritoryDataProvider::RequestKickoutMemberCheckIfStorageInTerritory(const std::string& uid,
                                                                                  Callback<bool> callback) {
    Command("check.if.storage").PutUtfString("uid", uid).LeadsOn().Send([callback](const SFSObject& reply) {
        // A ret of 1 means yes, and any other number arrives as false.
        callback(reply.EnsureGetInt("ret") == 1);
    });
}

// ---- the territory ----

void AllianceTerritoryDataProvider::ReceiveAllianceTerritoryData(const SFSObject& reply) {
    // Take keeps the old value when the key is missing, while Read resets it, so a reply without
    // the two lists leaves them empty. ValueAtLevel then answers 0.
    reply.Take("num", Num).Read("range", Ranges).Read("res_max_lv", ResMaxLv);
    ParseConditions(reply);
    ParseBuildings(reply);
    AddPlaceholders(reply);
}

void AllianceTerritoryDataProvider::ParseConditions(const SFSObject& reply) {
    std::vector<int32_t> unlockLevels;
    reply.Take("unlock_res", unlockLevels);
    AreaConditions.clear();
    ResConditions.clear();
    InitResResources.clear();
    // The id is raised before its use, so the first condition belongs to the start index plus 1
    // and the third to plus 3. AddPlaceholders numbers the fortresses the same way, and the order
    // of the server's array therefore matters.
    int32_t id = TerritoryModel::TerritoryAreaStartIndex;
    for (const SFSObject& condition : reply.GetSFSArray("condition").Objects()) {
        ++id;
        AreaConditions[id].ParseFrom(condition);
    }
    for (const TerritoryConfigLine& row : TerritoryConfig::DataList())  // for those that the server hasn't sent
        AreaConditions.try_emplace(row.Id, ConditionModel{row.Condition1, row.Condition2});
    // The number serves as enum value, as index and as part of the keys. Resource 2 takes the
    // third unlock level, build_r2_s and init_res_r2. If the list of levels is too short, its
    // level is 0.
    constexpr int32_t resourceCount = 4;
    for (int32_t resource = 0; resource < resourceCount; ++resource) {
        const EnumWorldResourceType type{resource};
        ResConditions[type] = {ValueAtLevel(unlockLevels, resource),
                               reply.EnsureGetInt(Format("build_r{0}_s", resource))};
        // Stored only if it was sent, so a missing entry can be told from an amount of 0.
        if (const std::string key = Format("init_res_r{0}", resource); reply.ContainsKey(key))
            InitResResources[type] = reply.EnsureGetInt(key);
    }
}

void AllianceTerritoryDataProvider::ParseBuildings(const SFSObject& reply) {
    RefList<TerritoryModel> buildings;
    reply.Take("territory", buildings);
    TerritoryAreaActive = false;
    // Both maps are emptied first, so a building that the reply no longer names is gone, and so
    // are the placeholders of the last reply.
    mTerritoryAreas.clear();
    mTerritoryRes.clear();
    for (const Ref<TerritoryModel>& building : buildings) {
        // Mines are kept by resource type, one for each: a second of the same type would replace
        // the first. Tiles that are neither mine nor fortress are passed over.
        if (building->TerritoryType == EnumTileType::SuperMine) mTerritoryRes[building->TerritoryResType] = building;
        if (building->TerritoryType != EnumTileType::AllianceArea) continue;
        mTerritoryAreas[building->TerritoryId] = building;
        // One fortress past its building is enough to make the territory active.
        TerritoryAreaActive |= IsPastBuilding(*building);
        if (IsBuilt(*building)) MyTerritoryAreaMaxLevel = std::max(MyTerritoryAreaMaxLevel, building->Level);
    }
}

void AllianceTerritoryDataProvider::AddPlaceholders(const SFSObject& reply) {
    const int32_t fortresses = static_cast<int32_t>(TerritoryConfig::DataList().size());
    BuildRS.clear();
    for (int32_t number = 1; number <= fortresses; ++number) {
        // A cost is added for each fortress, also for one that already stands, so BuildRS stays in
        // step with the numbers: fortress 2 is at index 1.
        BuildRS.push_back(reply.EnsureGetInt(Format("build_t{0}_s", number)));
        // A reference into the map: a missing fortress gets a null entry here, which is filled
        // just below. If 2 of 3 stands, 1 and 3 get placeholders and 2 is left as the server sent
        // it. Afterwards no configured fortress is null.
        Ref<TerritoryModel>& fortress = mTerritoryAreas[TerritoryModel::TerritoryAreaStartIndex + number];
        if (fortress) continue;
        fortress = Make<TerritoryModel>();
        fortress->InitEmptyArea(number, BuildRS.back());
    }
    for (EnumWorldResourceType type : AllSuperMine) {
        Ref<TerritoryModel>& mine = mTerritoryRes[type];
        if (mine) continue;
        mine = Make<TerritoryModel>();
        // The cost comes from ResConditions, which is why ParseConditions has to run first.
        mine->InitEmptyRes(type, ResConditions[type].NeedSupply);
    }
}

// ---- its effects ----

void AllianceTerritoryDataProvider::InitEffect(const SFSObject& data) {
    const bool isTold = data.ContainsKey("territory_positive_effect") || data.ContainsKey("territory_negative_effect");
    // Later parts of the data may lack both keys. Reading them would reset the factors to 0, so
    // they are skipped. The first part is read in any case, as the config must be loaded once.
    if (mHasData && !isTold) return;  // a further part
    mHasData = true;
    data.Read("territory_positive_effect", mPositiveFactor).Read("territory_negative_effect", mNegativeFactor);
    LoadEffectConfig();
}

void AllianceTerritoryDataProvider::UpdateEffect(const SFSObject& push) {
    // If the push lacks them, the positive effect stays and the negative one ends.
    push.Take("territory_positive_effect", mPositiveFactor).Read("territory_negative_effect", mNegativeFactor);
}

void AllianceTerritoryDataProvider::LoadEffectConfig() {
    mEffectValues.clear();
    // K1 lists effect ids split by semicolons, and K2 is the value for all of them: "10;11" with
    // "0.5" gives 0.5 to both. Parts that aren't numbers are skipped, and an id that appears in
    // several rows keeps the last value.
    for (const Territory_EffectConfigLine& row : Territory_EffectConfig::DataList())
        for (std::string_view effect : Split(row.K1, ';'))
            if (const auto id = ParseNumber<int32_t>(effect))
                mEffectValues[GameEffect{*id}] = NumberOrZero<float>(row.K2);
}

// On foreign ground his city burns faster. Gathering gets its bonus once, whatever the factor.
int32_t AllianceTerritoryDataProvider::FactorOf(GameEffect effect) const {
    // With a positive factor of 3, gathering counts 1 and other effects 3. The burning speed
    // depends on the negative factor alone.
    if (effect == GameEffect::CITY_DEF_SPD) return mNegativeFactor;
    return effect == GameEffect::COLLECT_SPEED ? int32_t{mPositiveFactor > 0} : mPositiveFactor;
}

// An effect that the config doesn't name gives an empty value, and so does each one until
// InitEffect has loaded the config. UpdateEffect changes just the factors, which count from the
// next question on.
EffectValue AllianceTerritoryDataProvider::GetEffectValue(GameEffect effect, const AbsBuffParam*) {
    const auto found = mEffectValues.find(effect);
    if (found == mEffectValues.end()) return {};
    // A config value of 5 with a factor of 3 gives 15, for gathering 5. Factors below 0 are raised
    // to 0, so they can't turn a bonus into its opposite.
    return EffectValue(double{found->second * static_cast<float>(std::max(FactorOf(effect), 0))});
}
