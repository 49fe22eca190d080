/*
 * Plays the block list through its view and its chat commands against the test server. One test
 * blocks and unblocks a player and looks again after a new login, the other checks that a reply
 * still counts when the view that asked for it is gone.
 */
#include "devserver/PlayTest.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "net/NetSystem.h"
#include "settings/blocklist/ChatShieldDataController.h"
#include "settings/blocklist/ChatShieldUnlockView.h"

namespace {

class BlockListTest : public PlayTest {
protected:
    static constexpr const char *bruno = "200003", *carla = "200004";  // the settled player has blocked Bruno
};

TEST_F(BlockListTest, PlayersAreBlockedAndUnblocked) {
    // Set before the block, so that the new entry carries the tag and the row reads "(OAK)Carla".
    Server->Player(carla)["user"]["abbr"] = "OAK";
    BlockList().SendChatShieldLock(carla);
    WaitUntil([] { return Sees("You no longer see messages from Carla."); });
    EXPECT_TRUE(BlockList().IsShield(carla));

    Run(5);  // the toast goes
    ChatShieldUnlockView::Open();
    WaitUntil([] { return Sees("(OAK)Carla"); });
    EXPECT_TRUE(Sees(std::to_string(TotalPower(Server->Player(carla)))));
    Look("block-list");

    // Read before the press, since GetUuid returns an empty string once the entry is gone.
    const std::string entry = BlockList().GetUuid(carla);
    Press("Unblock", "Carla");
    EXPECT_EQ(Sent("chat.unlock").GetUtfString("uuid"), entry);
    EXPECT_TRUE(Sees("You see messages from Carla again."));
    EXPECT_FALSE(Sees("(OAK)Carla"));

    // A new login shows that the change outlasts the session, and that the other entry was left
    // alone.
    Relogin();
    EXPECT_FALSE(BlockList().IsShield(carla));
    EXPECT_TRUE(BlockList().IsShield(bruno));
}

TEST_F(BlockListTest, RepliesCountAfterTheViewHasClosed) {
    // The delay of two seconds lets the view close before its reply arrives.
    Server->Answer("chat.shield.list", {.delay = 2});
    ChatShieldUnlockView::Open();
    PressBack();
    WaitUntil([] { return BlockList().IsGetInfo; });

    ChatShieldUnlockView::Open();
    Press("Unblock");
    EXPECT_FALSE(BlockList().IsShield(bruno));
    PressBack();
    // Still one request after two openings: the second used the list that was already there.
    EXPECT_EQ(AllSent("chat.shield.list").size(), 1u);

    // An empty list says so once all replies are there. After a lost line, it waits 15 seconds for them.
    Server->Answer("client.debug", {.times = 0});
    Systems().Net()->SendClientDebugCommand("lost", "");
    Run(18);
    Gallery({{"block-list-empty", &ChatShieldUnlockView::Open, "You have blocked nobody."}});
}

}  // namespace
