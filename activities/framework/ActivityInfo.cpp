/*
 * Gathers what is known about one event and answers how its tab looks and whether the player may
 * use it. Configure fills the plain values from the table, then ParseFrom lays the server's data
 * over them. That order matters: ParseFrom compares ids with ActivityId and the skinned kinds look
 * up their row by ActivityType, while a later Configure would put the table's Name and
 * DisplayGroup back. Derived kinds run the base's ParseFrom first and then replace name, icon and
 * poster.
 */
#include "activities/framework/ActivityInfo.h"

#include "activities/framework/ActivitySkins.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/EventTables.h"
#include "engine/core/Log.h"
#include "engine/draw/Sprite.h"
#include "foundation/utils/extensions/TypeExtension.h"

const ItemPresenterInfoList& LazyRewards::Get() {
    // The exchange empties mPending, so later calls return the finished list. Another Receive
    // makes the next Get build it anew.
    if (mPending) mList = RewardItemFactory::Parse2RewardList(std::exchange(mPending, nullptr));
    return mList;
}

void ActivityInfo::Configure(Ptr<const Activity_PanelConfigLine> row) {
    // Without a row the fields keep their defaults, so ActivityId stays 0.
    if (!row) return;
    ActivityId = row->Id;
    ActivityType = row->ActivityType();
    Name = row->Name;
    ScheduleType = row->ScheduleType();
    IsShowTime = row->IsShowTime();
    IsOffline = row->Offline == 1 || row->Offline == 2;  // both switch it off; no row of ours has either
    OrderId = row->Sort;
    DisplayGroup = row->DisplayGroup();
}

void ActivityInfo::ParseFrom(const SFSObject& data) {
    // Pairs each key with the field it fills, so that one loop serves them all. The division turns
    // milliseconds into whole seconds: 1600000000999 becomes 1600000000.
    static constexpr std::pair<const char*, int64_t ActivityInfo::*> times[] = {
        {"startTime", &ActivityInfo::StartTime},
        {"endTime", &ActivityInfo::EndTime},
        {"refresh_time", &ActivityInfo::RefreshTime},
        {"rt", &ActivityInfo::ReadyTime},
        {"nrt", &ActivityInfo::NextReadyTime}};

    IsParsedWithInit = true;
    // Before the id is checked: events of many rounds get their times under other ids.
    for (const auto& [key, field] : times)
        if (SFSValue time = data.GetData(key)) this->*field = time.ToLong() / 1000;
    // Data without an id pass. On a wrong id the rewards, level, red dot and group below are not
    // read, but a derived ParseFrom isn't told and goes on with its own keys.
    if (SFSValue id = data.GetData("id"); id && id.ToInt() != ActivityId)
        return Log::Error("Wrong activity data with server, self is {0} server is {1}!", ActivityId, id.ToInt());

    // Events use either key. "reward" may also be something else: the ladder's says whether he can claim one.
    for (const char* key : {"reward", "ra"})
        if (SFSValue records = data.GetData(key); records.Is<SFSArray>()) mReward.Receive(records.As<SFSArray>());
    constexpr auto lastPopup = static_cast<int32_t>(EnumActivityAutoPopup::Other);
    // Only 0 to 2 may be cast to the enum; a 3 leaves Popup as it was.
    if (const int32_t popup = data.EnsureGetInt("popup"); popup >= 0 && popup <= lastPopup)
        Popup = static_cast<EnumActivityAutoPopup>(popup);
    data.Take("mlv", UnlockMainCityLv).Take("bulb", Bulb).Take("faq_id", FaQ_Id);
    // Arrives as text and overrides the table's group: "7" moves the event to Reflux.
    if (SFSValue group = data.GetData("client_group"))
        DisplayGroup = static_cast<EnumActivityDisplayGroup>(TypeExtension::ToInt(group.ToUtfString()));
}

std::string ActivityInfo::PlainIcon(EnumActivityEventType type) {
    return Format("Ativity_iconLogo_{0}", static_cast<int32_t>(type));
}

std::string ActivityInfo::DisplayIcon() const { return PlainIcon(ActivityType); }

std::string ActivityInfo::DisplayName() const { return Name.empty() ? "" : Lang::GetString(Name); }

Ptr<const Activity_PanelConfigLine> ActivityInfo::Config() const {
    return Activity_PanelConfig::GetDataById(ActivityId);
}

// Once true, the answer is kept, even if the needed level rises later. With 10 needed, level 9
// gives false and is tested again at the next call; level 10 settles it.
bool ActivityInfo::InUnlock() {
    if (mIsUnlocked) return true;
    int32_t neededLevel = UnlockMainCityLv;
    if (neededLevel < 1) {
        const auto row = Config();
        if (!row) return false;
        neededLevel = row->Unlock_Maincity_Lv;
    }
    mIsUnlocked = BaseLevel() >= neededLevel;
    return mIsUnlocked;
}

// ---- skins ----

std::string SkinActivityInfoBase::DisplayIcon() const {
    return DisplaySkinIcon.empty() ? ActivityInfo::DisplayIcon() : DisplaySkinIcon;
}

bool SkinActivityInfoBase::HasLocalSkinConfig() const {
    return ActivitySkinController::GetActivitySkinConfig(ActivityType) != nullptr;
}

void DefaultSkinActivityInfo::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    data.Take("show_type", Skin);
    const auto row = ActivitySkinController::GetActivitySkinConfig(ActivityType);
    // Both the server's word and a row are needed; otherwise DisplaySkinIcon isn't set here, and
    // while it is empty DisplayIcon gives the plain icon.
    if (Skin != HasSkin || !row) return;
    DisplaySkinIcon = row->Icon;
    Name = row->Name;
    DisplayPoster = row->Poster;
    Festival = row->Festival;
}

void SkinActivityInfoV2::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    data.Take("show_type", Skin).Take("festival", Festival);
    const auto row = ActivitySkinController::GetActivitySkinConfig(ActivityType);
    if (!row) return;
    DisplaySkinIcon = GetString(std::string(row->Icon));
    Name = GetString(std::string(row->Name));
    // If the festival has no text under the suffixed key, the row's own key is used, so
    // DisplayName still has something to look up.
    if (Lang::Find(Name).empty()) Name = row->Name;
    DisplayPoster = GetString(std::string(row->Poster));
}

std::string SkinActivityInfoV2::Suffix() const {
    // A festival of nothing but blanks counts as none; otherwise "icon" would become "icon_ ".
    return Festival.find_first_not_of(" \t\r\n") == std::string::npos ? "" : Festival;
}

std::string SkinActivityInfoV2::GetString(const std::string& name) const {
    return SkinViewExtends::getString(name, Suffix());
}

std::string SkinActivityInfoV2::GetLangString(const std::string& key) const {
    // The braces make a temporary ISkinTools that holds just the suffix, which lets an info use
    // the helpers written for views.
    return SkinViewExtends::GetLangString({Suffix()}, key);
}

Ref<Sprite> SkinActivityInfoV2::GetSkinSprite(const std::string& spriteName) const {
    return SkinViewExtends::GetSkinSprite({Suffix()}, spriteName);
}

std::string SkinActivityInfoV2::GetSkinSpriteName(const std::string& spriteName) const {
    return SkinViewExtends::GetSkinSpriteName({Suffix()}, spriteName);
}

// ---- small ones ----

void BankActivityDataCom::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    data.Take("ae", Ae);
}

void ShareGameActDataCom::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    if (SFSValue show = data.GetData("eventShow")) EventShow = show.ToInt() == 1;
}
