/*
 * Sends orders that a client would normally not offer and checks that the server turns them down,
 * with a similar order that it accepts next to them, so that a refusal can't come from a malformed
 * command. IsAccepted reduces the server's answer to yes or no, while the tests change the
 * player's data directly between the orders. Each test logs in first, and its later steps build on
 * the state that the earlier ones left.
 */
#include "config/types/ItemIds.h"
#include "devserver/ServerTest.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "heroes/core/HeroDefines.h"
#include "net/Command.h"

namespace {

class OldPagesTest : public ServerTest {
protected:
    // A refusal and an answer that takes more than three frames both count as false.
    static bool IsAccepted(Command command) {
        bool isAccepted = false;
        command.OnErrorDetail([](const SFSObject&) {}).Send([&](const SFSObject&) { isAccepted = true; });
        Frames(3);
        return isAccepted;
    }
    // Refers to the player's own data, so writing through it changes what the server sees. The
    // building must exist, for the result of Find isn't checked.
    DevValue& Building(EnumBuildingType type) { return *Player()["building"].Find("itemId", type); }
};

// A page that was open, or a forged order, asks for what the client no longer offers.
TEST_F(OldPagesTest, OrderOnlyWhatIsStillThere) {
    LogIn();
    const SFSObject cards = SFSObject::FromJson(R"({"h_exp_l": [{"i": 9000, "c": 1}]})");
    const auto growsAs = [&](EnumHeroStatus status) {
        DevHeroes::AnyHero(Player(), "hero-1")["status"] = status;
        return IsAccepted(Command("hero.levelup")
                              .PutUtfString("uuid", "hero-1")
                              .PutSFSArray("h_exp_l", cards.GetSFSArray("h_exp_l")));
    };
    EXPECT_FALSE(growsAs(EnumHeroStatus::Captured_Not_Death));
    EXPECT_FALSE(growsAs(EnumHeroStatus::Death));
    EXPECT_TRUE(growsAs(EnumHeroStatus::Expeditions));

    const auto trains = [] {
        return IsAccepted(Command("army.add").PutUtfString("id", "107000").PutInt("num", 1).PutBool("gold", false));
    };
    // The same order is sent under both values, so this field alone decides the outcome.
    DevValue& state = Building(EnumBuildingType::BARRACK1)["opType"];
    state = 5;  // packed
    EXPECT_FALSE(trains());
    state = 0;
    EXPECT_TRUE(trains());

    const auto isPacked = [this](EnumBuildingType type) {
        return IsAccepted(Command("build.pack.up").PutUtfString("uuid", Building(type)["uuid"].Text()));
    };
    EXPECT_FALSE(isPacked(EnumBuildingType::MAIN));
    EXPECT_TRUE(isPacked(EnumBuildingType::FOOD));
}

TEST_F(OldPagesTest, PayTheWholePriceWithWhatIsMeantForIt) {
    LogIn();
    const auto rises = [this](int32_t gold) {
        constexpr int32_t atOnce = 1;
        return IsAccepted(Command("build.upgrade")
                              .PutUtfString("uuid", Building(EnumBuildingType::FOOD)["uuid"].Text())
                              .PutInt("gold", atOnce)
                              .PutInt("show_gold", gold));
    };
    EXPECT_FALSE(rises(1));
    EXPECT_TRUE(rises(1000));

    const auto announces = [] {
        return IsAccepted(Command("chat.notice")
                              .PutUtfString("msg", "Hello")
                              .PutUtfString("itemId", std::to_string(ItemIds::Wood10K)));
    };
    // All horns go and another item comes in, so the refusal shows that owning the item named in
    // the order isn't enough.
    Player().Take({DevReward::Goods(ItemIds::Horn, Player().Item(ItemIds::Horn)["count"].Int())});
    Player().Give({DevReward::Goods(ItemIds::Wood10K, 1)});
    EXPECT_FALSE(announces());
    Player().Give({DevReward::Goods(ItemIds::Horn, 1)});
    EXPECT_TRUE(announces());
}

}  // namespace
