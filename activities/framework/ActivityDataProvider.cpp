/*
 * Holds one event object for each event type and passes on to them what happens in the game: the
 * login's data, pushes, each second, purchases and the main building's level. InitActivities must
 * run first, since it fills the two maps that the other methods walk or search. ParseOnInit reads
 * the events' data in full, while Renew brings existing events up to date and queues the login
 * requests. Ids from the server lead to an event through the panel table, where several ids can
 * share one type.
 */
#include "activities/framework/ActivityDataProvider.h"

#include "activities/battles/sandarena/SandArenaActivity.h"
#include "activities/framework/ActivitySpec.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/payments/dailypacks/DailySpecialActivity.h"
#include "activities/tasks/monthcheckin/MonthCheckInActivity.h"
#include "activities/tasks/playerqiandao/PlayerQianDaoActivity.h"
#include "city/buildings/BuildingSystem.h"
#include "config/general/EventTables.h"
#include "engine/core/Log.h"
#include "engine/core/Sort.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "foundation/utils/time/TimeHelper.h"
#include "foundation/utils/time/WorldSeconds.h"
#include "net/NetSystem.h"
#include "net/line/PendingActionMgr.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/core/UIManager.h"

namespace {

// Bits that order the tabs, the highest first. A red dot sets the bits of all three states, so that its event comes
// before all others.
constexpr int32_t ORDER_FLAG_TIPS_MASK = 0xF00000, ORDER_FLAG_OPEN_MASK = 0x800000, ORDER_FLAG_READY_MASK = 0x400000,
                  ORDER_FLAG_OVER_MASK = 0x200000, ORDER_FLAG_LOCK_MASK = 0x0F0000;

// Gives each event class a plain function, so that the table of login requests can point to it.
// Without such an event the reply is dropped.
template <class EVENT>
void TellEvent(const ActivityDataProvider& events, const SFSObject& reply) {
    if (const Ptr<EVENT> event = events.GetActivity<EVENT>()) event->OnLoginRequestReply(reply);
}

// Sent once after each login, whatever the event's state; its OnLoginRequestReply gets the reply. With these data the
// red dots, and the arena's building, call him before he has opened a page.
struct LoginRequest {
    const char* command;
    float secondsAfterLogin;
    void (*tellEvent)(const ActivityDataProvider& events, const SFSObject& reply);
};
constexpr LoginRequest loginRequests[] = {
    {"signIn.info", 1, TellEvent<MonthCheckIn::MonthCheckInActivity>},
    {"user.daily.special.open", 1, TellEvent<DailyPacks::DailySpecialActivity>},
    {"sand.arena.store.info", 1.5f, TellEvent<SandArena::SandArenaActivity>},
};

}  // namespace

ActivityDataProvider::ActivityDataProvider(ActivitySystem& system) : KelSystemController(system) {}

// An error in one event doesn't stop the others.
template <class Step>
void ActivityDataProvider::ForEach(std::string_view during, Step step) {
    // The step runs while the map is being walked, so it must not add or remove events.
    for (const auto& [type, activity] : mActivityMap) Guard(during, [&] { step(*activity); });
}

// ---- life ----

void ActivityDataProvider::OnLoaded() {
    EachWorldSecond({this, &ActivityDataProvider::TickSeconds}).AddTo(Disposables());
}

void ActivityDataProvider::OnUnloaded() {
    // The events hear of the end while they are still whole. Then their subscriptions go, and only
    // after that the events themselves.
    HandleLifeCycleChanged(ActivityLifeCycleType::OnPurge);
    ForEach("ending an event", [](IGameActivity& activity) { activity.Disposables.Clear(); });
    mLevelListener.Dispose();
    // Cleared before mActivityMap, which owns the events that this map only points to.
    mActivityTypeMap.clear();
    mActivityMap.clear();
}

void ActivityDataProvider::InitActivities() {
    // A second call changes nothing; the events stay until OnUnloaded has emptied the map.
    if (!mActivityMap.empty()) return;
    for (EnumActivityEventType type : EnumValues<EnumActivityEventType>()) {
        const Ref<IGameActivity> activity = ActivitySpec::GetActivityInstanceByType({mParentSystem}, type);
        // Set before OnCreate, so that the event can already ask for its type there.
        activity->SetActivityType(type);
        // Only OnCreate is guarded, so an event that fails in it still gets into both maps and can
        // be found.
        Guard("making an event", [&] { activity->OnCreate(); });
        IGameActivity& made = *(mActivityMap[type] = activity);
        // Since the event has virtual methods, typeid gives the class of the object itself, not
        // IGameActivity. If one class served several types, the last one made would be found here.
        mActivityTypeMap[typeid(made)] = &made;
    }
    ListenToPurchases();
}

// The shop's catalogue has registered before, so events see it as it is after the purchase.
void ActivityDataProvider::ListenToPurchases() {
    // Without a shop nothing is registered, and the events hear of no purchases from here.
    if (Ptr<IAPSystem> shop = mParentSystem.Manager().IAP())
        shop->PurchaseHandler.RegisterPurchaseHandler(this).AddTo(Disposables());
}

bool ActivityDataProvider::HandlePurchase(Ptr<GoldExchangeItem> item, const SFSObject& data) {
    // Each purchase goes to all events, so an event has to tell by itself whether the item
    // concerns it.
    ForEach("an event's purchase", [&](IGameActivity& activity) { activity.HandlePurchase(*item, data); });
    return true;
}

void ActivityDataProvider::ParseOnInit(const SFSObject& data) {
    // Data without the key leave the events as they are, and OnParseInitData isn't called either.
    if (!data.ContainsKey("activity")) return;
    for (const SFSValue& each : data.GetSFSArray("activity"))
        Guard("reading an event", [&] { ParseElement(each.As<SFSObject>()); });
    // Comes after the loop, so that an event can rely here on what was read for the others.
    ForEach("an event's first data", [&](IGameActivity& activity) { activity.OnParseInitData(data); });
}

void ActivityDataProvider::ParseElement(const SFSObject& element) {
    const Ptr<IGameActivity> activity = OfConfigId(element.EnsureGetInt("id"));
    // An id that the panel table doesn't know is passed over, and the remaining elements are still
    // read.
    if (!activity) return;
    // The info is read first, so that the event's own parsing can build on it.
    activity->GetInfo().ParseFrom(element);
    element.Take("bulb", activity->BoolNotify());  // for another round's id, ParseFrom takes only the times
    activity->OnParseActivityInfoData(element);
}

void ActivityDataProvider::HandleLifeCycleChanged(ActivityLifeCycleType type) {
    // A type other than these three passes without any effect.
    ForEach("an event's life", [type](IGameActivity& activity) {
        if (type == ActivityLifeCycleType::OnActivityInitEnd) activity.OnActivitySystemInitEnd();
        if (type == ActivityLifeCycleType::OnAllSystemInitEnd) activity.OnAllSystemInitEnd();
        if (type == ActivityLifeCycleType::OnPurge) activity.OnPurge();
    });
}

void ActivityDataProvider::OnAddPushCommandHandler() {
    Systems()
        .Net()
        ->SFS()
        .AddPushCommandHandler("push.bulb", {this, &ActivityDataProvider::OnBulbPush})
        .AddTo(Disposables());
    // After the common push for all dots, the events add their own, as the wheel of presents does
    // with "valentine.day2020.bulb.push".
    ForEach("an event's pushes", [](IGameActivity& activity) { activity.OnAddPushCommandHandler(); });
}

void ActivityDataProvider::OnBulbPush(const SFSObject& bulbs) {
    // The ids are the keys of the push, and so they are text: "59172" has to become 59172 before
    // the lookup.
    for (const SFSValue& each : bulbs) SwitchBulb(TypeExtension::ToInt(each.Key()), each.ToBool());
}

void ActivityDataProvider::SwitchBulb(int32_t activityId, bool isLit) {
    // Finds the event by its type, whichever round the id stands for, so the id is compared once
    // more below.
    const Ptr<IGameActivity> activity = OfConfigId(activityId);
    // A push may be about another round of the event, under its id.
    if (!activity || !activity->HearsBulbPush() || activity->GetInfo().ActivityId != activityId) return;
    if (isLit)
        activity->TellNews();
    else
        activity->BoolNotify().SetValue(false);
}

void ActivityDataProvider::Renew(const SFSObject& data) {
    // This return also keeps such a part from queueing the login requests again.
    if (!data.ContainsKey("activity")) return;  // a further part of the login's data
    for (const SFSObject& element : data.GetSFSArray("activity").Objects()) {
        const Ptr<IGameActivity> activity = OfConfigId(element.EnsureGetInt("id"));
        // Only events that the panel table leads to are renewed; other ids are passed over.
        if (!activity) continue;
        // The calendar's "bulb" is no dot, but the number of its version.
        if (element.GetData("bulb").Type() == SFSType::Bool) element.Take("bulb", activity->BoolNotify());
        Guard("renewing an event", [&] { activity->OnRenewInfoData(element, data); });
    }
    ForEach("renewing an event", [&](IGameActivity& activity) { activity.OnRenewInitData(data); });
    QueueLoginRequests();
}

void ActivityDataProvider::QueueLoginRequests() {
    for (const LoginRequest& request : loginRequests) {
        // The entry can be held by reference until the reply comes, because loginRequests lives as
        // long as the program.
        const auto onReply = [this, &request](const SFSObject& reply) { request.tellEvent(*this, reply); };
        // Runs from the queue when this method has long returned, so it takes its own copy of
        // onReply.
        const auto send = [this, &request, onReply] { Command(request.command).Send({this, onReply}); };
        Systems().Net()->GetPendingActionMgr().PendingActionInQueue({this, send}, request.secondsAfterLogin);
    }
}

// ---- the clock, and the main building ----

void ActivityDataProvider::DecideAll() {
    // Read once for all, so that the events decide by the same second.
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    ForEach("an event's state", [now](IGameActivity& activity) { activity.DecideAt(now); });
}

void ActivityDataProvider::TickSeconds() {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    ForEach("an event's second", [now](IGameActivity& activity) { activity.OnTick(now); });
}

void ActivityDataProvider::ListenMainCityLevelUp() {
    // This subscription isn't in Disposables(), so OnUnloaded has to end it by itself.
    mLevelListener = City().BaseLevel.ObserveChange().Subscribe({this, &ActivityDataProvider::OnMainCityLevelUp});
}

// Only at the table's levels: an event whose level comes from the server fetches its data with its page.
void ActivityDataProvider::OnMainCityLevelUp(int32_t level) {
    ForEach("unlocking an event", [level](IGameActivity& activity) {
        const auto row = activity.GetInfo().Config();
        // Equal, not "at least", so that an event isn't told again at higher levels: with 8 in the
        // table it hears of level 8, but not of 9. Events without a row are left out.
        if (!row || row->Unlock_Maincity_Lv != level) return;
        activity.DecideAt(TimeHelper::GetWorldTimestampInSec());  // whether it can show now
        activity.OnUnlockByMainCityLevel();
    });
}

// ---- questions ----

Ptr<IGameActivity> ActivityDataProvider::TryGetGameActivity(EnumActivityEventType type) const {
    // Null for each type until InitActivities has run, so callers have to check.
    const auto found = mActivityMap.find(type);
    return found == mActivityMap.end() ? nullptr : found->second.Raw();
}

IGameActivity* ActivityDataProvider::OfClass(std::type_index type) const {
    // Goes by the exact class of the event; asking for one of its base classes finds nothing.
    const auto found = mActivityTypeMap.find(type);
    return found == mActivityTypeMap.end() ? nullptr : found->second;
}

Ptr<IGameActivity> ActivityDataProvider::OfConfigId(int32_t activityId) const {
    // The table leads from the id to a type, and the type to the event. Ids of several rounds can
    // so give the same event, which may be running under another id than the one asked for.
    const auto row = Activity_PanelConfig::GetDataById(activityId);
    return row ? TryGetGameActivity(static_cast<EnumActivityEventType>(row->Type)) : nullptr;
}

Ptr<ActivityInfo> ActivityDataProvider::GetActivityInfoByType(EnumActivityEventType type) const {
    const Ptr<IGameActivity> activity = TryGetGameActivity(type);
    return activity ? &activity->GetInfo() : nullptr;
}

bool ActivityDataProvider::IsActivityOpen(EnumActivityEventType type) const {
    const Ptr<IGameActivity> activity = TryGetGameActivity(type);
    // CanShow is a wider question than the state, which IsActivityStateOpen compares alone.
    return activity && activity->CanShow();
}

bool ActivityDataProvider::IsActivityOpen(int32_t activityId) const {
    // The id only leads to the event. Unlike in SwitchBulb, it isn't compared with the id of the
    // round that the event has now.
    const Ptr<IGameActivity> activity = OfConfigId(activityId);
    return activity && activity->CanShow();
}

bool ActivityDataProvider::IsActivityStateOpen(EnumActivityEventType type) const {
    const Ptr<IGameActivity> activity = TryGetGameActivity(type);
    return activity && activity->State() == EnumActivityState::Open;
}

bool ActivityDataProvider::IsActivityWillOpen(EnumActivityEventType type) const {
    const Ptr<IGameActivity> activity = TryGetGameActivity(type);
    return activity && activity->State() == EnumActivityState::PendingStart;
}

RefList<ActivityInfo> ActivityDataProvider::GetActivityEntryList(EnumActivityDisplayGroup group) const {
    RefList<ActivityInfo> entries;
    for (const auto& [type, activity] : mActivityMap)
        if (activity->GetInfo().DisplayGroup == group && activity->CanShow()) entries.push_back(&activity->GetInfo());
    // The entries of the RTS group keep the order of the map; the others are sorted with the
    // highest value first.
    if (group != EnumActivityDisplayGroup::RTS)
        SortBy(entries, [](const Ref<ActivityInfo>& a, const Ref<ActivityInfo>& b) {
            return GetActivityOrderValue(*a) > GetActivityOrderValue(*b);
        });
    return entries;
}

int32_t ActivityDataProvider::GetActivityOrderValue(const ActivityInfo& entry) {
    // The state's number is the index, so the entries must follow the order of EnumActivityState,
    // and a new state needs an entry here.
    static constexpr int32_t ofState[] = {0, ORDER_FLAG_READY_MASK, ORDER_FLAG_OPEN_MASK, ORDER_FLAG_OVER_MASK};
    // OrderId 10 gives 9990 and 30 gives 9970, so 10 comes first. It must not be above 10000: a
    // negative value has its high bits set, and they would mix with the flags.
    int32_t value = 10000 - entry.OrderId;  // the lowest id comes first; the flags are all above 10000
    const Ptr<IGameActivity> activity = entry.Activity.Lock();
    // Without its event an entry has no state to go by, and only its OrderId counts.
    if (!activity) return value;
    // 0xF00000 already contains 0x800000, 0x400000 and 0x200000, so the state adds nothing to an
    // event with a lit dot.
    if (entry.Bulb.Value()) value |= ORDER_FLAG_TIPS_MASK;
    // These bits lie below those of the states, so they order events only within the same state.
    if (!activity->IsUnlock()) value |= ORDER_FLAG_LOCK_MASK;
    return value | ofState[static_cast<int32_t>(activity->State())];
}

void ActivityDataProvider::ShowActivityNotOpenReason(int32_t activityId) const {
    const auto row = Activity_PanelConfig::GetDataById(activityId);
    const Ptr<IGameActivity> activity = OfConfigId(activityId);
    // OfConfigId reads the same table, so once there is an event, the row is there as well and
    // needs no check.
    if (!activity) return;
    // The first reason that fits is the one shown, so the later ones can take for granted that
    // those before them don't hold.
    if (row->Offline == 1)
        UIManager::ShowNoticeAlert("因为 Offline = 1 所以没开");
    else if (activity->State() != EnumActivityState::Open)
        UIManager::ShowNoticeAlert(Format("因为 活动状态 = {0} 所以没开", EnumText(activity->State())));
    else if (row->Group == 0)
        UIManager::ShowNoticeAlert("因为 活动没有设group, 请在Activity_panel的配置中找到你的活动进行设置");
    else if (activity->CanShow())
        UIManager::ShowNoticeAlert("这个活动是开着的");
}

// ---- the login's data ----

void ActivityPushInitDataHandler::Tell(const Handlers& handlers, const SFSObject& data) {
    // Guarded one by one, so that a handler that fails doesn't keep the data from the next.
    for (const Callback<SFSObject>& handler : handlers) Guard("an event's first data", [&] { handler(data); });
}

void ActivityPushInitDataHandler::ParseNewPlayerReward(const SFSObject& data) const {
    const auto signIn = mParentSystem.DataProvider().GetActivity<PlayerQianDao::PlayerQianDaoActivity>();
    // The data may come without these rewards, and the event may not have been made yet; in both
    // cases nothing is parsed.
    if (const SFSObject rewards = data.GetSFSObject("newSignIn"); rewards && signIn)
        signIn->ParseNewPlayerRewardInfo(rewards);
}
