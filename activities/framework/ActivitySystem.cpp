#include "activities/framework/ActivitySystem.h"

#include "activities/battles/throne/ActivityThroneController.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivityUIControl.h"
#include "activities/framework/NoticeController.h"
#include "activities/framework/ShortcutManager.h"
#include "activities/hunts/christmasboss/ActivityChristmasPVEView.h"
#include "activities/hunts/monsterresource/MonsterAndResourceActivity.h"
#include "activities/kingdom/history/ActivityHistoryView.h"
#include "activities/stores/centralizedstore/CentralizedStoreController.h"
#include "scene/core/SceneSystem.h"

ActivitySystem::ActivitySystem(KelSystemManager& manager) : KelBaseSystem(manager) {
    shortcuts = AddController<ShortcutManager>(this);
    pushInitDataHandler = AddController<ActivityPushInitDataHandler>(this);
    dataProvider = AddController<ActivityDataProvider>(this);
    uiControl = AddController<ActivityUIControl>(this);
    throne = AddController<ActivityThroneController>(this);
    history = AddController<ActivityHistoryController>(this);
    notices = AddController<NoticeController>(this);
    skins = AddController<ActivitySkinController>(this);
    store = AddController<CentralizedStoreController>(this);
}

// So far none of its controllers does anything in front or at the back.
void ActivitySystem::OnLoaded() {
    if (Ptr<SceneSystem> scenes = Systems().Scene()) {
        scenes->AddSceneStateAction(SceneType::Home, SceneStateType::PostExit, {this, &ActivitySystem::SendToBack});
        for (SceneType scene : {SceneType::Home, SceneType::BigMap})
            scenes->AddSceneStateAction(scene, SceneStateType::PreEnter, {this, &ActivitySystem::BringToFront});
    }
    dataProvider->QueueLoginRequests();
}

bool ActivitySystem::OnInitialize(const SFSObject* data) {
    if (!data) return IsInitialized();
    if (IsInitialized()) {  // after a short loss of the line, with which pushes may have been lost
        dataProvider->RenewBulbs(*data);
        return true;
    }
    dataProvider->InitActivities();
    dataProvider->ListenToPurchases();
    dataProvider->ParseOnInit(*data);
    pushInitDataHandler->ParseInitData(*data);
    notices->ParseOnInit(*data);
    pushInitDataHandler->ParseInitExtData(*data);  // further data may come with the first, or on their own
    dataProvider->HandleLifeCycleChanged(ActivityLifeCycleType::OnActivityInitEnd);
    return true;
}

void ActivitySystem::ParseInitExtData(const SFSObject& data) {
    pushInitDataHandler->ParseInitExtData(data);
    skins->ParseInitExtData(data);  // a sale never comes with the first data
}

void ActivitySystem::OnAllSystemsInitialized() {
    dataProvider->DecideAll();  // the events were read before the buildings, so most decided that they are locked
    throne->SendActivityThroneLoginCmd();
    throne->SendActivityThroneInfoCmd();
    shortcuts->InitSelfSystemShortcut();
    shortcuts->InitOtherSystemsShortCuts();
    uiControl->TryAddLeagueRankGuide();
    dataProvider->ListenMainCityLevelUp();
    dataProvider->HandleLifeCycleChanged(ActivityLifeCycleType::OnAllSystemInitEnd);
}

void ActivitySystem::ShowActivityView(EnumActivityEventType type) { uiControl->ShowActivityView(type); }
void ActivitySystem::ShowActivityHistoryView(int32_t activityHistoryType) {
    ActivityHistoryView::Open(static_cast<EnumActivityHistoryType>(activityHistoryType));
}
void ActivitySystem::ShowChristmasPveRankView() { ChristmasPve::ActivityChristmasPVERankView::Open(); }

void ActivitySystem::OnViewOpen(EnumActivityDisplayGroup group) {
    if (group == EnumActivityDisplayGroup::Welfare) throne->SendActivityThroneInfoCmd();
}

bool ActivitySystem::IsResouceTileHaveActivity(int64_t locationID) const {
    const auto activity = dataProvider->GetActivity<MonsterResource::MonsterAndResourceActivity>();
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
