/*
 * Exchanges votes, likes and comments with the server and keeps the replies in models that the
 * windows watch. ShowView loads the list of articles and then opens the page. A vote brings either
 * a new list or, if the reply has none, a request for the one article, and both ways end in
 * DataChanged. A like changes reactive values in place and needs no such signal. Comments are kept
 * apart, in a controller for one article that adds page after page and begins anew when the user
 * writes one himself.
 */
#include "activities/kingdom/vote/ActivityVote.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/kingdom/vote/VoteView.h"
#include "app/KelSystemManager.h"
#include "assets/content/HotImageDownloader.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/HotTextureConfig.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/line/ChatNetManager.h"
#include "ui/alerts/ToastOf.h"

namespace Votes {

ACTIVITY_MAKER(ActivityVote)

// ---- an article ----

void VoteSingleModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("picName", PicName).Take("u", Content).Take("n", Count).Take("pic", PicMd5);
    IsSelf = data.EnsureGetInt("s") == 1;
    // Ties the picture's name to its digest while parsing, before a view can ask for the picture.
    // Options that consist of a sentence have no picture and skip this.
    if (!PicName.empty() && !PicMd5.empty())
        StaticHotImageConfig::Get().AddHashMapping(PicName, PicMd5, /*fileLength=*/-1);
}

void ActivityVoteSinglePanelModel::ParseFrom(const SFSObject& data) {
    data.Take("b_id", ArticalId).Take("title", Title).Take("t", StartTime).Take("endTime", EndTime);
    data.Take("c", Content).Take("votes", TotalVoteNum).Take("like", LikeNum).Take("c_n", CommentNum);
    data.TakeFlag("s", IsVote).TakeFlag("multiple", IsMultiple).TakeFlag("l_s", IsLike);
    if (data.ContainsKey("rwd")) Rewards = RewardItemFactory::CreateRewardItems(data.GetSFSArray("rwd"));
    const bool hasPictures = data.ContainsKey("p");
    // Pictures take precedence: with "p" the article is a PicVote even if "t_a" is there too. With
    // neither it is plain text.
    Article = data.ContainsKey("t_a") ? ArticleType::TxtVote : ArticleType::Txt;
    if (hasPictures) Article = ArticleType::PicVote;
    // Unlike the values above, the options do not outlive a reply that lacks them, so an article
    // cannot keep choices that no longer fit its kind.
    data.Read(hasPictures ? "p" : "t_a", Options);
}

// The end second itself counts as over: with EndTime 1000 the vote is open at 999 and closed at
// 1000.
bool ActivityVoteSinglePanelModel::IsOver() const { return EndTime <= TimeHelper::GetWorldTimestampInSec(); }

// Stays between 0 and 1 even if the two counts disagree: 5 of 20 gives 0.25, 5 of 0 gives 1. The
// division is reached only when the total is at least option.Count, hence at least 1.
float ActivityVoteSinglePanelModel::Rate(const VoteSingleModel& option) const {
    if (option.Count < 1) return 0;
    return TotalVoteNum < option.Count ? 1 : static_cast<float>(option.Count) / static_cast<float>(TotalVoteNum);
}

// With several allowed, this is a toggle: 7 picked twice is gone again. With one allowed, the list
// is emptied first, so the erase finds nothing and the option is always put in; picking it twice
// keeps it.
void ActivityVoteSinglePanelModel::AddOrRemoveSelect(const std::string& option) {
    if (!IsMultiple) Selected.clear();
    if (std::erase(Selected, option) == 0) Selected.push_back(option);
}

// The ids stand in the order of picking, with a separator after the last one too. Without a choice
// the result is empty.
std::string ActivityVoteSinglePanelModel::GetSelectIds() const {
    std::string ids;
    for (const std::string& id : Selected) ids += id + "|";
    return ids;
}

// ---- the event ----

void ActivityVote::ShowView() {
    const auto onPanel = [this](const SFSObject& reply) {
        reply.Take("bs", Models);
        if (Models.empty()) return ToastOf("bbs6");  // "No vote is running."
        VoteView::Open();
    };
    Request("vote.blog.panel.get").LeadsOn().Send({this, onPanel});
}

// Null if the list has no such article. Replies must check this, for the list may have been
// replaced since they were asked for.
Ptr<ActivityVoteSinglePanelModel> ActivityVote::GetSinglePanelModel(const std::string& articleId) const {
    const auto article = std::ranges::find(Models, articleId, &ActivityVoteSinglePanelModel::ArticalId);
    return article == Models.end() ? nullptr : article->Raw();
}

// Nobody waits for this request: the end of a vote causes it.
void ActivityVote::CmdGetSinglePanel(const std::string& articleId) {
    const auto onArticle = [this](const SFSObject& reply) {
        // A known article is parsed into the same object, so views that hold it see the new
        // values, and his choice in Selected stays, as ParseFrom does not touch it.
        if (const auto known = GetSinglePanelModel(reply.EnsureGetUtfString("b_id")))
            known->ParseFrom(reply);
        else  // a list that came meanwhile lacks it
            Models.emplace_back(Make<ActivityVoteSinglePanelModel>())->ParseFrom(reply);
        DataChanged.OnNext();
    };
    Request("vote.blog.single.blob.get").PutUtfString("b_id", articleId).Send({this, onArticle});
}

void ActivityVote::CmdVote(const ActivityVoteSinglePanelModel& article) {
    // The id is copied because the article is only a reference, which need not last until the
    // reply.
    const auto onVoted = [this, id = article.ArticalId](const SFSObject& reply) {
        // A reply without "bs" brings no list. The article is then fetched alone, and DataChanged
        // comes from that reply.
        if (!reply.ContainsKey("bs")) return CmdGetSinglePanel(id);
        reply.Take("bs", Models);
        DataChanged.OnNext();
    };
    Request("vote.blog.vote")
        .PutUtfString("b_id", article.ArticalId)
        .PutUtfString("id", article.GetSelectIds())
        .Waiting()
        .Send(Rewarding("vote_rwd", {this, onVoted}, EnumRewardAlertType::ShowRewardList));
}

void ActivityVote::CmdLike(const ActivityVoteSinglePanelModel& article) {
    // The wanted state is fixed when sending. Normally 10 likes become 11 with the reply; if a new
    // panel has meanwhile brought the like and the 11, the count stays at 11.
    const bool likes = !article.IsLike.Value();
    const auto onLiked = [this, id = article.ArticalId, likes] {
        const auto liked = GetSinglePanelModel(id);
        if (!liked || liked->IsLike.Value() == likes) return;  // a newer panel may count it already
        liked->IsLike.SetValue(likes);
        liked->LikeNum.SetValue(liked->LikeNum.Value() + (likes ? 1 : -1));
    };
    Request("vote.blog.like")
        .PutUtfString("b_id", article.ArticalId)
        .PutInt("add", likes ? 1 : -1)
        .Waiting()
        .Send({this, onLiked});
}

// ---- comments ----

void ActivitySingleCommentModel::ParseFrom(const SFSObject& data) {
    UserInfo.ParseFrom(data);
    data.Take("seqId", SequenceId).Take("type", ChannelType).Take("time", Time);
    data.Take("msg", Msg).Take("standardMsg", OriginalMsg);
    // Must come after both texts are read, since HasTranslated compares them. A comment that
    // arrives with a translation shows it from the start.
    ShowTransLate.SetValue(HasTranslated());
}

ActivityVoteCommentCtrl::ActivityVoteCommentCtrl(const Ref<ActivityVoteSinglePanelModel>& article, Callback<> onChanged)
    : mArticle(article), mOnChanged(std::move(onChanged)) {}

void ActivityVoteCommentCtrl::GetComment() {
    // Scrolling calls this again and again. Without mIsAsking the same page would be requested and
    // added several times; Finally clears it after a failure too, so the page can be asked for
    // again.
    if (IsEnd || mIsAsking) return;
    mIsAsking = true;
    Command request = GetActivity<ActivityVote>()->Request("vote.blog.comment.get").Loading();
    request.PutUtfString("b_id", mArticle->ArticalId).PutInt("page", mPageIndex + 1);
    if (mLastCommentId != 0) request.PutLong("seqId", mLastCommentId);
    const auto onComments = [this, asked = mLastCommentId](const SFSObject& reply) {
        if (mLastCommentId != asked) return;  // he has written one meanwhile, and the list has begun anew
        // Counts pages received, not asked for: after a failed request the next one names the same
        // page.
        ++mPageIndex;
        AddPage(reply);
    };
    request.Finally({this, [this] { mIsAsking = false; }}).Send({this, onComments});
}

// The reply is the first page again, now with his comment. The next request names page 1, too: the server
// goes on by seqId.
void ActivityVoteCommentCtrl::CmdComment(const std::string& text, Callback<> onTaken) {
    const auto onComments = [this](const SFSObject& reply) {
        // The old comments go only when the reply is here, so a refused comment leaves the list as
        // it was.
        mPageIndex = 0;
        mLastCommentId = 0;
        Comments.clear();
        AddPage(reply);
    };
    GetActivity<ActivityVote>()
        ->Request("vote.blog.send.comment")
        .PutUtfString("b_id", mArticle->ArticalId)
        .PutUtfString("c", text)
        .Waiting()
        .OnAnswer(std::move(onTaken))
        .Send({this, onComments});
}

// The count goes into the article itself, so a bar that watches it follows at once. mOnChanged
// comes last, when IsEnd and the list are complete.
void ActivityVoteCommentCtrl::AddPage(const SFSObject& reply) {
    RefList<ActivitySingleCommentModel> page;
    reply.Take("c", page).Take("seqId", mLastCommentId).Take("c_a_c", mArticle->CommentNum);
    IsEnd = reply.EnsureGetInt("end") == 0;  // 0 means the end, despite the name; also if missing
    Comments.insert(Comments.end(), page.begin(), page.end());
    mOnChanged();
}

// The chat's translator identifies a comment by the lower half of its id.
void ActivityVoteCommentCtrl::Translate(const Ref<ActivitySingleCommentModel>& comment) {
    if (comment->IsTransLating) return;
    comment->IsTransLating = true;
    // The id is cut to 32 bits: 4294967303, which is 2^32 + 7, is sent as 7. OnTranslated cuts the
    // ids in the same way to find the comment again.
    Systems().Chat()->NetManager.NetRequestTranslateVoteMsg(
        static_cast<int32_t>(comment->SequenceId), comment->OriginalMsg, {this, &ActivityVoteCommentCtrl::OnTranslated},
        [comment] { comment->IsTransLating = false; });
}

void ActivityVoteCommentCtrl::OnTranslated(const SFSObject& reply) {
    const auto sequenceId = NumberOrZero(reply.EnsureGetUtfString("seq"));
    const auto comment = std::ranges::find(Comments, sequenceId, [](const Ref<ActivitySingleCommentModel>& each) {
        return static_cast<int32_t>(each->SequenceId);
    });
    // The list may have begun anew since the request; a translation whose comment is gone is
    // dropped.
    if (comment == Comments.end()) return;
    (*comment)->Msg = reply.EnsureGetUtfString("msg");
    (*comment)->ShowTransLate.SetValue(true);
}

}  // namespace Votes
