#pragma once
// The base of every event; activities/tasks/bounty/ is the one to copy. There is one object of each type, from the login on.
// Once a second it decides its state from its info. It keeps the event's models and sends its requests; its page watches.
//
//   Fetch("consume.act.info.get").Send({this, &X::OnData});
//   Request("consume.act.task.reward.get").PutUtfString("id", id).Waiting().Send(Rewarding("rwd", {this, &X::OnClaimed}));

#include "activities/framework/ActivityInfo.h"
#include "city/rewards/RewardController.h"
#include "foundation/utils/states/AbsFSM.h"
#include "net/Command.h"

class ActivitySystem;
class CommonShortcut;
class GoldExchangeItem;
class Node;
class UIContainer;
class UIItem;
enum class EShowSafeBound;

NAMED_ENUM(EnumActivityState, None = 0, PendingStart = 1, Open = 2, End = 3)

enum class EnumPageAtEnd {
    Stays,              // its countdown says that the event has ended
    Closes,             // with the frame
    ClosesAll,          // he finds himself on the main screen
    TellsAndClosesAll,  // once he has read it
};

struct ActivityContext {
    ActivitySystem& System;

    void CreateShortcut(const Ref<CommonShortcut>& shortcut) const;
    void RemoveShortcut(const Ref<CommonShortcut>& shortcut) const;
};

class IGameActivity : public Counted, public AbsFSM<EnumActivityState> {
public:
    IGameActivity(const ActivityContext& context, Ref<ActivityInfo> (*makeInfo)());
    ~IGameActivity() override;

    const ActivityContext Context;
    ReactiveProperty<int64_t> LeftSecondsTillNextState;  // told anew when the state has changed
    ReactiveProperty<int32_t> RequestsUnderWay;
    Ref<CommonShortcut> Entry;  // its icon on the main screen, if it keeps one
    DisposableGroup Disposables;

    EnumActivityEventType ActivityType() const { return mType; }
    ActivityInfo& GetInfo() const { return *mInfo; }
    EnumActivityState State() const { return CurState(); }
    ReactiveProperty<bool>& BoolNotify() const { return mInfo->Bulb; }
    virtual bool CanShow();
    virtual bool IsUnlock() { return true; }
    virtual std::string GetUnlockTips();

    // ---- its page ----
    virtual Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) { return nullptr; }
    virtual std::string GetTipStr() { return ""; }                   // its rules
    Ref<UIItem> ShowPage(UIContainer& container, Ptr<Node> parent);  // for the frame; notes both
    Ptr<UIContainer> Container() const;                              // the frame
    Ptr<UIItem> Page() const;                                        // none while it isn't open
    EShowSafeBound SafeBound() const { return mSafeBound; }
    void SetSafeBound(EShowSafeBound bound);  // enDouble with buttons fixed at the bottom, enUp where a list ends there
    // For a header that doesn't simply count to the end: other words ("Rewards in {0}"), or another time.
    virtual void AdjustOpenCountdown(std::string& format, int64_t& seconds) {}
    // What becomes of it when the event ends, or has ended before it opens.
    virtual EnumPageAtEnd PageAtEnd() const { return EnumPageAtEnd::Stays; }

    // ---- its life, in this order. An override begins with its base's, unless that is empty ----
    void SetActivityType(EnumActivityEventType type);
    virtual void OnCreate();
    virtual void OnParseActivityInfoData(const SFSObject& data);  // its own element, which the info has read
    virtual void OnParseInitData(const SFSObject& data) {}        // all of the login's data
    virtual void OnActivitySystemInitEnd() {}
    virtual void OnAddPushCommandHandler() {}
    virtual void OnAllSystemInitEnd();
    virtual void OnUnlockByMainCityLevel() {}
    virtual void OnPurge() { mInfo->Disposables.Clear(); }
    void OnEnterState(EnumActivityState state) override {}
    void OnExitState(EnumActivityState state) override {}

    // A pack was delivered, wherever he bought it. What he has paid for is booked here, whether or not the event runs.
    // Whose page only shows what a purchase changes asks anew: if (Page()) SendGetData();
    virtual void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) {}

    // ---- what the system brings to single events ----
    virtual void OnLoginRequestReply(const SFSObject& reply) {}      // see ActivityDataProvider::QueueLoginRequests
    virtual void ParseNewPlayerRewardInfo(const SFSObject& data) {}  // the new player's sign-in
    virtual void TryStartLeagueGuide() {}                            // the league, when he first comes home

    void DecideAt(int64_t worldSeconds);
    void OnTick(int64_t worldSeconds);
    // "push.bulb" switches the red dots of all events. False where only the event itself, or a push of its own, does.
    virtual bool HearsBulbPush() const { return true; }

    // A command that counts in RequestsUnderWay until it has ended, in whatever way.
    Command Request(std::string name);
    // One that only fetches what a page or window shows: that alone waits, and he may go elsewhere. So a reply that opens
    // a window or moves him is asked for with Request(...).Waiting(), or by the view, which is gone by then.
    // While he doesn't look at what it shows, nobody waits.
    Command Fetch(std::string name, bool isLookedAt = true);
    // The same for what a push, a purchase or the login may ask for: nobody waits but its page, if that is open.
    Command FetchForPage(std::string name);
    // The same for what a page can do without as it opens, such as another tab's list: then nobody waits for it.
    Command FetchBesides(std::string name);
    // Something else that its page asked for as it opened was refused, or never came.
    bool HasFailed() const { return mUnanswered > 0 && RequestsUnderWay.Value() == 0; }
    // Books the rewards under the reply's key in silence, and answers them: the page shows them in its own way.
    static ItemPresenterInfoList ToolHandleRewards(const SFSObject& reply, const std::string& key);
    // For Send: books and shows the rewards under the reply's key, and then goes on.
    Callback<SFSObject> Rewarding(std::string key, Callback<SFSObject> then = nullptr,
                                  EnumRewardAlertType alertType = EnumRewardAlertType::FlyAnimation);

protected:
    EnumActivityState OnDecide() override;
    virtual EnumActivityState GetCustomizedState();  // by the times; asked only while it is unlocked
    virtual void OnBoolNotifyChanged(bool notifyValue);
    virtual Callback<SFSObject> OnRegisterPushInitDataHandler() { return nullptr; }
    virtual Callback<SFSObject> OnRegisterPushInitExtDataHandler() { return nullptr; }

    void AddPushHandler(const std::string& name, Callback<SFSObject> handler);
    void AddSecondTickJob(Callback<int64_t> job) { mSecondTickJob = std::move(job); }  // in place of the last
    void AddPop(Callback<> showPopupView);  // its result, once he is at home or on the map with nothing open

    int64_t mCurrentTimeSecondsOnTick = 0;

private:
    void EndPage();
    bool IsPageOpening() const;
    Command NewRequest(std::string name);

    const Ref<ActivityInfo> mInfo;
    EnumActivityEventType mType = EnumActivityEventType::kEventTypeNone;
    Weak<UIContainer> mContainer;
    Weak<UIItem> mPage;
    Weak<Node> mPageParent;
    EShowSafeBound mSafeBound;
    Callback<int64_t> mSecondTickJob;
    SerialDisposable mBoolNotifyDisposable;
    uint64_t mPageFrame = 0;   // in which its page opened
    int32_t mUnanswered = 0;   // of what it can't do without then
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

// In an event's source, for its line in ActivitySpec.cpp.
#define ACTIVITY_MAKER(Class) \
    Ref<IGameActivity> Make##Class(const ActivityContext& context) { return Make<Class>(context); }
