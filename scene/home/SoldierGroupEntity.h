#pragma once
// Newly trained soldiers who walk from their barracks to the troops that stand in formation.

#include "assets/bundles/AssetBundleLoader.h"
#include "foundation/utils/movers/PathMovers.h"
#include "scene/core/SceneEntity.h"

enum class EnumBuildingType : int32_t;

class SoldierGroupEntity : public SceneEntity {
public:
    SoldierGroupEntity() : SceneEntity(EntityType::Decoration) {}

    // The end is a place on the ground, as x and z; (0, 0) is none. A unit without a model has arrived at once.
    void CreateRender(EnumBuildingType buildType, int32_t unitId, const Vector3& start, Vector2 end,
                      Callback<> complete);
    bool IsShowComplete() const { return hasArrived; }  // its owner removes it

    void Tick() override;  // each frame
    void Clear() override;

private:
    bool CreateSoldiers(int32_t unitId, const Vector3& start, float scale);
    void OnStartMove();
    void OnAllArrived();
    void RemoveSoldiers();

    RefList<Node> soldiers;
    DisposableAsset<Template> soldierModel;
    const Ref<GoGroupPathMove> mover = Make<GoGroupPathMove>();
    Callback<> onComplete;
    bool hasArrived = false;
};
