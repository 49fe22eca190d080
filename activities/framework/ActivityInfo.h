#pragma once
// The data of one event: its row of the panel table, and what the server has sent. It is also the event's tab. An event
// with keys of its own derives from one of these, and calls the base first in its ParseFrom.

#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

enum class EnumActivityEventType : int32_t;
class IGameActivity;
class Sprite;
struct Activity_PanelConfigLine;

enum class EnumActivitySchedule : int32_t {
    None = -1,
    ServerWithoutSchedule = 0,  // open as soon as the server has sent it, whatever its times are
    ServerWithSchedule = 1,     // open between its times
    ClientLongTerm = 2          // always open
};
// The list that shows an event. Our table and game server use only None, Activity, RTS and Reflux; live servers can
// move an event to any other.
enum class EnumActivityDisplayGroup : int32_t {
    None = 0,
    Activity = 1,
    Welfare = 2,
    RTS = 3,  // on the campaign's map
    Special = 4,
    Christmas = 5,
    Anniversary = 6,
    Reflux = 7,  // for players who come back
    Halloween2020 = 8,
    Spring2021 = 9
};
enum class EnumActivityAutoPopup : int32_t { None = 0, Popup = 1, Other = 2 };  // nobody reads it

// Rewards that few players ever look at: their cards are made when they are first asked for.
class LazyRewards {
public:
    void Receive(const SFSArray& records) { mPending = records; }
    const ItemPresenterInfoList& Get();

private:
    SFSArray mPending = nullptr;
    ItemPresenterInfoList mList;
};

class ActivityInfo : public ISFSModel {
public:
    // ---- from the table ----
    Ptr<const Activity_PanelConfigLine> Config() const;  // an event without a row never opens
    int32_t ActivityId = 0, OrderId = 0;                 // the lowest OrderId comes first
    EnumActivityEventType ActivityType{};
    EnumActivitySchedule ScheduleType = EnumActivitySchedule::None;
    EnumActivityDisplayGroup DisplayGroup = EnumActivityDisplayGroup::None;
    bool IsShowTime = false, IsOffline = false;  // nobody reads the first; IsOffline: switched off
    std::string Name;                            // a key

    // ---- from the server ----
    bool IsParsedWithInit = false;  // these data have come
    // World seconds. RefreshTime: a stage of the event ends. ReadyTime, NextReadyTime: this round begins, and the next.
    int64_t StartTime = 0, EndTime = 0, RefreshTime = 0, ReadyTime = 0, NextReadyTime = 0;
    EnumActivityAutoPopup Popup = EnumActivityAutoPopup::None;
    int32_t UnlockMainCityLv = 0;  // 0: the table's value counts
    std::string FaQ_Id;            // of the help about it; empty: RatioDataProvider::GetFaqId knows it
    // The red dot; IGameActivity::BoolNotify() is the same. It is switched by the login's data ("bulb"), by "push.bulb"
    // (ActivityDataProvider::OnBulbPush, unless the event's HearsBulbPush is false) and by the event. It shows on
    // - the event's tab in the frame, while another one is open (views/FragmentActivityViewBase.cpp),
    // - the group's icon on the main screen: IGameActivity::OnBoolNotifyChanged tells the ShortcutManager, whose
    //   ActivityMainEntryShortcut has a dot while an open event of its group has one (MainShowActivityPanel draws it),
    // - the entrance of a group without an icon there: RTS on the campaign's map (RTSClimbUI), Reflux in FlowbackEnter,
    // - the bubble over the building that opens the vote (DetectorRows.cpp), and his portrait for the military ranks,
    // - an icon of the event's own, which takes it along: Make<CommonShortcut>(this), which is drawn by its
    //   Group's panel, MainShowHotActivityPanel or MainShowActivityPanel,
    // - the order of the tabs: events with a dot come first when the frame opens.
    ReactiveProperty<bool> Bulb;

    std::string DisplayPoster, Festival;  // of a skin
    Weak<IGameActivity> Activity;
    DisposableGroup Disposables;  // end when the event's system is unloaded

    void Configure(Ptr<const Activity_PanelConfigLine> row);
    void ParseFrom(const SFSObject& data) override;

    static std::string PlainIcon(EnumActivityEventType type);  // without a festival's look
    virtual std::string DisplayIcon() const;
    std::string DisplayName() const;
    bool InUnlock();  // the main building is high enough, or once was
    const ItemPresenterInfoList& Reward() { return mReward.Get(); }
    const ItemPresenterInfoList& ShowReward() { return mShowReward.Get(); }

protected:
    LazyRewards mReward;
    LazyRewards mShowReward;  // for derived infos, from keys of their own

private:
    bool mIsUnlocked = false;
};

class DefaultActivityInfo : public ActivityInfo {};

// ---- events that a festival can dress ----

class SkinActivityInfoBase : public ActivityInfo {
public:
    enum SkinType : int32_t { NoSkin = 0, HasSkin = 1 };
    int32_t Skin = NoSkin;  // HasSkin: the event wears its festival's look
    std::string DisplaySkinIcon;

    std::string DisplayIcon() const override;
    bool HasLocalSkinConfig() const;
};

// Uses the skin table's row unchanged, if the server says so.
class DefaultSkinActivityInfo : public SkinActivityInfoBase {
public:
    void ParseFrom(const SFSObject& data) override;
};

// Always uses the row; the server names the festival, which is appended to each name: icon_christmas.
class SkinActivityInfoV2 : public SkinActivityInfoBase {
public:
    void ParseFrom(const SFSObject& data) override;
    std::string GetString(const std::string& name) const;
    // The text or picture of the festival, or the plain one where the festival has none.
    std::string GetLangString(const std::string& key) const;
    Ref<Sprite> GetSkinSprite(const std::string& spriteName) const;
    std::string GetSkinSpriteName(const std::string& spriteName) const;

private:
    std::string Suffix() const;
};

// ---- for the bank and for shared games, which have no pages ----

class BankActivityDataCom : public ActivityInfo {
public:
    bool Ae = false;  // nobody reads it
    void ParseFrom(const SFSObject& data) override;
};

class ShareGameActDataCom : public ActivityInfo {
public:
    bool EventShow = false;  // nobody reads it
    void ParseFrom(const SFSObject& data) override;
};
