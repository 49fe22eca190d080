#include "scene/inspection/SelfInspectionLayer.h"

#include "assets/content/DownloadContentSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "foundation/utils/time/TimeHelper.h"
#include "scene/core/SceneSystem.h"
#include "scene/ground/GroundLayer.h"

namespace {

// Some special buildings have no model that could be measured.
std::vector<EnumBuildingType> TypesWithout(std::initializer_list<EnumBuildingType> left) {
    std::vector<EnumBuildingType> types = EnumValues<EnumBuildingType>();
    std::sort(types.begin(), types.end());
    std::erase_if(types, [&](auto type) { return std::find(left.begin(), left.end(), type) != left.end(); });
    return types;
}

}  // namespace

Routine SelfInspectionLayer::OnPreEnter(SceneType from, SceneType) {
    KelSystemManager& systems = Systems();
    const int count = systems.GetSupportedSystemCount();
    for (int i = 0; i < count; ++i) systems.InstallSystemByIndex(i);
    for (int i = 0; i < count; ++i) systems.PreloadSystemByIndex(i);
    systems.DownloadContent()->Initialize(nullptr);
    co_await Wait::Frame();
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
    LoadInfoList.clear();
    EntityMgr().Clear();
}

// Ten in a row.
Routine SelfInspectionLayer::LoadBuilding() {
    Clear();
    using Type = EnumBuildingType;
    int32_t number = 0;
    for (Type type : TypesWithout({Type::_None, Type::FlyFish, Type::CrazyRobot})) {
        const auto column = static_cast<float>(number % 10), row = static_cast<float>(number / 10);
        ++number;
        Load(type, 1, {116 - 20 * column, 2, 25 * row - 47});
        co_await Wait::Frame();
    }
}

// Each kind stands on a line of its own, a place for each of its models.
Routine SelfInspectionLayer::LoadingEveryArtLevelBuildings() {
    Clear();
    using Type = EnumBuildingType;
    Vector3 start(0, 2, -162);
    for (Type type : TypesWithout({Type::_None, Type::FlyFish, Type::AirPlaneBox, Type::CrazyRobot})) {
        const int32_t highest = type == Type::MAIN ? 63 : 30;  // with three rounds of rebuilding; without any
        int32_t shown = 0, models = 0;
        for (int32_t level = 1; level <= highest; ++level) {
            const int32_t model = BuildingUtils::GetNormalBuildingDisplayLevel(static_cast<int32_t>(type), level);
            if (std::exchange(shown, model) == model) continue;
            const auto step = static_cast<float>(models++);
            Load(type, model, start + Vector3(-20 * step, 0, 19 * step));
            co_await Wait::Frame();
        }
        start = start + Vector3(16, 0, 16);
    }
}
