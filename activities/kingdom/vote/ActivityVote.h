#pragma once
// "Vote": articles with pictures or sentences to choose from, which can be liked, shared and commented on.

#include "activities/framework/GameActivity.h"
#include "activities/framework/RankRewardModels.h"
#include "engine/reactive/Subject.h"

namespace Votes {

enum class ArticleType { Txt = 0, PicVote = 1, TxtVote = 2 };  // no vote, a choice of pictures, a choice of sentences

struct VoteSingleModel {
    void ParseFrom(const SFSObject& data);

    std::string Id;
    std::string PicName, Content;  // a picture or a sentence; the other is empty
    std::string PicMd5;            // the picture file's digest
    int32_t Count = 0;
    bool IsSelf = false;  // he has voted for it
};

struct ActivityVoteSinglePanelModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;  // keeps values that the data lack, but not the options
    bool IsOver() const;
    bool ShowsResult() const { return IsVote || IsOver(); }
    float Rate(const VoteSingleModel& option) const;  // its share of all votes
    void AddOrRemoveSelect(const std::string& option);
    std::string GetSelectIds() const;  // "7|9|"

    std::string ArticalId, Title, Content;
    int64_t StartTime = 0, EndTime = 0;  // world seconds
    ItemPresenterInfoList Rewards;
    bool IsVote = false;      // he has voted
    bool IsMultiple = false;  // he may choose several options
    int32_t TotalVoteNum = 0;
    ReactiveProperty<bool> IsLike;
    ReactiveProperty<int32_t> LikeNum, CommentNum;
    ArticleType Article{};
    std::vector<VoteSingleModel> Options;
    std::vector<std::string> Selected;  // his choice, before he votes
};

struct ActivitySingleCommentModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool HasTranslated() const { return !Msg.empty() && Msg != OriginalMsg; }

    UserInfoModel UserInfo;
    int64_t SequenceId = 0;
    int32_t ChannelType = 0;       // nobody reads it
    int64_t Time = 0;              // milliseconds
    std::string Msg, OriginalMsg;  // the first is a translation, if there is one
    bool IsTransLating = false;
    ReactiveProperty<bool> ShowTransLate;
};

class ActivityVote : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    RefList<ActivityVoteSinglePanelModel> Models;
    Subject<> DataChanged;

    void ShowView();  // shows all articles, whichever one he came from
    void CmdGetSinglePanel(const std::string& articleId);
    void CmdVote(const ActivityVoteSinglePanelModel& article);
    void CmdLike(const ActivityVoteSinglePanelModel& article);  // or takes his like back

private:
    Ptr<ActivityVoteSinglePanelModel> GetSinglePanelModel(const std::string& articleId) const;
};

// The comments of an article, page by page. Each view that shows them creates one.
class ActivityVoteCommentCtrl : public Counted {
public:
    ActivityVoteCommentCtrl(const Ref<ActivityVoteSinglePanelModel>& article, Callback<> onChanged);

    bool IsEnd = false;  // there is no further page
    RefList<ActivitySingleCommentModel> Comments;

    void GetComment();  // the next page
    void CmdComment(const std::string& text, Callback<> onTaken);
    void Translate(const Ref<ActivitySingleCommentModel>& comment);

private:
    void AddPage(const SFSObject& reply);
    void OnTranslated(const SFSObject& reply);

    const Ref<ActivityVoteSinglePanelModel> mArticle;
    const Callback<> mOnChanged;
    int32_t mPageIndex = 0;
    int64_t mLastCommentId = 0;
    bool mIsAsking = false;
};

}  // namespace Votes
