#pragma once
// Opens the frame of events.

#include "activities/framework/ActivityTypes.h"
#include "app/KelBaseSystem.h"

class ActivityInfo;
class ActivitySystem;
class UIItem;
enum class SceneType;

class ActivityUIControl : public KelSystemController<ActivitySystem> {
public:
    using KelSystemController::KelSystemController;

    void ShowDefaultView(EnumActivityDisplayGroup group);
    // Each returns the event's page, or none.
    Ptr<UIItem> ShowActivityView(ActivityInfo& entry);
    // A frame that is on top only changes its tab, if it has one for the event.
    Ptr<UIItem> ShowActivityView(EnumActivityEventType type);
    Ptr<UIItem> ShowActivityView(int32_t activityId);
    bool JumpToActivity(int32_t activityId);  // from anywhere: goes home first; false: it isn't open

    void TryAddLeagueRankGuide();

private:
    void StartGuideAction(SceneType lastScene, SceneType currentScene);
};
