// The ranges of stages, and the way from one map to another.
#include "towerdefence/game/monsters/DamageCal.h"
#include "towerdefence/windows/WindowParts.h"

namespace TD {

// ---- from one map to another ----

namespace {

void ChangeToNormalMap() {
    loading_wnd::OpenLoading({GameLogic::s_ProcScene(), &CGamePro_Scene::GameChangeMap_Normal});
}

}  // namespace

bool StaysForVictory() {
    const Save_BattleData& save = SaveManager::GetBattleData();
    const bool isUnbooked = BattleManager::IsNormal() && save.m_Stage > save.m_MaxStage && IsVictoryOpen();
    if (!DamageCal::FinishIfWon() && !isUnbooked) return false;
    RenderAPI::ShowTip(1900072);  // "You have just won! Finish here first."
    return true;
}

int32_t NextStage() { return std::min(SaveManager::GetBattleData().m_MaxStage + 1, t_mapBeanHF::GetKeys().back()); }

void LeaveWonStage() {
    Save_BattleData& save = SaveManager::GetBattleData();
    if (!BattleManager::IsNormal() || save.m_Stage != save.m_MaxStage || !IsVictoryOpen()) return;
    save.m_Stage = NextStage();
    RenderAPI::GRenderEvent().OnMaxStageChange.Invoke(save.m_MaxStage);
    SaveManager::GetSaveData().m_CardData.UpdateTowerLevelInfoByMaxStage();
}

void LeaveEliteMap() {
    if (BattleManager::GetBattleType() == BattleType::Elite && !DamageCal::FinishIfWon()) ChangeToNormalMap();
}

// ---- the choice of the range ----

namespace {

constexpr int32_t passedTip = 1900008, lockedTip = 1900022;

// The ranges of stages, of which only the current one can be entered.
class stage_select_wnd : public UIAbstract {
    TD_VIEW(v_stage_select_wnd, (Button, m_mBarBackBtn), (Node, m_map_array))
    TD_VIEW(v_stage_button, (Node, m_imgLockStage), (Button, m_btnCurStage), (Node, m_imgPassStage), (Image, m_imgMap),
            (Button, m_btnMap), (Text, m_txtName), (Text, m_txtRange))

    void OnInitComponent() override {
        mView.InitComponent(GetWindowObj());
        OnClick(mView.m_mBarBackBtn, [this] {
            LeaveEliteMap();
            Close();
        });
    }

    void OnOpen() override {
        BattleManager::Pause();
        const auto ranges = ParsePairs(Global::Words(Global::Chapters), '|', '+');
        ShowInCopies(mView.m_map_array, ranges, [this](const Ref<Node>& item, const auto& range) {
            const auto& [first, last] = range;
            ShowRange(v_stage_button(item), first, last);
        });
        ::UIManager::ActionBarViewMgr().SetActionBarVisible(false);
    }

    void OnClose() override {
        BattleManager::Play();
        ::UIManager::ActionBarViewMgr().SetActionBarVisible(true);
    }

    void ShowRange(const v_stage_button& view, int32_t first, int32_t last) {
        const t_mapBeanHF& stage = *t_mapBeanHF::GetConfig(first);
        SetImage(view.m_imgMap, Format("td_map_{0}", stage.t_abname));
        RenderAPI::SetTextLan(view.m_txtName, stage.t_name);
        view.m_txtRange->SetText(RenderAPI::GetTextByLanId(2900001, first, last));  // "Stages {0} to {1}"

        // Once he has won every stage, it lies behind the last range: there is nothing left to enter.
        const int32_t nextStage = SaveManager::GetBattleData().m_MaxStage + 1;
        const bool isCurrent = first <= nextStage && nextStage <= last;
        view.m_imgLockStage->SetActive(nextStage < first);
        view.m_imgPassStage->SetActive(last < nextStage);
        view.m_btnCurStage->SetActive(isCurrent);
        const Ptr<IBattle> battle = BattleManager::GetBattle();
        const bool isFoughtHere = BattleManager::IsNormal() && battle->IsStarted() && first <= battle->GetCurStage();
        RenderAPI::SetTextLan(view.m_btnCurStage->GetNode()->GetBelow<Text>(/*inactiveToo=*/true),
                              isFoughtHere ? 2900038 : 2900013);  // "Restart", "Enter"
        OnClick(view.m_btnCurStage, &stage_select_wnd::Enter);
        OnClick(view.m_btnMap, [=] {
            if (last < nextStage) RenderAPI::ShowTip(passedTip);
            if (nextStage < first) ::UIManager::CreateToast(RenderAPI::GetTextByLanId(lockedTip, first - 1));
        });
        if (isCurrent && nextStage == Save_BattleData::FirstStageOfSecondMap) GuideTo(view.m_btnCurStage);
    }

    static void GuideTo(const Ref<Button>& secondMap) {
        GuideManager& guide = GuideManager::GetInstance();
        if (guide.AddStep(GuideId::EnterSecondMap, PointAt(secondMap), /*update=*/true)) guide.StartSteps();
    }

    void Enter() {
        if (StaysForVictory()) return Close();
        LeaveWonStage();
        Save_BattleData& save = SaveManager::GetBattleData();
        const int32_t nextStage = NextStage();  // he may have won since the window opened
        if (HasBoss(*t_mapBeanHF::GetConfig(save.m_Stage))) save.m_Stage = nextStage;
        // Once he has found the second map, the guide doesn't lead him there again.
        if (nextStage == Save_BattleData::FirstStageOfSecondMap)
            GuideManager::CheckAndSaveGuideKeyByStage(nextStage, /*needSave=*/true);
        RenderAPI::GRenderEvent().OnWaitChangeMap.Invoke(false);
        ChangeToNormalMap();
        Close();
    }

    v_stage_select_wnd mView;
};

}  // namespace

std::vector<WindowClass> StageWindows() { return {TD_WINDOW(battle_stage_wnd), TD_WINDOW(stage_select_wnd)}; }

}  // namespace TD
