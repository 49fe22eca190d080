#pragma once
// A single soldier or plane of a march, and its shots.

#include "assets/bundles/AssetPathUtils.h"
#include "scene/properties/AssetBundleProperty.h"
#include "worldmap/marches/render/GoPool.h"
#include "worldmap/tiles/WorldMapEntityRenderController.h"

class Animator;
class MarchSoldierBullet;

// What the troops on the map share.
struct MarchStage {
    WorldMapSystem& World;
    Ref<GoPool> Pool;
    Ref<Node> TroopRoot;  // bullets fly under it, too
};

// A model from the pool. If its bundle isn't on the device yet, it is downloaded first.
class MarchModel {
public:
    void Load(GoPool& pool, const AssetBundleLocator& bundle, const std::string& assetName, Ptr<Node> parent,
              Callback<Ptr<Node>> onShown);
    void Clear();

private:
    PoolItem mItem;
    Ref<AssetBundleGameObjectProperty> mDownload;
};

class BaseMarchSoldier : public IWorldMapEntityRender {
public:
    // The soldier stays under the parent until the object is released.
    BaseMarchSoldier(MarchStage stage, EnumWorldMapEntityType type, Ptr<Node> parent);
    ~BaseMarchSoldier() override;

    AssetPathUtils::AttackEffects Bullets;
    float BulletStartDelay = 0;  // seconds from the animation to the shot

    EnumWorldMapEntityType EntityType() const override { return mType; }
    Ptr<Node> RootTransform() const override { return mRoot; }
    void SetVisible(bool visible) override;

    void ShowUnit(ArmyType armyType);
    void ShowPlane(int32_t planeId);
    void ShowModel(const AssetBundleLocator& bundle, const std::string& assetName);
    void ShowShadow(const AssetBundleLocator& bundle, const Vector3& place, const Vector3& scale);

    void PlayAnim(const std::string& name);
    void StartAttack(const Vector3& target, int32_t shots, double delaySeconds);
    void StopAttack();

private:
    void ShowPlaceholder(const std::string& why);
    void OnModelShown(Ptr<Node> model);
    void Shoot();
    Vector3 Muzzle() const;

    const MarchStage mStage;
    const EnumWorldMapEntityType mType;
    const Ref<Node> mRoot;
    MarchModel mModel;
    PoolItem mShadow;
    Ref<Animator> mAnimator;
    std::string mAnimation;
    std::string mOnlyAnimation;  // planes have one animation for everything, or none
    RefList<Node> mWeapons;

    Vector3 mTarget;
    int32_t mShotsFired = 0, mShotsWanted = 0;
    SerialDisposable mNextShot;
    RefList<MarchSoldierBullet> mBullets;
};
