/*
 * Plays for and around bastions on the real map, with two sources of data. The first test lets the
 * dev server run its own bastion through protection, capture and hourly points. The other two feed
 * hand-made tiles to the client with Tell and check what status it derives or which request it
 * sends. The status hangs on the clock, so the tests either move the time or choose an end time
 * relative to now.
 */
#include "devserver/features/worldmap/DevMarches.h"
#include "engine/time/Clock.h"
#include "foundation/utils/time/TimeHelper.h"
#include "worldmap/contested/CrossDefend.h"
#include "worldmap/core/MapTest.h"

namespace {

using enum EnumSmallThroneInfoStatus;

class CrossDefendTest : public MapTest {
protected:
    static constexpr RapidVector2Int bastion{575, 640}, alliances{571, 655};
};

TEST_F(CrossDefendTest, IsSafeUntilItsTimeIsOverAndThenFoughtFor) {
    Enter();
    TapTile(bastion);
    EXPECT_TRUE(Sees("Kingdom Bastion") && Sees("Info"));
    EXPECT_FALSE(Sees("Attack"));
    Press("Info");
    Run(1);
    EXPECT_TRUE(Sees("Protection") && Sees("None") && Sees("hold it for 1 h. Then it is safe for 2 h"));
    Look("bastion-window");
    CloseWindows();

    TapTile(bastion);
    // In seconds: enough to pass the end of the protection, while the pop-up opened just before
    // stays open.
    Skip(1'300);
    Run(2);
    EXPECT_EQ(At<CrossDefendTileModel>(bastion)->SmallThroneInfoStatus(), Occupied);
    EXPECT_TRUE(std::ranges::any_of(AllSent("world.get"), [](const SFSObject& ask) {
        // Type 1 is SinglePointUpdate. Requests for the tiles around the view share the name
        // "world.get" but send type 0, so they don't count here.
        return ask.GetInt("type") == 1 && ask.GetInt("x") == bastion.x && ask.GetInt("y") == bastion.y;
    })) << "only the game server knows what comes next";
    EXPECT_TRUE(Sees("Rally")) << "its pop-up was open all the time";
    EXPECT_FALSE(Sees("Scout"));
    CloseWindows();
    DevMarches::Send(Player(), {.Point = DevWorld::PointOf(bastion), .Soldiers = {{107000, 500}}, .IsAtOnce = true});
    Run(2);
    Look("bastion-held");
    TapTile(bastion);
    EXPECT_TRUE(Sees(Player()["user"]["name"].Text()) && Sees("Troops"));

    const auto points = [this] { return std::as_const(Player().Kept)["scores"]["normal"]["total"].Long(); };
    // Read once the troops hold the bastion, so both expectations count from the same start: 2
    // hours give 1,000 points, and 3 more make it 2,500.
    const int64_t before = points();
    Skip(2 * 3'600);
    Run(1);
    EXPECT_EQ(points(), before + 2 * 500) << "for each hour";
    Clock::SetUtcMs(Clock::UtcMs() + 3 * 3'600'000);
    Run(1);
    EXPECT_EQ(points(), before + 5 * 500) << "also of those in which nobody has played";
}

TEST_F(CrossDefendTest, AnAlliancesOwnIsSafeInItsHands) {
    Enter();
    // A holder is always put in the alliance "Wolves". So the owner "Wolves" makes him one of the
    // owners, and "Bears" makes him a stranger who holds their building.
    const auto tell = [&](const std::string& holder, const std::string& owner, int32_t seconds) {
        const auto end = static_cast<int32_t>(TimeHelper::GetWorldTimestampInSec() + seconds);
        Tell({Tile(alliances, 71,
                   {{"o", holder}, {"afn", holder.empty() ? "" : "Wolves"}, {"ab", owner}, {"end_time", end}})});
        Frames(3);
        return At<CrossDefendTileModel>(alliances)->SmallThroneInfoStatus();
    };
    EXPECT_EQ(tell("", "Bears", 60), Protect);
    EXPECT_EQ(tell("Ann", "Wolves", 60), Protect);
    EXPECT_EQ(tell("Ann", "Bears", 60), Battle);
    TapTile(alliances);
    EXPECT_TRUE(Sees("Alliance Bastion") && Sees("Ann") && Sees("Scout"));
    Look("bastion-battle");
    // With no seconds left the same stranger no longer fights for it: Battle turns into Occupied.
    EXPECT_EQ(tell("Ann", "Bears", 0), Occupied);
}

TEST_F(CrossDefendTest, AWarThatEndedOutOfSightIsAskedFor) {
    Enter();
    TapTile(alliances);
    CloseWindows();
    const auto requests = [&] {
        return std::ranges::count_if(AllSent("world.get"), [](const SFSObject& ask) {
            return ask.GetInt("type") == 1 && ask.GetInt("x") == alliances.x && ask.GetInt("y") == alliances.y;
        });
    };
    // Counted only after the tap, so that a request made by opening the tile isn't taken for the
    // one expected below.
    const auto before = requests();
    const auto end = static_cast<int32_t>(TimeHelper::GetWorldTimestampInSec() - 60);
    // An alliance arena's centre in its place. Unlike a bastion, it keeps its state when the time is up.
    Tell({Tile(alliances, 83, {{"status", Battle}, {"end_time", end}})});
    Run(1);
    EXPECT_EQ(requests(), before + 1);
}

}  // namespace
