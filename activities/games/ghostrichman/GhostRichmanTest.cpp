/*
 * Plays the dice board from login to claim against a development server and checks both the screen
 * and the client's model. State() writes the player's record on the server, whereas Held() and
 * AllHeld() read what the client believes, so a passing check shows that the two agree. Most
 * records are set before the event is opened, because its data is fetched from there on.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/games/ghostrichman/ActivityGhostRichman.h"
#include "devserver/PlayTest.h"

namespace {

class GhostRichmanTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57202}; }
    static GhostRichman::ActivityGhostRichman& Event() { return *GetActivity<GhostRichman::ActivityGhostRichman>(); }
    // The count comes from the client's model, not from State().
    static int64_t Held(int32_t material) { return Event().GameModel.Material(material)->Count.Value(); }
    static int64_t AllHeld() { return Held(1) + Held(2) + Held(3) + Held(4); }
    DevValue& State() { return Player().Kept["activities"]["57202"]; }
};

TEST_F(GhostRichmanTest, HisPieceWalksAndFindsWhatLiesWhereItStops) {
    State().Merge({{"s_s", 5}, {"m_s", 5}, {"t_step", 14}, {"dice_c", 3}});  // each throw is a five
    OpenEvent();
    Look("dice-board");
    Press("Throw");
    WaitUntil([] { return bool(Sees("A new lap!")); });
    // Three throws were set above, and one is spent.
    EXPECT_EQ(Event().GameModel.MoveCount.Value(), 2);
    const int64_t found = AllHeld();
    // The first throw brings three materials in all, one from one find and two from another.
    EXPECT_EQ(found, 1 + 2);
    PressBack();
    Press("Throw");
    Run(4);
    Look("dice-board-found");
    // The total is compared with the count after the first throw, so this checks the second find
    // alone: 3 + 2 = 5.
    EXPECT_EQ(AllHeld(), found + 2);  // two of the fifth cell's
    PressBack();
    State().Merge({{"s_s", 3}, {"m_s", 3}});  // to the eighth cell, with one more
    Press("Throw");
    // Leaving the board during the walk must not swallow the find, so the message is awaited on
    // another tab.
    Press("Rewards");  // his piece hasn't arrived yet
    WaitUntil([] { return bool(Sees("You received")); });
    PressBack();
    Press("Board");
    Run(4);
    // Two from the fifth cell and one from the eighth make three more than after the first throw,
    // and coming back to the board must not add them again.
    EXPECT_EQ(AllHeld(), found + 3);
    State()["deeds"]["diceSwap"] = 2;
    // After a new login the client has to rebuild its counts from the server, which shows that the
    // finds were kept there.
    Relogin();
    OpenEvent();
    EXPECT_EQ(AllHeld(), found + 3);
    // The three throws are used up, so a fourth press must be refused with a message.
    Press("Throw");
    EXPECT_TRUE(Sees("You have no throw left."));
    Press("Quests");
    Look("dice-board-tasks");
    Press("Claim");
    // No throw was left, so all five come from the claimed quest.
    EXPECT_EQ(Event().GameModel.MoveCount.Value(), 5);
}

TEST_F(GhostRichmanTest, WhoLeavesBeforeHisPieceArrivesHearsWhatHeGot) {
    State().Merge({{"s_s", 4}, {"m_s", 4}});
    OpenEvent();
    Press("Throw");
    PressBack();
    // The piece's node is gone before the walk ended, yet the message about the find must still
    // come.
    EXPECT_FALSE(SeesNode("mGameNode/mPlayerNode"));
    WaitUntil([] { return bool(Sees("You received")); });
}

TEST_F(GhostRichmanTest, AnOpenBoardShowsThatATaskIsCompleteAndItsEndAtMidnight) {
    OpenEvent();
    EXPECT_FALSE(SeesNode("mTaskBtn/mTaskTips"));
    Player().Raise("deed", {{"kind", "monster"}, {"count", 2}});
    WaitUntil([] { return SeesNode("mTaskBtn/mTaskTips"); });
    // A whole day of 86,400 seconds passes any midnight, whatever time the test starts at.
    Skip(86'400);
    WaitUntil([] { return !Event().TaskTip.Value(); });
}

TEST_F(GhostRichmanTest, MaterialsAreExchangedForRewards) {
    constexpr int32_t quarter = 200202;
    const int64_t owned = Owned(quarter);
    OpenEvent();
    Press("Rewards");
    Look("dice-board-rewards");
    Press("Exchange", "10 left");
    Press("OK");
    Run(1);
    EXPECT_EQ(Owned(quarter), owned + 2);
    // The exchange has to take the materials as well as pay the reward, and with none left of the
    // first the red point goes out.
    EXPECT_EQ(Held(1), 0);
    EXPECT_FALSE(Event().ThreeTabTip.Value());
}

TEST_F(GhostRichmanTest, MaterialsAreSwappedWithNeighbours) {
    // The counts add up to 29, and only the second material has eight, so the tap on "8" below can
    // pick no other.
    State()["materials"] = {{"1", 7}, {"2", 8}, {"3", 7}, {"4", 7}};
    OpenEvent();
    Press("Swap");
    EXPECT_TRUE(Sees("Join an alliance to make offers"));
    Press("OK");
    JoinAlliance();
    WaitUntil([] { return bool(Sees("Welcome!")); });
    PressBack();
    Press("Swap");
    Tap("mFromContent/itemcardwithnumber", "8");
    Tap("mToContent/itemcardwithnumber");
    Look("dice-board-offer");
    Press("Offer");
    Press("OK");
    const SFSObject offer = Sent("card.monopoly.request.exchange");
    const int32_t wanted = offer.GetInt("get_id");
    EXPECT_EQ(offer.GetInt("out_id"), 2);
    // The offered material leaves his stock at once, 8 to 7, before anybody has accepted.
    EXPECT_EQ(Held(2), 7);
    Press("Offers");
    Look("dice-board-offers");
    EXPECT_TRUE(Sees("Take back"));
    Press("Swap", "Ines");
    Press("OK");
    EXPECT_EQ(Event().GameModel.BuyRange.Used, 1);
    PressBack();
    Run(40);  // somebody accepts
    Press("Rewards");
    // Swaps are one for one: after the offer is accepted the total is 29 again, though the mix of
    // materials has changed.
    EXPECT_EQ(AllHeld(), 7 + 8 + 7 + 7);
    Press("Board");
    EXPECT_GE(Held(wanted), 7);
    Press("Records");
    Look("dice-board-records");
    EXPECT_TRUE(Sees("accepted your offer"));
}

}  // namespace
