#include "settings/preferences/UserPreference.h"

#include <algorithm>
#include <iterator>

#include "app/AppBase.h"
#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "app/localization/Lang.h"
#include "app/platform/DisplayModeHelper.h"
#include "engine/device/Device.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "towerdefence/game/assets/AudioManager.h"

namespace {

using Kind = EnumUserPreference;
using Group = EnumUserPreferGroup;

int32_t On() { return 1; }
int32_t Off() { return 0; }

int32_t DefaultFrameRate() {
    const DeviceFacts& device = Device::Facts();
    const bool isHighEndPhone = device.memoryMb >= 4000 && device.processorCount >= 6 && device.processorMhz >= 2000;
    return isHighEndPhone ? std::ssize(PreferencesSpec::FrameRates) - 1 : PreferencesSpec::UsualFrameRate;
}

void ApplyFrameRate(int32_t value) {
    using PreferencesSpec::FrameRates;
    const bool isKnown = value >= 0 && value < std::ssize(FrameRates);
    AppBase::TargetFrameRate() = FrameRates[isKnown ? value : PreferencesSpec::UsualFrameRate];
}

// The tower defence has its own sounds, and he can open the settings in the middle of its battle.
int32_t TowerVolume(int32_t value) { return value == 1 ? 100 : 0; }

void ApplyMusic(int32_t value) {
    if (Ptr<AudioSystem> audio = Systems().Audio()) audio->SetMusic(value == 1);
    TD::AudioManager::GetInstance().SetBackgroundVolume(TowerVolume(value));
}

void ApplySound(int32_t value) {
    if (Ptr<AudioSystem> audio = Systems().Audio()) audio->SetAudio(value == 1);
    TD::AudioManager::GetInstance().SetUIVolume(TowerVolume(value));
    TD::AudioManager::GetInstance().SetSound3dVolume(TowerVolume(value));
}

int32_t DefaultFullScreen() { return DisplayModeHelper::GetDefaultNavigationBarVisible() ? 0 : 1; }
void ApplyFullScreen(int32_t value) { DisplayModeHelper::SetNavigationBarVisible(value != 1); }

constexpr UserPreferenceSpec oldEvents = {
    // "Event windows", "News of running events open by themselves."
    Kind::ActivityEventDialog, Group::Normal, "OldEventSwitch_1", "OldEventSwitch_2", 0, "ActivityEventStageOn", &On};

// clang-format off
constexpr UserPreferenceSpec catalogue[] = {
    // ---- kept on this device ----
    // "More frames look smoother, fewer spare the battery."
    {Kind::FrameRate, Group::Normal, "framerate_title", "Huiyuan_1", 0, "FrameRatePrefer", &DefaultFrameRate,
     &ApplyFrameRate},
    // "Music and sound": these two share a row.
    {Kind::BackgroundMusic, Group::Normal, "101341", "101341", 0, "isBGMusicOn", &On, &ApplyMusic},
    {Kind::SoundEffect, Group::Normal, "101341", "101341", 0, "isEffectOn", &On, &ApplySound},
    // "Full screen", "Hides the phone's navigation bar."
    {Kind::FullScreen, Group::Normal, "safe_bound1", "safe_bound2", 0, "isSafeBoundOn", &DefaultFullScreen,
     &ApplyFullScreen},
    // "Quest hints", "Your next quest is shown..."
    {Kind::QuestTip, Group::Normal, "101344", "101342", 0, "TASK_TIPS_ON", &On},
    // "Offers", "New offers of the shop open..."
    {Kind::Gift, Group::Normal, "163854", "163855", 0, "{0}InnerSetting_Gift_Tips_ON", &On},
    // "Translation", "What others write in chat is..."
    {Kind::AutoTranslate, Group::Normal, "162288", "162289", 0, "Chat_Automatic_Translation{0}", &On},
    // "Quiet screen", "No announcements run across...": on means none, unlike the key
    {Kind::Announce, Group::Normal, "166144", "166145", 0, "isNoticeOn", &Off},
    // ---- kept by the server ----
    // Live servers send the phone notifications of these types; ours sends none. The game's own reminders heed some of
    // them, too (NotificationSystem.cpp).

    // "Quiet hours", "No notifications from..."
    {Kind::DoNotDisturb, Group::UnAlliance, "162300", "162301", PreferencesSpec::PushType_DoNotDisturb},
    {Kind::UpgradeTrain, Group::UnAlliance, "105600", "105630", 1},  // "City", "A building, troops or research..."
    {Kind::BattleTroop, Group::UnAlliance, "battlePushName1", "battlePushDesc1", 2},  // "Battles", "Your city is..."
    // "Wounded troops", "Troops wait to be..."
    {Kind::TroopHelp, Group::UnAlliance, "battlePushName2", "battlePushDesc2", 13},
    {Kind::PersonalMail, Group::Personal, "162314", "105635", 3},  // "Personal mail", "Another player has written..."
    {Kind::AllianceMail, Group::Alliance, "162313", "105632", 5},  // "Alliance mail", "Your alliance has written to..."
    {Kind::AllianceChat, Group::Alliance, "105605", "105634", 8},  // "Alliance chat", "Somebody mentions you in..."
    {Kind::Reward, Group::Personal, "105607", "105636", 9},  // "Rewards", "A reward waits for you."
    {Kind::AllySupport, Group::Alliance, "162298", "162299", 11},  // "Reinforcements", "A member of your alliance..."
    // "Silence", "No notifications at all."
    {Kind::CloseAll, Group::CloseAll, "161435", "161436", PreferencesSpec::PushType_CloseAll},
    // The server knows these by commands of their own, not by types (SettingController.cpp).
    {Kind::DaltonStyle, Group::Normal, "113852", "113853"},  // "Colour-blind mode", "Hostile marches are blue..."
    {Kind::AllianceMonsterRally, Group::Normal, "AllianceMonsterRally1", "AllianceMonsterRally2"},
    {Kind::DestroyShieldTips, Group::Normal, "destroyShieldTips", "destroyShieldContent"},
    {Kind::VisitBuilding, Group::Normal, "165847", nullptr},  // "Who may visit your city"
};
// clang-format on

// Pushes that no switch of the catalogue stands for. The server still tells them, but nothing depends on them.
constexpr std::pair<int32_t, Kind> otherPushes[] = {{6, Kind::Activity}, {7, Kind::Resource}, {12, Kind::Rts}};

}  // namespace

std::string UserPreference::Name() const { return Lang::GetString(Spec.Name); }
std::string UserPreference::Des() const { return Spec.Des ? Lang::GetString(Spec.Des) : ""; }

// Not cached, as the player isn't known before the login.
std::string UserPreference::StoreKey() const {
    const Ptr<PlayerSystem> player = Systems().Player();
    return Format(Spec.Key, player ? player->PlayerInfo.Uid : "");
}

int32_t UserPreference::GetIntValue() const {
    if (Spec.Key) return UserDefaultSecured::GetIntForKey(StoreKey(), Spec.Default());
    return Value ? Value->Status : 0;
}

bool UserPreference::CanShow() const {
    return Spec.PreferType != Kind::VisitBuilding || Tuning().Switch.ItemSwitch.VisitHomeSwitch;
}

RefList<UserPreference> PreferencesSpec::Catalogue() {
    RefList<UserPreference> preferences;
    for (const UserPreferenceSpec& spec : catalogue)
        if (spec.PreferType != Kind::FullScreen || Device::Facts().platform == RuntimePlatform::Android)
            preferences.push_back(Make<UserPreference>(spec));
    return preferences;
}

Ref<UserPreference> PreferencesSpec::OldEvents() { return Make<UserPreference>(oldEvents); }

int32_t PreferencesSpec::MinutesOf(const std::string& time) {
    const int32_t number = NumberOrZero(time);
    return number / 100 * 60 + number % 100;
}

EnumUserPreference PreferencesSpec::GetPreferType(int32_t remoteType) {
    if (remoteType == 0) return Kind::None;
    const auto other = std::ranges::find(otherPushes, remoteType, &std::pair<int32_t, Kind>::first);
    if (other != std::end(otherPushes)) return other->second;
    const auto found = std::ranges::find(catalogue, remoteType, &UserPreferenceSpec::RemotePreferType);
    return found == std::end(catalogue) ? Kind::None : found->PreferType;
}
