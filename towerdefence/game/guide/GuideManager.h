#pragma once
// The guide of the tower defence: windows queue steps, and the guide's window shows one after the other. The device
// keeps, for each player, the group to go on with and the stages whose guide he has seen.

#include <deque>
#include <set>

#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/text/Text.h"
#include "towerdefence/game/ui/Tool.h"
#include "towerdefence/tables/WindowBeans.h"

namespace TD {

class UIAbstract;
class guide_wnd;
enum class GuideMaskShape;

struct GuideStep : Counted {
    Ptr<const t_guideBeanHF> m_StepCfg;
    Ref<Node> m_Target0, m_Target1;               // what it points at, and where a drag ends
    bool m_UITarget0 = true, m_UITarget1 = true;  // false: the target is on the map
    Ref<Camera> m_WorldCamera;
    bool m_Click = true;    // false: a drag
    bool m_Update = false;  // it follows its target
    Function<bool, Ptr<Node>> IsClickTargetCall;
    Callback<> OnBeforeGuideCall, StepFinishCall;
    Callback<Vector2> _OnBeginDragCall, _OnDraggingCall, _OnEndDragCall;
    bool DescVisible = true;
    float DescX = 0, DescY = 0;  // both 0: the place in its config row
};

class GuideManager {
public:
    GuideManager();
    static GuideManager& GetInstance();

    void Init(const std::string& playerId);
    void Clear();
    void SetEnable(bool enable) { mIsEnabled = enable; }
    bool IsEnable() const { return mIsEnabled; }

    // Each id is accepted only once per visit. addCall fills the step.
    bool AddStep(int32_t guideId, const Callback<GuideStep&>& addCall, bool update = false);
    // In place of all that wait. Nobody calls it yet.
    void AddStepTest(int32_t guideId, const Callback<GuideStep&>& addCall, bool update = false);
    void StartSteps();
    void NextStep();
    void StepEnd(int32_t guideId);  // for one that waits for something to happen
    void JumpStep();                // the player skips it
    void JumpGroup();               // goes on with the one after it
    void SaveGroup(int32_t group);  // the one to go on with at the next visit
    void UpdateStep(Ptr<GuideStep> step);
    void UpdateMaskShape(GuideMaskShape shape);

    bool IsInGuide() const { return mStep != nullptr; }
    bool IsTalking() const { return mStep && !mStep->m_StepCfg->t_dialog_ids.empty(); }  // somebody speaks, in large
    int32_t GetCurrentId() const { return mStep ? mStep->m_StepCfg->t_id : NoId; }
    int32_t GetCurrentGroupId() const { return mGroup; }
    int32_t GetLastGuideId() const { return mLastStepId; }
    bool IsGuideIdInGroup(int32_t guideId) const { return mGroup == guideId / StepsInGroup; }
    // checkLastId: the step that must have been the last one; 0: any.
    bool IsGroup(int32_t group, int32_t checkLastId) const {
        return group == mGroup && (checkLastId == 0 || checkLastId == mLastStepId);
    }

    // True while the stage's guide is still to be shown.
    static bool CheckAndSaveGuideKeyByStage(int32_t stage, bool needSave);  // needSave: it counts as shown from now on
    void PrintGuide(Ptr<Node> rect) const;  // for developers: logs where it stands in the guide's window

    // The group and the step with which a run of steps has ended. Nobody sets it yet.
    Callback<int32_t, int32_t> OnGuideStepFinishCall;

private:
    static constexpr int32_t StepsInGroup = 100;
    void Queue(int32_t guideId, const Callback<GuideStep&>& addCall, bool update);

    std::string mPlayerId;  // from Init; nothing reads it yet
    bool mIsEnabled = true;
    int32_t mGroup = 0, mLastStepId = 0;
    Ref<GuideStep> mStep;
    std::deque<Ref<GuideStep>> mWaitingSteps;
    std::set<int32_t> mAddedIds;
    Ref<guide_wnd> mWindow;
};

}  // namespace TD
