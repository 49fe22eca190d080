#pragma once
// Keeps the ground of the scene that is shown.

#include "scene/core/EntityManager.h"
#include "scene/core/SceneLayer.h"
#include "scene/ground/GroundEntity.h"

class GroundLayer : public ILayerInterface {
public:
    explicit GroundLayer(SceneObjectContext& context)
        : ILayerInterface(context, SceneType::None, LayerType::Common), entityMgr(context) {}

    EntityManager<GroundEntity>& EntityMgr() { return entityMgr; }
    Ptr<GroundEntity> CurrentGround() const { return currentGround; }  // may be empty: ask whether it IsReady

    Ptr<GroundEntity> CreateGroundEntity(SceneType belongSceneType, const AssetBundleLocator& locator,
                                         const std::string& assetName,
                                         const std::vector<std::string>& nodePrefixes = {},
                                         const std::string& startNodePath = "");
    // As GroundEntity::TryLoadGround, in the current one.
    void TryReloadGroundEntity(const AssetBundleLocator& locator, const std::string& assetName);

    void AfterLogin(SceneType) override { isFirstHome = true; }
    Routine OnPostEnter(SceneType from, SceneType to) override;
    Routine OnPostSwitch(SceneType from, SceneType to) override;
    void OnPreLeave() override { Forget(); }

private:
    void Forget();

    EntityManager<GroundEntity> entityMgr;
    Ref<GroundEntity> currentGround;
    bool isFirstHome = false;  // he hasn't been in his city since the login
};
