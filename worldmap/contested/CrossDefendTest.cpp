#include "foundation/utils/time/TimeHelper.h"
#include "worldmap/contested/CrossDefend.h"
#include "worldmap/core/MapTest.h"

namespace {

using enum EnumSmallThroneInfoStatus;

class CrossDefendTest : public MapTest {
protected:
    static constexpr RapidVector2Int alliances{571, 655};
};

TEST_F(CrossDefendTest, AnAlliancesOwnIsSafeInItsHands) {
    Enter();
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
    EXPECT_EQ(tell("Ann", "Bears", 0), Occupied);
}

}  // namespace
