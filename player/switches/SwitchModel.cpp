// Keys that fill a field are read with Take, which keeps the field where the key is missing, or with Read, which resets
// it. The others are looked up with GetData, GetSFSObject or GetSFSArray, and used if they are there. While a login's
// data arrive, any system but the player's may be missing: then what is meant for it is dropped.

#include "player/switches/SwitchModel.h"

#include <map>

#include "airforce/core/AirforceSystem.h"
#include "alliance/core/AllianceSystem.h"
#include "app/localization/Lang.h"
#include "app/notifications/NotificationSystem.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/research/ScienceSystem.h"
#include "config/guide/GuideTables.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroSystem.h"
#include "login/legal/JpLawSystem.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/friends/FriendController.h"
#include "player/profile/ResPedLarVerifyController.h"
#include "progression/tutorial/GuideProvider.h"
#include "towerdefence/TDSystem.h"

namespace {

// "key of the name;number|..."
void SetBagCategories(const std::string& text) {
    Ptr<ItemSystem> items = Systems().Item();
    if (!items) return;
    auto& categories = items->BagItemManager().BagItemCategory;
    // The new text replaces the old categories as a whole. One without a usable entry therefore
    // leaves none.
    categories.Clear();
    for (std::string_view entry : Split(text, '|')) {
        const auto parts = Split(entry, ';');
        // An entry needs a key and a second part, and further parts are ignored. Of "a;3|b|;4"
        // only a stays.
        if (parts.size() < 2 || parts[0].empty()) continue;
        // The map is keyed by the translated name, not by its key. Two keys with the same
        // translation share one entry, and the later number wins. A second part that isn't a
        // number adds nothing.
        if (const auto number = ParseNumber<int32_t>(parts[1])) categories[Lang::GetString(parts[0])] = *number;
    }
}

void ParseAllianceSwitches(const SFSObject& data, AllianceSystem& alliance) {
    // The object's presence alone turns the switch on, whatever it holds. Nothing here turns it
    // off, so data without the key leave it as it was.
    if (SFSObject lively = data.GetSFSObject("a_threshold")) {
        alliance.AllianceMgr.AllianceLivelySwitch = true;
        AllianceModel& own = *alliance.AllianceMgr.MyAlliance;
        // Score and count come separately: if one is missing, the other is still passed on and the
        // alliance keeps its old value for the missing one.
        if (SFSValue score = lively.GetData("p")) own.UpdateAllianceLivelyScore(score.ToInt());
        if (SFSValue count = lively.GetData("n")) own.UpdateAllianceLivelyPersonCount(count.ToInt());
    }
    if (SFSObject friends = data.GetSFSObject("al_friend")) alliance.Friend.ParseConfig(friends);
}

}  // namespace

void ItemSwitchModel::ParseFrom(const SFSObject& data) {
    // Without an object nothing changes, not even the sharing switch at the end.
    if (!data) return;
    ReadPlayerInfoSwitches(data);
    if (SFSObject japan = data.GetSFSObject("japan_law")) {
        // This one is a field of the model itself, so it's filled even while the legal system is
        // missing.
        japan.Take("cost_history_mail_switch", JpCostMoneyHistorySwitch);
        // Go by the pairs here, not by likeness of names: "jp_teen_switch" fills
        // mJpTeenConfirmSwitch, while mJpTeenSwitch has "te_mo_li".
        if (Ptr<JpLawSystem> law = Systems().JpLaw())
            japan.Take("te_mo_li", law->mJpTeenSwitch)
                .Take("jp_teen_switch", law->mJpTeenConfirmSwitch)
                .Take("jp_li_mo", law->mJpLimitMoney)
                .Take("jp_law_main_show_switch", law->mJpLawConfirm);
    }
    data.TakeFlag("auth_hang_up", Systems().Player()->ResPedLarVerifyCtrl.ResPedLarVerifySwitch);
    if (SFSObject share = data.GetSFSObject("hero_share_fb"))
        share.Take("fb_url", HeroShareUrl).TakeFlag("switch", HeroShareSwitch);
    // Sharing needs an address, whatever the server's flag says. The check stands outside the
    // block so that it also holds when "hero_share_fb" is missing. An address from earlier data is
    // enough, because Take keeps it.
    if (HeroShareUrl.empty()) HeroShareSwitch = false;
}

void ItemSwitchModel::ParseFromInitItems(const SFSObject& data) {
    ReadInitItemsSwitches(data);
    // The model keeps nothing of "drawing"; it goes straight to the city's blueprint controller.
    if (Ptr<BuildingSystem> city = Systems().Building())
        if (SFSObject drawing = data.GetSFSObject("drawing"))
            city->DataProvider().ProduceBluePrintCtrl.ParseInitExt(drawing);
}

void ClientSwitchesModel::ParseFrom(const SFSObject& data) {
    if (!data) return;
    ReadClientLogSwitches(data);
    // The two keys end in different places: the address in this model, the friends' switch in the
    // provider of the player's friend controller.
    data.Take("ForumURL", ForumURL).Take("FriendsSystem", Systems().Player()->FriendCtrl.mProvider.mEnabled);
    // The value is read as 64 bits and cut to 32. Seconds fit until January 2038; milliseconds
    // wouldn't.
    if (SFSValue time = data.GetData("privacyUpdateTime")) PrivacyUpdateTime = static_cast<int32_t>(time.ToLong());
    if (Ptr<HeroSystem> heroes = Systems().Hero())
        if (SFSValue fiveStars = data.GetData("fivestarhero"))
            heroes->HeroDataHandler.SetFiveStarHeroSwitch(fiveStars.ToUtfString());
    // Only the key's presence counts here. Its value isn't looked at, so a 0 also leads to
    // AddChurnNotification.
    if (Ptr<NotificationSystem> reminders = Systems().Notification(); reminders && data.GetData("ChurnPushSwitch"))
        reminders->ChurnPushCtrl.AddChurnNotification();
    // A missing key keeps the categories that are there, but a text without usable entries clears
    // them.
    if (SFSValue categories = data.GetData("goodspagediy")) SetBagCategories(categories.ToUtfString());
    // Without the key, the usual stages come back.
    if (Ptr<TDSystem> towers = Systems().TDSys())
        towers->UpdateUnLockTowerLevelInfo(data.EnsureGetUtfString("towerUnlockStage"));
}

// Read makes each call replace both conditions, so a chapter from earlier data can't outlast data
// that leave it out. InitCreateCondData comes last so that it runs when both fields are new.
// Without the alliance system only that call is dropped; the fields are still set.
void CreateAllianceCfgModel::ParseFrom(const SFSObject& data) {
    data.Read("s", CreateAllianceSwitch).Read("tid", CreateAllianceChapterLv);
    if (Ptr<AllianceSystem> alliance = Systems().Alliance()) alliance->AllianceMgr.InitCreateCondData();
}

// The book opens by its switch and its research. UnlockLevel plays no part here; it matters only
// to TryStartGuide.
bool BigBookSwithModel::IsUnlock() const {
    constexpr int32_t bigBookResearch = 878000;
    Ptr<ScienceSystem> science = Systems().Science();
    // The order matters: science has to be checked before its level is asked for.
    return Switch && science && science->GetScienceLevel(bigBookResearch) >= 1;
}

// Starts the guide only once.
void BigBookSwithModel::TryStartGuide() {
    // The key is stored without the player's id, unlike those of the lessons in
    // LordUpgradeAniView. Accounts that share these preferences therefore share the one start.
    constexpr const char* startedKey = "section_bigbook_view";
    // The level must match exactly: with UnlockLevel 6, a main building of level 7 no longer
    // starts the guide. Returning during the tutorial stores nothing, so a later call at the same
    // level can still start it.
    if (!Switch || BaseLevel() != UnlockLevel || GuideProvider::IsInTutorial()) return;
    if (UserDefaultSecured::GetBoolForKey(startedKey)) return;
    Systems().Guide()->GuideExecutive.StartSpecificSection(Section_Index_Enum::Section_Bigbook_View);
    // Stored when the guide starts, not when it ends, so leaving it halfway doesn't bring it back.
    UserDefaultSecured::SetBoolForKey(startedKey, true);
    UserDefaultSecured::Flush();
}

void SwitchModel::ParseSwitch(const SFSObject& data) {
    data.Take("item_switch", ItemSwitch).Take("clientLogSwitches", ClientSwitches);
    data.Take("behead_effect_switch", UnGroupedSwitch.BeheadEffectSwitch)
        .Take("new_unlock_level_switch", UnGroupedSwitch.UnlockLevelSwitch)
        .Take("gdpr_switch", UnGroupedSwitch.GDPRSwitch)
        .Take("AlienDefend", UnGroupedSwitch.AlienDefendSwitch)
        .Take("server_open_timestamp", ServerOpenTimestamp)
        .Take("server_cross_open_day", ServerCrossOpenDay)
        .Take("recharge_change_days", RechargeChangeDays);
    if (SFSObject offline = data.GetSFSObject("offline")) offline.TakeFlag("s", RegionalSpreadingCodeSwitch);
    // The alliance's keys lie beside the switches at the top level, so the whole object is handed
    // on.
    if (Ptr<AllianceSystem> alliance = Systems().Alliance()) ParseAllianceSwitches(data, *alliance);
    if (SFSObject festivals = data.GetSFSObject("b_sch"))
        Systems().Player()->OwnPersonalDecoProvider.ParseInitFestival(festivals);
    if (Ptr<AirforceSystem> planes = Systems().Airforce())
        if (SFSArray tools = data.GetSFSArray("a_f_s_b")) planes->EquipCtr.UpdateCommonRefineToolData(tools);
}

void SwitchModel::ParseSwitches(const SFSObject& data) {
    // The pointers lead to fields of this very object, so the map is built anew in each call and
    // must not outlive it. A further test needs its field and a row here.
    const std::map<std::string, bool*> retainTests = {
        {"activity_switch", &RetainTest_ActivitySwitch},
        {"alliance_territory_open", &RetainTest_AllianceTerritoryOpen},
        {"capture_hero", &RetainTest_CaptureHero},
        {"exchange_show", &RetainTest_ExchangeShow},
        {"grade_show", &RetainTest_GradeShow},
        {"guide_3", &RetainTest_Guide_3},
        {"new_player_buff_exchange", &RetainTest_NewPlayerBuffExchange},
        {"virus_invite", &RetainTest_VirusInvite},
    };
    for (const SFSObject& entry : data.GetSFSArray("switches").Objects()) {
        // Names that aren't in the map are passed over, so the server may list tests that the
        // client doesn't know.
        const auto test = retainTests.find(entry.EnsureGetUtfString("name"));
        // Just 1 turns a test on; a "stat" of 2 turns it off like 0. Tests that the list doesn't
        // name keep their state, and of two entries with one name the later wins.
        if (test != retainTests.end()) *test->second = entry.EnsureGetInt("stat") == 1;
    }
}

void MixedInfo::ParseFrom(const SFSObject& data) {
    // If the key for the shield's warning is missing, the field stays as it was. It begins as
    // true, so players are warned until the server says otherwise.
    data.Take("colorblind", Colorblind).Take("scoreSwitch", ScoreSwitch).Take("destroyShieldTip", DestroyShieldTip);
    // Key and field differ in name here: "shieldAssembleMsg" is the notice of rallies against
    // monsters.
    data.Take("shieldAssembleMsg", AllianceMonsterRallySwitch).Take("visit_building_state", VisitBuildingState);
}
