#pragma once
// The icons of events and offers on the main screen. An event puts one up in its OnAllSystemInitEnd:
//
//   auto icon = Make<CountDownShortcut>(this);
//   icon->DisplayIcon = "ui_black_friday_entrance";
//   icon->Group = EnumShortcutGroup::Hot;
//   icon->OnClick = {this, &SaleActivity::OpenShop};
//   Context.CreateShortcut(icon);

#include <map>

#include "engine/reactive/ReactiveProperty.h"

enum class EnumActivityDisplayGroup : int32_t;
enum class EnumActivityEventType : int32_t;
class IGameActivity;

// Where an icon is shown: Permanent in the column of events and offers, Hot in that of single events, Other by its own
// feature. Special is the same as Hot, and no icon has it now.
enum class EnumShortcutGroup { Permanent = 0, Hot = 1, Special = 2, Other = 3 };
// Who made an icon: the events' system itself (the ways into its frame) or the shop. Single events set none.
enum EnumShortcutSystems : int32_t { ShortcutOfSelf = 1, ShortcutOfOther = 2 };
// What an icon does when its time is over. None is the same as Stay.
enum class CountDownEndBehavior { None = 0, Stay = 1, Hide = 2 };

class CommonShortcut : public Counted {
public:
    explicit CommonShortcut(Ptr<IGameActivity> activity = nullptr);

    const Weak<IGameActivity> Activity;
    const EnumActivityEventType ActivityType;
    std::string DisplayIcon, DisplayName;
    EnumShortcutGroup Group = EnumShortcutGroup::Permanent;
    int32_t BelongSystems = 0;
    Callback<> OnClick;
    int32_t SortValue = 0;  // the highest comes first
    float Scale = 1;
    static constexpr float OfferScale = 1.35f;  // most icons of offers are larger
    DisposableGroup Disposables;

    ReactiveProperty<bool>& BoolNotify() { return mBoolNotify; }  // its red dot: the event's, if it has one

private:
    ReactiveProperty<bool> mBoolNotify;
};

class CountDownShortcut : public CommonShortcut {
public:
    using CommonShortcut::CommonShortcut;

    ReactiveProperty<int64_t> LeftTimeSeconds;  // give it a first value: at 0 the icon may hide
    CountDownEndBehavior EndBehavior = CountDownEndBehavior::Hide;
    Function<int64_t> OnCountDown;  // asked each second

    void Tick() {
        if (OnCountDown) LeftTimeSeconds.SetValue(OnCountDown());
    }
};

// Opens a whole group of events, and has a red dot while one that is open has.
class ActivityMainEntryShortcut : public CommonShortcut {
public:
    EnumActivityDisplayGroup EntryType{};

    ReactiveProperty<bool>& SubBoolNotify(EnumActivityEventType type);
    void RefreshTotalBoolNotify();

private:
    std::map<EnumActivityEventType, ReactiveProperty<bool>> mSubActivityBoolNotify;
};
