/*
 * Spreads what the server pushes after a login over the game's systems. Initialize subscribes to
 * the push commands and fills a map from category to handlers. The "init" object runs through the
 * whole map as it arrives, and then the tutorial starts. Each "init.ext" object is queued and
 * reaches only the categories in extCategories: at once outside the login's scene, otherwise when
 * DelayHanldePushInitExt is called. The one marked is_last brings AllSystemsInitialized at the end
 * of the frame. LoginStatus moves along from PushInit over PushInitExt to End.
 */
#include "login/PushInitData.h"

#include "activities/framework/ActivitySystem.h"
#include "airforce/core/AirforceSystem.h"
#include "alliance/core/AllianceSystem.h"
#include "app/KelSystemManager.h"
#include "app/platform/GMTracker.h"
#include "battle/campaign/RTSZone.h"
#include "battle/modes/plug/RTSPlugSystem.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/queues/QueueSystem.h"
#include "city/research/ScienceSystem.h"
#include "city/resources/ResourceSystem.h"
#include "city/troops/TroopsSystem.h"
#include "effects/BuffComputationSystem.h"
#include "effects/status/BuffSystem.h"
#include "engine/time/Timer.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "heroes/core/HeroSystem.h"
#include "login/LoginSystem.h"
#include "login/legal/JpLawSystem.h"
#include "login/session/SessionSystem.h"
#include "net/NetSystem.h"
#include "net/data/SFSTolerance.h"
#include "net/line/NetTiming.h"
#include "player/PlayerSystem.h"
#include "player/ranks/RankSystem.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/quests/QuestSystem.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/vip/VipSystem.h"
#include "scene/core/SceneSystem.h"
#include "settings/SettingSystem.h"
#include "social/chat/ChatSystem.h"
#include "social/mail/MailSystem.h"
#include "towerdefence/TDSystem.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapCrossArenaController.h"
#include "worldmap/march_views/wars/WorldMapAllianceWarViewController.h"

using Category = EnumPushInitDataCategory;

// A new system that takes initial data gets its line here; the order within a category counts.
void PushInitDataHandler::RegisterPushInitHandlers() {
    // Between categories the order comes from the enum's values, as the map is sorted by them:
    // InitPlayerInfo (8) is told before InitAlliance (9), though registered later. Within
    // InitPlayerInfo it comes from these lines: player, buffs, mails, settings.
    RegisterSystem(Category::InitSession, &KelSystemManager::Session);
    RegisterPushInitHandler(Category::InitSession, &RTSZone::ParsePushInit);
    RegisterSystem(Category::InitHero, &KelSystemManager::Hero);
    RegisterSystem(Category::InitActivity, &KelSystemManager::Activity);
    RegisterPart(Category::InitExtActivity, &KelSystemManager::Activity, &ActivitySystem::ParseInitExtData);
    RegisterPart(Category::InitNewPlayerReward, &KelSystemManager::Activity, &ActivitySystem::ParseNewPlayerReward);
    RegisterSystem(Category::InitAlliance, &KelSystemManager::Alliance);
    RegisterPart(Category::InitMixInfo, &KelSystemManager::Alliance, &AllianceSystem::ParseMixInfo);
    RegisterSystem(Category::InitBuff, &KelSystemManager::BuffComputation);
    RegisterSystem(Category::InitPlayerInfo, &KelSystemManager::Player);
    RegisterSystem(Category::InitTask, &KelSystemManager::Quest);
    RegisterSystem(Category::InitPlayerInfo, &KelSystemManager::Buff);
    RegisterSystem(Category::InitMails, &KelSystemManager::Mail);
    // Not among the mails', which are told again for each later part of the data.
    RegisterPart(Category::InitPlayerInfo, &KelSystemManager::Mail, &MailSystem::RenewMails);
    RegisterSystem(Category::InitResource, &KelSystemManager::Resource);
    RegisterSystem(Category::InitQueue, &KelSystemManager::Queue);
    RegisterSystem(Category::InitItems, &KelSystemManager::Item);
    RegisterSystem(Category::InitExchange, &KelSystemManager::IAP);
    RegisterSystem(Category::InitVip, &KelSystemManager::Vip);
    RegisterPart(Category::InitItems, &KelSystemManager::Player, &PlayerSystem::ParseInitItems);
    RegisterPart(Category::InitTestSwitches, &KelSystemManager::Player, &PlayerSystem::ParseTestSwitches);
    RegisterPart(Category::InitSomeOtherInfo2, &KelSystemManager::Player, &PlayerSystem::ParseSomeOtherInfo2);
    RegisterSystem(Category::InitItems, &KelSystemManager::JpLaw);
    RegisterSystem(Category::InitPlayerInfo, &KelSystemManager::Setting);
    RegisterSystem(Category::InitScience, &KelSystemManager::Science);
    RegisterSystem(Category::InitArmy, &KelSystemManager::Troops);
    RegisterSystem(Category::InitAirplane, &KelSystemManager::Airforce);
    RegisterPart(Category::InitSomeOtherInfo2, &KelSystemManager::Troops, &TroopsSystem::ParseSomeOtherInfo2);
    RegisterSystem(Category::InitWorld, &KelSystemManager::WorldMap);
    RegisterPart(Category::InitSomeOtherInfo2, &KelSystemManager::WorldMap, &WorldMapSystem::ParseSomeOtherInfo2);
    // InitGaid (5) comes before InitWorld (10), so this parser runs before the map system's own
    // Initialize. The one for InitCrossArena (62) runs after it.
    RegisterPushInitHandler(Category::InitGaid, [](const SFSObject& data) {
        if (Ptr<WorldMapSystem> map = Systems().WorldMap()) map->AllianceWarViewController().ParseAssembleInfo(data);
    });
    RegisterPushInitHandler(Category::InitCrossArena, [](const SFSObject& data) {
        if (Ptr<WorldMapSystem> map = Systems().WorldMap()) map->CrossArenaController().ParseCrossArenaInfo(data);
    });
    RegisterSystem(Category::InitBuilding, &KelSystemManager::Building);
    RegisterSystem(Category::InitBuilding, &KelSystemManager::TDSys);
    RegisterSystem(Category::InitBuilding, &KelSystemManager::BuildOperation);
    RegisterSystem(Category::InitRTSPlug, &KelSystemManager::RTSPlug);
    RegisterSystem(Category::InitPushSetting, &KelSystemManager::Rank);
    RegisterSystem(Category::InitChat, &KelSystemManager::Chat);
    RegisterPart(Category::InitExtChat, &KelSystemManager::Chat, &ChatSystem::ParsePushInitExt);
}

namespace {

// These are called again for each further object; each system decides how to treat a repetition.
constexpr Category extCategories[] = {Category::InitAlliance,       Category::InitTask,     Category::InitMails,
                                      Category::InitItems,          Category::InitFBShare,  Category::InitCrazyRobot,
                                      Category::InitSomeOtherInfo2, Category::InitExchange, Category::InitActivity,
                                      Category::InitExtActivity,    Category::InitExtChat};

}  // namespace

// The getter is kept instead of the system, and asked anew whenever data come: the system needn't
// exist at registration, and is passed over while the getter gives null.
template <class System>
void PushInitDataHandler::RegisterSystem(Category category, Ptr<System> (KelSystemManager::*getter)() const) {
    RegisterPushInitHandler(category, [getter](const SFSObject& data) {
        if (Ptr<System> system = (Systems().*getter)(); system != nullptr) system->Initialize(&data);
    });
}

// Two pointers to members work together here: getter is applied to the system manager, parse to
// the system it gives.
template <class System>
void PushInitDataHandler::RegisterPart(Category category, Ptr<System> (KelSystemManager::*getter)() const,
                                       void (System::*parse)(const SFSObject&)) {
    RegisterPushInitHandler(category, [getter, parse](const SFSObject& data) {
        if (Ptr<System> system = (Systems().*getter)(); system != nullptr) ((*system).*parse)(data);
    });
}

// The category's list is made with its first handler. Appending keeps the order of registration,
// on which Tell relies.
void PushInitDataHandler::RegisterPushInitHandler(Category category, Callback<SFSObject> handler) {
    mHandlers[category].push_back(std::move(handler));
}

// Handlers are only appended, so running this twice without OnUnloaded in between would register
// each of them twice.
void PushInitDataHandler::Initialize() {
    StartMonitorPushInit();
    NetSystem& net = *Systems().Net();
    SFSClientAgent& sfs = net.SFS();
    sfs.AddPushCommandHandler("init", {this, &PushInitDataHandler::OnFirstData}).AddTo(Disposables());
    sfs.AddPushCommandHandler("init.ext", {this, &PushInitDataHandler::OnFurtherData}).AddTo(Disposables());
    sfs.AddPushCommandHandler("init.error", {this, &PushInitDataHandler::OnInitError}).AddTo(Disposables());
    sfs.AddPushCommandHandler("push.merge.cmd", {&net, &NetSystem::HandleMeragePushCommand}).AddTo(Disposables());
    RegisterPushInitHandlers();
}

void PushInitDataHandler::OnUnloaded() {
    // The waiting lambda in TellFurtherData holds this object's address, so a call still due at
    // the end of the frame is cancelled.
    mFinishing.Dispose();
    mHandlers.clear();
}

void PushInitDataHandler::StartMonitorPushInit() {
    mPendingData.clear();
    NetTiming::Start(EnumNetTimingType::PushInit);
    // Started together with the first timing, so it covers the wait for "init" too, up to the
    // object marked is_last.
    NetTiming::Start(EnumNetTimingType::PushInitExtTail);
}

namespace {

// After an automatic reconnect all data come again, and aren't timed.
void EndTiming(EnumNetTimingType type) {
    if (NetTiming::IsStarted(type)) NetTiming::End(type);
}

bool IsInLoginScene() { return Scenes().CurrentSceneType() == SceneType::Login; }

// The line is back: the question about it goes, and what he saw may be out of date.
void CloseWindowsOfLostLine() {
    // A step of the tutorial that goes on needs its windows.
    if (GuideProvider::IsInTutorial()) return UIManager::AlertViewManager().CloseViewInLayers({ViewLayer::Notice});
    // In the login's scene a consent may be open that is asked for only once.
    if (!IsInLoginScene()) UIManager::AlertViewManager().CloseAllView();
    UIManager::BackToUIMain();
}

}  // namespace

// For a category without handlers, mHandlers[category] makes an empty list and the loop does
// nothing. Each handler has its own Guard, labelled with the category's number, as
// PushInitHandleError:31 for InitItems, so a report leads back to the category.
void PushInitDataHandler::Tell(Category category, const SFSObject& data) {
    const SFSTolerance tolerance;
    for (const Callback<SFSObject>& handler : mHandlers[category])
        Guard(Format("PushInitHandleError:{0}", static_cast<int32_t>(category)), [&] { handler(data); });
}

void PushInitDataHandler::OnFirstData(const SFSObject& data) {
    mParentSystem.LoginStatus = EnumLoginStatus::PushInit;
    LoadingEvent::Trace("OnRecvPushInit.begin");
    EndTiming(EnumNetTimingType::PushInit);
    // Before he is let in, alerts of the login's answer may keep him out of the game: they stay open.
    if (mParentSystem.LoginSucessReady) CloseWindowsOfLostLine();
    // Ascending by the enum's values. Tell looks each category up again, but its key exists
    // already, so that lookup doesn't add to the map under this loop.
    for (const auto& [category, receivers] : mHandlers) Tell(category, data);
    // The tutorial starts only now, after all categories have been told.
    if (Ptr<GuideSystem> guide = Systems().Guide()) {
        guide->SartGuideExecutive();
        if (GuideProvider::IsNewerBegin()) guide->Controller.SaveIdToLocal(GuideProvider::FIRST_STEP_ID);
    }
    GMTrackerUtils::TrackLogined();
    LoadingEvent::Trace("OnRecvPushInit.end");
}

void PushInitDataHandler::OnFurtherData(const SFSObject& data) {
    mParentSystem.LoginStatus = EnumLoginStatus::PushInitExt;
    LoadingEvent::Trace("OnRecvPushInitExt");
    // Even an object that could be handled at once goes through the queue, so those left from the
    // login's scene are told first.
    mPendingData.push_back(data);
    if (!IsInLoginScene()) DelayHanldePushInitExt();
}

void PushInitDataHandler::DelayHanldePushInitExt() {
    // With nothing pending, LoginStatus stays as it is.
    if (mPendingData.empty()) return;
    // The member is emptied before the first object is told, so a handler that causes new data to
    // be queued, or the queue to be cleared, doesn't disturb the list being walked.
    for (const SFSObject& data : std::exchange(mPendingData, {})) TellFurtherData(data);
    // Set after each batch, even one without the last object; the next "init.ext" sets PushInitExt
    // again.
    mParentSystem.LoginStatus = EnumLoginStatus::End;
}

void PushInitDataHandler::TellFurtherData(const SFSObject& data) {
    // Here the order is the array's, not the enum's: InitTask (37) is told before InitMails (16).
    for (Category category : extCategories) Tell(category, data);
    // Without is_last the login's data aren't complete yet. A finish that is already waiting isn't
    // scheduled again, so two last objects in one frame raise the event once.
    if (!data.EnsureGetBool("is_last") || !mFinishing.IsDisposed()) return;
    EndTiming(EnumNetTimingType::PushInitExtTail);
    // A quick relogin ends here. After a later loss of the line, the systems renew everything, not only what differs
    // between servers.
    Systems().IsMinUpadte_CriticalData = false;
    const auto finish = [this] {
        // Cleared before the event, so that a later login, even one begun by a receiver of the
        // event, can schedule the next finish.
        mFinishing = {};
        Systems().TriggerEvent(EnumSystemEventType::AllSystemsInitialized);
    };
    // Waiting for the end of the frame lets DelayHanldePushInitExt tell the rest of its batch and
    // set End before the event goes out.
    mFinishing = Timer::EndOfFrame({this, finish});
}

void PushInitDataHandler::OnInitError(const SFSObject& data) {
    LoadingEvent::Trace("OnRecvPushInitError");
    // Only the key's presence counts; its value isn't read.
    if (data.ContainsKey("LOW_APP_VERSION"))
        mParentSystem.OnLowVersion();
    else
        mParentSystem.OnInitError();
}
