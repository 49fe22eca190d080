/*
 * Keeps the battles that play by themselves in the short campaign and runs them in turn. ParseFrom
 * turns the login's data into a list of defenders for each battle, one shared list of attackers,
 * and the heroes with their troops. The static methods reach all this through Current() and do
 * nothing without it. ReloadAnimation starts the routine StartNextAnimation, which begins one
 * battle and ends, so a further battle needs a further call. mCurrentAnimation picks the
 * defenders, and mHasLoadedAttackers lets the attackers in once until ResetAnimationIndex clears
 * both.
 */
#include "battle/modes/plug/RTSPlugAnimationContainer.h"

#include "app/KelSystemManager.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/modes/RTSEnemyBattleContainer.h"
#include "battle/modes/plug/RTSPlugSystem.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "engine/core/Log.h"
#include "engine/data/JsonValue.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneContext.h"

Ptr<RTSPlugAnimationContainer> RTSPlugAnimationContainer::Current() {
    Ptr<RTSPlugSystem> plug = HasSystems() ? Systems().RTSPlug() : nullptr;
    return plug ? &plug->AnimationContainer : nullptr;
}

// ---- what the login tells ----

void RTSPlugAnimationContainer::ParseFrom(const SFSObject& data) {
    // Emptied first, so that a second login replaces the lists instead of adding to them.
    // mCurrentAnimation may stay, as StartNextAnimation wraps it by the number of battles.
    mDefenders.clear();
    mAttackers.clear();
    mHeroes.clear();
    mTroops.clear();
    for (const SFSValue& level : data.GetData("ani_levels").Elements())
        Guard("a battle that plays by itself", [&] { ParseLevel(level.ToUtfString()); });
    for (const SFSObject& each : data.GetData("ani_heroes").Elements().Objects()) {
        const Ref<HeroCardInfo>& hero = mHeroes.emplace_back(RTSEnemyBattleContainer::ParseHero(each));
        mTroops.push_back(RTSUnitClusterConfig::Of(*hero));
    }
}

// The attackers are taken from the first level that has any.
void RTSPlugAnimationContainer::ParseLevel(const std::string& json) {
    const JsonValue list = JsonValue::Parse(json);
    // Such a level adds no entry at all, so mDefenders can be shorter than the login's list.
    if (list.GetKind() != JsonValue::Kind::List) return Log::Error("a battle that plays by itself can't be read");
    RefList<BattleUnitConfig> defenders, attackers;
    for (const JsonValue& item : list.Items()) {
        if (item.Has("map_type")) continue;
        const Ref<BattleUnitConfig> unit = Make<BattleUnitConfig>();
        unit->ParseFrom(item);
        // Whatever isn't a defender counts as an attacker.
        RefList<BattleUnitConfig>& side = unit->UnitForce == EnumUnitForce::Defender ? defenders : attackers;
        side.push_back(unit);
    }
    // Added even when empty, so a readable level without defenders still takes its turn.
    mDefenders.push_back(std::move(defenders));
    if (mAttackers.empty()) mAttackers = std::move(attackers);
}

// ---- who fights ----

Ref<RTSUnitClusterConfig> RTSPlugAnimationContainer::GetBattleEnemyConfig(const std::string& heroUuid) {
    if (Ptr<RTSPlugAnimationContainer> show = Current())
        for (const Ref<RTSUnitClusterConfig>& troop : show->mTroops)
            if (troop->CfgHeroUid == heroUuid) return troop;
    return nullptr;
}

Ref<HeroCardInfo> RTSPlugAnimationContainer::GetHeroCardInfo(const std::string& heroUuid) {
    // The empty id is turned away before the search, as it would match a card whose UUID is empty
    // too.
    if (Ptr<RTSPlugAnimationContainer> show = Current(); show && !heroUuid.empty())
        for (const Ref<HeroCardInfo>& hero : show->mHeroes)
            if (hero->UUID == heroUuid) return hero;
    return nullptr;
}

void RTSPlugAnimationContainer::CreateAttackFromImmediately() {
    // The scene is checked before the battle layer is looked up, because the layer is used
    // straight away.
    if (Ptr<RTSPlugAnimationContainer> show = Current(); show && RTSPlugSystem::CheckAnimationScene())
        RTSBattleLayer::Find()->BattleMapArrangement->LoadAttackFromImmediately(show->mAttackers);
}

// ---- the show ----

void RTSPlugAnimationContainer::ResetAnimationIndex() {
    Ptr<RTSPlugAnimationContainer> show = Current();
    if (!show) return;
    show->mCurrentAnimation = 0;
    show->mHasLoadedAttackers = false;
}

void RTSPlugAnimationContainer::ReloadAnimation(float delay) {
    Ptr<RTSPlugAnimationContainer> show = Current();
    if (!show) return;
    // Stopped before the handle is overwritten, so that a battle still waiting out its delay
    // doesn't start beside the new one.
    show->mRunning.Stop();
    show->mRunning = show->StartNextAnimation(delay);
    show->mRunning.Start(show);
}

void RTSPlugAnimationContainer::StopAnimation() {
    if (Ptr<RTSPlugAnimationContainer> show = Current()) show->mRunning.Stop();
}

// Also locks the camera, as he only watches.
void RTSPlugAnimationContainer::FocusBattleCenter() {
    Ptr<CameraLayer> cameras = RTSBattleLayer::Find()->SceneContext.Layer<CameraLayer>();
    Ptr<CameraEntity> current = cameras ? cameras->CurrentCamera() : nullptr;
    if (!current || !current->GetCamera()) return;
    CameraProperty& camera = *current->GetCamera();
    const Vector3 seat{290, 223, 290};  // of the onlooker
    camera.MoveCameraWithoutBorderCheck(seat);
    camera.SetFovRange(/*min=*/3, /*max=*/15, /*now=*/12, /*needScale=*/true);
    camera.SetLock(true);
}

Routine RTSPlugAnimationContainer::StartNextAnimation(float delay) {
    FocusBattleCenter();
    co_await Wait::Seconds{delay};
    // He may have left during the delay, so the scene is checked again before the battle layer is
    // touched.
    if (!RTSPlugSystem::CheckAnimationScene()) co_return;
    BattleMapArrangement& battle = *RTSBattleLayer::Find()->BattleMapArrangement;
    battle.RemoveUnitForNextAnimation();
    // The index wraps: with 3 battles, a mCurrentAnimation of 4 picks entry 1, the second one.
    if (!mDefenders.empty()) battle.LoadDefendFromImmediately(mDefenders[mCurrentAnimation % mDefenders.size()]);
    // The exchange sets the flag and returns its old value, so the attackers are loaded for the
    // first battle after a reset and stay for the later ones.
    if (!std::exchange(mHasLoadedAttackers, true)) CreateAttackFromImmediately();
    battle.AnimationStartBattle();
    // Counted last: a routine stopped during its delay leaves the index alone, and the same
    // defenders come next time.
    ++mCurrentAnimation;
}
