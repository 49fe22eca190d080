/*
 * Builds the controllers of the events once and passes login data on to them in a fixed order. The
 * first data set up the events, fill them and only then announce the end of the reading; data that
 * come while the system is already initialized just renew what is there. A second step follows
 * once the other systems are up, because events depend on what those hold, such as the buildings.
 * The rest are thin calls into the controller that does the work.
 */
#include "activities/framework/ActivitySystem.h"

#include "activities/battles/throne/ActivityThroneController.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivityUIControl.h"
#include "activities/framework/NoticeController.h"
#include "activities/framework/ShortcutManager.h"
#include "activities/hunts/christmasboss/ActivityChristmasPVERankView.h"
#include "activities/hunts/monsterresource/MonsterAndResourceActivity.h"
#include "activities/kingdom/history/ActivityHistoryView.h"
#include "activities/stores/centralizedstore/CentralizedStoreController.h"
#include "scene/core/SceneSystem.h"

ActivitySystem::ActivitySystem(KelSystemManager& manager) : KelBaseSystem(manager) {
    mShortcuts = AddController<ShortcutManager>(this);
    mPushInitDataHandler = AddController<ActivityPushInitDataHandler>(this);
    mDataProvider = AddController<ActivityDataProvider>(this);
    mUiControl = AddController<ActivityUIControl>(this);
    mThrone = AddController<ActivityThroneController>(this);
    mHistory = AddController<ActivityHistoryController>(this);
    mNotices = AddController<NoticeController>(this);
    mSkins = AddController<ActivitySkinController>(this);
    mStore = AddController<CentralizedStoreController>(this);
}

// The controllers are told when he leaves the city and its map, and when he comes back. None of them does anything
// then.
void ActivitySystem::OnLoaded() {
    if (Ptr<SceneSystem> scenes = Systems().Scene()) {
        scenes->AddSceneStateAction(SceneType::Home, SceneStateType::PostExit, {this, &ActivitySystem::SendToBack});
        for (SceneType scene : {SceneType::Home, SceneType::BigMap})
            scenes->AddSceneStateAction(scene, SceneStateType::PreEnter, {this, &ActivitySystem::BringToFront});
    }
}

bool ActivitySystem::OnInitialize(const SFSObject* data) {
    // With no data the answer tells only whether an earlier call got through: false before the
    // first data, true afterwards.
    if (!data) return IsInitialized();
    if (IsInitialized()) {  // after a short loss of the line, with which pushes may have been lost
        // Returning from here keeps the steps below to the first data, so the events aren't set up
        // a second time and the end of the reading isn't announced again.
        mDataProvider->Renew(*data);
        return true;
    }
    mDataProvider->InitActivities();
    mDataProvider->ParseOnInit(*data);
    mPushInitDataHandler->ParseInitData(*data);
    mNotices->ParseOnInit(*data);
    mPushInitDataHandler->ParseInitExtData(*data);  // further data may come with the first, or on their own
    // Announced after the last parser, so a listener finds all parts of the data read. The login
    // requests are queued after that.
    mDataProvider->HandleLifeCycleChanged(ActivityLifeCycleType::OnActivityInitEnd);
    mDataProvider->QueueLoginRequests();
    return true;
}

// OnInitialize goes straight to the push handler instead of through here, so the skins get only
// data that come on their own.
void ActivitySystem::ParseInitExtData(const SFSObject& data) {
    mPushInitDataHandler->ParseInitExtData(data);
    mSkins->ParseInitExtData(data);  // a sale never comes with the first data
}

void ActivitySystem::OnAllSystemsInitialized() {
    mDataProvider->DecideAll();  // the events were read before the buildings, so most decided that they are locked
    mThrone->SendActivityThroneLoginCmd();
    mThrone->SendActivityThroneInfoCmd();
    mShortcuts->InitSelfSystemShortcut();
    mShortcuts->InitOtherSystemsShortCuts();
    mUiControl->TryAddLeagueRankGuide();
    mDataProvider->ListenMainCityLevelUp();
    mDataProvider->HandleLifeCycleChanged(ActivityLifeCycleType::OnAllSystemInitEnd);
}

void ActivitySystem::ShowActivityView(EnumActivityEventType type) { mUiControl->ShowActivityView(type); }
void ActivitySystem::ShowActivityHistoryView(int32_t activityHistoryType) {
    // The number is cast unchecked, so the caller has to pass a value of the enum.
    ActivityHistoryView::Open(static_cast<EnumActivityHistoryType>(activityHistoryType));
}
void ActivitySystem::ShowChristmasPveRankView() { ChristmasPve::ActivityChristmasPVERankView::Open(); }

void ActivitySystem::OnViewOpen(EnumActivityDisplayGroup group) {
    // The throne's info, first asked for at login, is fetched afresh each time this group opens;
    // other groups send nothing from here.
    if (group == EnumActivityDisplayGroup::Welfare) mThrone->SendActivityThroneInfoCmd();
}

bool ActivitySystem::IsResouceTileHaveActivity(int64_t locationID) const {
    const auto activity = mDataProvider->GetActivity<MonsterResource::MonsterAndResourceActivity>();
    // False as well while that event doesn't exist, so callers needn't look for it first.
    return activity && activity->HasResource(locationID);
}

Ptr<ActivityInfo> GetActivityInfoByType(EnumActivityEventType type) {
    const Ptr<ActivitySystem> system = Systems().Activity();
    return system ? system->DataProvider().GetActivityInfoByType(type) : nullptr;
}

bool IsActivityOpen(EnumActivityEventType type) {
    const Ptr<ActivitySystem> system = Systems().Activity();
    return system && system->DataProvider().IsActivityOpen(type);
}
