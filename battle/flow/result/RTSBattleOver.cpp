#include "battle/flow/result/RTSBattleOver.h"

#include "activities/alliances/newyearboss/NewYearRTSActivity.h"
#include "activities/battles/maze/MazeMapRTSController.h"
#include "app/localization/Lang.h"
#include "battle/campaign/RTSZone.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSMorale.h"
#include "battle/flow/RTSReferee.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/result/CalculateBattleResult.h"
#include "battle/modes/BattleModes.h"
#include "battle/modes/RTSActivityBoss.h"
#include "battle/modes/RTSPlugProgress.h"
#include "battle/views/BattleResultViews.h"
#include "engine/math/Round.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/core/SceneSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

using Game = EnumRTSGameType;

void RTSBattleOver::SetBattleLayer(RTSBattleLayer* layer) {
    mBattleLayer = layer;
    IsWin = IsSendBattleResult = false;
}

// IsWin stays, as the tutorial can ask for it afterwards.
void RTSBattleOver::Clear() {
    OnBattleOver.Clear();
    IsSendBattleResult = mIsSettled = false;
}

namespace {

// It counts as won even if he lost it: only then does the tutorial go on. No result is sent or shown.
bool IsBeginnersBattle() {
    Ptr<GuideSystem> guide = Systems().Guide();
    return GuideProvider::IsInNewer() ||
           guide->IsInGuideProcess(Section_Index_Enum::Section_Newer_Maincity_Rtsbattle_Reward);
}

}  // namespace

void RTSBattleOver::HandleBattleOver(bool gaveUp) {
    if (!mBattleLayer || std::exchange(mIsSettled, true)) return;
    BattleMapArrangement& arrangement = *mBattleLayer->BattleMapArrangement;
    arrangement.Referee->SetAttackResult(arrangement.Referee->bAttackResult());  // stops the clock in any case
    if (IsBeginnersBattle()) {
        IsWin = true;
        return;
    }
    const Ref<RTSFightResultCmd> result = MakeResult(gaveUp);
    if (!result) return EndWithoutResult();
    arrangement.Referee->ParseAttackResult(*result);
    IsWin = result->Win;
    result->OnResponse = {this, [this](const SFSObject& reply) { HandleRecieve(reply, !IsInAnotherBattle()); }};
    result->OnErrorResponse = {this, &RTSBattleOver::HandleError};
    const BattleMapPreparationData& data = *arrangement.PreparationData;
    if (data.GameType == Game::RTS_CLIMBTOWER && IsWin) AnalyticsHelper::Instance().TriggerEventRTS(data.Id);
    OnBattleOver.Invoke();
    arrangement.RemoveFirstTryHero();
    Send(result);
}

// None if the result isn't sent for this kind of battle.
Ref<RTSFightResultCmd> RTSBattleOver::MakeResult(bool gaveUp) const {
    const BattleMapArrangement& arrangement = *mBattleLayer->BattleMapArrangement;
    const BattleMapPreparationData& data = *arrangement.PreparationData;
    if (data.GameType == Game::RTS_WORLD_BOSS_ATTACK) {
        Ref<RTSActivityBossResultCmd> result = Make<RTSActivityBossResultCmd>(data.Id);
        arrangement.CalBattleResult->CalculateActivityBossDamage(*mBattleLayer, *result);
        return result;
    }
    if (!RTSFightResultCmd::IsReported(data.GameType)) return nullptr;

    Ref<RTSFightResultCmd> result = Make<RTSFightResultCmd>(data.GameType);
    result->Id = data.Id;
    result->Pos = data.Pos;
    result->CrazyRobotId = data.CrazyrobotID;
    return AddResultOfKind(*result, gaveUp) ? result : nullptr;
}

namespace {

// In the secret war and the maze his troops keep their losses, and the result tells the server their state. Both return
// false if the event that sent the troops has gone.
bool AddStrikeBackTroops(RTSBattleLayer& layer, RTSFightResultCmd& result, bool won) {
    const BattleMapArrangement& arrangement = *layer.BattleMapArrangement;
    Ptr<RTSHardStrikeBackContainer> troops = RTSHardStrikeBackContainer::OfZone();
    if (!troops) return false;
    troops->TroopData.CurMoraleValue = Truncate32(arrangement.Morale->MorlaeSecNum());
    troops->ResetAttackerConfigs();
    if (won)
        arrangement.CalBattleResult->CalculateAttackerHp(layer, *troops);
    else
        troops->SetAllTroopsDeath();
    result.BattleData = troops->CreateAttackerConfigData(/*initMorale=*/false, won);
    return true;
}

bool AddMazeTroops(RTSBattleLayer& layer, RTSFightResultCmd& result, bool won, bool gaveUp) {
    const Ptr<Maze::MazeMapRTSController> troops = Maze::MazeMapRTSController::OfActivity();
    if (!troops) return false;
    if (!gaveUp) layer.BattleMapArrangement->CalBattleResult->CalculateAttackerHp(layer, *troops);
    troops->ResetTroopData();
    result.BattleData = troops->CreateAttackerConfigData(won);
    return true;
}

}  // namespace

// What only this kind of battle reports. False if the event that sent his troops has gone.
bool RTSBattleOver::AddResultOfKind(RTSFightResultCmd& result, bool gaveUp) const {
    const BattleMapArrangement& arrangement = *mBattleLayer->BattleMapArrangement;
    CalculateBattleResult& calculation = *arrangement.CalBattleResult;
    const bool won = arrangement.Referee->bAttackResult();
    switch (arrangement.PreparationData->GameType) {
        case Game::RTS_ACTIVITY_NEWYEAR:
            if (const auto event = NewYearRts::NewYearRTSActivityInfo::Find()) {
                result.Uuid = event->AttackUuid;
                result.GoodsBoxNum = event->AttackFlyBoxNum;
            }
            [[fallthrough]];
        case Game::RTS_ALLIANCEGVE: calculation.CalculateGVEDamage(*mBattleLayer, result); return true;
        case Game::RTS_ACTIVITY_PERSONAL_BOSS:
            calculation.CalculateActivityBossDamage(*mBattleLayer, result);
            return true;
        case Game::RTS_RES_LEVEL: calculation.CalculateResLevelResult(*mBattleLayer, result); return true;
        case Game::RTS_HARD_STRIKE_BACK: return AddStrikeBackTroops(*mBattleLayer, result, won);
        case Game::RTS_Maze_Battle: return AddMazeTroops(*mBattleLayer, result, won, gaveUp);
        case Game::RTS_Enemy_Battle:
            result.Star = arrangement.Referee->BattleStarNum();
            result.Time = RTSReferee::BATTLE_LEFT_TIME - arrangement.Referee->BattleRemainingTime.Value();
            return true;
        default: return true;
    }
}

// While the tutorial tells the battle's story, it keeps the result and sends it afterwards.
void RTSBattleOver::Send(const Ref<RTSFightResultCmd>& result) {
    if (Ptr<GuideSystem> guide = Systems().Guide(); guide && !guide->Controller.CurRTSStoryID.empty()) {
        guide->Controller.RTSResultCmd = result;
        return;
    }
    Ptr<RTSZoneProvider> zone = RTSZone::Provider();
    if (result->Win && result->Id == BattleMapArrangement::FIRSTTRY_ID && zone && !zone->IsPassLvBuGameLevel()) {
        zone->SavePassLvBuGameLevel();
        zone->SaveFirstPassLvBu(true);
    }
    result->Send();
    IsSendBattleResult = true;
}

// ---- the answer ----

// He can leave before the reply arrives; a late one must not end his next battle.
bool RTSBattleOver::IsInAnotherBattle() const {
    return !mIsSettled && Scenes().CurrentSceneType() == SceneType::RTSBattle;
}

void RTSBattleOver::HandleRecieve(const SFSObject& reply, bool showResultView) {
    const std::vector<BattleResultRewardModel> rewards = ParseBattleOverData(reply, /*mine=*/true);
    // "Your allies have already taken this base." Live servers may send it.
    if (reply.EnsureGetInt("s") == 1) ToastOf("rts_gve_hasbroken");
    if (showResultView) ShowRtsBattleResultView(rewards, reply);
}

void RTSBattleOver::ShowRtsBattleResultView(const std::vector<BattleResultRewardModel>& rewards,
                                            const SFSObject& reply) {
    if (!mBattleLayer) return;
    BattleMapPreparationData& data = mBattleLayer->PreparationData();
    // Nobody beats the world boss alone: any attack on it is celebrated.
    if (IsWin || data.GameType == Game::RTS_WORLD_BOSS_ATTACK)
        RTSBattleResultVictoryView::Open(rewards, reply);
    else
        RTSBattleResultLoseView::Open(LevelId);
    if (data.GameType == Game::RTS_RES_LEVEL) data.ResWin = IsWin;
    data.LastWin = IsWin;
    data.RTSPLugLastWin = IsWin && data.GameType == Game::RTS_PLUG_BATTLE &&
                          RTSPlugProgress::CurrentPosition() == RTSPlugProgress::MaxPosInChapter();
    RTSPlugProgress::SetJumpNextChapter(data.RTSPLugLastWin);
}

void RTSBattleOver::HandleError(const std::string& errorCode) {
    // It would cover the question, and stays by itself while another request waits.
    UIManager::HideWaitInterface();
    if (!mIsSettled) return ToastError(errorCode);  // he has left that battle
    UIManager::CreateConfirmAlert(Lang::TextOrKey(errorCode),
                                  Callback<>([] { Systems().Scene()->TrySwitchScene(SceneType::RTSZone); }));
}
