#pragma once
// The events of the game. Most callers need only these:
//
//   if (IsActivityOpen(EnumActivityEventType::kEventTypeThrone)) ...
//   if (Ptr<Bounty::BountyTaskActivity> bounty = GetActivity<Bounty::BountyTaskActivity>()) ...
//   Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeThrone);

#include "activities/framework/ActivityDataProvider.h"
#include "activities/framework/ActivityInfo.h"
#include "app/KelSystemManager.h"

class ActivityHistoryController;
class ActivitySkinController;
class ActivityThroneController;
class ActivityUIControl;
class CentralizedStoreController;
class NoticeController;
class ShortcutManager;

class ActivitySystem : public KelBaseSystem {
public:
    explicit ActivitySystem(KelSystemManager& manager);

    ActivityDataProvider& DataProvider() const { return *dataProvider; }
    ActivityPushInitDataHandler& PushInitDataHandler() const { return *pushInitDataHandler; }
    ShortcutManager& GetShortcutManager() const { return *shortcuts; }
    ActivityUIControl& UIControl() const { return *uiControl; }
    ActivityThroneController& GetActivityThroneController() const { return *throne; }
    ActivityHistoryController& GetActivityHistoryController() const { return *history; }
    NoticeController& GetNoticeController() const { return *notices; }
    ActivitySkinController& GetActivitySkinController() const { return *skins; }  // ActivitySkins.h
    CentralizedStoreController& GetCentralizedStoreController() const { return *store; }

    void ShowActivityView(EnumActivityEventType type);
    void ShowActivityHistoryView(int32_t activityHistoryType);
    void ShowChristmasPveRankView();
    void OnViewOpen(EnumActivityDisplayGroup group);  // the frame opens on a group
    bool IsResouceTileHaveActivity(int64_t locationID) const;

    void ParseInitExtData(const SFSObject& data);
    void ParseNewPlayerReward(const SFSObject& data) { pushInitDataHandler->ParseNewPlayerReward(data); }

private:
    void OnLoaded() override;
    bool OnInitialize(const SFSObject* data) override;
    void OnAddPushCommandHandler() override { dataProvider->OnAddPushCommandHandler(); }
    void OnAllSystemsInitialized() override;

    Ref<ShortcutManager> shortcuts;
    Ref<ActivityPushInitDataHandler> pushInitDataHandler;
    Ref<ActivityDataProvider> dataProvider;
    Ref<ActivityUIControl> uiControl;
    Ref<ActivityThroneController> throne;
    Ref<ActivityHistoryController> history;
    Ref<NoticeController> notices;
    Ref<ActivitySkinController> skins;
    Ref<CentralizedStoreController> store;
};

// Without an ActivitySystem these return none and false.
template <class ACT_TYPE>
Ptr<ACT_TYPE> GetActivity() {
    const Ptr<ActivitySystem> system = Systems().Activity();
    return system ? system->DataProvider().GetActivity<ACT_TYPE>() : nullptr;
}
Ptr<ActivityInfo> GetActivityInfoByType(EnumActivityEventType type);
bool IsActivityOpen(EnumActivityEventType type);
