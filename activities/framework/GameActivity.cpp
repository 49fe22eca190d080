/*
 * Carries what events have in common: their state, their page, their news and their requests.
 * Server data and each tick lead to DecideAt, which stores the time and works out the state; the
 * tick then closes a page whose event is over and refreshes one that is outdated. News only marks
 * the page, and requests under way hold the refresh back, so the tick is where a page is replaced.
 * Subscriptions made in OnAllSystemInitEnd last until OnPurge, while those put in Disposables are
 * not cleared there.
 */
#include "activities/framework/GameActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ShortcutManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/EventTables.h"
#include "effects/BuffComputationSystem.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "net/NetSystem.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/core/UILoginAutoPopManager.h"
#include "ui/core/UIManager.h"

void ActivityContext::CreateShortcut(const Ref<CommonShortcut>& shortcut) const {
    System.GetShortcutManager().RegisterShortcut(shortcut);
}

void ActivityContext::RemoveShortcut(const Ref<CommonShortcut>& shortcut) const {
    System.GetShortcutManager().RemoveShortcut(shortcut);
}

IGameActivity::IGameActivity(const ActivityContext& context, Ref<ActivityInfo> (*makeInfo)())
    : Context(context), mInfo(makeInfo()), mSafeBound(EShowSafeBound::enDoubleSafeBound) {}

// ---- life ----

void IGameActivity::SetActivityType(EnumActivityEventType type) {
    mType = type;
    // The type's number is the key of the table row, so the info has no settings from the table
    // until this has run.
    mInfo->Configure(Activity_PanelConfig::GetDataByType(static_cast<int32_t>(type)));
    mInfo->Activity = Ref<IGameActivity>(this);
}

void IGameActivity::OnCreate() {
    ActivityPushInitDataHandler& router = Context.System.PushInitDataHandler();
    // An empty callback means that the event wants no such data, and nothing is registered.
    if (Callback<SFSObject> handler = OnRegisterPushInitDataHandler()) router.RegisterPushInitData(handler);
    if (Callback<SFSObject> handler = OnRegisterPushInitExtDataHandler()) router.RegisterPushInitExtData(handler);
}

// The base reads nothing from the data. It decides at once, so that the state needn't wait for the
// next tick.
void IGameActivity::OnParseActivityInfoData(const SFSObject& data) { DecideAt(TimeHelper::GetWorldTimestampInSec()); }

void IGameActivity::OnAllSystemInitEnd() {
    // Cleared first, so that a further login replaces the subscriptions and OnNewDay doesn't run
    // twice at one midnight.
    mSinceLogin.Clear();
    BoolNotify().Subscribe({this, &IGameActivity::OnBoolNotifyChanged}).AddTo(mSinceLogin);
    const auto onMidnight = [this] {
        if (CanShow()) OnNewDay();
    };
    User().Tomorrow.ObserveChange().Subscribe({this, onMidnight}).AddTo(mSinceLogin);
}

void IGameActivity::OnPurge() {
    mSinceLogin.Clear();
    mInfo->Disposables.Clear();
}

void IGameActivity::OnBoolNotifyChanged(bool notifyValue) {
    using enum EnumActivityDisplayGroup;
    const EnumActivityDisplayGroup group = mInfo->DisplayGroup;
    if (group == None || group == RTS || group == Anniversary) return;  // no icon on the main screen opens these
    Context.System.GetShortcutManager().OnActivityListTabEntryBoolNotifyChanged(group, mType, notifyValue);
}

// ---- state ----

void IGameActivity::DecideAt(int64_t worldSeconds) {
    // Stored before Decide, because GetCustomizedState reads the time from here.
    mCurrentTimeSecondsOnTick = worldSeconds;
    const EnumActivityState before = State();
    Decide();
    // A new state is told to the countdown's observers even if the number stays the same. When an
    // event goes offline, for example, OnDecide returns None without touching the countdown.
    if (State() != before) LeftSecondsTillNextState.SetValueAndForceNotify(LeftSecondsTillNextState.Value());
}

void IGameActivity::OnTick(int64_t worldSeconds) {
    // The state has to be decided first: both the closing and the refresh below depend on it.
    DecideAt(worldSeconds);
    EndPageIfOver();
    RefreshIfOutdated();
    mSecondTickJob(worldSeconds);
}

EnumActivityState IGameActivity::OnDecide() {
    if (mInfo->ScheduleType == EnumActivitySchedule::None || !mInfo->InUnlock() || mInfo->IsOffline)
        return EnumActivityState::None;
    return GetCustomizedState();
}

EnumActivityState IGameActivity::GetCustomizedState() {
    const int64_t start = mInfo->StartTime, end = mInfo->EndTime, now = mCurrentTimeSecondsOnTick;
    if (mInfo->ScheduleType == EnumActivitySchedule::ClientLongTerm ||
        (mInfo->ScheduleType == EnumActivitySchedule::ServerWithoutSchedule && mInfo->IsParsedWithInit)) {
        // It stays open whatever its times are: they are only for the countdown, and may be missing.
        if (start < now && now < end) LeftSecondsTillNextState.SetValue(end - now);
        return EnumActivityState::Open;
    }
    // With start 100 and end 200, 40 gives PendingStart with 60 seconds left, and 100 gives Open
    // with 100 left. At 250 the max turns -50 into 0, and the state is End.
    if (now < start) {
        LeftSecondsTillNextState.SetValue(start - now);
        return EnumActivityState::PendingStart;
    }
    LeftSecondsTillNextState.SetValue(std::max<int64_t>(end - now, 0));
    return now < end ? EnumActivityState::Open : EnumActivityState::End;
}

// The offline flag is asked again here, since the state is as old as the last decision; an event
// taken offline is thus hidden before the next tick.
bool IGameActivity::CanShow() { return !mInfo->IsOffline && State() == EnumActivityState::Open; }

std::string IGameActivity::GetUnlockTips() { return Lang::GetString("blog_activity_not_open"); }

// ---- windows ----

Ref<UIItem> IGameActivity::ShowPage(UIContainer& container, Ptr<Node> parent) {
    mContainer = Ref<UIContainer>(&container);
    const Ref<UIItem> page = MakePage ? MakePage() : ShowInActivityFrame(container, parent);
    if (MakePage) container.AddSubItemInstanceToNode(page, parent);
    mPage = page;
    // Reset for each opening, so that a page opened after the end is dealt with as well. If the
    // page isn't initialized yet, Page() gives none and a later tick does it.
    mHasToldEnd = false;
    EndPageIfOver();
    return page;
}

void IGameActivity::EndPageIfOver() {
    if (State() != EnumActivityState::End || !Page() || mHasToldEnd) return;
    // The tick comes here again and again; without this mark the alert would be created anew each
    // time.
    mHasToldEnd = true;
    const auto closeAll = [] { UIManager::BackToUIMain(); };
    switch (PageAtEnd()) {
        case EnumPageAtEnd::Stays: return;
        case EnumPageAtEnd::Closes: return Container()->Close();
        case EnumPageAtEnd::ClosesAll: return closeAll();
        case EnumPageAtEnd::TellsAndClosesAll:
            // "This event has ended."
            UIManager::CreateConfirmAlert(Lang::GetString("E40047"), closeAll)->GetView()->SetClickBGClose(false);
    }
}

void IGameActivity::TellNews() {
    BoolNotify().SetValue(true);
    RefreshSoon();
}

// Without an open page there is nothing to mark.
void IGameActivity::RefreshSoon() { mIsPageOutdated = bool(Page()); }

// Not during another request: a claim's reply may speak of rows that would be replaced meanwhile.
void IGameActivity::RefreshIfOutdated() {
    // The mark is kept while requests run, so a later tick tries again. With two under way, the
    // end of the first leaves the count at 1 and the refresh still waits.
    if (!mIsPageOutdated || RequestsUnderWay.Value() > 0) return;
    // Cleared before RefreshPage, so that news arriving during the refresh can mark the page
    // again.
    mIsPageOutdated = false;
    if (!Page() || !CanShow()) return;
    RefreshPage();
}

Ptr<UIContainer> IGameActivity::Container() const { return mContainer.Lock(); }

Ptr<UIItem> IGameActivity::Page() const {
    const Ptr<UIItem> page = mPage.Lock();
    return page && page->IsInitialized() ? page : nullptr;
}

void IGameActivity::SetSafeBound(EShowSafeBound bound) {
    if (mSafeBound == bound) return;
    // Kept even when the container is no action bar view or there is none; then only the stored
    // value changes.
    mSafeBound = bound;
    if (Ptr<UIActionBarBaseView> view = Cast<UIActionBarBaseView>(Container()))
        view->ActionProvider->SetShowSafeBound(bound);
}

void IGameActivity::ShowEntryIcon(const std::string& picture, const std::string& name, Callback<> onClick) {
    Entry = Make<CommonShortcut>(this);
    Entry->DisplayIcon = picture;
    Entry->DisplayName = name;
    Entry->Group = EnumShortcutGroup::Hot;
    Entry->Scale = CommonShortcut::OfferScale;
    Entry->OnClick = std::move(onClick);
    Context.CreateShortcut(Entry);
}

void IGameActivity::ProvideEffects(SystemEffectType type, Ref<ISystemEffectProviderInterface> provider) {
    // Tied to Disposables, so the provider stays registered through OnPurge.
    Systems().BuffComputation()->RegisterSystemEffectProvider(type, std::move(provider)).AddTo(Disposables);
}

void IGameActivity::AddPop(Callback<> showPopupView) {
    UIManager::AutoPopManager().AddPop(
        {EnumPopType::ActivityFinish, OnEnterHome | OnEnterBigMap, std::move(showPopupView)});
}

// ---- the server ----

void IGameActivity::AddNewsHandler(const std::string& name) { AddPushHandler(name, {this, &IGameActivity::TellNews}); }

void IGameActivity::AddPushHandler(const std::string& name, Callback<SFSObject> handler) {
    Systems().Net()->SFS().AddPushCommandHandler(name, std::move(handler)).AddTo(Disposables);
}

Command IGameActivity::Request(std::string name) {
    // Counted when the command is made, not when it is sent, and taken back at its first end. Make
    // one only to send it, since a count above 0 holds back the page's refresh.
    RequestsUnderWay.SetValue(RequestsUnderWay.Value() + 1);
    Command command(std::move(name));
    command.AtFirstEnd({this, [this] { RequestsUnderWay.SetValue(RequestsUnderWay.Value() - 1); }});
    return command;
}

ItemPresenterInfoList IGameActivity::ToolHandleRewards(const SFSObject& reply, const std::string& key) {
    const SFSArray records = reply.GetSFSArray(key);
    if (!records) return {};
    const ItemPresenterInfoList rewards = RewardItemFactory::Parse2RewardList(records);
    // Books the rewards without an alert; the caller gets the parsed list and can show it in its
    // own way. A reply without the key books nothing and gives an empty list.
    Systems().Item()->GetRewardController().HandleMyRewardSFSAry(records, EnumRewardAlertType::None);
    return rewards;
}

Callback<SFSObject> IGameActivity::Rewarding(std::string key, Callback<SFSObject> then, EnumRewardAlertType alertType) {
    // Key, follow-up and alert type are captured by copy, because the reply comes after this
    // method has returned. The rewards are booked before the follow-up runs, and it runs even if
    // there were none.
    const auto bookAndShow = [key, then, alertType](const SFSObject& reply) {
        RewardController& controller = Systems().Item()->GetRewardController();
        const ItemPresenterInfoList rewards =
            controller.HandleMyRewardSFSAry(reply.GetSFSArray(key), EnumRewardAlertType::None);
        if (!rewards.empty()) controller.HandleMyRewardAlert(rewards, alertType);
        then(reply);
    };
    return {this, bookAndShow};
}
