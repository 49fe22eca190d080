#include "scene/ground/GroundLayer.h"

#include "battle/campaign/RTSZone.h"
#include "scene/core/SceneContext.h"

Ptr<GroundEntity> GroundLayer::CreateGroundEntity(SceneType belongSceneType, const AssetBundleLocator& locator,
                                                  const std::string& assetName,
                                                  const std::vector<std::string>& nodePrefixes,
                                                  const std::string& startNodePath) {
    currentGround =
        entityMgr.TryGetEntity([&](GroundEntity& ground) { return ground.BelongSceneType == belongSceneType; });
    if (!currentGround) currentGround = entityMgr.CreateEntity();
    currentGround->BelongSceneType = belongSceneType;
    currentGround->LoadGround(locator, assetName, nodePrefixes, startNodePath);
    return currentGround;
}

void GroundLayer::TryReloadGroundEntity(const AssetBundleLocator& locator, const std::string& assetName) {
    if (currentGround) currentGround->TryLoadGround(locator, assetName);
}

// Requests the campaign's data for the city when the player first enters it. That may be late, as players can begin in
// the tower defence.
Routine GroundLayer::OnPostEnter(SceneType, SceneType to) {
    if (to != SceneType::Home || !std::exchange(isFirstHome, false)) return {};
    RTSZone::SendClimbTowerGetInfo();
    return {};
}

// A scene that is asked for again keeps its ground, and so does one below a floating scene.
Routine GroundLayer::OnPostSwitch(SceneType, SceneType to) {
    bool stays = currentGround && currentGround->BelongSceneType == to;
    if (!stays && SceneContext.BasicInfo.FloatingSceneType != to) Forget();
    return {};
}

void GroundLayer::Forget() {
    currentGround = nullptr;
    entityMgr.Clear();
}
