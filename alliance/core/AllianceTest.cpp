/*
 * Tests the alliance's record, its event log, the memory of applications and the choice of a
 * suggested alliance. The record and the suggestion are checked on models built from JSON by
 * AllianceOf, apart from the player's own alliance. The log is fed events directly, and the
 * applications run against the test's server, with skipped days and new logins.
 */
#include "alliance/core/AllianceCommon.h"
#include "alliance/core/AutoShowAllianceChecker.h"
#include "devserver/PlayTest.h"

namespace {

using AllianceTest = PlayTest;

Ref<AllianceModel> AllianceOf(std::string_view json) {
    auto alliance = Make<AllianceModel>();
    alliance->ParseFrom(SFSObject::FromJson(json));
    return alliance;
}

TEST_F(AllianceTest, ARecordKeepsSomeKeysAndResetsOthers) {
    const auto alliance = AllianceOf(R"({"uid": "a", "alliancename": "Oak", "rank": 3, "icon": "Allance_flay",
        "fightpower": 1234.9, "jointime": 5999, "helpcount": 2, "applyCount": 4, "language": "7"})");
    // The grey flag becomes "Ocean", the fraction of 1234.9 is cut off, and 5999 milliseconds
    // become 5 whole seconds.
    EXPECT_EQ(std::tie(alliance->Icon, alliance->Fightpower, alliance->JoinTime), std::tuple("Ocean", 1234, 5));
    EXPECT_EQ(alliance->CountryIcon, "0black") << "a language without a row";
    // An empty message shows the difference: fields read with Take keep their values, those read
    // with Read fall back to empty or 0.
    alliance->ParseFrom(SFSObject());
    EXPECT_EQ(std::tie(alliance->UId, alliance->Rank, alliance->ApplyCount.Value()), std::tuple("a", 3, 4));
    EXPECT_EQ(std::tie(alliance->Name, alliance->Helpcount.Value()), std::tuple("", 0));
}

TEST_F(AllianceTest, TheLogWritesEachEventOnceTheNewestFirst) {
    // Missing parameters are written as 0, and a tile that can't be read gives an empty text, but
    // both events still enter the log.
    const std::pair<const char*, const char*> events[] = {
        {R"("t": 1, "p": ["u", "Ada", "12", "34", "IRN", "Greta"])",
         "(IRN)Greta has plundered the city of Ada at 12,34."},
        {R"("t": 1)", "(0)0 has plundered the city of 0 at 0,0."},
        {R"("t": 9, "p": ["Ada", "14", "2"])", "Ada has placed the Fortress 2."},
        {R"("t": 9, "p": ["Ada", "42", "x", "3", "8193"])", "Ada has placed a level 3 Super Weapon at 1:2."},
        {R"("t": 10, "p": ["Ada", "no tile"])", ""},
        {R"("t": 12, "p": ["3"])", "The Alliance Farm is used up and has been taken down."},
        {R"("t": 14, "p": ["Ada", "8193", "Kira", "Lars"])", "A rally is attacking Ada at (1,2): Kira,Lars"},
    };
    AllianceEventDataProvider& log = Alliances::System().Events;
    int32_t time = 0;
    for (const auto& [keys, text] : events) {
        // Each row gets its own "ct", so that only the repeated call below counts as a duplicate.
        const SFSObject event = SFSObject::FromJson(std::string("{") + keys + Format(R"(, "ct": {0})", ++time) + "}");
        log.HandleNewAllianceEvent(event);
        log.HandleNewAllianceEvent(event);
        // Index 0 must be the event just sent, as the newest stands first.
        EXPECT_EQ(log.EventList[0]->DisplayContent, text);
    }
    // Type 15 adds nothing, so the count stays at the seven rows above. The missing "p" isn't the
    // reason, since the second row lacks it too and is logged.
    log.HandleNewAllianceEvent(SFSObject::FromJson(R"({"t": 15, "ct": 99})"));
    EXPECT_EQ(log.EventList.Count(), time);
}

TEST_F(AllianceTest, EachApplicationKeepsItsOwnTwoDays) {
    Alliances::System().AllianceMgr.ApplyJoinAlliance("a2", true);
    Run(1);
    // With the application gone from the server, only the client's own saved note can still tell
    // of it after the new login.
    Server->Kingdom(1)["alliances"].Get("uid", "a2").Remove("applications");  // refused without a word
    Skip(TimeHelper::ONE_DAY);
    Relogin();
    Alliances::System().AllianceMgr.ApplyJoinAlliance("a4", true);
    Run(1);
    Server->Kingdom(1)["alliances"].Get("uid", "a4").Remove("applications");
    Relogin();
    // The application to a2 is one day old here. The later one to a4 must neither erase nor renew
    // it.
    EXPECT_TRUE(Alliances::System().AllianceMgr.IsAllianceAppliedIn2Days("a2"));
    Skip(TimeHelper::ONE_DAY);
    Relogin();
    // Now a2 has had its two days, while a4 is at one. A single date shared by both would fail one
    // of these checks.
    EXPECT_FALSE(Alliances::System().AllianceMgr.IsAllianceAppliedIn2Days("a2"));
    EXPECT_TRUE(Alliances::System().AllianceMgr.IsAllianceAppliedIn2Days("a4"));
}

TEST_F(AllianceTest, TheLargestOpenAllianceOfHisLanguageIsSuggested) {
    const auto with = [](int32_t members, int32_t recruit = 1, const char* language = "115601") {
        const auto alliance = AllianceOf(R"({"maxMember": 50})");
        std::tie(alliance->CurMember, alliance->Recruit, alliance->Language) = std::tie(members, recruit, language);
        return alliance;
    };
    // The first doesn't recruit openly and the second has another language, so both drop out
    // although they are the largest.
    const RefList<AllianceModel> all = {with(49, 0), with(48, 1, "105240"), with(45), with(46), with(45)};
    // Five free places of 50 allow at most 45 members, which excludes the one with 46. Of the two
    // with 45 the first wins, as only a larger one replaces it.
    EXPECT_EQ(AutoShowAllianceChecker::TryFindAlliance(all, true), all[2]);
    // Without the need for room, 46 members beat 45.
    EXPECT_EQ(AutoShowAllianceChecker::TryFindAlliance(all, false), all[3]);
}

}  // namespace
