// The vote. The articles are the kingdom's, with what the neighbours will have chosen, liked and written by the end.
// What wins is only shown: nothing in the game depends on it.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"

namespace {
namespace Voting {

// Shows the articles with their votes, likes and comments, and takes the player's own. The numbers
// in the kingdom's articles are final totals, which are scaled down to the present each time they
// are told. What the player chose, liked and wrote is kept apart in his activity state and added
// on top, so the articles themselves stay unchanged. CanVote decides on the red dot and on the
// invitation by mail, and is asked again at login, after a vote and when an article closes.
constexpr int32_t voteId = 57186;
constexpr int64_t hourSeconds = 3600;
constexpr double secondsToInvite = 3;  // after a login

DevValue& ArticleOf(DevPlayer& player, const SFSObject& body) {
    return player.Kingdom()["votes"].Get("b_id", body.EnsureGetUtfString("b_id"));
}

// An article's options have pictures, or only texts.
const char* OptionsKey(const DevValue& article) { return article.Has("p") ? "p" : "t_a"; }

// In seconds, as the client is told it; whoever compares it with Now must multiply by 1000. A
// start at 1,000,000,000 ms and 2 hours give 1,000,000 + 7,200 = 1,007,200.
int64_t EndOf(DevPlayer& player, const DevValue& article) {
    return RunningActivity(player, voteId)["startTime"].Long() / 1000 + article["hours"].Long() * hourSeconds;
}

// What the neighbours have done so far: as much more of it with each hour.
int32_t SoFar(DevPlayer& player, const DevValue& article, const DevValue& count) {
    const int64_t start = RunningActivity(player, voteId)["startTime"].Long();
    // The span is given in milliseconds at both ends, hence the factor for the end.
    return static_cast<int32_t>(EarnedSoFar(player, {start, EndOf(player, article) * 1000}, count.Long()));
}

// ---- comments: numbered by their time, the latest first ----

// The neighbours write one every hour and a half.
DevValue CommentsOn(DevPlayer& player, const DevValue& article) {
    constexpr int64_t pauseMs = 5'400'000;
    // A copy, so that the neighbours' comments added below don't end up in his state. Reading
    // through the const view gives none for an article he hasn't written on.
    DevValue written = std::as_const(ActivityState(player, voteId))["comments"][article["b_id"].Text()];
    if (written.IsNone()) written = DevValue::List();
    // The article lists its comments latest first, so the first gets the latest time. Three
    // comments fall 4.5, 3 and 1.5 hours after the start.
    int64_t time = RunningActivity(player, voteId)["startTime"].Long() + article["comments"].Size() * pauseMs;
    for (const DevValue& comment : article["comments"]) {
        // One whose time has not come is passed over, but the loop goes on, because those after it
        // are earlier.
        if (time <= player.Now()) written.Add(comment.With({{"seqId", time}}));
        time -= pauseMs;
    }
    // Puts his own comments in their places among the neighbours'. Paging relies on this order.
    written.Sort([](const DevValue& a, const DevValue& b) { return a["seqId"].Long() > b["seqId"].Long(); });
    return written;
}

DevValue TellComments(DevPlayer& player, const DevValue& article, int64_t before) {
    constexpr int32_t pageSize = 10;
    const DevValue written = CommentsOn(player, article);
    DevValue page = DevValue::List();
    // The client's next page begins below this id. If nothing is listed, it gets back the id that
    // it sent.
    int64_t oldestListed = before;
    bool hasMore = false;
    for (const DevValue& comment : written) {
        const int64_t commentId = comment["seqId"].Long();
        // 0 asks for the latest page. Otherwise the comment with the id itself was on the page
        // before and is left out.
        if (before != 0 && commentId >= before) continue;
        // Becomes true only when another comment is found after a full page. With exactly 10
        // comments the loop ends by itself and this is the last page; with 12, the eleventh sets
        // it.
        hasMore = page.Size() >= pageSize;
        if (hasMore) break;
        oldestListed = commentId;
        DevPlayer& writer = player.Server.Player(comment["uid"].Text());
        page.Add(writer["user"]
                     .Only({"name", "picVer", "abbr"})
                     .With({{"uid", writer.GameUid},
                            {"sid", DevCrossings::KingdomOf(writer)},
                            {"seqId", commentId},
                            {"time", commentId},
                            {"type", 0},
                            {"msg", comment["msg"]},
                            {"standardMsg", comment["msg"]}}));
    }
    // "end" is 0 on the last page, as the client reads it.
    return {{"end", hasMore ? 1 : 0}, {"c_a_c", written.Size()}, {"seqId", oldestListed}, {"c", page}};
}

DevValue WriteComment(DevPlayer& player, const SFSObject& body) {
    constexpr size_t longest = 150;
    RunningActivity(player, voteId);
    const std::string text = body.EnsureGetUtfString("c");
    // The length is counted in UTF-16 units, so a character outside the basic plane, such as many
    // emoji, counts as 2 of the 150.
    if (text.empty() || Utf16Length(text) > longest) throw DevError("BLOG_I40010");  // "Write something first."
    const DevValue& article = ArticleOf(player, body);
    // The time in milliseconds is also the comment's number, in the same measure as the times
    // given to the neighbours' comments.
    ActivityState(player, voteId)["comments"][article["b_id"].Text()].Add(
        {{"uid", player.GameUid}, {"msg", text}, {"seqId", player.Now()}});
    return TellComments(player, article, 0);
}

// ---- articles ----

DevValue TellArticle(DevPlayer& player, const DevValue& article) {
    const DevValue& state = ActivityState(player, voteId);
    const std::string id = article["b_id"].Text();
    const DevValue& votedOptions = state["votes"][id];
    const DevValue likes = state["likes"][id];
    DevValue record = article.Only({"b_id", "title", "c", "rwd", "multiple"});
    int32_t votes = 0;
    // An article may have no options at all. It is then told without them and with 0 votes.
    if (article.Has(OptionsKey(article))) {
        // A copy, because "n" is overwritten below: in the article it is the final number, in the
        // reply the present one.
        DevValue options = article[OptionsKey(article)];
        for (DevValue& option : options) {
            option["s"] = votedOptions.Contains(option["id"]) ? 1 : 0;
            // His own vote comes on top: if the neighbours have reached 40 and he chose this
            // option, 41 is shown.
            option["n"] = SoFar(player, article, option["n"]) + option["s"].Int();
            // Adds up choices, not voters. Whoever chooses two options counts twice.
            votes += option["n"].Int();
        }
        record[OptionsKey(article)] = options;
    }
    return record.With({{"t", RunningActivity(player, voteId)["startTime"].Long() / 1000},
                        {"endTime", EndOf(player, article)},
                        {"votes", votes},
                        {"s", votedOptions.IsNone() ? 0 : 1},
                        {"l_s", likes.Bool() ? 1 : 0},
                        {"like", SoFar(player, article, article["like"]) + likes.Int()},
                        {"c_n", CommentsOn(player, article).Size()}});
}

DevValue TellArticles(DevPlayer& player) {
    DevValue articles = DevValue::List();
    for (const DevValue& article : std::as_const(player.Kingdom())["votes"]) articles.Add(TellArticle(player, article));
    return {{"bs", articles}};
}

bool CanVote(DevPlayer& player) {
    const DevValue& votes = std::as_const(ActivityState(player, voteId))["votes"];
    // One article is enough if it has options, is still open and has no vote of his.
    return std::ranges::any_of(std::as_const(player.Kingdom())["votes"], [&](const DevValue& article) {
        return article[OptionsKey(article)].Size() > 0 && EndOf(player, article) * 1000 > player.Now() &&
               votes[article["b_id"].Text()].IsNone();
    });
}

DevValue Vote(DevPlayer& player, const SFSObject& body) {
    const DevValue &article = ArticleOf(player, body), &options = article[OptionsKey(article)];
    DevValue& votedOptions = ActivityState(player, voteId)["votes"][article["b_id"].Text()];
    // A vote is final: whatever is stored here, a second one is refused, as is one at or after the
    // end.
    if (EndOf(player, article) * 1000 <= player.Now() || !votedOptions.IsNone()) throw DevError("vote_over_error");
    DevValue ids = DevValue::List();
    // Needs a name of its own, since the parts below are views into this string and must not
    // outlive it.
    const std::string optionIds = body.EnsureGetUtfString("id");
    // Empty, unknown and repeated ids are dropped before they are counted. With the options 1 to
    // 3, "2||2|9" leaves only 2, which passes even where a single choice is allowed.
    for (const std::string_view id : Split(optionIds, '|'))
        if (!id.empty() && options.Find("id", DevValue(id)) && !ids.Contains(DevValue(id))) ids.Add(id);
    // "Choose something first."
    if (ids.Size() < 1 || (ids.Size() > 1 && !article["multiple"].Bool())) throw DevError("bbs7");
    // Stored before CanVote is asked, so that this article no longer keeps the red dot lit.
    votedOptions = ids;
    player.Push("push.bulb", {{std::to_string(voteId), CanVote(player)}});
    const DevValue rewards = player.Give(FromRecords(article["rwd"]));
    return TellArticles(player).With({{"vote_rwd", rewards}});
}

// His red dot goes out when the last article closes on which he could vote.
void AwaitClosing(DevPlayer& player, DevValue& state) {
    // The exchange sets the mark and returns the old one, so the timers are set at the first login
    // only and later logins don't double them.
    if (std::exchange(state["awaitsClosing"], true).Bool()) return;
    for (const DevValue& article : std::as_const(player.Kingdom())["votes"])
        if (const int64_t end = EndOf(player, article) * 1000; end > player.Now()) player.LaterAt(end, "vote.closed");
}

void Invite(DevPlayer& player, const DevValue&) {
    // Asked again here, because time has passed since the login: he may have voted meanwhile, or
    // another login may have sent the invitation already.
    if (!IsActivityRunning(player, voteId) || !IsActivityForHim(player, voteId) || !CanVote(player) ||
        ActivityState(player, voteId)["invited"].Bool())
        return;
    ActivityState(player, voteId)["invited"] = true;
    DevMails::Deliver(player, Mail::EnumMailType::MAIL_SYSTEM,
                      {{"title", "vote_mail"}, {"contents", "vote_mail_text"}, {"reply", Mail::EnumReplyType::GoVote}});
}

}  // namespace Voting
}  // namespace

void AddVoteHandlers(DevServer& server) {
    using namespace Voting;
    server.Handle("vote.blog.panel.get", [](DevPlayer& player, const SFSObject&) { return TellArticles(player); });
    server.Handle("vote.blog.single.blob.get", [](DevPlayer& player, const SFSObject& body) {
        return TellArticle(player, ArticleOf(player, body));
    });
    server.Handle("vote.blog.vote", Vote);
    server.Handle("vote.blog.like", [](DevPlayer& player, const SFSObject& body) {
        // Sets a mark instead of counting, so liking twice still adds 1, and an "add" of 0 or less
        // takes the like back.
        ActivityState(player, voteId)["likes"][ArticleOf(player, body)["b_id"].Text()] = body.GetInt("add") > 0;
        return DevValue::Object();
    });
    server.Handle("vote.blog.comment.get", [](DevPlayer& player, const SFSObject& body) {
        RunningActivity(player, voteId);
        return TellComments(player, ArticleOf(player, body), body.EnsureGetLong("seqId"));
    });
    server.Handle("vote.blog.send.comment", WriteComment);
    server.On("vote.closed", [](DevPlayer& player, const DevValue&) {
        // Runs at the end of each article that was open when the timers were set. While another
        // one still waits for his vote, the dot stays.
        if (IsActivityRunning(player, voteId) && !CanVote(player))
            player.Push("push.bulb", {{std::to_string(voteId), false}});
    });
    server.On("vote.invites", Invite);
    OnActivityLogin(server, voteId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        element["bulb"] = CanVote(player);
        AwaitClosing(player, state);
        // The mark is set only when the mail goes out, so a login at which he could not be invited
        // leaves the next one free to try.
        if (!state["invited"].Bool()) player.Later(secondsToInvite, "vote.invites");
    });
}
