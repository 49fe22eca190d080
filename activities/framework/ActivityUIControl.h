#pragma once
// Opens the frame of events.

#include "app/KelBaseSystem.h"

enum class EnumActivityDisplayGroup : int32_t;
enum class EnumActivityEventType : int32_t;
class ActivityInfo;
class ActivitySystem;
class UIItem;
enum class SceneType;

class ActivityUIControl : public KelSystemController<ActivitySystem> {
public:
    using KelSystemController::KelSystemController;

    void ShowDefaultView(EnumActivityDisplayGroup group);  // with the group's first event
    // Each returns the event's page, or none.
    Ptr<UIItem> ShowActivityView(ActivityInfo& entry);
    // A frame that is on top only changes its tab. If it has none for the event, its open page stays and is returned.
    Ptr<UIItem> ShowActivityView(EnumActivityEventType type);
    Ptr<UIItem> ShowActivityView(int32_t activityId);
    bool JumpToActivity(int32_t activityId);  // from anywhere: goes home first; false: it isn't open

    void TryAddLeagueRankGuide();  // the league may begin its lesson once he is at home

private:
    void StartGuideAction(SceneType lastScene, SceneType currentScene);

    bool mHasAddedLeagueGuide = false;
};
