#pragma once
// The ladder's stage: five rivals' cities before one's own, with a camera of its own. Marches go there and come back.

#include <map>

#include "activities/battles/ladder/LadderModels.h"
#include "config/types/ArmyType.h"
#include "engine/core/Disposable.h"
#include "engine/math/Vector.h"

class AssetBundleRenderProperty;
class Camera;
class CameraEntity;
class GoPool;
class MarchLineProperty;
class MarchTroopBaseRender;
class Node;

namespace Ladder {

class LadderCompetitionStageRender : public Counted {
public:
    static constexpr int32_t CITY_NUM = LadderCompetitionInfoModel::CityCount;
    static constexpr double GO_TO_DURATION = 1, COME_BACK_DURATION = 1;  // seconds

    LadderCompetitionStageRender();
    ~LadderCompetitionStageRender() override;

    // Shows the stage in place of the scene, until Destroy brings that back.
    void Create();
    void Destroy();
    bool IsLoaded() const { return mStageCamera != nullptr; }
    Ptr<Camera> GetCamera() const { return mStageCamera; }
    Ptr<Node> CityHang(int32_t cityIndex) const;  // where that city stands

    // Shows only the plane, if there is one.
    void PlayMarchAnimation(int32_t cityIndex, int32_t planeId, const std::map<ArmyType, int32_t>& troopInfo);

private:
    void MarchTo(const Vector3& from, const Vector3& to, double seconds);
    void ClearMarch();
    void ShowScene(bool show);

    Ref<AssetBundleRenderProperty> mLoader;
    Ref<Camera> mStageCamera;
    Ref<CameraEntity> mSceneCamera;  // hidden until the stage goes
    RefList<Node> mHangs;
    Ref<Node> mOwnCity, mMarchParent, mMover;
    const Ref<GoPool> mPool;
    Ref<MarchLineProperty> mLine;
    Ref<MarchTroopBaseRender> mTroop;
    DisposableGroup mMarchTimers;
};

}  // namespace Ladder
