#pragma once
// The base of every event. Copy activities/tasks/bounty/, or activities/tasks/stagingpost/ for a small event. There
// is one object of each type, from the login on. Once a second it decides its state from its info. It keeps the event's
// models and sends its requests; its page watches the models.
//
//   Request("consume.act.info.get").Loading().Send({this, &X::OnData});
//   Request("consume.act.task.reward.get").PutUtfString("id", id).Waiting()
//       .Send(Rewarding("rwd", {this, &X::OnClaimed}));

#include "activities/framework/ActivityInfo.h"
#include "city/rewards/RewardController.h"
#include "foundation/utils/states/AbsFSM.h"
#include "net/Command.h"

class ActivitySystem;
class CommonShortcut;
class GoldExchangeItem;
class ISystemEffectProviderInterface;
class Node;
class UIContainer;
class UIItem;
enum class EShowSafeBound;
enum class SystemEffectType;

NAMED_ENUM(EnumActivityState, None = 0, PendingStart = 1, Open = 2, End = 3)

enum class EnumPageAtEnd {
    Stays,              // its countdown says that the event has ended
    Closes,             // with the frame
    ClosesAll,          // he returns to the main screen
    TellsAndClosesAll,  // once he has read a notice of the end
};

struct ActivityContext {
    ActivitySystem& System;

    void CreateShortcut(const Ref<CommonShortcut>& shortcut) const;
    void RemoveShortcut(const Ref<CommonShortcut>& shortcut) const;
};

class IGameActivity : public Counted, public AbsFSM<EnumActivityState> {
public:
    IGameActivity(const ActivityContext& context, Ref<ActivityInfo> (*makeInfo)());

    const ActivityContext Context;
    ReactiveProperty<int64_t> LeftSecondsTillNextState;  // also notifies when the state has changed
    ReactiveProperty<int32_t> RequestsUnderWay;
    Ref<CommonShortcut> Entry;  // its icon on the main screen, if it keeps one
    DisposableGroup Disposables;

    EnumActivityEventType ActivityType() const { return mType; }
    ActivityInfo& GetInfo() const { return *mInfo; }
    EnumActivityState State() const { return CurState(); }
    ReactiveProperty<bool>& BoolNotify() const { return mInfo->Bulb; }
    // Tells whether the event has a tab now, to which links may lead.
    virtual bool CanShow();
    virtual bool IsUnlock() { return true; }  // only counts for the order of the tabs
    // He reads this if he comes to an event of the group RTS that can't show yet.
    virtual std::string GetUnlockTips();

    // ---- its page ----
    Ref<UIItem> (*MakePage)() = nullptr;  // null if its line ACTIVITY_MAKER names no page
    // Only for an event that does more than show a new page, or decides which. Its maker line then names none.
    virtual Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) { return nullptr; }
    virtual std::string GetTipStr() { return ""; }  // its rules
    // Asks again for what its open page shows, after news. Leave it out where that would disturb him: in a running
    // game, or if the page forgets his choice or where he has scrolled to.
    virtual void RefreshPage() {}
    Ref<UIItem> ShowPage(UIContainer& container, Ptr<Node> parent);  // for the frame; remembers frame and page
    Ptr<UIContainer> Container() const;                              // the frame
    Ptr<UIItem> Page() const;                                        // none while it isn't open
    EShowSafeBound SafeBound() const { return mSafeBound; }
    // For a page whose tabs differ, as the table's row has that of the first: enDoubleSafeBound with buttons fixed at
    // the bottom, enUpSafeBound where a list ends there.
    void SetSafeBound(EShowSafeBound bound);
    // For a header that doesn't simply count to the end: other words ("Rewards in {0}"), or another time.
    virtual void AdjustOpenCountdown(std::string& format, int64_t& seconds) {}
    // What happens to the page when the event ends, or if it has ended before the page opens.
    virtual EnumPageAtEnd PageAtEnd() const { return EnumPageAtEnd::Stays; }

    // ---- its life, in this order. An override begins with its base's, unless that is empty ----
    void SetActivityType(EnumActivityEventType type);
    virtual void OnCreate();
    virtual void OnParseActivityInfoData(const SFSObject& data);  // its own element, which the info has read
    virtual void OnParseInitData(const SFSObject& data) {}        // all of the login's data
    // After a short loss of the line, with which replies and pushes may have been lost: the same two again. An event
    // takes what these would have told; its times, texts and looks stay until the next full login.
    virtual void OnRenewInfoData(const SFSObject& element, const SFSObject& data) {}
    virtual void OnRenewInitData(const SFSObject& data) {}
    virtual void OnActivitySystemInitEnd() {}
    virtual void OnAddPushCommandHandler() {}
    virtual void OnAllSystemInitEnd();  // again after a short loss of the line: subscribe into mSinceLogin here
    virtual void OnUnlockByMainCityLevel() {}
    // At midnight, while it can show: for what the client knows by itself. Requests would come from everybody at once;
    // an open page asks with AskEachDay, others when they open.
    virtual void OnNewDay() {}
    virtual void OnPurge();
    void OnEnterState(EnumActivityState state) override {}
    void OnExitState(EnumActivityState state) override {}

    // A pack was delivered, wherever he bought it. Book here what he has paid for, whether or not the event runs. If a
    // purchase only changes what the page shows, ask again: if (Page()) SendGetData();
    virtual void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) {}

    void DecideAt(int64_t worldSeconds);
    void OnTick(int64_t worldSeconds);
    void TellNews();     // something waits for him: lights the red dot and refreshes the page
    void RefreshSoon();  // within a second, once for several pushes, and only if the page is open
    // "push.bulb" switches the red dots of all events. Return false if only the event or a push of its own does.
    virtual bool HearsBulbPush() const { return true; }

    // As Command (net/Command.h), but counted in RequestsUnderWay until it has ended, whether answered, refused or
    // lost.
    Command Request(std::string name);
    // Books the rewards under the reply's key without showing them, and returns them for the page to show.
    static ItemPresenterInfoList ToolHandleRewards(const SFSObject& reply, const std::string& key);
    // For Send: books and shows the rewards under the reply's key, and then calls `then`.
    Callback<SFSObject> Rewarding(std::string key, Callback<SFSObject> then = nullptr,
                                  EnumRewardAlertType alertType = EnumRewardAlertType::FlyAnimation);

protected:
    EnumActivityState OnDecide() override;
    virtual EnumActivityState GetCustomizedState();  // by its times; called only while it is unlocked
    virtual void OnBoolNotifyChanged(bool notifyValue);
    // The first one's handler gets the login's first data, and the second one's gets all further parts, too.
    virtual Callback<SFSObject> OnRegisterPushInitDataHandler() { return nullptr; }
    virtual Callback<SFSObject> OnRegisterPushInitExtDataHandler() { return nullptr; }

    void AddPushHandler(const std::string& name, Callback<SFSObject> handler);
    void AddNewsHandler(const std::string& name);  // for a push that only says that something waits for him
    void AddSecondTickJob(Callback<int64_t> job) { mSecondTickJob = std::move(job); }  // replaces the last one
    // Its Entry, among the offers.
    void ShowEntryIcon(const std::string& picture, const std::string& name, Callback<> onClick);
    void RemoveEntryIcon() { Context.RemoveShortcut(std::exchange(Entry, nullptr)); }
    void ProvideEffects(SystemEffectType type, Ref<ISystemEffectProviderInterface> provider);  // from OnCreate on
    void AddPop(Callback<> showPopupView);  // shows its result, once he is at home or on the map with no window open

    DisposableGroup mSinceLogin;  // ends with the next login
    int64_t mCurrentTimeSecondsOnTick = 0;

private:
    void EndPageIfOver();
    void RefreshIfOutdated();

    const Ref<ActivityInfo> mInfo;
    EnumActivityEventType mType{};
    Weak<UIContainer> mContainer;
    Weak<UIItem> mPage;
    EShowSafeBound mSafeBound;
    Callback<int64_t> mSecondTickJob;
    bool mIsPageOutdated = false;
    bool mHasToldEnd = false;  // since its page opened
};

template <class INFO_TYPE>
Ref<ActivityInfo> MakeActivityInfo() {
    return Make<INFO_TYPE>();
}

template <class INFO_TYPE>
class GameActivity : public IGameActivity {
public:
    explicit GameActivity(const ActivityContext& context) : IGameActivity(context, &MakeActivityInfo<INFO_TYPE>) {}

    INFO_TYPE& Info = static_cast<INFO_TYPE&>(GetInfo());
};

template <class EVENT, class PAGE = void>
Ref<IGameActivity> MakeActivity(const ActivityContext& context) {
    const Ref<EVENT> activity = Make<EVENT>(context);
    if constexpr (!std::is_void_v<PAGE>) activity->MakePage = []() -> Ref<UIItem> { return Make<PAGE>(); };
    return activity;
}

// In an event's source, for its line in ActivitySpec.cpp. Leave out the page if there is none, or if
// ShowInActivityFrame shows it.
#define ACTIVITY_MAKER(Class, ...)                                      \
    Ref<IGameActivity> Make##Class(const ActivityContext& context) {    \
        return MakeActivity<Class __VA_OPT__(, ) __VA_ARGS__>(context); \
    }
