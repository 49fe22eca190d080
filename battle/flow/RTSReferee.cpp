/*
 * Runs the clock of a battle, watches the losses of both sides and turns the first deciding event
 * into one result. The units must exist and the base must be set before PrepareAllDefenders, which
 * lists the living and works out what each fallen building costs the base. StartBattle then starts
 * the countdown, which checks the losses once a second, while the death of a base comes in through
 * OnBaseStationDead. Both ways meet in EndBattle, where mIsRunning lets only the first one
 * through. ParseAttackResult reads the result and the counters, so it must come before
 * ClearOnExiting resets them.
 */
#include "battle/flow/RTSReferee.h"

#include <algorithm>

#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "battle/flow/BattleGames.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSMorale.h"
#include "battle/flow/RoutineWaitfor.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/result/BattleStars.h"
#include "battle/flow/result/CalculateBattleResult.h"
#include "battle/flow/result/RTSBattleOver.h"
#include "battle/flow/result/RTSFightResultCmd.h"
#include "battle/modes/BattleModes.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/RTSVirtualEnemyEntity.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "engine/math/Round.h"
#include "progression/tutorial/GuideProvider.h"

using Game = EnumRTSGameType;

namespace {

constexpr int32_t countdownProcess = 0;
constexpr float secondsBetweenShows = 1;  // battles of the short campaign that play by themselves

}  // namespace

RTSReferee::RTSReferee() : AllDefenders(Make<UnitList>()) {}

// ---- who is there ----

namespace {

void Collect(RTSBattleLayer& layer, EnumUnitForce force, RefList<RTSActiveEntity>& units) {
    layer.ActiveSubsets->Foreach([&](RTSActiveEntity& unit) {
        if (unit.SelfData().IsOnSide(force) && !unit.IsDead()) units.push_back(&unit);
    });
}

}  // namespace

void RTSReferee::PrepareAllDefenders() {
    AllDefenders->Units.clear();
    if (mBattleLayer) Collect(*mBattleLayer, EnumUnitForce::Defender, AllDefenders->Units);
    // Traps stay in the list but not in the count. The base itself is counted, so
    // DecideDecreaseHpValue subtracts it again.
    mDefenderCountWithoutTrap = static_cast<int32_t>(
        std::ranges::count_if(AllDefenders->Units, [](const auto& unit) { return !unit->SelfData().IsTrap(); }));
    DecideDecreaseHpValue();
}

Ref<UnitList> RTSReferee::FindAllAttackers() const {
    Ref<UnitList> attackers = Make<UnitList>();
    if (mBattleLayer) Collect(*mBattleLayer, EnumUnitForce::Attacker, attackers->Units);
    return attackers;
}

// ---- each building that falls weakens the base ----

void RTSReferee::SetDefenderBase(Ptr<RTSActiveEntity> base) { mDefenderBase = base.Raw(); }

void RTSReferee::DecideDecreaseHpValue() {
    constexpr float maxShareOfOne = 0.25f, shareOfAll = 0.7f;
    const Ref<RTSActiveEntity> base = mDefenderBase.Lock();
    // With the base alone the division below would be by 0.
    if (!base || mDefenderCountWithoutTrap <= 1) return;
    // Ten buildings besides the base cost it 0.7 / 10 = 0.07 of its present life each. Two would
    // cost 0.35 each, which is cut to 0.25. All of them together take 70% at most, so they can't
    // destroy an otherwise unharmed base.
    const float share =
        std::min(maxShareOfOne, shareOfAll / static_cast<float>(mDefenderCountWithoutTrap - 1));  // without the base
    mDecreaseHpOnBuildingDead = share * base->SelfData().UnitHp.Value();
}

void RTSReferee::OnNormalBuidingDead() {
    const Ref<RTSActiveEntity> base = mDefenderBase.Lock();
    if (!base || base->IsDead()) return;
    ValueProperty<float>& life = base->SelfData().UnitHp;
    // The same amount each time, fixed when the battle was prepared, and not a share of what is
    // left.
    life.SetValue(life.Value() - mDecreaseHpOnBuildingDead);
}

// ---- the clock ----

void RTSReferee::StartBattle() {
    mIsRunning = true;
    BattleRemainingTime.SetValue(BATTLE_LEFT_TIME);
    if (mBattleLayer)
        mProcess->SetProcessAndCall(mBattleLayer->GetRoutine(), countdownProcess, Countdown(), /*removeLast=*/true);
}

Routine RTSReferee::Countdown() {
    // Goes from 300 down to 0. Running out of time counts as a failure, just as losing all heroes
    // does.
    while (BattleRemainingTime.Value() >= 1) {
        co_await RoutineWaitfor::OneSecond;
        // The battle may have ended during the wait, for example by the death of the base. The
        // remaining time then stays as it was.
        if (!mIsRunning) co_return;
        BattleRemainingTime.SetValue(BattleRemainingTime.Value() - 1);
        // Asked before the enemies: if both sides lose their last squads within the same second,
        // the battle counts as failed.
        if (AllHeroesDead()) break;
        if (AllEnemiesDead() || IsRestRazed()) {
            OnBaseStationDead();
            co_return;
        }
        BattleStarNum();  // only for those who show the stars
    }
    OnBattleFailed();
}

namespace {

template <class Commander>
bool HasLost(const EntitySubsetsProperty<BindingPropertyEntity, Commander>& commanders) {
    // Having no squads at all isn't a loss. Otherwise a battle against squads would be decided at
    // the first check if none had been created.
    return commanders.Container.Count() > 0 &&
           !commanders.TryGetEntity([](Commander& each) { return !each.IsAllDead(); });
}

}  // namespace

bool RTSReferee::AllHeroesDead() const { return HasLost(*mBattleLayer->VirtualHeroSubsets); }

// Only for battles against squads. Others are won by destroying the base.
bool RTSReferee::AllEnemiesDead() const {
    const Game game = mBattleLayer->PreparationData().GameType;
    const bool counts =
        game == Game::RTS_Enemy_Battle || game == Game::RTS_Maze_Battle || mBattleLayer->PlaysByItself();
    return counts && HasLost(*mBattleLayer->VirtualEnemySubsets);
}

// What was destroyed of an alliance's base or of a giant stays so. If an earlier fight, or an ally, has destroyed the
// base station, the last building decides.
bool RTSReferee::IsRestRazed() const {
    const bool keepsDamage = BattleGames::Of(mBattleLayer->PreparationData().GameType).resultKeys & DamagedKey;
    // The count must be above 0, because all_of is also true for an empty list or one with nothing
    // but traps.
    return keepsDamage && !mDefenderBase.Lock() && mDefenderCountWithoutTrap > 0 &&
           std::ranges::all_of(AllDefenders->Units,
                               [](const auto& unit) { return unit->IsDead() || unit->SelfData().IsTrap(); });
}

int32_t RTSReferee::BattleStarNum() const {
    return mBattleLayer ? mBattleLayer->BattleMapArrangement->BattleStar->CheckStarEvent() : 0;
}

// ---- the end ----

void RTSReferee::OnBattleFailed() {
    if (!mBattleLayer) return;
    const Game game = mBattleLayer->PreparationData().GameType;
    if (game == Game::RTS_PreBattle) return;  // the editor's test fight goes on until it is left
    // A show has no result: it only stops the clock and asks for the next show.
    if (mBattleLayer->PlaysByItself()) {
        mIsRunning = false;
        if (!GuideProvider::IsInNewer()) RTSPlugAnimationContainer::ReloadAnimation(secondsBetweenShows);
        return;
    }
    EndBattle(BattleGames::Of(game).isAlwaysWon);
}

void RTSReferee::OnBaseStationDead() {
    if (!mBattleLayer || mBattleLayer->PreparationData().GameType == Game::RTS_PreBattle) return;
    if (mBattleLayer->PlaysByItself()) {
        mIsRunning = false;
        return RTSPlugAnimationContainer::ReloadAnimation(secondsBetweenShows);
    }
    EndBattle(/*won=*/true);
}

void RTSReferee::EndBattle(bool won) {
    // A second cause, such as the clock after the base has fallen, must not report another result.
    if (!mIsRunning) return;
    SetAttackResult(won);
    // Comes after SetAttackResult, so that the result is known and the units have stopped.
    mBattleLayer->BattleMapArrangement->BattleOver->HandleBattleOver(/*gaveUp=*/false);
}

void RTSReferee::SetAttackResult(bool won) {
    mHasWon = won;
    // The result is written on each call, but the units are stopped only by the call that ends the
    // running battle.
    if (std::exchange(mIsRunning, false)) StopUnits();
}

void RTSReferee::StopUnits() {
    if (Ptr<AudioSystem> audio = HasSystems() ? Systems().Audio() : nullptr) audio->StopBgm();
    if (!mBattleLayer) return;
    mBattleLayer->ActiveSubsets->Foreach([](RTSActiveEntity& unit) { unit.OnBattleOver(); });
    mBattleLayer->VirtualHeroSubsets->Foreach(  // whose troops may still be landing
        [](RTSVirtualHeroEntity& hero) { hero.EntityState->AddState(BattleEntityStateType::Shutdown); });
}

// ---- what the server hears of every battle ----

namespace {

void AddGroup(RTSFightResultCmd& command, const RTSVirtualHeroEntity& hero, bool hasSoldiers) {
    // A hero without a configuration is left out of the report.
    if (!hero.ClusterConfig) return;
    const RTSUnitClusterConfig& config = *hero.ClusterConfig;
    command.AddHero(config.CfgHeroUid, config.CfgHeroSpecId, config.CfgHeroLevel, config.CfgHeroStar,
                    config.CfgHeroRankLevel);
    if (!hasSoldiers) return;
    const SoldierCount soldiers = CountSoldiers(hero);
    // Reports the survivors: 12 led and 5 died gives 7.
    command.AddSoldier(std::to_string(hero.TroopId), soldiers.Led - soldiers.Died);
}

}  // namespace

void RTSReferee::ParseAttackResult(RTSFightResultCmd& command) {
    constexpr int32_t levelWithoutSoldiers = 1;
    BattleMapArrangement& arrangement = *mBattleLayer->BattleMapArrangement;
    const BattleMapPreparationData& data = *arrangement.PreparationData;
    command.Win = mHasWon;
    command.Skill = SkillCount;
    command.SkillFlag = SkillFlag;
    mBattleLayer->VirtualHeroSubsets->Foreach(
        [&](RTSVirtualHeroEntity& hero) { AddGroup(command, hero, data.Id != levelWithoutSoldiers); });
    arrangement.ReloadConfigFromAssets();  // takes back what the editor may have changed
    // The fraction is dropped: 149.8 is sent as 149.
    command.InitStatuses(Truncate32(arrangement.Morale->InitMoraleValue), data.CrazyrobotID);
}

// ---- its own end ----

void RTSReferee::ClearOnExiting() {
    mIsRunning = mHasWon = false;
    SkillCount = SkillFlag = 0;
    mDefenderBase = {};
    mDecreaseHpOnBuildingDead = 0;
    mProcess->Clear();
    AllDefenders->Units.clear();
}

void RTSReferee::ClearOnLeave() {
    // ClearOnExiting alone keeps the layer, so the referee can serve another battle on it.
    mBattleLayer = nullptr;
    ClearOnExiting();
}
