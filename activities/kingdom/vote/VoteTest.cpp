/*
 * Plays the vote through its windows against a test server: the tests tap nodes and press texts,
 * then check the models, the requests sent and the player's kept data. One test works on a model
 * alone and checks picking and shares. Replies take time, so a Run follows the steps that send
 * something, before their outcome is checked. A special answer has to be set on the server before
 * the step that causes the request.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/kingdom/vote/ActivityVote.h"
#include "devserver/PlayTest.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/ChatTypes.h"
#include "social/mail/MailSystem.h"

namespace {

class VoteTest : public PlayTest {
protected:
    // Set before login, so that the event is already there when the player comes in.
    void BeforeLogin() override { Server->Activities = {57186}; }
    static Votes::ActivityVote& Event() { return *GetActivity<Votes::ActivityVote>(); }
    // Looks the article up anew at each call. A kept reference could outlive its list, since a
    // reply may replace Models.
    static Votes::ActivityVoteSinglePanelModel& Article(size_t number) { return *Event().Models.at(number); }
    static void OpenPage() {
        Event().ShowView();
        // The page opens only with the reply, so time must pass before anything on it can be
        // pressed.
        Run(1);
    }
};

TEST(VoteModelTest, OnePickTakesThePlaceOfTheLastUnlessSeveralMayBeChosen) {
    const auto article = Make<Votes::ActivityVoteSinglePanelModel>();
    // The 9 takes the place of the 7, and the second 9 does not take itself back.
    for (const char* option : {"7", "9", "9"}) article->AddOrRemoveSelect(option);
    EXPECT_EQ(article->GetSelectIds(), "9|");
    article->IsMultiple = true;
    // The 9 from above is still chosen: 7 is added behind it, then 9 is taken out, which leaves 7.
    for (const char* option : {"7", "9"}) article->AddOrRemoveSelect(option);
    EXPECT_EQ(article->GetSelectIds(), "7|");
    Votes::VoteSingleModel option;
    option.Count = 5;
    // The total is still 0 here, so the share is capped at 1.
    EXPECT_EQ(article->Rate(option), 1);
    article->TotalVoteNum = 20;
    EXPECT_EQ(article->Rate(option), 0.25F);
}

TEST_F(VoteTest, AMailLeadsToTheVote) {
    Run(4);
    Systems().Mail()->ShowMailView();
    Run(1);
    Press("System");
    Run(1);
    Press("Your vote counts");
    Run(1);
    Look("vote-mail");
    Tap("mBtnOperate");
    Run(1);
    Look("vote-page");
    Tap("votedetailpiccell");
    // A reply without the list makes the client fetch the single article, so this also covers
    // CmdGetSinglePanel.
    Server->Answer("vote.blog.vote", {.without = {"bs"}});
    Tap("mVoteBtn");
    Run(1);
    EXPECT_TRUE(Article(0).IsVote);
    CloseWindows();
    OpenPage();
    Look("vote-result");
    EXPECT_TRUE(Article(0).IsVote);
    EXPECT_EQ(Sent("vote.blog.vote").GetUtfString("id"), "3|");
    CloseWindows();
    Relogin();
    OpenPage();
    // After the new login nothing is left of the client's own state, so the mark must come from
    // the server: index 2 is the option sent as "3" above.
    EXPECT_TRUE(Article(0).Options.at(2).IsSelf);
    // Another article still waits for his vote, so the notice stays on until that is cast, too.
    EXPECT_TRUE(Event().BoolNotify().Value());
    ScrollTo("A day of rest");
    Press("Presents for everybody");
    Press("A day of rest");
    Look("vote-several");
    ScrollTo("Thank you for");
    Tap("mVoteBtn");
    Run(1);
    // Both picks are sent, in the order in which they were pressed.
    EXPECT_EQ(Sent("vote.blog.vote").GetUtfString("id"), "2|4|");
    EXPECT_FALSE(Event().BoolNotify().Value());
    CloseWindows();
    OpenPage();
    ScrollTo("Thank you for");
    Look("vote-end");
}

TEST_F(VoteTest, ItCallsNobodyOnceItIsClosed) {
    EXPECT_TRUE(Event().BoolNotify().Value());
    // 67 hours are 241200 seconds, one hour past the last closing.
    Skip(67 * 3600);  // the last article closes after 66 hours
    Run(1);
    EXPECT_FALSE(Event().BoolNotify().Value());

    Player().Kept["mails"] = DevValue::List();
    // With the old mails and this mark removed, a mail found below could only have come with the
    // new login.
    Player().Kept["activities"]["57186"].Remove("invited");  // he comes only now
    Relogin();
    Run(4);
    EXPECT_FALSE(Player().Kept["mails"].Find("title", "vote_mail"));
}

TEST_F(VoteTest, WhoCannotVoteYetIsNotAskedTo) {
    PlayAs("new");
    Run(4);
    EXPECT_FALSE(Player().Kept["mails"].Find("title", "vote_mail"));
}

TEST_F(VoteTest, ArticlesAreLikedAndCommentedOn) {
    OpenPage();
    // Taken as a plain number before the tap, because the article's own value changes with the
    // reply.
    const int32_t likes = Article(0).LikeNum.Value();
    Tap("mLikeNode");
    Run(0.5);
    EXPECT_EQ(Article(0).LikeNum.Value(), likes + 1);
    Tap("mCommentaryNode");
    Run(1);
    Look("vote-comments");
    Press("Wer spielt");
    Look("vote-menu");
    Server->Answer("chat.translate", {.errorCode = "chat_error_closed"});
    Press("Translate");
    Run(0.5);
    PressBack();
    Press("Wer spielt");
    Press("Translate");  // after the refusal it can be asked again
    Run(0.5);
    EXPECT_TRUE(Sees("Who else plays from Germany"));
    Press("Send");
    EXPECT_TRUE(Sees("Write something first."));
    Server->Answer("vote.blog.send.comment", {.errorCode = "chat_error_closed"});
    Type("<b>Green</b>\n", "mInputField");
    Run(1);
    Press("OK");
    Press("Send");  // what was refused still stands there
    Run(1);
    EXPECT_TRUE(Sees("<b>Green</b>"));
    // The number comes with the reply to the sent comment and reaches the article through AddPage.
    EXPECT_EQ(Article(0).CommentNum.Value(), 14);
    // His comment has made the list begin anew, so this also checks that paging goes on from
    // there.
    ScrollTo("blue for the rest");  // on the next page
}

TEST_F(VoteTest, ASharedVoteLeadsThere) {
    OpenPage();
    Tap("mShareNode");
    Run(0.5);
    Press("The kingdom");
    Run(1);
    Systems().Chat()->ShowChatView(Chat::EnumChatTab::World);
    Run(1);
    Tap("mMsgTouchNode", "Which colour");
    Run(1);
    EXPECT_TRUE(Sees("Votes so far"));
}

}  // namespace
