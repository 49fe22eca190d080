/*
 * Places buildings in the inspection scene and records how long each one took. TestLoadBuildings
 * only starts a routine, which clears what stood there and then calls Load for one building a
 * frame, so LoadInfoList goes on growing after the call has returned. Its entries follow the order
 * of placing: by type, and within a type by model.
 */
#include "scene/inspection/SelfInspectionLayer.h"

#include "assets/content/DownloadContentSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "foundation/utils/time/TimeHelper.h"
#include "scene/core/SceneSystem.h"
#include "scene/ground/GroundLayer.h"

namespace {

// Some special buildings have no model that could be measured.
std::vector<EnumBuildingType> TypesWithout(std::initializer_list<EnumBuildingType> excluded) {
    std::vector<EnumBuildingType> types = EnumValues<EnumBuildingType>();
    // The places are given out in this order, so sorting by enum value puts a type at the same one
    // in each run.
    std::sort(types.begin(), types.end());
    std::erase_if(types,
                  [&](auto type) { return std::find(excluded.begin(), excluded.end(), type) != excluded.end(); });
    return types;
}

// Its models, each known by a level of the building, from the lowest up.
std::vector<int32_t> ModelsOf(EnumBuildingType type) {
    constexpr int32_t highestBuilt = 30, highestRebuilt = 63;  // levels without and with three rounds of rebuilding
    const int32_t highest = type == EnumBuildingType::MAIN ? highestRebuilt : highestBuilt;
    std::vector<int32_t> models;
    int32_t last = 0;
    for (int32_t level = 1; level <= highest; ++level) {
        const int32_t model = BuildingUtils::GetNormalBuildingDisplayLevel(static_cast<int32_t>(type), level);
        // Only a change from the level before counts: display levels 1, 1, 4, 4, 7 give 1, 4, 7. A
        // display level that came back later would be listed again.
        if (model != last) models.push_back(model);
        last = model;
    }
    return models;
}

}  // namespace

Routine SelfInspectionLayer::OnPreEnter(SceneType from, SceneType) {
    KelSystemManager& systems = Systems();
    const int count = systems.GetSupportedSystemCount();
    for (int i = 0; i < count; ++i) systems.InstallSystemByIndex(i);
    // A second pass, so that every system is installed before the first one is preloaded.
    for (int i = 0; i < count; ++i) systems.PreloadSystemByIndex(i);
    systems.DownloadContent()->Initialize(nullptr);
    co_await Wait::Frame();
    // The layer makes its ground and the parents only if it is entered without a former scene.
    if (from != SceneType::None) co_return;
    SceneContext.Layer<GroundLayer>()->CreateGroundEntity(
        SceneType::Inspection, AssetBundleLocator::CreateWithFix("home/prefab/inspectionground"), "InspectionGround");
    CreateParents();
    co_await Wait::Frame();
}

void SelfInspectionLayer::TestLoadBuildings(EnumTestLoadBuilding loadType) {
    switch (loadType) {
        case EnumTestLoadBuilding::None: return;
        case EnumTestLoadBuilding::LoadDefault1Level: return SceneContext.Routine->StartRoutine(LoadBuilding());
        case EnumTestLoadBuilding::LoadAllArtLevel:
            return SceneContext.Routine->StartRoutine(LoadingEveryArtLevelBuildings());
    }
    throw std::out_of_range("loadType");
}

// The time covers what is done before these calls return, in whole milliseconds, so a quick
// building may show 0. Type and level are set before CreateRender because it isn't given them; the
// level would still be 1.
void SelfInspectionLayer::Load(EnumBuildingType type, int32_t level, const Vector3& place) {
    const int64_t before = TimeHelper::GetLocalTimestampInMilliSec();
    Ref<InspectionBuilding> building = EntityMgr().CreateEntity();
    building->BuildingType = type;
    building->Level = level;
    building->CreateRender(place, 0);
    building->SwitchDisplayState(EnumBuildingDisplayState::Normal);
    LoadInfoList.push_back({type, level, TimeHelper::GetLocalTimestampInMilliSec() - before});
}

// Removes the buildings that an earlier test has placed.
void SelfInspectionLayer::Clear() {
    // List and entities are emptied together, so that a new test doesn't count the buildings of an
    // earlier one.
    LoadInfoList.clear();
    EntityMgr().Clear();
}

Routine SelfInspectionLayer::LoadBuilding() {
    constexpr int32_t inRow = 10;
    constexpr float columnWidth = 20, rowDepth = 25;
    Clear();
    using Type = EnumBuildingType;
    int32_t index = 0;
    for (Type type : TypesWithout({Type::_None, Type::FlyFish, Type::CrazyRobot})) {
        // The row comes from an integer division: index 23 is column 3 of row 2, so x = 116 - 60 =
        // 56 and z = 50 - 47 = 3.
        const auto column = static_cast<float>(index % inRow), row = static_cast<float>(index / inRow);
        ++index;
        Load(type, 1, {116 - columnWidth * column, 2, rowDepth * row - 47});
        co_await Wait::Frame();
    }
}

// Each kind stands on a line of its own, a place for each of its models.
Routine SelfInspectionLayer::LoadingEveryArtLevelBuildings() {
    const Vector3 nextModel(-20, 0, 19), nextKind(16, 0, 16);
    Clear();
    using Type = EnumBuildingType;
    Vector3 start(0, 2, -162);
    // AirPlaneBox is left out here but not in LoadBuilding, so this test covers one type fewer.
    for (Type type : TypesWithout({Type::_None, Type::FlyFish, Type::AirPlaneBox, Type::CrazyRobot})) {
        Vector3 place = start;
        for (int32_t model : ModelsOf(type)) {
            // The third model of the second kind, for example, stands at x = 16 - 40 = -24 and z =
            // -146 + 38 = -108.
            Load(type, model, place);
            place += nextModel;
            co_await Wait::Frame();
        }
        start += nextKind;
    }
}
