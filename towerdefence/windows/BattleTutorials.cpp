// What the guide teaches when a stage begins.
#include "progression/quests/jumps/QuestJumpers.h"
#include "progression/tutorial/GuideTracker.h"
#include "progression/tutorial/TowerLessons.h"
#include "towerdefence/game/core/MoneyManager.h"
#include "towerdefence/windows/BattleScreen.h"
#include "towerdefence/windows/WindowParts.h"

namespace TD {
namespace {

// The stages that begin with a lesson.
enum : int32_t {
    StageOfFirstTowers = 1,
    StageOfMergingInTheRow = 2,
    StageOfSecondSeat = 3,
    StageOfCityVisit = 9,
    StageOfAutomaticMerging = 19,
    StageOfThirdMap = 31,
    StageOfDailyTasks = 47
};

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

// Towers wait on the first two, and fight from the others.
constexpr int32_t firstInTheRow = 0, secondInTheRow = 1, secondSeatByTheRoad = 17, firstSeatByTheRoad = 18;

struct DragLesson {
    int32_t guideId, from, to;  // seats; from NoId: any
    bool (*isDone)(const Tower&);
    bool resumes = false;
};

DragLesson MergeByTheRoad(int32_t from) {
    return {GuideId::MergeByTheRoad, from, firstSeatByTheRoad, DroppedTower, /*resumes=*/true};
}

Ptr<Tower> TowerOn(int32_t seat) { return Tower::GetTower(SeatOf(seat)->m_TowerId); }

// While he has to drag a tower, a free seat that wouldn't take it has no plus. NoId: all take towers.
void ShowPluses(int32_t takingSeat) {
    const Ptr<PlacementManager> seats = BattleManager::GetBattle()->GetPlacementManager();
    for (const Ref<PlacementArea>& seat : seats->GetPlacementAreas(PlacementType::FightArea)) {
        seats->UpdateAreaState(seat);
        if (takingSeat != NoId && takingSeat != seat->ID && seat->m_WaitTowerEff)
            seat->m_WaitTowerEff->SetActive(false);
    }
}

void EndLesson(const DragLesson& lesson) {
    Mover()->m_GuideStartAreaId = Mover()->m_GuideEndAreaId = NoId;
    ShowPluses(NoId);
    GuideManager::GetInstance().StepEnd(lesson.guideId);
    if (lesson.resumes) BattleManager::Play();
}

void EndDrag(const DragLesson& lesson) {
    Mover()->OnMouseLeftUpEx();
    const Ptr<Tower> tower = TowerOn(lesson.to);
    if (!tower || !lesson.isDone(*tower)) return;
    EndLesson(lesson);
    if (lesson.guideId != GuideId::MergeInTheRow) return;
    // If he has merged towers himself, the one beside the road may have another level. The drag would only swap them.
    const DragLesson next = MergeByTheRoad(lesson.to);
    const Ptr<Tower> above = TowerOn(next.to);
    if (above && above->GetLevel() != tower->GetLevel()) EndLesson(next);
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
            ShowPluses(lesson.to);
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

struct Twins {
    int32_t from, to;  // seats
};
// The first two seats in the row whose towers merge, once he has got those that the guide asks for: they fill its free
// seats. He has only one kind of tower yet.
std::optional<Twins> TwinsInTheRow() {
    std::map<int32_t, int32_t> seats;  // by level
    for (const Ref<PlacementArea>& seat :
         BattleManager::GetBattle()->GetPlacementManager()->GetPlacementAreas(PlacementType::IdleArea)) {
        if (!seat->m_Active) continue;
        const Ptr<Tower> tower = Tower::GetTower(seat->m_TowerId);
        const int32_t level = tower ? tower->GetLevel() : SaveManager::GetSaveData().m_TowerResearch.m_TowerBuildLevel;
        if (const auto [twin, isNew] = seats.emplace(level, seat->ID); !isNew) return Twins{twin->second, seat->ID};
    }
    return {};
}

bool IsAnyTowerWaiting() {
    return std::ranges::any_of(Tower::GetTowers(),
                               [](const Ref<Tower>& tower) { return !tower->GetArea()->IsFight(); });
}

}  // namespace

void battle_main_wnd::OnGameStart() {
    if (!BattleManager::IsNormal() || !GuideManager::GetInstance().IsEnable()) return;
    const int32_t stage = BattleManager::GetBattle()->GetCurStage();
    AddTutorial(stage);
    for (const auto& tracked : trackedStages)
        if (tracked.stage == stage) GMTrackerHelperNew::TrackGuide_Progress(tracked.step);
}

void battle_main_wnd::AddTutorial(int32_t stage) {
    if (IsTowerLessonBrokenOff())
        SendHome(GuideId::GoBackToLesson);
    else if (IsLessonDue(stage))
        BeginLesson(stage);
    else if (!GuideManager::GetInstance().IsInGuide())
        CheckGuide(stage - 1);  // he has closed the game on his way home
}

bool battle_main_wnd::IsLessonDue(int32_t stage) const {
    const GuideManager& guide = GuideManager::GetInstance();
    const auto isNew = [](int32_t key) { return GuideManager::CheckAndSaveGuideKeyByStage(key, /*needSave=*/false); };
    switch (stage) {
        case StageOfFirstTowers: return SaveManager::GetSaveData().m_CardData.m_TowerSceneInfo.empty();
        case StageOfMergingInTheRow: return guide.IsGuideIdInGroup(GuideId::MergeInTheRow);
        case StageOfSecondSeat: return guide.IsGuideIdInGroup(GuideId::UseSecondSeat);
        // Errands at home are kept under the stage that he has won before them, as in CheckGuide.
        case StageOfCityVisit: return isNew(stage - 1);
        case StageOfAutomaticMerging: return mView.m_auto->IsActive();
        case StageOfThirdMap:
        case StageOfDailyTasks: return isNew(stage);
        default: return false;
    }
}

void battle_main_wnd::BeginLesson(int32_t stage) {
    switch (stage) {
        case StageOfFirstTowers: return TeachFirstTowers();
        case StageOfMergingInTheRow: return TeachMergingInTheRow();
        case StageOfSecondSeat: return TeachSecondSeat();
        case StageOfCityVisit: SendHome(GuideId::VisitTheCity); return;
        case StageOfAutomaticMerging: return TeachMerging();
        case StageOfThirdMap: return WelcomeToThirdMap();
        case StageOfDailyTasks: return LeadToDailyTasks();
        default: return;
    }
}

void battle_main_wnd::TeachFirstTowers() {
    for (int32_t tower = 0; tower < 3; ++tower) AddGetTowerStep(GuideId::GetFirstTower + tower);
    AddDragStep({GuideId::MergeFirstTowers, firstInTheRow, secondInTheRow, MergedTower});
    AddDragStep({GuideId::DragToTheRoad, secondInTheRow, firstSeatByTheRoad, AnyTower, /*resumes=*/true});
}

void battle_main_wnd::TeachMergingInTheRow() {
    DropTowerInHand();
    const auto twins = TwinsInTheRow();
    if (!twins) return GuideManager::GetInstance().JumpGroup();  // he has merged all that he could
    for (int32_t tower = 0; tower < std::min(3, CountFreeSeats()); ++tower)
        AddGetTowerStep(GuideId::FillTheRow + tower);
    AddDragStep({GuideId::MergeInTheRow, twins->from, twins->to, DroppedTower});
    AddDragStep(MergeByTheRoad(twins->to));
}

void battle_main_wnd::TeachSecondSeat() {
    // He may have found it by himself.
    if (SeatOf(secondSeatByTheRoad)->m_TowerId != NoId) return GuideManager::GetInstance().JumpGroup();
    DropTowerInHand();
    if (!IsAnyTowerWaiting()) AddGetTowerStep(GuideId::GetTowerForSecondSeat);
    AddDragStep({GuideId::UseSecondSeat, NoId, secondSeatByTheRoad, AnyTower, /*resumes=*/true});
}

void battle_main_wnd::WelcomeToThirdMap() {
    GuideManager::CheckAndSaveGuideKeyByStage(StageOfThirdMap, /*needSave=*/true);
    PauseForStep(GuideId::ReachThirdMap, [](GuideStep& step) { step.StepFinishCall = &BattleManager::Play; });
}

void battle_main_wnd::LeadToDailyTasks() {
    GuideManager::CheckAndSaveGuideKeyByStage(StageOfDailyTasks, /*needSave=*/true);
    PauseForStep(GuideId::PointAtButton, [this](GuideStep& step) {
        step.DescVisible = false;
        step.m_Target0 = mBottomBar->GetView().m_btnHome->GetNode();
        step.StepFinishCall = [] { DailyTaskJumper().Goto(); };
    });
}

// Waits until two towers can be merged, as otherwise he would see no effect.
void battle_main_wnd::TeachMerging() {
    if (SaveManager::GetBattleData().Skill(EnumBattleSkillType::AutoTower).SkillCDLeftTime > 0) return;
    const Ptr<IBattle> battle = BattleManager::GetBattle();
    if (!battle || !battle->IsStarted() || GuideManager::GetInstance().IsInGuide() || !AutoTower::HasPair())
        return After(500, &battle_main_wnd::TeachMerging);
    PauseForStep(GuideId::PointAtButton, [this](GuideStep& step) {
        step.DescX = -180;
        step.DescY = 250;
        step.m_Target0 = mSkills[static_cast<size_t>(EnumBattleSkillType::AutoTower)].m_btn->GetNode();
    });
}

void battle_main_wnd::AddGetTowerStep(int32_t guideId) {
    const Ref<Node> button = mBottomBar->GetView().m_btnGetTower->GetNode();
    PauseForStep(guideId, [button](GuideStep& step) {
        step.m_Target0 = button;
        step.IsClickTargetCall = [button](Ptr<Node> tapped) {
            if (tapped != button) return false;
            const bool canPay = MoneyManager::HasEnoughCopperToGetTower();
            if (!canPay) RenderAPI::ShowTip(CantPayForTowerTip);
            return canPay;
        };
    });
}

}  // namespace TD
