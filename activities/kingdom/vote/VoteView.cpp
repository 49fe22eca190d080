/*
 * Draws the vote page: a scrolling column with a SingleVoteView for each model of ActivityVote,
 * and inside it the choices as picture or sentence cells. A press on a cell goes up through OnVote
 * to Select, which changes the article's Selected and draws the cells again; the vote button then
 * hands the whole article to CmdVote. The views keep no vote data of their own but read it from
 * the shared article on each bind. New data reaches the screen when DataChanged fires and
 * RefreshView binds the articles again.
 */
#include "activities/kingdom/vote/VoteView.h"

#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/kingdom/vote/VoteCommentView.h"
#include "engine/ui/layout/Layout.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/bars/UIActionProvider.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

namespace Votes {

namespace {

using Article = Ref<ActivityVoteSinglePanelModel>;

// ---- what there is to choose: pictures or sentences ----

// Once the player has voted, or nobody can any more, each shows its votes.
class VoteDetailCell : public UIItem {
public:
    // The press handler in OnBind reads this at press time, so the parent can assign a new one
    // before each Binding.
    Callback<> OnVote;

    void Binding(const Article& article, const VoteSingleModel& option) {
        const bool isResult = article->ShowsResult();
        const float rate = article->Rate(option);
        ShowOption(option);
        // While voting is open the mark follows the choice in Selected. Once results show it
        // follows the option's own IsSelf, so a leftover choice no longer counts.
        mSelectedMark->SetActive(isResult ? option.IsSelf : std::ranges::count(article->Selected, option.Id) > 0);
        mResultPart->SetActive(isResult);
        mVotes->SetText(WriteVotes(option.Count));
        // The rate is a fraction: 0.256 is written as 25.60%, while the slider gets 0.256 itself.
        mPercentage->SetText(Format("{0:F2}%", rate * 100));
        mShareBar->SetValue(rate);
    }

protected:
    void OnBind(Binder& node) override {
        node("", [this] { OnVote(); });
        node("mSelect", mSelectedMark)("mVoteNode", mResultPart)("mVoteNode/Texts/mVoteNum", mVotes);
        node("mVoteNode/Texts/mVoteRate", mPercentage)("mVoteNode/mSlider", mShareBar);
    }
    // Fills the part in which pictures and sentences differ. Binding calls it on each bind, so it
    // has to overwrite what an earlier option left in the cell.
    virtual void ShowOption(const VoteSingleModel& option) = 0;
    // The picture cell writes a localized line and the sentence cell the bare number: 1200 votes
    // become "Votes: 1,200" in one and "1200" in the other.
    virtual std::string WriteVotes(int32_t votes) const = 0;

private:
    Ref<Node> mSelectedMark, mResultPart;
    Ref<StyledText> mVotes, mPercentage;
    Ref<Slider> mShareBar;
};

class VoteDetailPicCell : public VoteDetailCell {
    void OnBind(Binder& node) override {
        VoteDetailCell::OnBind(node);
        node("mPic", mPicture);
    }
    void ShowOption(const VoteSingleModel& option) override { mPicture->SetHotImageId(option.PicName); }
    std::string WriteVotes(int32_t votes) const override { return Lang::GetString("bbs5", votes); }  // "Votes: {0:N0}"

    Ref<UIHotImage> mPicture;
};

class VoteDetailNoPicCell : public VoteDetailCell {
    void OnBind(Binder& node) override {
        VoteDetailCell::OnBind(node);
        node("mVoteContent", mSentence);
    }
    void ShowOption(const VoteSingleModel& option) override { mSentence->SetText(option.Content); }
    std::string WriteVotes(int32_t votes) const override { return std::to_string(votes); }

    Ref<StyledText> mSentence;
};

// ---- an article ----

class SingleVoteView : public UIItem {
public:
    SingleVoteView() : mActivity(GetActivity<ActivityVote>()) {}

    void Binding(const Article& article) {
        constexpr float cardSide = 80;
        constexpr size_t maxCards = 4;
        // Set first, because ShowTimeLeft, ShowOptions and the callbacks read the article from
        // this field instead of taking it as a parameter.
        mShownArticle = article;
        mTitle->SetText(article->Title);
        mStartTime->SetText(TimeHelper::GetGameSampleTimeString(static_cast<double>(article->StartTime)));
        mContent->SetText(article->Content);
        // A Txt article has nothing to choose, so it gets neither the button nor the vote count.
        mVoteButton->SetActive(!article->ShowsResult() && article->Article != ArticleType::Txt);
        // Gray is only a look: a press still arrives, and OnClickVote answers it with a toast
        // while Selected is empty.
        ImageExtension::SetGrayForUI(mVoteButton, article->Selected.empty());
        mVotesSoFar->SetActive(article->Article != ArticleType::Txt);
        mVotesSoFar->SetText(Lang::GetString("bbs3", article->TotalVoteNum));  // "Votes so far: {0:N0}"
        mRewardPart->SetActive(!article->Rewards.empty());
        mRewards->SetRewards(article->Rewards, cardSide, maxCards);
        mRewards->SetGot(article->IsVote);
        mBottomBar->OnComments = {this, [this] { VoteCommentView::Open(mShownArticle); }};
        // The bar's subscriptions go into the group of this binding, not of the whole row;
        // otherwise an earlier article could go on writing its counts into the same labels.
        mBottomBar->SetData(article, WhileBound());
        ShowTimeLeft();
        ShowOptions();
    }

private:
    void OnBind(Binder& node) override {
        node("mTitle", mTitle)("mTimeNode/mStartTime", mStartTime)("mTimeNode/mLeaveTime", mTimeLeft);
        node("mContent", mContent)("mPictures", mPictures)("mSentences", mSentences);
        node("mVoteBtn", mVoteButton, &SingleVoteView::OnClickVote)("mVoteCondition", mVotesSoFar);
        node("mRewardNode", mRewardPart)("mRewardNode/mReward", mRewards)("mBottomNode", mBottomBar);
    }

    void ShowTimeLeft() {
        // An article that is over gets a fixed text and no countdown. For the others the callback
        // asks for this one article again after its end, so that its final state can arrive.
        if (mShownArticle->IsOver()) return mTimeLeft->SetText(Lang::GetString("vote_over"));
        AskSoonAfter(*mTimeLeft, mShownArticle->EndTime,
                     {this, [this] { mActivity->CmdGetSinglePanel(mShownArticle->ArticalId); }});
    }

    void ShowOptions() {
        mPictures->SetActive(mShownArticle->Article == ArticleType::PicVote);
        mSentences->SetActive(mShownArticle->Article == ArticleType::TxtVote);
        const auto count = std::ssize(mShownArticle->Options);
        // Up to two pictures, or exactly four, stand in two columns, so that four make a full
        // square instead of three and one. Three, five or more use three columns.
        const bool fitsTwoColumns = count <= 2 || count == 4;
        mPictures->Get<GridLayout>()->ConstraintCount = fitsTwoColumns ? 2 : 3;
        if (mShownArticle->Article == ArticleType::PicVote) ShowCells<VoteDetailPicCell>(mPictures);
        if (mShownArticle->Article == ArticleType::TxtVote) ShowCells<VoteDetailNoPicCell>(mSentences);
    }

    template <class CELL>
    void ShowCells(Ptr<Node> parent) {
        ShowItems<CELL>(parent, mShownArticle->Options, [this](CELL& cell, const VoteSingleModel& option) {
            // The id is copied into the callback, as the press comes long after this reference to
            // the option was handed in.
            cell.OnVote = {this, [this, id = option.Id] { Select(id); }};
            cell.Binding(mShownArticle, option);
        });
    }

    // Changes the choice in Selected and leaves the sending to OnClickVote. The gray of the button
    // is set again here because Binding does not run on a selection, and all cells are drawn anew
    // because their marks are worked out from Selected.
    void Select(const std::string& option) {
        if (mShownArticle->ShowsResult()) return;
        mShownArticle->AddOrRemoveSelect(option);
        ImageExtension::SetGrayForUI(mVoteButton, mShownArticle->Selected.empty());
        ShowOptions();
    }

    void OnClickVote() {
        // Tested again at the press, since voting can end between the last bind and now.
        if (mShownArticle->ShowsResult()) return;
        if (mShownArticle->Selected.empty()) return ToastOf("bbs7");  // "Choose something first."
        mActivity->CmdVote(*mShownArticle);
    }

    const Ref<ActivityVote> mActivity;
    Article mShownArticle;
    Ref<StyledText> mTitle, mStartTime, mContent, mVotesSoFar;
    Ref<CountdownLabel> mTimeLeft;
    Ref<Node> mPictures, mSentences, mVoteButton, mRewardPart;
    Ref<RewardCardRow> mRewards;
    Ref<VoteBottomBar> mBottomBar;
};

}  // namespace

// ---- the page with all articles ----

VoteView::VoteView() : mActivity(GetActivity<ActivityVote>()) {}

void VoteView::Open() { UIManager::CreateActionBarView<VoteView>(); }

// "Vote"
void VoteView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("bbs1")); }

void VoteView::OnBind(Binder& node) { node("Scroll/Viewport/Content", mArticles); }

void VoteView::OnInitializeComponent() {
    UIActionBarBaseView::OnInitializeComponent();
    // The subscription is kept in Disposables, so it ends with the page. The direct RefreshView
    // below shows the models that are already there without waiting for a change.
    mActivity->DataChanged.Subscribe({this, &VoteView::RefreshView}).AddTo(Disposables());
    RefreshView();
}

void VoteView::RefreshView() { ShowItems<SingleVoteView>(mArticles, mActivity->Models); }

}  // namespace Votes
