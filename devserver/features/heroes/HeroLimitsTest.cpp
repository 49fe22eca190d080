/*
 * Exchanges a hero while no client hero system is running and checks that its stars and level are
 * cut to what the new kind allows.
 */
#include "devserver/ServerTest.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "heroes/core/HeroSystem.h"

namespace {

using HeroLimitsTest = ServerTest;

// The game server also runs without a client.
TEST_F(HeroLimitsTest, AreKnownWithoutTheClientsHeroes) {
    constexpr int32_t sixStars = 2097, fourStars = 2003;
    ASSERT_FALSE(Systems().Hero());
    const std::string uuid = DevHeroes::AddHero(Player(), sixStars, 6, 150)["uuid"].Text();
    const DevValue hero = DevHeroes::ExchangeHero(Player(), uuid, fourStars).Hero;
    // The hero came with 6 stars at level 150; the new kind stops at 4 stars and level 60.
    EXPECT_EQ(hero["star"].Int(), 4);
    EXPECT_EQ(hero["level"].Int(), 60);
    EXPECT_FALSE(Player()["herolist"].Find("uuid", uuid));
}

}  // namespace
