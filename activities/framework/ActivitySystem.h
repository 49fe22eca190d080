/*
 * Puts access to the events behind one system that holds their controllers. Login data enter
 * through the private overrides and go on to the data provider and the other controllers; callers
 * then read the result through the accessors or the free functions at the end. The accessors need
 * a living system, whereas the free functions check for one first.
 */
#pragma once
// The events of the game. Most callers need only these:
//
//   if (IsActivityOpen(EnumActivityEventType::kEventTypeThrone)) ...
//   if (Ptr<Bounty::BountyTaskActivity> bounty = GetActivity<Bounty::BountyTaskActivity>()) ...
//   Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeThrone);

#include "activities/framework/ActivityDataProvider.h"
#include "activities/framework/ActivityInfo.h"
#include "app/KelSystemManager.h"

// Only declared here, so a caller that uses one of these has to include its header as well, as the
// tests do with ShortcutManager.h.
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

    // The accessors are const but hand out changeable controllers, so a const system doesn't
    // protect their state.
    ActivityDataProvider& DataProvider() const { return *mDataProvider; }
    ActivityPushInitDataHandler& PushInitDataHandler() const { return *mPushInitDataHandler; }
    ShortcutManager& GetShortcutManager() const { return *mShortcuts; }
    ActivityUIControl& UIControl() const { return *mUiControl; }
    ActivityThroneController& GetActivityThroneController() const { return *mThrone; }
    ActivityHistoryController& GetActivityHistoryController() const { return *mHistory; }
    NoticeController& GetNoticeController() const { return *mNotices; }
    ActivitySkinController& GetActivitySkinController() const { return *mSkins; }  // ActivitySkins.h
    CentralizedStoreController& GetCentralizedStoreController() const { return *mStore; }

    void ShowActivityView(EnumActivityEventType type);
    void ShowActivityHistoryView(int32_t activityHistoryType);  // an EnumActivityHistoryType
    void ShowChristmasPveRankView();
    void OnViewOpen(EnumActivityDisplayGroup group);           // the frame opens on a group
    bool IsResouceTileHaveActivity(int64_t locationID) const;  // it takes part in the event "Hidden Treasures"

    void ParseInitExtData(const SFSObject& data);
    void ParseNewPlayerReward(const SFSObject& data) { mPushInitDataHandler->ParseNewPlayerReward(data); }

private:
    void OnLoaded() override;
    bool OnInitialize(const SFSObject* data) override;
    void OnAddPushCommandHandler() override { mDataProvider->OnAddPushCommandHandler(); }
    void OnAllSystemsInitialized() override;

    // Filled by the constructor and not replaced in this class afterwards; the accessors
    // dereference them without a check.
    Ref<ShortcutManager> mShortcuts;
    Ref<ActivityPushInitDataHandler> mPushInitDataHandler;
    Ref<ActivityDataProvider> mDataProvider;
    Ref<ActivityUIControl> mUiControl;
    Ref<ActivityThroneController> mThrone;
    Ref<ActivityHistoryController> mHistory;
    Ref<NoticeController> mNotices;
    Ref<ActivitySkinController> mSkins;
    Ref<CentralizedStoreController> mStore;
};

// Without an ActivitySystem these return none and false.
template <class ACT_TYPE>
Ptr<ACT_TYPE> GetActivity() {
    // The system is looked up anew at each call. None is returned also when the system exists but
    // has no such event, so the result needs a check in either case.
    const Ptr<ActivitySystem> system = Systems().Activity();
    return system ? system->DataProvider().GetActivity<ACT_TYPE>() : nullptr;
}
Ptr<ActivityInfo> GetActivityInfoByType(EnumActivityEventType type);
bool IsActivityOpen(EnumActivityEventType type);
