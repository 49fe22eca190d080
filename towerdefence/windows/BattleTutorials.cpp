// What the guide teaches when a stage begins.
#include "progression/quests/jumps/QuestJumpers.h"
#include "progression/tutorial/GuideTracker.h"
#include "progression/tutorial/TowerLessons.h"
#include "towerdefence/game/core/MoneyManager.h"
#include "towerdefence/windows/BattleScreen.h"
#include "towerdefence/windows/WindowParts.h"

namespace TD {
namespace {

constexpr struct {
    int32_t stage;
    const char* step;  // names for the log; their numbers aren't stages
} trackedStages[] = {{7, "TD_Guide_6_End"},   {11, "TD_Guide_18_End"}, {14, "TD_Guide_19_End"}, {16, "TD_Guide_25_End"},
                     {19, "TD_Guide_21_End"}, {21, "TD_Guide_22_End"}, {26, "TD_Guide_27_End"}, {26, "TD_Guide_End"}};

Ptr<PlacementArea> SeatOf(int32_t id) {
    return BattleManager::GetBattle()->GetPlacementManager()->GetPlacementArea(id);
}
Ptr<TowerMover> Mover() { return BattleManager::GetBattle()->GetTowerMover(); }

// Conditions for the tower on the last seat of a drag.
bool AnyTower(const Tower&) { return true; }
bool MergedTower(const Tower& tower) { return tower.GetLevel() >= 2; }
bool DroppedTower(const Tower&) { return Mover()->m_LastMoveTowerResult == MoveTowerResult::Ok; }

struct DragLesson {
    int32_t guideId, from, to;  // seats: on 0 and 1 towers wait, 17 and 18 are by the road; from NoId: any
    bool (*isDone)(const Tower&);
    bool resumes = false;
};

constexpr DragLesson mergeInTheRow{103, 0, 1, DroppedTower}, mergeByTheRoad{104, 1, 18, DroppedTower, true};

Ptr<Tower> TowerOn(int32_t seat) { return Tower::GetTower(SeatOf(seat)->m_TowerId); }

void EndLesson(const DragLesson& lesson) {
    Mover()->m_GuideStartAreaId = Mover()->m_GuideEndAreaId = NoId;
    GuideManager::GetInstance().StepEnd(lesson.guideId);
    if (lesson.resumes) BattleManager::Play();
}

void EndDrag(const DragLesson& lesson) {
    Mover()->OnMouseLeftUpEx();
    const Ptr<Tower> tower = TowerOn(lesson.to);
    if (!tower || !lesson.isDone(*tower)) return;
    EndLesson(lesson);
    if (lesson.guideId != mergeInTheRow.guideId) return;
    // If he has merged towers himself, the one beside the road may have another level. The drag would only swap them.
    const Ptr<Tower> above = TowerOn(mergeByTheRoad.to);
    if (above && above->GetLevel() != tower->GetLevel()) EndLesson(mergeByTheRoad);
}

void AddDragStep(const DragLesson& lesson) {
    PauseForStep(lesson.guideId, [lesson](GuideStep& step) {
        step.m_Target0 = SeatOf(lesson.from == NoId ? lesson.to : lesson.from)->GetNode();
        step.m_Target1 = SeatOf(lesson.to)->GetNode();
        step.m_UITarget0 = step.m_UITarget1 = step.m_Click = false;
        step.m_WorldCamera = TowerMover::GetCamera();
        step.OnBeforeGuideCall = [lesson] {
            Mover()->m_GuideStartAreaId = lesson.from;
            Mover()->m_GuideEndAreaId = lesson.to;
        };
        step._OnBeginDragCall = {Mover(), &TowerMover::OnMouseLeftDownEx};
        step._OnDraggingCall = {Mover(), &TowerMover::OnMouseLeftHoldMoveEx};
        step._OnEndDragCall = {Mover().Raw(), [lesson] { EndDrag(lesson); }};
    });
}

int32_t CountFreeSeats() {
    const RefList<PlacementArea> waiting =
        BattleManager::GetBattle()->GetPlacementManager()->GetPlacementAreas(PlacementType::IdleArea);
    return static_cast<int32_t>(std::ranges::count_if(waiting, [](const auto& seat) { return seat->IsFree(); }));
}

bool IsAnyTowerWaiting() {
    return std::ranges::any_of(Tower::GetTowers(),
                               [](const Ref<Tower>& tower) { return !tower->GetArea()->IsFight(); });
}

}  // namespace

void battle_main_wnd::OnGameStart() {
    if (!BattleManager::IsNormal() || !GuideManager::GetInstance().IsEnable()) return;
    const int32_t stage = BattleManager::GetBattle()->GetCurStage();
    if (mCommonBottomView->IsObjLoaded()) AddTutorial(stage);
    for (const auto& tracked : trackedStages)
        if (tracked.stage == stage) GMTrackerHelperNew::TrackGuide_Progress(tracked.step);
}

// Step 701 serves two lessons here and one of battle_right_wnd: each visit shows only one of them.
void battle_main_wnd::AddTutorial(int32_t stage) {
    const GuideManager& guide = GuideManager::GetInstance();
    const auto isFirstTime = [stage] { return GuideManager::CheckAndSaveGuideKeyByStage(stage, /*needSave=*/true); };

    if (IsTowerLessonBrokenOff()) {
        SendHome(2800);
    } else if (stage == 1 && SaveManager::GetSaveData().m_CardData.m_TowerSceneInfo.empty()) {
        for (int32_t id : {0, 1, 2}) AddGetTowerStep(id);
        AddDragStep({3, 0, 1, MergedTower});
        AddDragStep({4, 1, 18, AnyTower, true});
    } else if (stage == 2 && guide.IsGroup(1, 0)) {
        for (int32_t tower = 0; tower < std::min(3, CountFreeSeats()); ++tower) AddGetTowerStep(100 + tower);
        AddDragStep(mergeInTheRow);
        AddDragStep(mergeByTheRoad);
    } else if (stage == 3 && guide.IsGroup(2, 0) && SeatOf(17)->m_TowerId != NoId) {
        GuideManager::GetInstance().JumpGroup();  // he has found the seat by himself
    } else if (stage == 3 && guide.IsGroup(2, 0)) {
        DropTowerInHand();
        if (!IsAnyTowerWaiting()) AddGetTowerStep(200);
        AddDragStep({201, NoId, 17, AnyTower, true});
    } else if (stage == 9 && GuideManager::CheckAndSaveGuideKeyByStage(stage - 1, /*needSave=*/false)) {
        SendHome(600);
    } else if (stage == 19 && m_View.m_auto->IsActive()) {
        TeachMerging();
    } else if (stage == 31 && isFirstTime()) {  // the first one on the third map
        PauseForStep(1300, [](GuideStep& step) { step.StepFinishCall = &BattleManager::Play; });
    } else if (stage == 47 && isFirstTime()) {
        PauseForStep(701, [this](GuideStep& step) {
            step.DescVisible = false;
            step.m_Target0 = mCommonBottomView->GetView().m_btnHome->GetNode();
            step.StepFinishCall = [] { DailyTaskJumper().Goto(); };
        });
    } else if (!guide.IsInGuide()) {
        CheckGuide(stage - 1);  // he has closed the game on his way home
    }
}

// Waits until two towers can be merged, as otherwise he would see no effect.
void battle_main_wnd::TeachMerging() {
    if (SaveManager::GetBattleData().Skill(EnumBattleSkillType::AutoTower).SkillCDLeftTime > 0) return;
    const Ptr<IBattle> battle = BattleManager::GetBattle();
    if (!battle || !battle->IsStarted() || GuideManager::GetInstance().IsInGuide() || !AutoTower::HasPair())
        return After(500, &battle_main_wnd::TeachMerging);
    PauseForStep(701, [this](GuideStep& step) {
        step.DescX = -180;
        step.DescY = 250;
        step.m_Target0 = mSkills[static_cast<size_t>(EnumBattleSkillType::AutoTower)].m_btn->GetNode();
    });
}

void battle_main_wnd::AddGetTowerStep(int32_t guideId) {
    const Ref<Node> button = mCommonBottomView->GetView().m_btnGetTower->GetNode();
    PauseForStep(guideId, [button](GuideStep& step) {
        step.m_Target0 = button;
        step.IsClickTargetCall = [button](Ptr<Node> tapped) {
            if (tapped != button) return false;
            // "You can't pay for another..."
            if (!MoneyManager::HasEnoughCopperToGetTower()) RenderAPI::ShowTip(1900034);
            return MoneyManager::HasEnoughCopperToGetTower();
        };
    });
}

}  // namespace TD
