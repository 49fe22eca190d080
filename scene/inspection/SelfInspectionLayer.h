#pragma once
// A scene without a server, in which every building is loaded and measured, one a frame.

#include "scene/core/StandaloneSceneLayer.h"
#include "scene/home/BuildingEntity.h"
#include "scene/inspection/InspectionSystem.h"

class InspectionBuilding : public BuildingEntity {
public:
    int32_t Level = 1;
    int32_t BuildingLevel() const override { return Level; }
};

class SelfInspectionLayer : public StandaloneSceneLayer<InspectionBuilding>, public BuildingParents {
public:
    explicit SelfInspectionLayer(SceneObjectContext& context) : StandaloneSceneLayer(context, SceneType::Inspection) {}

    std::vector<BuildingLoadInfo> LoadInfoList;  // how long each took, in milliseconds
    void TestLoadBuildings(EnumTestLoadBuilding loadType);

    Routine OnPreEnter(SceneType from, SceneType to) override;

private:
    void Clear();
    Routine LoadBuilding();                   // each type at level 1
    Routine LoadingEveryArtLevelBuildings();  // each type with all its models
    void Load(EnumBuildingType type, int32_t level, const Vector3& place);
};
