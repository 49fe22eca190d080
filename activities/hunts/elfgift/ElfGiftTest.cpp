/*
 * Plays one elf gift from the page to the end of the event: the jump to the map, three strikes
 * that open the gift, the count and score on the page, the last hour without new gifts, and the
 * mail that pays for the ranking. Times are changed in the player's data on the dev server, so the
 * test logs in again before it expects the client to know them.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/elfgift/ElfGiftActivity.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/seasonal/ElfGiftTile.h"
#include "worldmap/seasonal/FestivalTest.h"

namespace {

class ElfGiftTest : public FestivalTest {
protected:
    ElfGiftTest() : FestivalTest(57162) { mJoins = false; }
};

TEST_F(ElfGiftTest, ItsPageLeadsToAGift) {
    GetActivity<ElfGift::ElfGiftActivity>()->Info.Festival =
        "easter2031";  // a live server's, of which we have no texts
    OpenEvent();
    EXPECT_TRUE(Sees("New ones in 00:") && Sees("Gifts that you have opened: 0"));
    Look("elf-page");
    Press("Ranking");
    Look("elf-ranking");
    Press("Gifts");
    Press("Find a gift");
    Arrive(SceneType::BigMap);
    // The jump has to reach the gift and open its pop-up by itself; the test taps nothing on the
    // map.
    WaitUntil([] { return bool(Sees("Elf Gift")); });
    Run(1);
    EXPECT_TRUE(Sees("Strikes until it opens: 3") && Sees("0/5"));
    Look("elf-gift");
    CloseWindows();

    const RapidVector2Int gift = Nearest(EnumTileType::ElfGiftWorldType);
    World().EnterWorldWithCheck(gift.x, gift.y);
    Run(1);
    // Each strike takes 1'000: the first two leave 2'000 and 1'000, and the third, sent below,
    // removes the tile.
    for (const int32_t health : {2'000, 1'000}) {
        SendTroopsTo(gift, EnumMarchMethodType::MethodElfGift);
        EXPECT_EQ(At<ElfGiftTileModel>(gift)->CurrentHp.Value(), health) << "he sees what his strike has done";
    }
    SendTroopsTo(gift, EnumMarchMethodType::MethodElfGift);
    EXPECT_FALSE(At<ElfGiftTileModel>(gift)) << "an opened gift disappears";
    Look("elf-gone");
    // The opened gift and its score must come back from the server, not from what the client
    // remembered.
    Relogin();
    OpenEvent();
    EXPECT_TRUE(Sees("Gifts that you have opened: 1") && Sees("Your score: 30"));
    const auto isGift = [](const DevValue& tile) { return tile["t"] == EnumTileType::ElfGiftWorldType; };
    EXPECT_EQ(std::ranges::count_if(std::as_const(Player().Kingdom())["tiles"], isGift), 3) << "until the next hour";

    // Ten minutes in milliseconds: too short for another round of gifts, so the page must show the
    // last text and no countdown.
    Player()["activity"].Get("id", 57162)["endTime"] = Player().Now() + 600'000;
    Relogin();
    OpenEvent();
    EXPECT_TRUE(Sees("The last gifts of this event") && !Sees("New ones in"));
    Look("elf-last");

    const RapidVector2Int next = Nearest(EnumTileType::ElfGiftWorldType);
    // The event ends before the troops set out. The test waits for the march to finish, then logs
    // in so that the closing mail is there to be found.
    Player()["activity"].Get("id", 57162)["endTime"] = Player().Now();
    SendTroopsTo(next, EnumMarchMethodType::MethodElfGift);
    WaitUntil([] { return World().MarchController().GetMyRunningMarchCount() == 0; }, 120);
    Relogin();
    EXPECT_TRUE(std::as_const(Player().Kept)["mails"].Find("title", "activity_name_162"))
        << "his place pays at the end";
}

}  // namespace
