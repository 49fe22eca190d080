/*
 * Builds a list of rows, either for the ordinary options or for the notification preferences, and
 * passes the player's changes on to the setting controller. ShowGroup gathers and filters the
 * preferences, RowsOf picks a row class for each, and Binding fills the row. Rows bound through
 * Follow keep the preference but no copy of its value: a press asks the controller, and a
 * SettingNotify makes the row read the preference again. Where such a row sets its own switch or
 * tab it sends no callback, so showing a state isn't taken for a choice. Quiet hours change
 * between UTC and the player's clock on the way in and out.
 */
#include "settings/InnerSettingView.h"

#include "activities/tasks/rewardad/RewardAds.h"
#include "app/specs/GameHelpSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/time/Zone.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/NetSystem.h"
#include "player/config/DataConfigModel.h"
#include "settings/SettingController.h"
#include "settings/SettingSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/SetNotificationTimeAlert.h"
#include "ui/effects/AdvancedImage.h"

namespace {

using Kind = EnumUserPreference;
using Preference = Ref<UserPreference>;

SettingController& Settings() { return Systems().Setting()->Controller; }

// Follows a preference for as long as the row shows it.
void Follow(UIContainer& row, const Preference& preference, const Callback<>& show) {
    // SettingNotify is published for whichever preference has changed, so each row compares the
    // type and leaves the changes of others alone.
    const auto onChange = [type = preference->Spec.PreferType, show](const SettingNotify& change) {
        if (change.PreferenceType == type) show();
    };
    // Tied to the binding, not to the life of the row: a row can be bound to another preference
    // later, and would otherwise still answer for the earlier one.
    MessageBroker::Receive<SettingNotify>({&row, onChange}).AddTo(row.WhileBound());
    // Messages come only with a change, so the first state is shown here. A caller must have set
    // mPreference, and its tabs, before Follow, as show reads them at once.
    show();
}

// ---- quiet hours. The server has them in UTC, the player on his own clock: 2230 is 22:30 ----
// Live servers send his phone no notifications then; ours never sends any. The reminders that the client itself has
// given to the phone come at any hour (app/notifications/NotificationSystem.cpp).

int32_t MinutesAheadOfUtc() { return Zone::OffsetAt(TimeHelper::GetLocalTimestampInSec()) / 60; }

// From text like "2230" to a number of the same form. On a clock three hours ahead, 22:30 is 1350
// minutes; 1350 + 180 goes past midnight and leaves 90 minutes, returned as 130, that is 01:30.
int32_t LocalTime(const std::string& utc) {
    using namespace PreferencesSpec;
    // The added day keeps the sum from going below zero on clocks behind UTC: "0200" at five hours
    // behind is 120 - 300 + 1440 = 1260, or 21:00. The remainder of -180 would stay negative in
    // C++.
    const int32_t local = (MinutesOf(utc) + MinutesAheadOfUtc() + MinutesPerDay) % MinutesPerDay;
    return local / 60 * 100 + local % 60;
}

// The way back: 01:30 on a clock three hours ahead is 90 - 180 + 1440 = 1350 minutes, written as
// "2230". It uses the same offset as LocalTime, so a chosen time is shown again unchanged while
// that offset holds.
std::string UtcTime(int32_t hour, int32_t minute) {
    using namespace PreferencesSpec;
    const int32_t utc = (hour * 60 + minute - MinutesAheadOfUtc() + MinutesPerDay) % MinutesPerDay;
    // The zeros in front keep the text at four digits, as in the default "0700": five past seven
    // is "0705".
    return Format("{0:00}{1:00}", utc / 60, utc % 60);
}

// Takes the number that LocalTime returns: 130 / 100 is the hour 1 and 130 % 100 the minute 30,
// shown as 01:30.
std::string ClockText(int32_t time) { return Format("<color=#3EB2FFFF>{0:00}:{1:00}</color>", time / 100, time % 100); }

// ---- rows ----

// Switches the music or the sounds.
class InnerToggleIconCell : public UIItem {
public:
    void Binding(const Preference& preference) {
        mPreference = preference;
        Follow(*this, preference, {this, &InnerToggleIconCell::ShowState});
    }

private:
    void OnBind(Binder& node) override { node("Icon", mIcon)("DesText", mDescription)("ToggleBtn", mToggle); }
    void OnInitializeComponent() override {
        // Added here and not in Binding, which can run again for the same row and would add a
        // second listener. It reads mPreference at the press, so it acts on what the row shows by
        // then.
        const auto onSwitch = [this](const Ref<StyledToggleButton>& button) {
            Settings().SetIsEnable(mPreference, button->isOn());
        };
        mToggle->onValueChanged.AddListener({this, onSwitch});
    }

    void ShowState() {
        const bool isMusic = mPreference->Spec.PreferType == Kind::BackgroundMusic, isOn = mPreference->IsEnable();
        const std::string icon = isMusic ? "music" : "sound";
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(isOn ? icon : icon + "off"));
        mDescription->SetText(isMusic ? Lang::GetString(105243) : Lang::GetString(105247));  // "Music", "Sound"
        // With the callback, showing a change that came from the controller would call SetIsEnable
        // once more.
        mToggle->Set(isOn, /*sendCallback=*/false);
    }

    Preference mPreference;
    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mDescription;
    Ref<StyledToggleButton> mToggle;
};

// One row with places for two toggles, bound in the order of the list. It needs at least one
// preference, as the first gives the title; RowsOf adds the row only when there is one.
class InnerSoundCell : public UIItem {
public:
    void Binding(const RefList<UserPreference>& preferences) {
        mTitle->SetText(preferences[0]->Name());
        // The shorter of the two lists sets the limit, so neither is read past its end: with a
        // single preference only the first toggle is bound.
        for (size_t i = 0; i < std::min(mToggles.size(), preferences.size()); ++i) mToggles[i]->Binding(preferences[i]);
    }

private:
    void OnBind(Binder& node) override { node("TitleText", mTitle)("ListContent/Cell{0}", mToggles, 2); }

    Ref<StyledText> mTitle;
    RefList<InnerToggleIconCell> mToggles;
};

// The row with a switch and a description, for each preference that AddRow gives no other class. A
// press on the switch runs through OnPress; a touch on the text matters only for quiet hours. It
// also keeps silence and the other notification kinds from being on together.
class InnerToggleStringCell : public UIItem {
public:
    void Binding(const Preference& preference) {
        mPreference = preference;
        mTitle->SetText(preference->Name());
        Follow(*this, preference, {this, &InnerToggleStringCell::ShowState});
    }

private:
    void OnBind(Binder& node) override {
        node("Texts", [this] {
            if (IsQuietHours()) AskForHours();
        });
        node("Texts/TitleText", mTitle)("Texts/DesText", mDescription)("ToggleBtn", mToggle);
    }
    void OnInitializeComponent() override {
        // The button's own new state is ignored. SwitchOnOrOff turns the preference's state round
        // and ShowState then sets the button from it, so the preference decides and not the
        // button.
        mToggle->onValueChanged.AddListener({this, [this](const Ref<StyledToggleButton>&) { OnPress(); }});
    }

    bool IsQuietHours() const { return mPreference->Spec.PreferType == Kind::DoNotDisturb; }
    // The stored hours or, while there are none, a value that has only its end set, to 07:00. Both
    // times are in UTC and have to go through LocalTime before he sees them.
    PushSettingPreferValue Hours() const {
        return mPreference->Value.value_or(PushSettingPreferValue{.EndTime = "0700"});
    }

    void ShowState() {
        // A callback here would arrive in OnPress and turn the preference round again.
        mToggle->Set(mPreference->IsEnable(), /*sendCallback=*/false);
        // The description of quiet hours is a format with places for the start and the end; other
        // descriptions are shown as they are.
        mDescription->SetText(IsQuietHours() ? Format(mPreference->Des(), ClockText(LocalTime(Hours().StartTime)),
                                                      ClockText(LocalTime(Hours().EndTime)))
                                             : mPreference->Des());
    }

    void OnPress() {
        const Preference preference = mPreference;  // the row may show another one by the time he answers
        if (preference->Spec.PreferType != Kind::FullScreen) return SwitchOnOrOff(preference);
        // The press has already moved the button while the preference is unchanged. If he
        // declines, nothing further runs here, so the button is put back before the question.
        ShowState();  // until he has confirmed
        // "The picture changes its size at once. Continue?"
        UIManager::CreateConfirmAlert(Lang::GetString("safe_bound3"),
                                      {this, [this, preference] { SwitchOnOrOff(preference); }});
    }

    // Asks for the opposite of the present state, then looks at the state that resulted instead of
    // assuming success. It takes the preference as an argument because mPreference may have
    // changed while the alert was open.
    void SwitchOnOrOff(const Preference& preference) {
        Settings().SetIsEnable(preference, !preference->IsEnable());
        ShowState();  // also when nothing could be changed
        // Groups are compared by their order in the enum: UnAlliance, Alliance, Personal and
        // CloseAll lie above Normal. The state is read again after the change, so a switch that
        // stayed off has no effect on the others.
        if (preference->IsEnable() && preference->Spec.GroupFlag > EnumUserPreferGroup::Normal)
            SwitchOffOthersThan(*preference);
    }

    // Silence switches all other kinds off, and switching any of them on ends the silence. Neither changes quiet hours.
    static void SwitchOffOthersThan(const UserPreference& preference) {
        if (preference.Spec.PreferType == Kind::DoNotDisturb) return;
        const bool isSilence = preference.Spec.PreferType == Kind::CloseAll;
        for (const Preference& other : Settings().GetMessageNoticePrefer()) {
            const Kind type = other->Spec.PreferType;
            // The middle test picks the opposite side. If CloseAll came on, it matches the kinds
            // that are not CloseAll; if Gift came on, it matches CloseAll alone. The preference
            // just switched on is on its own side and stays. Kinds that are off already are not
            // sent to the controller.
            if (type != Kind::DoNotDisturb && (type == Kind::CloseAll) != isSilence && other->IsEnable())
                Settings().SetIsEnable(other, false);
        }
    }

    void AskForHours() {
        // Needs nothing from the row: the hours belong to DoNotDisturb alone, whatever the row
        // shows when he answers. The dialog works on his clock, so both times return to UTC here.
        const auto onChosen = [](int32_t startHour, int32_t startMinute, int32_t endHour, int32_t endMinute) {
            Settings().SetQuietHours(UtcTime(startHour, startMinute), UtcTime(endHour, endMinute));
        };
        OpenAlert<SetNotificationTimeAlert>()->ShowView(LocalTime(Hours().StartTime), LocalTime(Hours().EndTime),
                                                        {this, onChosen});
    }

    Preference mPreference;
    Ref<StyledText> mTitle, mDescription;
    Ref<StyledToggleButton> mToggle;
};

// One of three choices: the preference's value is the place of the chosen one. Who may visit his city matters on live
// servers: on ours nobody comes.
class InnerToggleChoiceCell : public UIItem {
public:
    void Binding(const Preference& preference) {
        mPreference = preference;
        mTitle->SetText(preference->Name());
        // The order of the texts gives the stored value its meaning: tab 2 of the frame rates
        // belongs to PreferencesSpec::FrameRates[2]. In another order, old values would stand for
        // other choices.
        mTabs->InitTabs(IsFrameRate() ? Texts({"framerate_30", "framerate_40", "framerate_60"})  // "30", "40", "60"
                                      : Texts({"165848", "165849", "165850"}),  // "Everyone", "Friends", "Nobody"
                        ShownChoice());
        Follow(*this, preference, {this, [this] { mTabs->SetSelectTab(ShownChoice(), /*sendCallback=*/false); }});
    }

private:
    static std::vector<std::string> Texts(std::initializer_list<const char*> keys) {
        std::vector<std::string> texts;
        for (const char* key : keys) texts.push_back(Lang::GetString(key));
        return texts;
    }
    // Both lists of texts in Binding have this length, and RateName uses it as the limit for
    // FrameRates, so a further choice has to be added in each place.
    static constexpr int32_t choiceCount = 3;
    static bool IsChoice(int32_t value) { return value >= 0 && value < choiceCount; }
    // Checked before indexing, because the old value may be none of the three; the report then
    // begins with "Error_FrameRate->".
    static std::string RateName(int32_t value) {
        return IsChoice(value) ? std::to_string(PreferencesSpec::FrameRates[value]) + "FPS" : "Error_FrameRate";
    }

    void OnBind(Binder& node) override { node("TitleText", mTitle)("mTabs", mTabs); }
    void OnInitializeComponent() override { mTabs->onTabChanged.AddListener({this, &InnerToggleChoiceCell::OnChoice}); }

    bool IsFrameRate() const { return mPreference->Spec.PreferType == Kind::FrameRate; }
    // Decides only what is shown and stores nothing. A value outside 0 to 2 appears as the usual
    // rate for the frame rate, and as no tab at all for visits.
    int32_t ShownChoice() const {
        constexpr int32_t none = -1;
        const int32_t value = mPreference->GetIntValue();
        if (IsChoice(value)) return value;
        return IsFrameRate() ? PreferencesSpec::UsualFrameRate : none;
    }

    void OnChoice(int32_t value) {
        // Read before SetValue, since the report below names both the old rate and the new one.
        const int32_t old = mPreference->GetIntValue();
        if (value < 0 || value == old) return;
        Settings().SetValue(mPreference, value);
        if (IsFrameRate())
            Systems().Net()->SendClientDebugCommand("ChangeFrameRate", RateName(old) + "->" + RateName(value));
    }

    Preference mPreference;
    Ref<StyledText> mTitle;
    Ref<StyledTabView> mTabs;
};

// The event with advertisements keeps this choice. No list of preferences has it yet.
class InnerToggleCustomAdCell : public UIItem {
public:
    // Takes only the title from the preference. The choice itself is read from RewardAds and
    // written there, so this row doesn't use Follow.
    void Binding(const Preference& preference) {
        mTitle->SetText(preference->Name());
        // The setting counts from 1 and the tabs from 0: yes is 1 - 1 = tab 0, no is 2 - 1 = tab
        // 1.
        mTabs->InitTabs({Lang::GetString("admobgdpr08"), Lang::GetString("admobgdpr09")},  // "Yes", "No"
                        RewardAds::GetCustomAdSetting() - 1);                              // 1: yes, 2: no
    }

private:
    void OnBind(Binder& node) override { node("TitleText", mTitle)("Choice/mTabs", mTabs); }
    void OnInitializeComponent() override {
        mTabs->onTabChanged.AddListener([](int32_t tab) { RewardAds::UpdateCustomAdSetting(tab == 0); });
    }

    Ref<StyledText> mTitle;
    Ref<StyledTabView> mTabs;
};

// Chooses what goes into InnerSoundCell. Its toggles know only music and not music, so a third
// kind let in here would be shown as sound.
bool IsSound(const Preference& preference) {
    return preference->Spec.PreferType == Kind::BackgroundMusic || preference->Spec.PreferType == Kind::SoundEffect;
}

// A preference that needs more than on and off has to be named here, or it gets the row with a
// switch.
void AddRow(RowList& rows, const Preference& preference) {
    const Kind type = preference->Spec.PreferType;
    if (type == Kind::FrameRate || type == Kind::VisitBuilding)
        rows.Add<InnerToggleChoiceCell>(preference);
    else if (type == Kind::CustomAd)
        rows.Add<InnerToggleCustomAdCell>(preference);
    else
        rows.Add<InnerToggleStringCell>(preference);
}

// Music and sound share the first row.
RowList RowsOf(const RefList<UserPreference>& preferences) {
    RefList<UserPreference> sounds, others;
    // Both parts keep the order they had. ShowGroup depends on that when it turns a place in the
    // list into the index of a row.
    std::ranges::partition_copy(preferences, std::back_inserter(sounds), std::back_inserter(others), IsSound);
    RowList rows;
    if (!sounds.empty()) rows.Add<InnerSoundCell>(sounds);
    for (const Preference& preference : others) AddRow(rows, preference);
    return rows;
}

}  // namespace

Ref<InnerSettingView> InnerSettingView::Open(EnumUserPreferGroup group) {
    const Ref<InnerSettingView> view = UIManager::CreateActionBarView<InnerSettingView>();
    // Has to follow the creation of the view, because it uses the action bar and the table.
    view->ShowGroup(group);
    return view;
}

// Shows the list as it is given. What may not be shown is taken out in ShowGroup, so another
// caller has to do that for itself.
void InnerSettingView::ShowPreferences(const RefList<UserPreference>& preferences) {
    ShowRows(mPreferences, RowsOf(preferences));
}

void InnerSettingView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }

void InnerSettingView::OnBind(Binder& node) { node("mTable", mPreferences); }

// "Choose what you want to be told of."
void InnerSettingView::OnCLickedHelpItem() { GameHelpSpec::ShowSingleFAQByHelpLinkId(45236); }

// A group other than Normal doesn't narrow the list: all notification preferences are shown, and
// the group decides only where the list starts.
void InnerSettingView::ShowGroup(EnumUserPreferGroup group) {
    const bool isNormal = group == EnumUserPreferGroup::Normal;
    if (group == EnumUserPreferGroup::UnAlliance)  // opened from the settings, not from the alliance's menu
        ActionProvider->SetType(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, *this);
    ActionProvider->SetTitle(Lang::GetString(isNormal ? 101343 : 101217));  // "Options", "Notifications"

    RefList<UserPreference> preferences =
        isNormal ? Settings().GetPreferIfEqualGroup(group) : Settings().GetMessageNoticePrefer();
    // Taken out before the rows are made and before the search below, so that rows and indexes
    // come from the same list.
    std::erase_if(preferences, [](const Preference& each) { return !each->CanShow(); });
    if (!Tuning().Switch.ClientSwitches.AllianceMonsterRally)
        std::erase_if(preferences,
                      [](const Preference& each) { return each->Spec.PreferType == Kind::AllianceMonsterRally; });
    ShowPreferences(preferences);
    if (isNormal) return;
    // The place of the group's first preference is also its row: with three preferences before it,
    // the table scrolls to cell 3. This holds while the list has no sounds, which RowsOf would
    // move into one row at the top.
    const auto first =
        std::ranges::find(preferences, group, [](const Preference& each) { return each->Spec.GroupFlag; });
    mPreferences->ScrollToCellIndex(static_cast<int>(first - preferences.begin()));
}
