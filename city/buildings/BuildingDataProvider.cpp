/*
 * Keeps the buildings of the city and answers questions about them. Those on a seat are stored by
 * building key, packed ones by uuid, and most questions are answered by walking through one or
 * both maps. The counters per type and the dictionary of highest levels are kept beside the maps
 * and don't follow them by themselves: whoever changes a building must also call the matching
 * update. Questions about the best building of a type all go through Highest, which looks only at
 * seated ones.
 */
#include "city/buildings/BuildingDataProvider.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/operations/workshop/ProduceBluePrintCtrl.h"
#include "city/queues/QueueSystem.h"
#include "config/combat/ArmsTables.h"
#include "config/types/ResourceType.h"
#include "effects/BuffComputationSystem.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "player/bigbook/BigBookDataProvider.h"
#include "player/config/DataConfigModel.h"
#include "progression/vip/VipSystem.h"

// ---- at the login ----

BuildingDataProvider::BuildingDataProvider(BuildingSystem& system)
    : KelSystemController(system), BigBook(Make<BigBookDataProvider>()) {}

void BuildingDataProvider::OnAllSystemsInitialized() {
    // The guide's switch lives in the player's data, so this waits until all systems are
    // initialized.
    if (Ptr<PlayerSystem> player = Systems().Player()) player->DataConfig.Switch.BigBookModel.TryStartGuide();
}

void BuildingDataProvider::OnLoaded() {
    // The server lists the other special buildings like ordinary ones. Only the plane comes later (ChangeShowPlane).
    SpeBuildings.Set(EnumBuildingType::GameBox,
                     BuildingModelFactory::CreateSpeBuildingModel(EnumBuildingType::GameBox));
    for (EnumBuildingType type : EnumValues<EnumBuildingType>())  // special buildings are there from the start
        if (type != EnumBuildingType::_None)
            mBuildingCounts[type].SetValue(BuildingTypeGroups::IsInGroup(type, SpeBuilding) ? 1 : 0);
}

void BuildingDataProvider::OnUnloaded() {
    // The counters are disposed while the map still holds them; after Clear they couldn't be
    // reached from here.
    for (ReactiveProperty<int32_t>& count : mBuildingCounts.Values()) count.Dispose();
    mBuildingCounts.Clear();
    SpeBuildings.Clear();
}

void BuildingDataProvider::InitPosModelDictFromConfig() {
    // Rebuilds the seats from nothing, so a repeated call leaves no seats of an earlier one
    // behind.
    PosModelDict.Clear();
    for (const PositionConfigLine& line : PositionConfig::DataList())
        PosModelDict.Set(line.Position, Make<PosModel>(line));
}

// ---- changes ----

void BuildingDataProvider::AddBuildingModel(const Ref<BuildingModel>& model) {
    // A key that is already present changes neither the model nor the counter. This also holds for
    // models that EnsureGetValidBuildingModel put into the map, which is why those are never
    // counted. The model's BuildingKey must be set before the call.
    if (AllBuildingModel.Has(model->BuildingKey)) return;
    AllBuildingModel.Set(model->BuildingKey, model);
    ReactiveProperty<int32_t>& count = mBuildingCounts[model->Type];
    count.SetValue(count.Value() + 1);
}

void BuildingDataProvider::RemoveBuilding(int32_t buildingKey) {
    // The model is fetched before the removal because its type is needed afterwards to find the
    // counter. An unknown key returns before the counter is touched. The highest level isn't
    // updated here; that takes UpdateBuildMaxLevelDictWhenRemoveBuild.
    Ref<BuildingModel> model = AllBuildingModel.Get(buildingKey);
    if (!AllBuildingModel.Remove(buildingKey)) return;
    ReactiveProperty<int32_t>& count = mBuildingCounts[model->Type];
    count.SetValue(count.Value() - 1);
}

Ref<BuildingModel> BuildingDataProvider::EnsureGetValidBuildingModel(int32_t buildingKey, EnumBuildingType type) {
    // The index operator adds an empty entry for an unknown key, and the reference lets the new
    // model land directly in it. The type matters only then; an existing model is returned
    // whatever its type. The key isn't written into the new model here, and no counter changes.
    Ref<BuildingModel>& model = AllBuildingModel[buildingKey];
    if (!model) model = BuildingModelFactory::Create(type);
    return model;
}

Ref<BuildingModel> BuildingDataProvider::EnsureGetPackedBuildingModel(const std::string& uuid, EnumBuildingType type) {
    // Works like the method above, but on the packed buildings, so the result isn't found by
    // searches among seated ones.
    Ref<BuildingModel>& model = PackedBuildingModels[uuid];
    if (!model) model = BuildingModelFactory::Create(type);
    return model;
}

void BuildingDataProvider::UpdateBuildMaxLevelDictWhenAddBuild(const BuildingModel& model) {
    // Packed buildings don't count towards the highest level.
    if (model.OperationType == EnumServerOpType::PACKED) return;
    const int32_t* highest = BuildMaxLevelDict.Find(model.Type);
    // The value can only rise here: after 3, a building of level 5 sets 5, and another of level 4
    // changes nothing. Equal levels aren't written either, which spares the reactive map a
    // needless change.
    if (!highest || *highest < model.Level) BuildMaxLevelDict.Set(model.Type, model.Level);
}

void BuildingDataProvider::UpdateBuildMaxLevelDictWhenRemoveBuild(EnumBuildingType type) {
    // Searches the remaining buildings anew, so the building must have left AllBuildingModel
    // before, or its level would still count. The value becomes 0 when the last one of the type is
    // gone.
    BuildMaxLevelDict.Set(type, GetMaxLvOfBuildByType(type));
}

void BuildingDataProvider::UpdateResBuildingRefreshTime(const std::string& uuid, int64_t refreshTime) {
    // Times arrive in milliseconds and are kept in whole seconds: 1500 becomes 1. Only a seated
    // producer is updated; for other buildings the call has no effect.
    if (Ptr<ResBuilding> model = Cast<ResBuilding>(TryGetModelWithUuid(uuid)))
        model->LastCollectTimestamp = refreshTime / 1000;
}

void BuildingDataProvider::UpdateResBuildingBuffActiveTime(const std::string& uuid, int64_t activeTime) {
    // Unlike the collection time, the end of a boost is kept for every type of building, so no
    // cast is needed.
    if (Ptr<BuildingModel> model = TryGetModelWithUuid(uuid)) model->EffectEndTimestamp = activeTime / 1000;
}

// ---- finding a building ----

Ptr<BuildingModel> BuildingDataProvider::TryGetModelWithUuid(const std::string& uuid) const {
    // Seated buildings are stored by key, so a uuid takes a walk through all of them. Packed
    // buildings aren't searched, although their map is keyed by uuid.
    for (const auto& [key, model] : AllBuildingModel)
        if (model->UUID == uuid) return model;
    return nullptr;
}

Ptr<BuildingModel> BuildingDataProvider::TryGetModelWithFilter(
    const std::function<bool(BuildingModel&)>& filter) const {
    // The filter receives the model itself, not a copy, so it must not change anything it only
    // means to test.
    for (const auto& [key, model] : AllBuildingModel)
        if (filter(*model)) return model;
    for (const auto& [uuid, model] : PackedBuildingModels)
        if (filter(*model)) return model;
    return nullptr;
}

Ptr<BuildingModel> BuildingDataProvider::GetBuildModelByPos(int32_t pos) const {
    for (const auto& [key, model] : AllBuildingModel)
        if (model->Pos == pos) return model;
    return nullptr;
}

Ptr<BuildingModel> BuildingDataProvider::getMaxLvBuildByType(EnumBuildingType type, PosAttribute posAttribute) const {
    return Highest(type, posAttribute, /*mustBeUnboosted=*/false);
}

Ptr<BuildingModel> BuildingDataProvider::GetCanBoostBuild(EnumBuildingType type, PosAttribute posAttribute) const {
    // Only hospitals and producers take boosts; for other types the answer is null even if such a
    // building stands in the city.
    const bool takesBoosts = type == EnumBuildingType::HOSPITAL || BuildingTypeGroups::IsInGroup(type, ResGroup);
    return takesBoosts ? Highest(type, posAttribute, /*mustBeUnboosted=*/true) : nullptr;
}

Ptr<BuildingModel> BuildingDataProvider::Highest(EnumBuildingType type, PosAttribute posAttribute,
                                                 bool mustBeUnboosted) const {
    Ptr<BuildingModel> highest;
    for (const auto& [key, model] : AllBuildingModel) {
        if (model->Type != type || (mustBeUnboosted && model->IsEffectActive())) continue;
        // For Outside the right side is false, so a building within the wall differs from it and
        // is skipped. All switches the test off.
        if (posAttribute != PosAttribute::All && model->IsInside() != (posAttribute == PosAttribute::Inside)) continue;
        // The strict comparison keeps the first of several equally high buildings; with >= the
        // last would win.
        if (!highest || model->Level > highest->Level) highest = model;
    }
    return highest;
}

// ---- all buildings of a type ----

int32_t BuildingDataProvider::GetMaxLvOfBuildByType(EnumBuildingType type) const {
    Ptr<BuildingModel> highest = getMaxLvBuildByType(type);
    return highest ? highest->Level : 0;
}

int32_t BuildingDataProvider::NumberOfValidBuilding(EnumBuildingType type) const {
    int32_t number = 0;
    // Adds 1 for each match, as true counts as 1. This is the real number on seats, unlike the
    // counters, which leave out models added by EnsureGetValidBuildingModel.
    for (const auto& [key, model] : AllBuildingModel) number += model->Type == type;
    return number;
}

int32_t BuildingDataProvider::NumberOfPackedBuilding(EnumBuildingType type) const {
    int32_t number = 0;
    for (const auto& [uuid, model] : PackedBuildingModels) number += model->Type == type;
    return number;
}

bool BuildingDataProvider::IsExistBuildByTypeLv(EnumBuildingType type, int32_t minLevel) const {
    Ptr<BuildingModel> highest = getMaxLvBuildByType(type);
    // The building itself is required, so the answer is false without one even for a minimum level
    // of 0.
    return highest && highest->Level >= minLevel;
}

int64_t BuildingDataProvider::ParaOfHighest(EnumBuildingType type, int32_t para) const {
    Ptr<BuildingModel> highest = getMaxLvBuildByType(type);
    return highest ? highest->Para(para) : 0;
}

int32_t BuildingDataProvider::SumAllParaValueByBuildingType(EnumBuildingType type, int32_t para) const {
    int32_t sum = 0;
    for (const auto& [key, model] : AllBuildingModel)
        if (model->Type == type) sum += static_cast<int32_t>(model->Para(para));
    return sum;
}

// ---- what may stand on a seat ----

std::vector<int32_t> BuildingDataProvider::GetBuildingIDsByPos(int32_t pos) const {
    // Reads the config table and not PosModelDict, so it doesn't depend on
    // InitPosModelDictFromConfig. An unknown seat gives an empty list, and then no packed building
    // fits on it.
    for (const PositionConfigLine& line : PositionConfig::DataList())
        if (line.Position == pos) return line.Building;
    return {};
}

std::vector<Ref<BuildingModel>> BuildingDataProvider::GetPackedBuildingModelsByPos(int32_t pos) const {
    std::vector<int32_t> allowed = GetBuildingIDsByPos(pos);
    std::vector<Ref<BuildingModel>> models;
    // The seat's list holds building types as plain numbers, hence the cast of the model's type.
    for (const auto& [uuid, model] : PackedBuildingModels)
        if (std::find(allowed.begin(), allowed.end(), static_cast<int32_t>(model->Type)) != allowed.end())
            models.push_back(model);
    return models;
}

// ---- producers ----

EnumBuildingType BuildingDataProvider::ConvertWorldResToBuildingType(EnumWorldResourceType type) {
    switch (type) {
        case EnumWorldResourceType::Wood: return EnumBuildingType::WOOD;
        case EnumWorldResourceType::Stone: return EnumBuildingType::STONE;
        case EnumWorldResourceType::Iron: return EnumBuildingType::IRON;
        case EnumWorldResourceType::Food: return EnumBuildingType::FOOD;
        case EnumWorldResourceType::ArmyCrystal: return EnumBuildingType::SPRAY_PAINT_CAN;  // the Crystal Works
        default: return EnumBuildingType::_None;
    }
}

RefList<ResBuilding> BuildingDataProvider::GetResBuildingsByWorldResType(EnumWorldResourceType type) const {
    const EnumBuildingType kind = ConvertWorldResToBuildingType(type);
    RefList<ResBuilding> producers;
    for (const auto& [key, model] : AllBuildingModel) {
        // A matching type alone isn't enough: a model that isn't a ResBuilding is left out, so the
        // list holds no null entries.
        Ptr<ResBuilding> producer = model->Type == kind ? Cast<ResBuilding>(model) : nullptr;
        if (producer) producers.push_back(producer);
    }
    return producers;
}

// ---- upgrades, and what levels bring ----

Ptr<BuildingLogic> BuildingDataProvider::GetUpingBuildingLogic(Ptr<QueueInfo> queue) const {
    if (!queue) return nullptr;
    const BuildingLogicCtrl& logics = mParentSystem.LogicCtrl();
    // Several researches may run, but their building is tied to only one queue.
    if (queue->Type == EnumQueueType::SCIENCE) return logics.GetBuildingLogicByBuildingType(EnumBuildingType::SCIENCE);
    // Other queues are matched by the uuid that the building itself carries. The filter search
    // covers packed buildings too, so one that a queue works on can be found off its seat.
    Ptr<BuildingModel> model =
        TryGetModelWithFilter([&](BuildingModel& each) { return each.QueueUUid == queue->Uuid; });
    return model ? logics.GetBuildingLogicByBuildKey(model->BuildingKey) : nullptr;
}

int32_t BuildingDataProvider::GetBuildFreeTime() const {
    Ptr<PlayerSystem> player = Systems().Player();
    // The steps build on one another: the player's basic time comes first, an active VIP replaces
    // it, and effects are applied to the outcome. With 300 seconds basic and 600 from the VIP, the
    // effects start from 600, not from 900.
    int32_t seconds = player ? player->FreeSpeedUpTime.BuildMinSpeedUpTime : 0;
    if (Ptr<VipSystem> vip = Systems().Vip(); vip && vip->DataProvider.IsVipActive())
        seconds = vip->DataProvider.GetCurBuildingSpeedUpFreeTimeSeconds();
    return Systems().BuffComputation()->GetAttributeValue(AttributeType::BuildFreeTime, seconds);
}

BuildingDataProvider::NextUnlock BuildingDataProvider::GetBarracksNextUnlock(const BuildingModel& model) {
    NextUnlock next;
    if (model.Config == nullptr) return next;
    for (const IntArray& entry : model.Config->Open_Arms) {
        const auto& levelAndArms = entry.mValueList;
        // An entry is a pair of level and troop id. It is taken if it lies above the building's
        // level but below the best found so far, so the order of entries doesn't matter: at level
        // 4, entries for 3, 7 and 5 lead to 7 and then to 5. Entries at or above the starting
        // value of NextUnlock are passed over.
        if (levelAndArms.size() != 2 || levelAndArms[0] <= model.Level || levelAndArms[0] >= next.Level) continue;
        next.Level = levelAndArms[0];
        if (auto arms = ArmsConfig::GetDataById(levelAndArms[1])) next.Name = Lang::GetString(arms->Name);
    }
    return next;
}

BuildingDataProvider::MovePower BuildingDataProvider::GetMovePower() const {
    Ptr<BuildingModel> campaign = getMaxLvBuildByType(EnumBuildingType::RTS_CLIMB);
    // Without the building the defaults stand: no power, and a level of 1.
    if (!campaign || !campaign->Config) return {};
    MovePower move{.BuildLevel = campaign->Level};
    for (std::string_view entry : campaign->Config->Level_Control) {
        const std::vector<int32_t> levelAndPower = ParseNumbers(entry, ';');
        if (levelAndPower.size() != 2) continue;
        // Entries have the form level;power and must be sorted by level, since the search stops at
        // the first one out of reach. At level 6, the entries 1;10, 5;20 and 8;30 give a power of
        // 20.
        if (levelAndPower[0] > campaign->Level) break;
        move.Power = levelAndPower[1];
    }
    return move;
}

int32_t BuildingDataProvider::GetRTSUnlockSlot() const {
    Ptr<BuildingModel> campaign = getMaxLvBuildByType(EnumBuildingType::RTS_CLIMB);
    // One place is open from the start, even without the campaign's building.
    int32_t slots = 1;
    if (!campaign || campaign->Config == nullptr) return slots;
    for (std::string_view item : campaign->Config->Unlock_Item) {
        std::vector<int32_t> levelAndSlots = ParseNumbers(item, ',');
        // Entries here are split at commas, and extra numbers after the first two are ignored,
        // whereas GetMovePower demands exactly two.
        if (levelAndSlots.size() < 2) continue;
        // The last entry within reach wins, not the sum, so the entries must rise by level: at
        // level 6, the entries 3,2 and 6,3 and 9,4 open 3 places.
        if (levelAndSlots[0] > campaign->Level) break;
        slots = levelAndSlots[1];
    }
    return slots;
}

// Requires the building system to be there, as it is used unchecked. BaseLevel below may be asked
// at any time.
BuildingDataProvider& City() { return Systems().Building()->DataProvider(); }
int32_t BaseLevel() { return Systems().Building() ? Systems().Building()->BaseLevel() : 0; }
