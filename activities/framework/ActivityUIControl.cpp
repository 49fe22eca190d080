/*
 * Brings the player to an event's page by group, entry, type or table id. An id leads to a type,
 * the type to an activity from DataProvider, and the activity's info goes to the frame, whose
 * sub-view is the result. JumpToActivity leaves the open windows first and hands over to a jumper.
 * The league's lesson is a separate matter: TryAddLeagueRankGuide picks the moment and
 * StartGuideAction begins it.
 */
#include "activities/framework/ActivityUIControl.h"

#include "activities/battles/league/LeagueRankActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/GameActivity.h"
#include "activities/framework/views/FragmentActivityViewBase.h"
#include "activities/kingdom/eventschedule/SpecialEventSchedules.h"
#include "config/general/EventTables.h"
#include "engine/time/Timer.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/CommonLayers.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/core/UIManager.h"

namespace {
Ref<FragmentActivityViewBase> OpenFrame() { return UIManager::CreateActionBarView<FragmentActivityViewBase>(); }
SafeAction<SceneType, SceneType>& SceneEntered() { return Scenes().Layer<SwitchInjectorLayer>()->OnPostEnterScene; }
}  // namespace

void ActivityUIControl::ShowDefaultView(EnumActivityDisplayGroup group) { OpenFrame()->ShowDefault(group); }

Ptr<UIItem> ActivityUIControl::ShowActivityView(ActivityInfo& entry) {
    const Ref<FragmentActivityViewBase> frame = OpenFrame();
    frame->SetData(entry);
    return frame->SubView();
}

Ptr<UIItem> ActivityUIControl::ShowActivityView(EnumActivityEventType type) {
    // Asked first, so that no second frame is stacked on the one in view.
    if (auto frame = UIManager::TryGetTopViewAsType<FragmentActivityViewBase>()) {
        frame->SwitchToActivity(type);
        return frame->SubView();
    }
    const Ptr<IGameActivity> activity = mParentSystem.DataProvider().TryGetGameActivity(type);
    if (!activity) return nullptr;
    // Places on the campaign's map lead to events of RTS even before these are open.
    if (activity->GetInfo().DisplayGroup != EnumActivityDisplayGroup::RTS || activity->CanShow())
        return ShowActivityView(activity->GetInfo());
    UIManager::CreateConfirmAlert(activity->GetUnlockTips())->GetView()->SetClickBGClose(true);
    return nullptr;
}

Ptr<UIItem> ActivityUIControl::ShowActivityView(int32_t activityId) {
    const auto row = Activity_PanelConfig::GetDataById(activityId);
    return row ? ShowActivityView(row->ActivityType()) : nullptr;
}

bool ActivityUIControl::JumpToActivity(int32_t activityId) {
    // Special jumps are found by the id written as text. They come before the test for an open
    // event, so true here says nothing about whether it is open.
    if (const Callback<> jump = EventSchedule::Special::GetJumper(std::to_string(activityId))) {
        jump();
        return true;
    }
    const EnumActivityEventType type = Activity_PanelConfig::GetActivityTypeById(activityId);
    // Tested before BackToUIMain, so a refused jump leaves the player's windows as they are.
    if (!mParentSystem.DataProvider().IsActivityOpen(type)) return false;
    UIManager::BackToUIMain();
    ActivityJumper(type, SceneType::Home).Goto();
    return true;
}

// The last of the login's data may come when he is at home already.
void ActivityUIControl::TryAddLeagueRankGuide() {
    if (mHasAddedLeagueGuide) return;  // a short loss of the line is no new login
    mHasAddedLeagueGuide = true;
    const auto& scenes = Scenes();
    // While the layers are switching, the scene type alone isn't enough, so that case waits for
    // the event too.
    if (scenes.CurrentSceneType() == SceneType::Home && !scenes.LayerManager.InSwitching())
        Timer::NextFrame({this, [this] { StartGuideAction(SceneType::Login, SceneType::Home); }}).AddTo(Disposables());
    else
        SceneEntered().AddListener({this, &ActivityUIControl::StartGuideAction});
}

// Once after each login, when he first comes home; until then he may be in the tower defence.
void ActivityUIControl::StartGuideAction(SceneType, SceneType currentScene) {
    // This return stands before the removal: if he enters another scene first, the listener stays
    // for the next entry.
    if (currentScene != SceneType::Home) return;
    SceneEntered().RemoveListener({this, &ActivityUIControl::StartGuideAction});
    if (const auto league = mParentSystem.DataProvider().GetActivity<League::LeagueRankActivity>())
        league->TryStartLeagueGuide();
}
