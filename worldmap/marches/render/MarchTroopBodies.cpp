/*
 * Builds what a march looks like and switches it between moving and attacking.
 * CalcMarchTroopRenderCategory has to run first: it writes TroopCategory into the march, and
 * CreateMarchTroopRender picks the body's class from that. OnMade then fills the body with
 * soldiers or a truck, and Move and Attack tell it what to play. AddSoldier registers every
 * soldier with the map's entity controller, and LeaveMap, which the destructor calls too, takes
 * them out again.
 */
#include "worldmap/marches/render/MarchTroopBodies.h"

#include "app/audio/AudioSystem.h"
#include "engine/anim/Animator.h"
#include "engine/core/Random.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "worldmap/march_views/watchtower/EnemyModel.h"

namespace {

// In the order in which they leave the city. Infantry are tanks here, cavalry soldiers, and archers helicopters.
// clang-format off
const struct SoldierGroup {
    ArmyType type;
    const char* name;
    RapidVector2Int sizes[3];  // columns and rows of few, many and very many
    Vector2 spacing;
    float scale;
    // Where the group stands relative to the whole troop. Positive z is ahead, so tanks lead by
    // 0.8 and cannons trail by as much.
    Vector3 offset;
    float bulletDelaySeconds;
} soldierGroups[] = {
    {ArmyType::ARM_INFANTRY,  "TankTroopGroupGO",     {{3, 1}, {3, 2}, {4, 2}}, {0.6f, 0.6f}, 0.3f, {0, 0, 0.8f},  0},
    {ArmyType::ARM_CAVALRY,   "SoldierTroopGroupGO",  {{4, 1}, {5, 2}, {5, 3}}, {0.2f, 0.3f}, 0.3f, {0, 0, 0},     0.35f},
    {ArmyType::ARM_ARCHER,    "AirPlaneTroopGroupGO", {{1, 1}, {1, 1}, {1, 1}}, {0.6f, 0.6f}, 0.3f, {0, 0.8f, 0},  0},
    {ArmyType::ARM_BATTERING, "CannonTroopGroupGO",   {{2, 1}, {3, 1}, {3, 2}}, {0.6f, 0.6f}, 0.2f, {0, 0, -0.8f}, 0.5f},
};
// clang-format on

class MarchGroundTroopRender : public MarchTroopBaseRender {
public:
    using MarchTroopBaseRender::MarchTroopBaseRender;

    // Goes through the table and not through the march's own list, so that mGroups has the order
    // of departure that Move counts on. Types the march lacks leave no gap: with only cavalry and
    // cannons, these get indices 0 and 1.
    void OnMade() override {
        for (const SoldierGroup& group : soldierGroups)
            if (const auto found = mMarch->Armys.find(group.type); found != mMarch->Armys.end())
                AddSoldierTroop(group, found->second);
        // A count of 1 gives the smallest size, one row of three tanks, so mGroups is never empty
        // after this.
        if (mGroups.empty()) AddSoldierTroop(soldierGroups[0], 1);  // the server didn't tell its troops
    }

    // The troop's groups set out one a second.
    void Move() override {
        MarchTroopBaseRender::Move();
        // Move can come again while groups still wait. Timers of the last call would show them at
        // times that no longer hold.
        mFadeIn.Clear();
        // Only the way out is staggered. In any other state each wait is 0 and the whole troop
        // shows at once.
        const bool setsOut = mMarch->MarchState == EnumMarchState::StateMarch;
        // Milliseconds turned into seconds. A StartTime slightly ahead of the clock counts as zero
        // seconds out.
        const double secondsOut =
            std::max<double>(TimeHelper::GetWorldTimestampInMilliSec() - mMarch->StartTime, 0) / 1000;
        for (size_t i = 0; i < mGroups.size(); ++i) {
            // Group i leaves i seconds after StartTime, however late the body is made. At 1.5
            // seconds, groups 0 and 1 have waits of -1.5 and -0.5 and are shown, while groups 2
            // and 3 still wait 0.5 and 1.5 seconds.
            const double wait = setsOut ? static_cast<double>(i) - secondsOut : 0;
            mGroups[i]->SetActive(wait <= 0);
            if (wait > 0) Timer::After(wait, {this, [this, i] { mGroups[i]->SetActive(true); }}).AddTo(mFadeIn);
        }
    }

    void Attack(const Vector3& target) override {
        // A fight needs everybody: groups that still wait are shown now, and their timers dropped.
        mFadeIn.Clear();
        for (const Ref<Node>& group : mGroups) group->SetActive(true);
        // Each soldier draws its own delay of up to 1.5 seconds, so that the troop doesn't fire in
        // one volley.
        for (const Ref<BaseMarchSoldier>& soldier : mSoldiers)
            soldier->StartAttack(target, /*shots=*/3, Random::Range(0.0f, 1.5f));
        PlaySoundIfMine("outdoor_fire_army");
    }

private:
    // The lower bounds belong to the larger size: 9,999 soldiers give 0, 10,000 and 49,999 give 1,
    // and 50,000 gives 2.
    static size_t SizeIndexFor(int32_t soldiers) {
        constexpr int32_t many = 10'000, veryMany = 50'000;
        if (soldiers < many) return 0;
        return soldiers < veryMany ? 1 : 2;
    }
    void AddSoldierTroop(const SoldierGroup& group, int32_t count) {
        const auto [columns, rows] = group.sizes[SizeIndexFor(count)];
        const Ptr<Node> node = mGroups.emplace_back(Node::Create(group.name, mRoot));
        // Cannons stay behind only if there is a helicopter.
        if (group.type != ArmyType::ARM_BATTERING || mMarch->Armys.contains(ArmyType::ARM_ARCHER))
            node->SetLocalPosition(group.offset);
        // Centres the columns on the group's node. Four columns have their middle at 1.5, so with
        // a spacing of 0.6 they stand at x = -0.9, -0.3, 0.3 and 0.9.
        const float middle = static_cast<float>(columns - 1) / 2;
        for (int32_t i = 0; i < columns * rows; ++i) {
            const Vector3 place{group.spacing.x * (static_cast<float>(i % columns) - middle), 0,
                                group.spacing.y * (static_cast<float>(i / columns) - middle)};
            // The reference stays good while mSoldiers grows, as the list holds Refs and not the
            // soldiers themselves.
            BaseMarchSoldier& soldier = AddSoldier(EnumWorldMapEntityType::GroundSoldier, node, place, group.scale);
            soldier.Bullets = AssetPathUtils::GetBigMapSoldierButtle(group.type);
            soldier.BulletStartDelay = group.bulletDelaySeconds;
            soldier.ShowUnit(group.type);
        }
    }

    // The index is also the number of seconds a group waits before it sets out.
    RefList<Node> mGroups;
    // The timers of groups that haven't set out yet. Both Move and Attack clear it.
    DisposableGroup mFadeIn;
};

class MarchAirPlaneTroopRender : public MarchTroopBaseRender {
public:
    using MarchTroopBaseRender::MarchTroopBaseRender;

    void OnMade() override {
        BaseMarchSoldier& plane = AddSoldier(EnumWorldMapEntityType::Airplane, mRoot, {0, 0.65f, 0}, 0.1f);
        plane.Bullets = AssetPathUtils::GetBigMapPlaneButtle();
        // The factory makes this class only if HasAirplane() is true. MarchTroopRender drops the
        // body when that changes, so a body never has to swap soldiers for a plane.
        plane.ShowPlane(*mMarch->AirPlaneId);
    }

    void Attack(const Vector3& target) override {
        // OnMade adds exactly one soldier, the plane, so index 0 is it.
        mSoldiers[0]->StartAttack(target, /*shots=*/4, /*delaySeconds=*/0);
        PlaySoundIfMine("outdoor_fire_plane");
    }
};

class MarchSpyOnRender : public MarchTroopBaseRender {
public:
    using MarchTroopBaseRender::MarchTroopBaseRender;

    // Looks like the archers' helicopter but gets no bullets: this class leaves Attack as the
    // base's empty one.
    void OnMade() override {
        BaseMarchSoldier& helicopter = AddSoldier(EnumWorldMapEntityType::Spy, mRoot, {0, 0.3f, 0}, 0.3f);
        helicopter.ShowUnit(ArmyType::ARM_ARCHER);
        helicopter.ShowShadow(AssetPathUtils::GetAirPlaneShadowPath(), {0, -1, 0}, {10, 10, 10});
    }
};

// One that gathers drives out empty and comes back loaded; one that helps, the other way round.
class MarchCollectTroopRender : public MarchTroopBaseRender {
public:
    using MarchTroopBaseRender::MarchTroopBaseRender;

    void OnMade() override {
        // May run long after OnMade if the bundle has to be downloaded first. Until then mAnimator
        // is null and Move does nothing, so Move is called again here to catch up with the state
        // the march has by now.
        const auto onShown = [this](Ptr<Node> truck) {
            if (truck) mAnimator = truck->GetBelow<Animator>(/*inactiveToo=*/true);
            Move();
        };
        mTruck.Load(*mStage.Pool, AssetPathUtils::GetBigMapCollectCarPath(), "BigMap_Truck", mRoot, {this, onShown});
    }

    // Doesn't call the base's Move, which only stops soldiers: a truck has none.
    void Move() override {
        const bool goesHome = mMarch->MarchState == EnumMarchState::StateReturn;
        // The != works as an exclusive or. A gatherer is loaded on the way home (true != false), a
        // helper on the way out (false != true), and a helper going home is empty (true != true).
        const bool isLoaded = goesHome != (mMarch->TroopCategory == EnumMarchTroopCategory::Aid);
        if (mAnimator) mAnimator->Play(isLoaded ? "Truck01" : "Truck02");
    }

private:
    // Not a soldier, so it isn't in mSoldiers and the entity controller doesn't know it.
    MarchModel mTruck;
    Ref<Animator> mAnimator;
};

// Turkeys fire shells.
class MarchTurkeyComingTroopRender : public MarchTroopBaseRender {
public:
    using MarchTroopBaseRender::MarchTroopBaseRender;

    void OnMade() override {
        BaseMarchSoldier& turkey = AddSoldier(EnumWorldMapEntityType::Turkey, mRoot, {}, 1);
        turkey.Bullets = AssetPathUtils::GetBigMapTurkleyButtle();
        // The Ouid that made the factory choose this class also names the model within the bundle.
        turkey.ShowModel(AssetBundleLocator::Create("worldmapturkeycominghen/res.assetbundle"),
                         "turkey" + mMarch->Ouid);
    }

    void Attack(const Vector3& target) override { mSoldiers[0]->StartAttack(target, /*shots=*/4, /*delaySeconds=*/0); }
};

}  // namespace

// The controller is still there even if the map has gone, because mEntities holds a reference to
// it.
MarchTroopBaseRender::~MarchTroopBaseRender() { LeaveMap(); }

// Only the registration ends. The soldiers stay in mSoldiers, so Move and Attack work on them as
// before.
void MarchTroopBaseRender::LeaveMap() {
    for (const Ref<BaseMarchSoldier>& soldier : mSoldiers) mEntities->UnregisterEntityRender(soldier);
}

// Ends what an earlier Attack began. An override for a body with soldiers has to call this, or
// they go on shooting while they travel.
void MarchTroopBaseRender::Move() {
    for (const Ref<BaseMarchSoldier>& soldier : mSoldiers) soldier->StopAttack();
}

// Place and scale are relative to the parent. The soldier is registered only once it stands in its
// place, and mSoldiers owns it; callers just borrow the reference to dress it.
BaseMarchSoldier& MarchTroopBaseRender::AddSoldier(EnumWorldMapEntityType type, Ptr<Node> parent, const Vector3& place,
                                                   float scale) {
    const Ref<BaseMarchSoldier> soldier = mSoldiers.emplace_back(Make<BaseMarchSoldier>(mStage, type, parent));
    soldier->RootTransform()->SetLocalPosition(place);
    soldier->RootTransform()->SetLocalScale({scale, scale, scale});
    mEntities->RegisterEntityRender(soldier);
    return *soldier;
}

void MarchTroopBaseRender::PlaySoundIfMine(const char* sound) const {
    if (mMarch->IsMine()) Systems().Audio()->PlayEffect2D(sound);
}

// ---- which one a march gets ----

void MarchTroopRenderFactory::CalcMarchTroopRenderCategory(MarchQueueEntry& march) {
    using enum EnumMarchTroopCategory;
    // A reference into the march itself, so a branch that assigns nothing keeps the category of
    // the last call.
    EnumMarchTroopCategory& category = march.TroopCategory;
    switch (march.MarchMethod) {
        // These fight nobody: they only go to see.
        case EnumMarchMethodType::MethodScout:
        case EnumMarchMethodType::MethodSinglePVP:
        case EnumMarchMethodType::MethodLightDarkTouchFieldMonster: category = Spy; break;
        case EnumMarchMethodType::MethodDeal: category = Aid; break;
        case EnumMarchMethodType::MethodBattle:
            // A super mine gets trucks whoever holds it. A resource tile gets fighters only on the
            // way out and only if an enemy is there; the same troop moving home is a truck.
            if (march.DstTileType != EnumTileType::Resource)
                category = march.DstTileType == EnumTileType::SuperMine ? Collect : DefaultBattle;
            else if (march.IsMoving())  // once it is there, it stays what it came as
                category =
                    march.MarchState == EnumMarchState::StateMarch && march.IsDstHasEnemy() ? DefaultBattle : Collect;
            break;
        default: category = DefaultBattle;
    }
}

Ref<MarchTroopBaseRender> MarchTroopRenderFactory::CreateMarchTroopRender(const MarchStage& stage,
                                                                          const Ref<MarchQueueEntry>& march,
                                                                          Ptr<Node> root) {
    // The order matters. Spies and trucks are sorted out first, so a plane shows only in a battle
    // march, and a turkey wave stays turkeys even if it has a plane.
    if (march->TroopCategory == EnumMarchTroopCategory::Spy) return Make<MarchSpyOnRender>(stage, march, root);
    if (march->TroopCategory != EnumMarchTroopCategory::DefaultBattle)
        return Make<MarchCollectTroopRender>(stage, march, root);
    if (IsTurkeyWave(march->Ouid)) return Make<MarchTurkeyComingTroopRender>(stage, march, root);
    if (march->HasAirplane()) return Make<MarchAirPlaneTroopRender>(stage, march, root);
    return Make<MarchGroundTroopRender>(stage, march, root);
}

void MarchTroopRenderFactory::PlayMarchAudio(const MarchQueueEntry& march) {
    if (!march.IsMine() || march.TroopCategory == EnumMarchTroopCategory::Spy) return;
    const char* sound = march.HasAirplane() ? "outdoor_march_plane" : "outdoor_march_army";
    // Replaces the plane's sound as well, in line with CreateMarchTroopRender, where a gathering
    // march is a truck even if it has a plane.
    if (march.TroopCategory != EnumMarchTroopCategory::DefaultBattle) sound = "outdoor_march_truck";
    Systems().Audio()->PlayEffect2D(sound);
}
