#pragma once
// What the source of nearly every window needs. No header includes it.

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "engine/anim/Tween.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/game/core/SaveManager.h"
#include "towerdefence/game/entry/GameLogic.h"
#include "towerdefence/game/guide/GuideManager.h"
#include "towerdefence/game/towers/Tower.h"
#include "towerdefence/game/ui/RenderAPI.h"
#include "towerdefence/windows/Windows.h"
#include "ui/core/UIManager.h"

class UIActionBarBaseView;

namespace TD {

// ---- the classes of windows; each file lists its own ----

struct WindowClass {
    const char* name;
    Ref<UIAbstract> (*make)();
};
#define TD_WINDOW(Class)                                          \
    WindowClass {                                                 \
        #Class, []() -> Ref<UIAbstract> { return Make<Class>(); } \
    }

std::vector<WindowClass> CommonWindows();
std::vector<WindowClass> SimpleWindows();
std::vector<WindowClass> BattleWindows();
std::vector<WindowClass> FlowWindows();
std::vector<WindowClass> StageWindows();
std::vector<WindowClass> EliteWindows();
std::vector<WindowClass> PopupWindows();

// ---- helpers ----

// Shows each of the data in a copy of the list's first child: show(copy, data).
template <class Data, class Show>
void ShowInCopies(Ptr<Node> list, const std::vector<Data>& datas, Show show) {
    const RefList<Node> copies = RenderAPI::UIArrayCopy(list, datas.size());
    for (size_t i = 0; i < datas.size(); ++i) show(copies[i], datas[i]);
}
void PopIn(Ptr<Node> node);
void Pulse(Ptr<Node> node);  // for ever
void PlaceOver(Ptr<Node> node, const Vector3& placeOnMap);
// For windows laid out for phones: on a tablet's lower screen their bars would cover the seats of waiting towers.
void ShrinkOnTablets(const std::vector<Ref<Node>>& parts);
void DropTowerInHand();                     // for a window that takes the touches of a drag
Ptr<UIActionBarBaseView> PageOverBattle();  // of the main game, if one is open
WindowLayer NoticeLayer();                  // above the main game's bar, but below such a page
bool IsAwayFromField();                     // on such a page, or in a window that pauses the battle
void ClosePopUps();                         // in both layers where they may lie
constexpr int32_t LookAgainMs = 300;        // what waits until he has closed another window looks that often

// ---- from one map to another ----

// Until he has seen what a new victory has brought, he can't leave for another map, but goes back to its chest, and
// a notice says why. This also ends a battle that he has won while the last monster still falls.
bool StaysForVictory();
int32_t NextStage();  // after the last one: that again
// Once he has seen what it has brought, a victory is behind him, though the battle goes on to the next stage only
// later.
void LeaveWonStage();
void LeaveEliteMap();

// ---- windows ----

// A window with a veil: nothing below it can be pressed.
class VeiledWindow : public UIAbstract {
protected:
    VeiledWindow() : UIAbstract(NoticeLayer()) {}
};

constexpr int32_t CantPayForTowerTip = 1900034;  // "You can't pay for another tower yet."

// The guide's steps, which are rows of t_guidebean.csv.
namespace GuideId {
enum : int32_t {
    GetFirstTower = 0,  // and the next two
    MergeFirstTowers = 3,
    DragToTheRoad = 4,
    FillTheRow = 100,  // and the next two
    MergeInTheRow = 103,
    MergeByTheRoad = 104,
    GetTowerForSecondSeat = 200,
    UseSecondSeat = 201,
    VisitTheCity = 600,
    PointAtButton = 701,  // serves three lessons: each visit shows only one of them
    UseWorldSkill = 1000,
    OpenResearch = 1100,
    ReachThirdMap = 1300,
    UpgradeHeadquarters = 1800,
    VisitAssemblyPlant = 1900,
    VisitAutomationCenter = 2100,
    LookAtTasks = 2200,
    OpenTheMap = 2300,
    RewardOnTheWay = 2301,  // the present table has no such step
    EnterSecondMap = 2303,
    VisitTowerBase = 2500,
    GainStars = 2700,
    GoBackToLesson = 2800
};
}

// Queues a step and starts it. The battle is paused only if the step was taken. update: it follows its target.
bool PauseForStep(int32_t guideId, const Callback<GuideStep&>& setUp, bool update = false);
inline Callback<GuideStep&> PointAt(const Ref<Button>& button) {
    return [button](GuideStep& step) { step.m_Target0 = button->GetNode(); };
}
bool SendHome(int32_t guideId);  // by a step that ends with the way to the city
// After some stages the guide sends him home, unless he has done there what it would teach, or can't do it yet.
bool CheckGuide(int32_t stage);

}  // namespace TD
