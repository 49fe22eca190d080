// How a unit gets its model and starts its behaviours.

#include "battle/combat/ParticleContainer.h"
#include "battle/combat/RTSCfgFile.h"
#include "battle/combat/SkillContainer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RoutineWaitfor.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/units/actions/UnitBehaviours.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "engine/time/Clock.h"
#include "foundation/basic/Agent.h"
#include "progression/tutorial/GuideProvider.h"

namespace {

using Attachment = EnumRTSRenderNodeAttachment;
using Body = EnumRTSRenderNodeBody;

// The nodes to find in a model. If one is missing, the unit lacks that feature.
const HangPointStruct& PartsOfUnit() {
    // Built at the first call and shared by each later load, both of units and of helicopters.
    // "Head" stands in both lists with a different enum, so the two lists can't be merged by name.
    static const HangPointStruct parts{"Attachments",
                                       "Body",
                                       {{"Hp", Attachment::Hp},
                                        {"Broken", Attachment::Broken},
                                        {"Head", Attachment::Head},
                                        {"Foot", Attachment::Foot}},
                                       {{"Collider", Body::Collider},
                                        {"Base", Body::Base},
                                        {"Head", Body::Head},
                                        {"BossAttack", Body::BossAttack},
                                        {"FlarePoint", Body::FlarePoint},
                                        {"FlarePoint1", Body::FlarePoint1},
                                        {"FlarePoint2", Body::FlarePoint2}}};
    return parts;
}

class InitializeAction : public ActiveEntityAction {
protected:
    // Needs the unit's data in place before it starts. The root must be created before Render() is
    // used, and the animator and collider come last, after the call that loads the model.
    void LoadModel(const char* namePattern) {  // {0}: its id on the map, {1}: its unit type
        const BattleUnitConfig* config = mUnit->GetUnitData().UnitConfig.Raw();
        const RTSCfgUnit* type = mUnit->GetUnitData().UnitCfg.get();
        // A map unit with ID 7 and ConfigID 1001 becomes "ConfigUnit_7_1001". Without a config the
        // pattern is used as it stands, placeholders included.
        mUnit->CreateRenderRoot(config ? Format(namePattern, config->ID, config->ConfigID) : namePattern);
        // Without a type record nothing is loaded, but the root is still put into the scene and
        // the remaining steps still run.
        if (type)
            mUnit->Render()->LoadResource(AssetBundleLocator::CreateWithFix(type->bundleName), type->assetName,
                                          PartsOfUnit());
        mUnit->Render()->SetParent(Agent::sceneEntities(), /*keepWorldPlace=*/true);
        mUnit->Render()->SetForwardOperationBase(Body::Base);
        mUnit->OnInitializeAnimator();
        mUnit->OnInitializeCollider();
    }
    BattleMapArrangement& Arrangement() const { return *mUnit->BattleLayer()->BattleMapArrangement; }
};

class InitializeByConfigAction final : public InitializeAction {
    void RunImmediately() override {
        Arrangement().ResetActiveEntity(*mUnit);
        Arrangement().HandleActiveEntityUnitData(*mUnit);
        LoadModel("ConfigUnit_{0}_{1}");
        // The callback captures nothing and takes the unit from its argument, so it doesn't depend
        // on this action staying alive.
        mUnit->ActiveClickCollider(Callback<RTSActiveEntity*>(
            [](RTSActiveEntity* clicked) { clicked->BattleLayer()->Skills->OnEntityClick(clicked); }));
        mUnit->SetChangeColor();
        // The state comes first, so that the attack actions find it at their first step. A living
        // soldier gets both actions, other units only the simple one.
        mUnit->EntityState->AddState(BattleEntityStateType::StandAndTryAttack);
        mUnit->EntityState->TryAction(StateActionType::EnemySimpleAttack);
        if (mUnit->GetUnitData().IsAliveSoldier()) mUnit->EntityState->TryAction(StateActionType::EnemySoldierAttack);
    }
};

// The soldier waits for its commander's orders.
class InitializeBattleSoldierAction final : public InitializeAction {
    void RunImmediately() override {
        UnitData& data = mUnit->GetUnitData();
        // The guide check comes first, so UnitConfig is needed at this point only when IsInNewer()
        // holds. The ratio is added to the normal damage: 1 + 2 = 3.
        if (GuideProvider::IsInNewer() && data.UnitConfig->ConfigID == RTSUnitClusterConfig::Commandos)
            data.AttackDamageChangeRatio.SetValue(2);  // three times the damage helps a beginner
        LoadModel("SoldierUnit_{0}_{1}");
        Arrangement().ResetAttackSoldierEntity(*mUnit);
    }
};

// Gives a unit a limited life: it loads the model, waits until the time is up, then sets the
// health to 0 and hides the unit. The routine's reference holds the unit during the waits.
class InitializeSpawnUnitAction final : public InitializeAction {
    ::Routine Run(Ref<RTSActiveEntity> held) override {
        LoadModel("");
        // LifeTime is read once, so later changes don't move the end. Started at 100 with a
        // LifeTime of 8, the unit ends at the first check at or after 108; with 0 it ends without
        // a wait.
        const double end = Clock::RealTime() + static_cast<double>(mUnit->GetUnitData().LifeTime.Value());
        while (Clock::RealTime() < end) co_await RoutineWaitfor::TinyTime;
        mUnit->HideUnitHud();
        mUnit->SelfData().UnitHp.SetValue(0);
        mUnit->Render()->SetActive(false);
    }
};

// Prepares the helicopters for the hero's group, still hidden.
class InitializeVirtualHeroAction final : public AbsEntityStateAction {
    // Derives from the base action and so has no mUnit; the cast finds the commander, and an
    // entity of another type is left untouched.
    void RunImmediatelyAction(Ref<BattleEntity> entity) override {
        const Ref<RTSVirtualHeroEntity> commander = Cast<RTSVirtualHeroEntity>(entity);
        if (!commander) return;
        // Both roots come before the loads below, which dereference the two render properties.
        commander->CreateRenderRoot("");
        commander->CreateHorizontalRenderRoot("");
        LoadHelicopter(*commander->Render(), "ruchangzhishengji01");
        LoadHelicopter(*commander->HorizontalHelicopter, "ruchangzhishengji02");
        commander->OnInitializeAnimator();

        constexpr struct {
            const char *folder, *name;
            int32_t count;
        } particles[] = {{"effect_rts/prefab/show/", "e_rts_yunshuji", 1},
                         {"effect_rts/prefab/dead/", "e_rts_shibingsiwang_big", 3},
                         {"effect_rts/prefab/dead/", "e_rts_shibingsiwang", 3}};
        // They are queued with those of the map's units, which load faster: the helicopter comes before its soldiers.
        for (const auto& [folder, name, count] : particles)
            commander->BattleLayer()->Particles->DelayLoadAssets(
                AssetBundleLocator::CreateWithFix(std::string(folder) + name), name, /*isUnit=*/true, count);
    }

    // Uses the name twice, in the bundle path and as the asset. Unlike LoadModel() it doesn't keep
    // the world place, and it switches the model off at the end, so the helicopter stays unseen
    // until it is switched on.
    static void LoadHelicopter(RenderNodesProperty& render, const std::string& name) {
        render.LoadResource(AssetBundleLocator::CreateWithFix("rts_ruchangzhishengji/prefab/" + name), name,
                            PartsOfUnit());
        render.SetParent(Agent::sceneEntities(), /*keepWorldPlace=*/false);
        render.SetForwardOperationBase(Body::Base);
        render.SetActive(false);
    }
};

}  // namespace

Ref<AbsEntityStateAction> UnitBehaviours::InitializeByConfig() { return Make<InitializeByConfigAction>(); }
Ref<AbsEntityStateAction> UnitBehaviours::InitializeBattleSoldier() { return Make<InitializeBattleSoldierAction>(); }
Ref<AbsEntityStateAction> UnitBehaviours::InitializeSpawnUnit() { return Make<InitializeSpawnUnitAction>(); }
Ref<AbsEntityStateAction> UnitBehaviours::InitializeVirtualHero() { return Make<InitializeVirtualHeroAction>(); }
