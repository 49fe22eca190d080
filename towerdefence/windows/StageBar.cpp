// The battle_stage_wnd of Windows.h.
#include "towerdefence/game/guide/GuideMask.h"
#include "towerdefence/game/monsters/DamageCal.h"
#include "towerdefence/game/ui/StageCtrl.h"
#include "towerdefence/windows/WindowParts.h"

namespace TD {

Ptr<StageCtrl> battle_stage_wnd::Strip() const { return mView.m_stage_strip->Get<StageCtrl>(); }

void battle_stage_wnd::OnInitComponent() {
    mView.InitComponent(GetWindowObj());
    OnClick(mView.m_fightBoss, &battle_stage_wnd::OnFightBoss);
    for (const Ref<Button>& world : {mView.m_btnWorld, mView.m_btnWorld2})
        OnClick(world, [] { UIManager::OpenWindow("stage_select_wnd"); });
    OnClick(mView.m_btnKeJi, [] {});                                 // only its sound
    OnClick(mView.m_KeJiMask, [] { RenderAPI::ShowTip(1900115); });  // "Research isn't open yet."
    OnClick(mView.m_btnReturn, [] { full_window_wnd::OpenWith("elite_stage_select_wnd"); });
    for (const Ref<Node>& part : {mView.m_normal_stage, mView.m_elite_stage}) ShrinkOnTablets(part->Children());
    ShrinkOnTablets({mView.m_btnReturn->GetNode()});
    Pulse(mView.m_eff_click_world);
    HideAtHome();
}

void battle_stage_wnd::OnOpen() {
    mView.m_normal_stage->SetActive(BattleManager::IsNormal());
    mView.m_elite_stage->SetActive(!BattleManager::IsNormal());
    if (BattleManager::IsNormal()) Strip()->Init(SaveManager::GetBattleData().m_Stage);
    mView.m_eff_click_world->SetActive(false);

    Listen(RenderAPI::GRenderEvent().OnWaveChanged, {this, &battle_stage_wnd::OnEliteWave});
    Listen(RenderAPI::GRenderEvent().OnWaitChangeMap, {this, &battle_stage_wnd::OnWaitChangeMap});
    Listen(GameLogic::s_Dispatcher().OnFuncOpen, {this, &battle_stage_wnd::OnFunctionOpened});
    Every(500, &battle_stage_wnd::UpdateCountdown);
    OnEliteWave(1);
    UpdateCountdown();
    ShowOpenFunctions();
    GuideToTheMap();
}

void battle_stage_wnd::GuideToTheMap() {
    GuideManager& guide = GuideManager::GetInstance();
    if (!guide.IsEnable() || SaveManager::GetBattleData().m_MaxStage != Save_BattleData::FirstStageOfSecondMap - 1 ||
        !GuideManager::CheckAndSaveGuideKeyByStage(Save_BattleData::FirstStageOfSecondMap, /*needSave=*/true))
        return;
    const auto setUp = [this](GuideStep& step) {
        step.m_Target0 = mView.m_btnWorld->GetNode();
        step.DescVisible = false;
    };
    if (!PauseForStep(GuideId::OpenTheMap, setUp, /*update=*/true)) return;
    guide.UpdateMaskShape(GuideMaskShape::ROUND);
    UIManager::CloseWindow("battle_start_wnd");  // the main screen may have opened it already
}

void battle_stage_wnd::OnChangeStage() {
    if (IsObjLoaded() && BattleManager::IsNormal()) Strip()->ChangeStage(SaveManager::GetBattleData().m_Stage);
}

void battle_stage_wnd::OnEliteWave(int32_t wave) {
    mView.m_txtEliteStage->SetText(RenderAPI::GetTextByLanId(1900051, wave));  // "Wave {0}"
}

void battle_stage_wnd::UpdateCountdown() {
    Ptr<IBattle> battle = BattleManager::GetBattle();
    if (!battle) return;
    const float wait = battle->GetMonsterSpawManager()->GetSpawWaitTime() - BattleManager::GetBattleTime();
    // Until the battle's first frame the next wave is endlessly far away.
    const bool isComing = wait > 0 && wait < std::numeric_limits<float>::max() / 2;
    const int32_t noneIsComing = DamageCal::Get().m_IsBattleFinish ? 2900004 : 1900050;  // "VICTORY", "Hold on!"
    mView.m_txtEliteSpaw->SetText(isComing ? RenderAPI::GetTextByLanId(1900049, static_cast<int32_t>(wait))
                                           : RenderAPI::GetTextByLanId(noneIsComing, 0));  // "Next in {0}s"
    mView.m_txtEliteMoney->SetText(
        NumberExtension::ToLargeNum(static_cast<double>(SaveManager::GetBattleData().m_EliteMoney)));
}

// No present stage opens research, so its button leads nowhere yet.
void battle_stage_wnd::ShowOpenFunctions() {
    mView.m_btnReturn->SetActive(func_open_wnd::IsOpenFunc(FuncId::Elite));
    mView.m_KeJiMask->SetActive(!func_open_wnd::IsOpenFunc(FuncId::Research) || !BattleManager::IsNormal());
}

void battle_stage_wnd::OnFunctionOpened(int32_t id) {
    ShowOpenFunctions();
    if (static_cast<FuncId>(id) == FuncId::Research &&
        GuideManager::GetInstance().IsGuideIdInGroup(GuideId::OpenResearch))
        PauseForStep(GuideId::OpenResearch, PointAt(mView.m_btnKeJi));
}

// The game waits until he has chosen the next map; in the first stages the guide may lead him there.
void battle_stage_wnd::OnWaitChangeMap(bool wait) {
    // The guide leads him to the second map only. Any stage of that map would do here.
    constexpr int32_t lastGuidedStage = 21;
    if (BattleManager::GetBattle()->GetCurStage() > lastGuidedStage || !GuideManager::GetInstance().IsInGuide())
        mView.m_eff_click_world->SetActive(wait);
}

void battle_stage_wnd::OnFightBoss() {
    mView.m_fightBoss->SetActive(false);
    ++SaveManager::GetBattleData().m_Stage;  // its button is shown on the stage before the boss, to which a defeat led
    BattleManager::GetBattle()->FightBossAgain(/*click=*/true);
}

}  // namespace TD
