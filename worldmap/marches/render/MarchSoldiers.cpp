/*
 * Shows one soldier or plane of a march under a root node of its own and fires its shots.
 * ShowUnit, ShowPlane and ShowModel load a model, which comes at once from the pool or later from
 * a download; either way OnModelShown then finds its animator and weapons and plays the animation
 * last asked for. StartAttack sets off a chain of timers in which Shoot books the next shot and
 * creates a bullet that flies and hits on its own, until the count is reached or StopAttack ends
 * it.
 */
#include "worldmap/marches/render/MarchSoldiers.h"

#include "battle/units/config/RTSConfigProvider.h"
#include "city/troops/ArmyModel.h"
#include "config/combat/PlaneTables.h"
#include "engine/anim/Animator.h"
#include "engine/core/Log.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "engine/world/PlainShape.h"
#include "scene/properties/motion/MotionProperty.h"
#include "scene/scripts/SceneScripts.h"

// A shot: it waits, flies, and shows where it has hit.
class MarchSoldierBullet : public Counted {
public:
    MarchSoldierBullet(MarchStage stage, AssetPathUtils::AttackEffects effects, const Vector3& start,
                       const Vector3& end)
        : mStage(std::move(stage)), mEffects(std::move(effects)), mPlace(start), mMotion(start, end, speed) {}

    void Jet(double delaySeconds) { mStep = Timer::After(delaySeconds, {this, &MarchSoldierBullet::Fly}); }

private:
    static constexpr float speed = 8, scale = 0.3f, hitSeconds = 3;

    void Show(const AssetBundleLocator& effect) {
        mShown = mStage.Pool->GetFreeItem(effect, "", mStage.TroopRoot, scale);
        mShown->SetPosition(mPlace);
    }

    void Fly() {
        Show(mEffects.Fly);
        mShown->SetForward(mMotion.mDirection());
        mStep = Timer::EveryFrame({this, &MarchSoldierBullet::Update});
    }

    void Update() {
        // OnMove advances mPlace and returns true while there is way left. When it returns false,
        // the hit effect replaces the flying one, and setting mStep anew ends the updates per
        // frame.
        if (mMotion.OnMove(static_cast<float>(Clock::FrameTime()), mPlace)) return mShown->SetPosition(mPlace);
        Show(mEffects.Hit);
        mStep = Timer::After(hitSeconds, {this, [this] { mShown = {}; }});
    }

    const MarchStage mStage;
    const AssetPathUtils::AttackEffects mEffects;
    Vector3 mPlace;
    MoveProperty mMotion;
    PoolItem mShown;
    SerialDisposable mStep;
};

void MarchModel::Load(GoPool& pool, const AssetBundleLocator& bundle, const std::string& assetName, Ptr<Node> parent,
                      Callback<Ptr<Node>> onShown) {
    // When no download is needed, onShown runs before Load returns, so callers must have set up
    // all that it uses by then.
    if (AssetDownloader::NeedDownload(EnumLoaderType::Scene, bundle)) {
        mDownload = Make<AssetBundleGameObjectProperty>("March_" + assetName, /*needsParent=*/true);
        mDownload->ReAsyncloadSelfAsset(EnumLoaderType::Scene, parent, bundle, assetName, std::move(onShown));
    } else {
        mItem = pool.GetFreeItem(bundle, assetName, parent);
        onShown(mItem.operator->());
    }
}

void MarchModel::Clear() {
    mItem = {};
    mDownload = nullptr;
}

// ---- what it looks like ----

BaseMarchSoldier::BaseMarchSoldier(MarchStage stage, EnumWorldMapEntityType type, Ptr<Node> parent)
    : mStage(std::move(stage)), mType(type), mRoot(Node::Create("March_Soldier", parent)) {}

BaseMarchSoldier::~BaseMarchSoldier() {
    // The models hang under mRoot and must go back to the pool before it is destroyed, or they
    // would be destroyed along with it. The members' own destructors run only after this body,
    // which is too late for that.
    mModel.Clear();
    mShadow = {};
    Destroy(mRoot);
}

void BaseMarchSoldier::ShowUnit(ArmyType armyType) {
    const auto unit = static_cast<int32_t>(ArmyModel::GetRtsType(armyType));
    const AssetPathUtils::AssetName names = RTSConfigProvider::GetUnitResourceNames(unit);
    if (names.Name.empty()) return ShowPlaceholder("No such model: unit " + std::to_string(unit));
    mRoot->SetName("March_GroundSoldier_" + std::to_string(unit));
    mModel.Load(*mStage.Pool, AssetPathUtils::ChangeBigMapAsset(names.Bundle), "", mRoot,
                {this, &BaseMarchSoldier::OnModelShown});
}

void BaseMarchSoldier::ShowPlane(int32_t planeId) {
    using namespace AssetPathUtils;
    static constexpr const char* animated[] = {plane_shadow_air_ship_name, plane_pegasus_name,
                                               plane_IceDragon_name,       plane_ZhanZhengZhiShengJi_name,
                                               plane_zhuque_name,          plane_xueqiaoquan_name};
    const auto row = Air_Force_PlaneConfig::GetDataById(planeId);
    if (!row) return ShowPlaceholder("No such model: plane " + std::to_string(planeId));
    const std::string skin = row->GetSkinPrefabName();
    // Must be set before Load, which may call OnModelShown, and so PlayAnim, at once.
    if (std::ranges::count(animated, skin)) mOnlyAnimation = "normal";
    mRoot->SetName("March_AirPlane_" + std::to_string(planeId));
    ShowShadow(GetAirForceShadowPath(), {0, -6.5f, 0}, {70, 1, 70});
    const auto onShown = [this](Ptr<Node> model) {
        if (model) model->SetLocalPosition({0, -1.5f, 0});
        OnModelShown(model);
    };
    mModel.Load(*mStage.Pool, GetAirPlaneAbFullPath(skin), "bigmap_" + skin, mRoot, {this, onShown});
}

void BaseMarchSoldier::ShowModel(const AssetBundleLocator& bundle, const std::string& assetName) {
    mRoot->SetName("March_" + assetName);
    mModel.Load(*mStage.Pool, bundle, assetName, mRoot, {this, &BaseMarchSoldier::OnModelShown});
}

void BaseMarchSoldier::ShowShadow(const AssetBundleLocator& bundle, const Vector3& place, const Vector3& scale) {
    mShadow = mStage.Pool->GetFreeItem(bundle, "", mRoot);
    mShadow->SetLocalPosition(place);
    mShadow->SetLocalScale(scale);
}

void BaseMarchSoldier::ShowPlaceholder(const std::string& why) {
    Log::Info(why);
    mRoot->Add<PlainShape>();
}

void BaseMarchSoldier::OnModelShown(Ptr<Node> model) {
    if (!model) return Log::Error(mRoot->Name() + ": its model is missing");
    mAnimator = model->GetBelow<Animator>(/*inactiveToo=*/true);
    if (const auto weapons = model->GetBelow<SoldierWeaponInfo>(/*inactiveToo=*/true)) mWeapons = weapons->weaponList;
    PlayAnim(mAnimation);
}

void BaseMarchSoldier::SetVisible(bool visible) {
    // Setting the same visibility again mustn't restart the animation.
    if (mRoot->IsActive() == visible) return;
    mRoot->SetActive(visible);
    if (visible) PlayAnim(mAnimation);
}

void BaseMarchSoldier::PlayAnim(const std::string& name) {
    // The name is kept even while there is no animator, for when the model arrives. A plane
    // ignores what is asked and keeps to mOnlyAnimation; if that is empty, nothing is played.
    mAnimation = mType == EnumWorldMapEntityType::Airplane ? mOnlyAnimation : name;
    if (mAnimator && !mAnimation.empty()) mAnimator->Play(mAnimation);
}

// ---- shots ----

void BaseMarchSoldier::StartAttack(const Vector3& target, int32_t shots, double delaySeconds) {
    mTarget = target;
    mShotsFired = 0;
    mShotsWanted = shots;
    mNextShot = Timer::After(delaySeconds, {this, &BaseMarchSoldier::Shoot});
}

void BaseMarchSoldier::StopAttack() {
    mNextShot.Dispose();
    mBullets.clear();
    PlayAnim("move");
}

void BaseMarchSoldier::Shoot() {
    constexpr double secondsPerShot = 2;
    ++mShotsFired;
    // Booked before the check below, so a hidden soldier keeps its rhythm and uses up shots
    // without firing them. Three shots with a delay of 1 second are due at 1, 3 and 5 seconds.
    if (mShotsFired < mShotsWanted) mNextShot = Timer::After(secondsPerShot, {this, &BaseMarchSoldier::Shoot});
    if (!mRoot->IsActiveInTree()) return;
    PlayAnim("attack");
    // The muzzle is read now, but the bullet appears only after BulletStartDelay, at the place
    // that the weapon had when the attack animation was started.
    mBullets.emplace_back(Make<MarchSoldierBullet>(mStage, Bullets, Muzzle(), mTarget))->Jet(BulletStartDelay);
}

// Its weapons fire in turn; one that lies far from the soldier doesn't.
Vector3 BaseMarchSoldier::Muzzle() const {
    constexpr float farAway = 1;
    // Shoot has already raised mShotsFired, so with two weapons the first shot comes from index 1
    // and the next from 0. An empty entry falls back to the root's place, as a distant weapon
    // does.
    const Ptr<Node> weapon = mWeapons.empty() ? nullptr : mWeapons[mShotsFired % mWeapons.size()].Raw();
    return weapon && Distance(weapon->Position(), mRoot->Position()) < farAway ? weapon->Position() : mRoot->Position();
}
