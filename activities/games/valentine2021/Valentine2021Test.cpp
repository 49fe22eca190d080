/*
 * Plays the chocolate factory through its real screens against the development server, and checks
 * the text form of materials on its own. The two played tests cover both ways into a team:
 * founding one and inviting a partner, and joining one from a call in the alliance chat. They tap
 * what the player would tap, then check the visible texts, the model and the requests sent. Their
 * steps build on each other, and the waits give the simulated allies time to act.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/games/valentine2021/ActivityValentine2021.h"
#include "devserver/PlayTest.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/ChatTypes.h"

namespace {

using Valentine2021::EnumValentineMaterialType;
using Valentine2021::Valentie2021Model;

// A count of 0 is written out and read back as an entry of its own, so the round trip gives an
// equal map.
TEST(Valentine2021ModelTest, MaterialsAreATextOnTheWay) {
    const Valentie2021Model::Materials materials{{EnumValentineMaterialType::Coffee, 2},
                                                 {EnumValentineMaterialType::Milk, 0},
                                                 {EnumValentineMaterialType::Gift, 1}};
    EXPECT_EQ(Valentie2021Model::EditorMaterials(materials), "1;2|2;0|3;1");
    EXPECT_EQ(Valentie2021Model::ParseMaterials("1;2|2;0|3;1"), materials);
    // An entry with three parts is dropped and the rest still read: only "2;4" remains, hence the
    // size of 1.
    EXPECT_EQ(Valentie2021Model::ParseMaterials("1;2;3|2;4").size(), 1u);
}

// The event and the alliance are set up before the login. Model() fetches the activity at each
// call, so the tests can go on using it after Relogin.
class Valentine2021Test : public PlayTest {
protected:
    void BeforeLogin() override {
        Server->Activities = {57238};
        JoinAlliance();
    }
    static Valentie2021Model& Model() { return GetActivity<Valentine2021::ActivityValentine2021>()->ModelInfo; }
    static void Add(int32_t kind) { Tap(Format("Kind_{0}/valentine2021material/cailiao", kind)); }
};

// Follows one team from its founding to the reward for a task, with a login in the middle of the
// game.
TEST_F(Valentine2021Test, TwoFillOrdersUntilTheFactoryCloses) {
    OpenEvent();
    Look("factory-empty");
    Press("Create a team");
    Press("Start the game");
    Run(2);
    EXPECT_TRUE(Sees("You need a partner"));
    Run(3);
    Tap("mInvitation");
    EXPECT_TRUE(Sees("Your invitation is in") && Sees("Start the game")) << "he stays where his partner will appear";
    const float height = NodeNamed("btnDropOut")->WorldPoint({}).y;
    Run(15);
    EXPECT_EQ(NodeNamed("btnDropOut")->WorldPoint({}).y, height) << "the partner's coming moves no button";
    Look("factory-team");
    Press("Start the game");
    Run(1);
    Add(1);
    Press("Hand over");
    Run(0.5);
    // The refusal leaves the piece of kind 1 on the bench. Adding one of kind 2 therefore makes 1
    // and 1, which an order does want.
    EXPECT_TRUE(Sees("No order wants exactly this."));
    Add(2);
    Look("factory-game");
    Press("Hand over");
    Run(0.5);
    EXPECT_EQ(Model().TitleModel.Score, 10);
    // Kind 3 was never touched, but is sent with its 0.
    EXPECT_EQ(Sent("chocolate.factory.submit").GetUtfString("c"), "1;1|2;1|3;0");

    Relogin();
    OpenEvent();
    // The score has to come back from the server after the new login.
    EXPECT_EQ(Model().TitleModel.Score, 10);
    Run(30);  // his partner works, too
    EXPECT_GT(Model().TitleModel.Score, 10);
    Skip(200);
    // One second is enough for several of the view's ticks of 0.33 seconds, one of which finds the
    // time run out and opens the result.
    Run(1);
    Look("factory-over");
    Press("OK");
    Run(1);
    EXPECT_TRUE(Sees("Start the game"));
    EXPECT_EQ(Model().CurTimes, 4);
    Press("Tasks");
    Run(0.5);
    Look("factory-tasks");
    Tap("mBtnGet", "1/1");
    Run(1);
    EXPECT_EQ(Sent("chocolate.factory.task.reward").GetUtfString("id"), "1");
}

// The same chat message is tapped twice: before the game it must lead to the open teams, during
// the game back into it.
TEST_F(Valentine2021Test, ACallInTheChatLeadsToTheOpenTeams) {
    Run(27);  // until an ally calls
    Systems().Chat()->ShowChatView(Chat::EnumChatTab::Alliance);
    Run(1);
    Tap("mMsgTouchNode", "Who will make chocolate");
    Run(1);
    Look("factory-teams");
    EXPECT_TRUE(SeesNode("valentine2021teamview"));
    Press("Join");
    Run(0.5);
    EXPECT_FALSE(Model().TeamModel.Left.Uuid.empty());
    Run(8);  // its leader starts
    EXPECT_TRUE(Model().IsStarting);
    CloseWindows();
    Systems().Chat()->ShowChatView(Chat::EnumChatTab::Alliance);
    Run(1);
    Tap("mMsgTouchNode", "Who will make chocolate");  // back to the game
    Run(1);
    Skip(200);
    Run(1);
    Press("OK");
    Run(1);
    EXPECT_TRUE(SeesNode("valentine2021teamview")) << "after the game he finds the open teams that he came for";
    Run(11);  // its leader goes on
    EXPECT_TRUE(Model().IsStarting);
    // The second game starts without the points of the first.
    EXPECT_EQ(Model().TitleModel.Score, 0);
}

}  // namespace
