/*
 * Plays through the settings as a player would, by pressing, typing and scrolling. The tests then
 * check three things: what was sent to the test server, what is on the screen, and what the
 * systems hold. Server->Answer prepares a refusal, a delay or a lost reply for a command, and Run
 * and WaitUntil let time pass so that replies can arrive. A Relogin in the middle shows which
 * changes were really kept.
 */
#include "app/AppBase.h"
#include "app/localization/LocalizationService.h"
#include "devserver/ContentServer.h"
#include "devserver/PlayTest.h"
#include "engine/time/Zone.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "settings/InnerSettingView.h"
#include "settings/RedemptionCodeView.h"
#include "settings/SettingController.h"
#include "settings/SettingSystem.h"
#include "settings/SettingView.h"
#include "ui/controls/ResultPicture.h"

namespace {

class SettingsTest : public PlayTest {
protected:
    static void OpenEntry(const std::string& name) {
        SettingView::Open();
        Press(name);
    }
    // The free function finds the current SettingSystem on each call, so this can also be asked
    // after a Relogin.
    static bool Likes(EnumUserPreference type) { return GetPreferValue(type); }
};

TEST_F(SettingsTest, OptionsActAtOnceAndStay) {
    EXPECT_TRUE(SeesNode("ChapterTaskNode"));
    Press("More");
    Press("Settings");
    Press("Options");
    Look("settings-options");
    Tap("ToggleBtn", "Music");
    EXPECT_FALSE(Likes(EnumUserPreference::BackgroundMusic));
    Tap("ToggleBtn", "Quest hints");
    Press("60");
    EXPECT_EQ(AppBase::TargetFrameRate(), 60);
    ScrollTo("Colour-blind mode");
    Tap("ToggleBtn", "Colour-blind mode");
    EXPECT_EQ(Sent("colorblind.set").GetInt("set"), 1);
    ScrollTo("Friends");
    Press("Friends");
    // This preference is a choice and not a switch, so its number is sent as it is: 1 for Friends.
    EXPECT_EQ(Sent("visit.building.state.set").GetInt("state"), 1);
    Look("settings-options-end");

    Relogin();
    // This node was there at the start; the quest hints were switched off above.
    EXPECT_FALSE(SeesNode("ChapterTaskNode"));
    EXPECT_FALSE(Likes(EnumUserPreference::BackgroundMusic));
    // ServerValues fills this preference from the same switch that IsDaltonModeOn reads, so after
    // the login both must say on.
    EXPECT_TRUE(Likes(EnumUserPreference::DaltonStyle));
    EXPECT_TRUE(Systems().Setting()->Controller.IsDaltonModeOn());
    EXPECT_EQ(Systems().Setting()->Controller.GetPrefer(EnumUserPreference::VisitBuilding)->GetIntValue(), 1);
    EXPECT_EQ(AppBase::TargetFrameRate(), 60);
}

TEST_F(SettingsTest, ARefusedSwitchGoesBackAndALateAnswerSetsItAgain) {
    OpenEntry("Options");
    ScrollTo("Shield warning");
    Server->Answer("destroy.shield.tip.set", {.errorCode = "player_not_found"});
    Tap("ToggleBtn", "Shield warning");
    // Gives the refusal time to arrive. The end of the request then puts the old value back.
    Run(3);
    EXPECT_TRUE(Likes(EnumUserPreference::DestroyShieldTips));
    // SettingController writes this switch only when a reply is accepted, so a refusal must leave
    // it alone.
    EXPECT_TRUE(Tuning().MixedInfo.DestroyShieldTip);
    Press("OK");

    Server->Answer("destroy.shield.tip.set", {.delay = 20});
    Tap("ToggleBtn", "Shield warning");
    // The reply takes 20 and only 18 have passed, but the request has ended already, so the old
    // value is shown again.
    Run(18);
    EXPECT_TRUE(Likes(EnumUserPreference::DestroyShieldTips));
    // Now 18 + 4 = 22 have passed and the reply is in. OnAccepted finds no pending change and sets
    // the new value after all.
    Run(4);
    EXPECT_FALSE(Likes(EnumUserPreference::DestroyShieldTips));
}

TEST_F(SettingsTest, ALostLineTakesBackNothing) {
    SettingController& settings = Systems().Setting()->Controller;
    const Ref<UserPreference> visits = settings.GetPrefer(EnumUserPreference::VisitBuilding);
    settings.SetValue(visits, 2);
    // This change has to be confirmed before the line is lost, as the end of the test expects it
    // to last.
    Run(1);
    Server->Answer("colorblind.set", {.drop = "unknown"});  // done, but he isn't told
    settings.SetIsEnable(settings.GetPrefer(EnumUserPreference::DaltonStyle), true);
    // This switch doesn't follow the tap, so the wait ends only when the client has learned the
    // server's state.
    WaitUntil([&] { return settings.IsDaltonModeOn(); });
    EXPECT_TRUE(Likes(EnumUserPreference::DaltonStyle));
    EXPECT_EQ(visits->GetIntValue(), 2);
}

TEST_F(SettingsTest, SilenceAndNotificationsExcludeEachOther) {
    OpenEntry("Notifications");
    Look("settings-notifications");
    ScrollTo("Silence");
    // While the server hasn't sent its value, it does nothing.
    const Ptr<UserPreference> silence = Systems().Setting()->Controller.GetPrefer(EnumUserPreference::CloseAll);
    // With the value taken out, SetValue has nothing to change and sends no command. It is kept to
    // be put back below.
    const auto told = std::exchange(silence->Value, {});
    Tap("ToggleBtn", "Silence");
    Run(1);
    EXPECT_FALSE(Sent("parse.push.set"));
    silence->Value = told;
    Tap("ToggleBtn", "Silence");
    Run(1);
    EXPECT_EQ(AllSent("parse.push.set").size(), 9u);  // itself, and the eight that it switches off
    EXPECT_FALSE(Likes(EnumUserPreference::Reward));
    // Switching a single one on again must also end the silence.
    Tap("ToggleBtn", "Rewards");
    Run(1);
    EXPECT_TRUE(Likes(EnumUserPreference::Reward));
    EXPECT_FALSE(Likes(EnumUserPreference::CloseAll));
    Relogin();
    EXPECT_TRUE(Likes(EnumUserPreference::Reward));
    EXPECT_FALSE(Likes(EnumUserPreference::CloseAll));
    // The silence switched this one off, and its end doesn't bring it back: only Rewards was
    // tapped.
    EXPECT_FALSE(Likes(EnumUserPreference::AllianceChat));
}

TEST_F(SettingsTest, QuietHoursAreThoseOfThePlayersClock) {
    // This notation turns the sign round: -7 is seven hours ahead of UTC. Daylight saving adds one
    // more from October to April.
    Zone::Set("WST-7WDT,M10.1.0,M4.1.0");  // in November eight hours ahead, one by daylight saving
    OpenEntry("Notifications");
    EXPECT_TRUE(Sees("06:00"));  // 22:00 in UTC
    Tap("ToggleBtn", "Quiet hours");
    // From 22:00 to 07:00 in UTC: (420 - 1320 + 1440) % 1440 = 540 minutes, which is nine hours.
    WaitUntil([] { return Sees("9h"); });
    Look("settings-quiet-hours");
    Press("OK");

    Tap("Texts", "Quiet hours");
    Type("07", "StartHour");
    Type("30", "StartMinutes");
    Look("settings-hours");
    Tap("mBtnConfirm");
    // 07:30 on his clock is eight hours ahead, so in UTC it is 23:30 on the day before: 450 - 480
    // + 1440 = 1410 minutes.
    EXPECT_EQ(Sent("parse.push.set").GetUtfString("st"), "2330");
    // Only the start was changed, so the end is still 07:00 in UTC.
    WaitUntil([] { return Sees("23:30 to 07:00"); });
    Press("OK");
    EXPECT_TRUE(Sees("07:30"));
    // The zone holds for the whole program, so it is reset for the tests that follow.
    Zone::Set(nullptr);
}

TEST_F(SettingsTest, WithoutAHelpDeskHeIsToldSo) {
    OpenEntry("Help");
    WaitUntil([] { return Sees("The help desk opens on phones and tablets only."); });
}

TEST_F(SettingsTest, ACodeCountsOnce) {
    OpenEntry("Gift code");
    // The space at the end is there on purpose: the code must count all the same.
    Type("welcome ");
    Press("Redeem");
    WaitUntil([] { return Sees("Here is your gift"); });
    Look("settings-code");
    Run(4);  // the toast goes
    Press("Tap to continue");
    // The field hasn't been typed into again, so this sends the same code a second time.
    Press("Redeem");
    WaitUntil([] { return Sees("used already"); });
    Type("NONSENSE");
    Press("Redeem");
    WaitUntil([] { return Sees("no such code"); });
}

TEST_F(SettingsTest, TheOtherLanguageTakesALogin) {
    OpenEntry("Language");
    Look("settings-language");
    Press("简体中文");
    Press("OK");
    Run(1);
    ComeHome();
    EXPECT_TRUE(LocalizationService::Instance().IsSimpleChinese());
    EXPECT_TRUE(Sees("更多"));
    SettingView::Open();
    Run(0.5);
    Look("settings-chinese");
    EXPECT_EQ(ResultPicture(/*won=*/true), "Rts_Victory_zh_CN");
    // Set directly and without a login, which is enough here because the picture is chosen when it
    // is asked for.
    LocalizationService::Instance().SetCurrentLanguageAbbr("de");
    EXPECT_EQ(ResultPicture(/*won=*/false), "Rts_Failure_en") << "there is no German one";
}

class SettingsDownloadTest : public SettingsTest {
protected:
    // The constructor runs before SetUp and the test itself, so the flag is set in time for both.
    SettingsDownloadTest() { Downloads = true; }
};

TEST_F(SettingsDownloadTest, EverythingIsFetchedAfterAStop) {
    OpenEntry("Download");
    Look("settings-download");
    ContentServer::HoldsBack = true;  // or all is there before he stops it
    Press("Download all");
    EXPECT_TRUE(Sees("Downloading"));
    Look("settings-downloading");
    // The first step back only brings a warning; it takes the second and a confirmation to stop
    // the download.
    PressBack();
    EXPECT_TRUE(Sees("The download stops")) << "nobody leaves by mistake";
    PressBack();
    Press("Stop");
    Press("OK");
    Press("Download all");
    // Let go only after the second start, so that this one really has something to fetch.
    ContentServer::HoldsBack = false;
    WaitUntil([] { return Sees("nothing left to download"); }, 600);
    Look("settings-downloaded");
}

TEST_F(SettingsTest, PlayersAreFoundAndBlocked) {
    OpenEntry("Search");
    Look("settings-search");
    Type("ca");
    Press("Search");
    // Two letters are too few, so nothing may reach the server.
    EXPECT_FALSE(Sent("search.player"));
    Type("carl");
    Press("Search");
    WaitUntil([] { return Sees("Carla"); });
    Look("settings-search-found");
    Press("Carla");
    Look("settings-commander");
    Press("Block");
    Press("OK");
    WaitUntil([] { return Sees("You no longer see messages from Carla."); });
    // The block is sent with the player's id and not with the name that was typed.
    EXPECT_EQ(Sent("chat.lock").GetUtfString("uid"), "200004");
    Run(4);
    Press("Alliances");
    Type("oak");
    Press("Search");
    Run(2);
    Look("settings-search-alliances");
}

TEST_F(SettingsTest, AnOfficerFindsMembersAndMayRemoveLowerOnes) {
    JoinAlliance("a1", /*rank=*/4);
    Run(1);
    Relogin();
    OpenEntry("Search");
    // The last field says whether the member ranks below the officer. Priya does, so her window
    // offers the removal; Carla doesn't, so hers must not.
    for (const auto& [typed, name, isLower] : {std::tuple("priy", "Priya", true), std::tuple("carl", "Carla", false)}) {
        Type(typed);
        Press("Search");
        WaitUntil([&] { return Sees(name); });
        Press(name);
        EXPECT_EQ(bool(SeesNode("BtnKickOut")), isLower) << name;
        PressBack();
    }
}

TEST_F(SettingsTest, AFurtherPageIsPulled) {
    constexpr int32_t twins = 25;  // a page has 20
    for (int32_t i = 1; i <= twins; ++i) {
        // Their ids run from 400001 to 400025, and they share the beginning of their names, so one
        // search finds them all.
        DevPlayer& twin = Server->Player(std::to_string(400000 + i));
        twin["user"]["name"] = "Twin-" + std::to_string(i);
    }
    OpenEntry("Search");
    Type("twin");
    Press("Search");
    WaitUntil([] { return Sees("Twin-1"); });
    // The last row of the first page. Twin-25 is on the second, so the list must have asked for
    // more by then.
    ScrollTo("Twin-20");
    ScrollTo("Twin-25");
    // 20 on the first page and 5 on the second make 25, so a third request would be one too many.
    EXPECT_EQ(AllSent("search.player").size(), 2u);
    EXPECT_TRUE(Sees("That is all"));
}

TEST_F(SettingsTest, ABirthdayIsEnteredOnce) {
    OpenEntry("Account");
    Look("settings-account");
    Type("2", "mInputMonth");
    // February 30 is in no year. The 29th is taken, since the date is sent without a year.
    Type("30", "mInputDay");
    Press("Save");
    EXPECT_TRUE(Sees("There is no such day."));
    Type("29", "mInputDay");
    Press("Save");
    Press("OK");
    WaitUntil([] { return Systems().Player()->Birthday_Day == 29; });
    // The month comes first and both have two digits, so 2 goes out as "02".
    EXPECT_EQ(Sent("bind.birthday.date").GetUtfString("date"), "02|29");
    // Once the date is kept, the button is gone, so it can't be entered a second time.
    EXPECT_FALSE(Sees("Save"));
    Relogin();
    EXPECT_EQ(Systems().Player()->Birthday_Month, 2);
}

TEST_F(SettingsTest, AModeratorClaimsHisGold) {
    // Sent directly, because a player who is no moderator has no entry that leads to that window.
    // So this checks the server's own refusal.
    for (const char* command : {"mod.get.gold", "mod.set"}) {
        std::string refusal;
        Command(command).PutUtfString("uid", "200004").OnError([&](const std::string& code) { refusal = code; }).Send();
        Run(1);
        EXPECT_EQ(refusal, "110094") << command << " is only for moderators";
    }
    Player()["user"]["gmFlag"] = 4;
    // The flag was changed on the server's side; the login brings it to the client, where IsMod
    // then shows the entry.
    Relogin();
    const int64_t gold = Player().Gold();
    OpenEntry("Moderators");
    WaitUntil([] { return bool(Sees("Claim gold")); });
    Run(1);
    Press("Claim gold");
    WaitUntil([&] { return Player().Gold() == gold + 200; });
    WaitUntil([] { return Sees("Next gold in"); });
    Look("settings-moderator");
    Press("Name a moderator");
    Type("1", "mInputServer");
    Type("Carla", "mInputName");
    Press("Search");
    WaitUntil([] { return SeesNode("mPlayerInfoCell"); });
    Look("settings-name-moderator");
    Tap("mBtnBuff");
    WaitUntil([] { return Sees("You can name 3 more."); });
    Press("List of moderators");
    Press("Northmarch");
    WaitUntil([] { return Sees("Carla"); });
    Look("settings-moderators");
    PressBack();
    // Opened a second time, as the list has to fill again and not only at the first visit.
    Press("List of moderators");
    Press("Northmarch");
    WaitUntil([] { return Sees("Carla"); });
}

TEST_F(SettingsTest, Gallery) {
    // No list of preferences has this one yet.
    static constexpr UserPreferenceSpec advertising = {EnumUserPreference::CustomAd, EnumUserPreferGroup::Normal,
                                                       "163854", nullptr};
    Gallery({
        {"settings", &SettingView::Open, "World time"},
        {"settings-flyer", [] { RedemptionCodeView::Open(RedemptionCodeView::EnumCodeType::enRegionalSpreadingCode); },
         "Flyer code"},
        {"settings-advertising",
         [] {
             // The view gets its list directly, as no group would yield this preference.
             InnerSettingView::Open(EnumUserPreferGroup::Normal)->ShowPreferences({Make<UserPreference>(advertising)});
         },
         "Advertisements"},
    });
}

}  // namespace
