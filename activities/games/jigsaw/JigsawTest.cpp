/*
 * Plays the jigsaw through its page against the test's server, with taps, waits and checks of what
 * can be seen. The first test solves a whole picture, claims a mission's reward and logs in again
 * to see what the server has kept. The second delays the answer to a start and checks which
 * picture is then in play. The helpers read a piece's number from the name of its image and turn
 * that number into a point on the screen.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/games/jigsaw/ActivityQixiPuzzle.h"
#include "devserver/PlayTest.h"
#include "engine/world/Camera.h"
#include "foundation/basic/Agent.h"
#include "ui/controls/UIHotImage.h"

namespace {

class JigsawTest : public PlayTest {
protected:
    // Must equal the side in the game's view, or the taps miss their places.
    static constexpr int32_t Side = 6;
    void BeforeLogin() override { Server->Activities = {57200}; }

    static Jigsaw::ActivityQixiPuzzle& Event() { return *GetActivity<Jigsaw::ActivityQixiPuzzle>(); }
    void OpenPage() {
        OpenEvent();
        WaitUntil([] { return Sees("Games left"); });
    }
    // The piece that lies first in the tray.
    static int32_t FirstPiece() {
        const std::string picture = NodeNamed("mPieceList/Viewport/Content/activityqixipuzzlepieceitem/mPiece")
                                        ->Get<UIHotImage>()
                                        ->HotImageId();
        // The name ends in an underscore and the piece's number from 1, so "piece_1_14" gives 13,
        // the index from 0 that TapPlace expects.
        return std::atoi(picture.c_str() + picture.rfind('_') + 1) - 1;
    }
    static void TapPlace(int32_t piece) {
        const Ptr<Node> board = NodeNamed("Board/mGamePuzzleNode");
        const Vector2 place = board->Size() / Side;
        // Gives the middle of a place, counted in places from the board's centre: index 0 gives
        // -2.5 and index 5 gives 2.5. Piece 8 is in column 2 and row 1, so it lies half a place to
        // the left and, with y negated because rows run downwards, one and a half places up.
        const auto at = [](int32_t index) { return static_cast<float>(index) + 0.5f - Side / 2.0f; };
        const Vector3 point = Agent::GetUICamera()->WorldToScreen(
            board->WorldPoint({at(piece % Side) * place.x, -at(piece / Side) * place.y, 0}));
        TapAt({point.x, point.y});
    }
};

TEST_F(JigsawTest, ThirtySixPiecesFindTheirPlaces) {
    OpenPage();
    Look("jigsaw");
    Tap("Row/mRightArrow");
    Run(1);
    Look("jigsaw-second");
    // Back to the first picture, as the record checked below is that of picture 0.
    Tap("Row/mLeftArrow");
    Press("Begin");
    Press("OK");
    WaitUntil([] { return SeesNode("mPieceList"); });
    Run(1);
    EXPECT_TRUE(Sees("Tap a piece, then its place."));
    Look("jigsaw-begun");
    PressBack();
    Press("Cancel");  // he stays
    Press("Ranking");
    EXPECT_TRUE(Sees("Finish your game first."));
    Tap("mPieceList/Viewport/Content/activityqixipuzzlepieceitem/mTouch");
    // The next place is a wrong one for this piece; the remainder brings 35 round to 0, so the tap
    // stays on the board.
    TapPlace((FirstPiece() + 1) % (Side * Side));
    Run(0.5);
    EXPECT_FALSE(SeesNode("mGamePuzzleNode/activityqixipuzzlepieceitem"));
    for (int32_t placed = 0; placed < Side * Side; ++placed) {
        // Read anew in each round, since a placed piece leaves the tray and another one is then
        // the first.
        const int32_t piece = FirstPiece();
        Tap("mPieceList/Viewport/Content/activityqixipuzzlepieceitem/mTouch");
        TapPlace(piece);
        // At 12 the tap has just been made, so the picture shows the board after the thirteenth
        // piece.
        if (placed == Side * 2) Look("jigsaw-game");
    }
    WaitUntil([] { return Sees("Solved!"); });
    Look("jigsaw-over");
    EXPECT_GT(Event().GetRecordTime(0), 0);
    WaitUntil([] { return Event().HasRedPoint_Reward(); });  // for the open page's tab
    CloseWindows();

    OpenPage();
    Press("Rewards");
    Press("Claim", "Solve puzzles");
    Run(3);
    Look("jigsaw-missions");
    CloseWindows();
    Relogin();
    OpenPage();
    WaitUntil([] { return Sees("Games left: 9"); });
    EXPECT_EQ(Event().FirstWithoutRecord(), 1);
}

TEST_F(JigsawTest, AGameThatBeginsLateIsTheOneThatTheServerKeeps) {
    // The delay is set before the taps, because the request goes out when he confirms.
    const auto begin = [this](double secondsToAnswer) {
        Server->Answer("jigsaw.puzzle.start", {.delay = secondsToAnswer});
        Press("Begin");
        Press("OK");
    };
    const auto pieceInTray = [] {
        return NodeNamed("mPieceList/Viewport/Content/activityqixipuzzlepieceitem/mPiece")
            ->Get<UIHotImage>()
            ->HotImageId();
    };
    OpenPage();
    begin(20);
    // The answer is due after 20 seconds: he turns to the second picture at 16, and it arrives
    // while he looks at that one.
    Run(16);
    Tap("Row/mRightArrow");
    Run(4);
    EXPECT_THAT(pieceInTray(), testing::HasSubstr("piece_1_")) << "he only looked at the second";
    CloseWindows();

    OpenPage();
    begin(20);
    Run(16);
    Tap("Row/mRightArrow");
    // This start is sent at 16 seconds with a delay of 4, so both answers are due at about 20, and
    // the later start has to win.
    begin(4);
    Run(6);
    EXPECT_THAT(pieceInTray(), testing::HasSubstr("piece_2_")) << "he has begun it since";
    CloseWindows();

    OpenPage();
    begin(20);
    Run(16);
    Press("Ranking");
    Run(4);
    Press("Puzzle");
    // Four games were begun in this test: one, then two, then one. The other test has nine left
    // after one game, so six are left of ten here.
    EXPECT_TRUE(Sees("Games left: 6"));
}

}  // namespace
