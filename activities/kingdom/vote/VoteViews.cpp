/*
 * Draws two pages and the bar they share. VoteView lists the articles, where Select changes an
 * article's Selected and OnClickVote passes it to CmdVote; VoteCommentView lists the comments of
 * one article, asks for more near the end of the list and sends new ones. VoteBottomBar follows
 * the comment count, like count and like state of its article through subscriptions. The article
 * object is handed on by reference from page to page, so both bars watch the same values. The
 * comment page needs SetData before it can load anything, because its comment controller is made
 * there.
 */
#include "activities/kingdom/vote/VoteViews.h"

#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/framework/ActivitySystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/text/Utf.h"
#include "engine/ui/controls/ScrollArea.h"
#include "engine/ui/layout/Layout.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/views/ChatMenu.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/bars/UIActionProvider.h"
#include "ui/controls/input/UIInputField.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"

namespace Votes {

namespace {

using Article = Ref<ActivityVoteSinglePanelModel>;

// ---- what there is to choose: pictures or sentences ----

// Once the player has voted, or nobody can any more, each shows its votes.
class VoteDetailCell : public UIItem {
public:
    // ShowCells assigns this on each drawing; the handler bound in OnBind looks it up when the
    // press comes.
    Callback<> OnVote;

    void Binding(const Article& article, const VoteSingleModel& option) {
        const bool isResult = article->ShowsResult();
        const float rate = article->Rate(option);
        ShowOption(option);
        // The mark has two sources: Selected holds the choice still being made, and the option's
        // own IsSelf takes over once results show.
        mSelectedMark->SetActive(isResult ? option.IsSelf : std::ranges::count(article->Selected, option.Id) > 0);
        mResultPart->SetActive(isResult);
        mVotes->SetText(Lang::GetString("bbs5", option.Count));  // "Votes: {0:N0}"
        // Makes a percentage with two decimals from the fraction, so a quarter reads 25.00%, while
        // the bar below takes the plain 0.25.
        mPercentage->SetText(Format("{0:F2}%", rate * 100));
        mShareBar->SetValue(rate);
    }

protected:
    void OnBind(Binder& node) override {
        node("", [this] { OnVote(); });
        node("mSelect", mSelectedMark)("mVoteNode", mResultPart)("mVoteNode/Texts/mVoteNum", mVotes);
        node("mVoteNode/Texts/mVoteRate", mPercentage)("mVoteNode/mSlider", mShareBar);
    }
    // Runs inside Binding, so a subclass must have bound its own picture or text node by then.
    virtual void ShowOption(const VoteSingleModel& option) = 0;

private:
    Ref<Node> mSelectedMark, mResultPart;
    Ref<StyledText> mVotes, mPercentage;
    Ref<Slider> mShareBar;
};

class VoteDetailPicCell : public VoteDetailCell {
    void OnBind(Binder& node) override {
        // The base has to bind its nodes too, or the mark, votes and share bar that Binding writes
        // to would stay null.
        VoteDetailCell::OnBind(node);
        node("mPic", mPicture);
    }
    void ShowOption(const VoteSingleModel& option) override { mPicture->SetHotImageId(option.PicName); }

    Ref<UIHotImage> mPicture;
};

class VoteDetailNoPicCell : public VoteDetailCell {
    void OnBind(Binder& node) override {
        VoteDetailCell::OnBind(node);
        node("mVoteContent", mSentence);
    }
    void ShowOption(const VoteSingleModel& option) override { mSentence->SetText(option.Content); }

    Ref<StyledText> mSentence;
};

// ---- an article ----

class SingleVoteView : public UIItem {
public:
    SingleVoteView() : mActivity(GetActivity<ActivityVote>()) {}

    void Binding(const Article& article) {
        constexpr float cardSide = 80;
        constexpr size_t maxCards = 4;
        // The helpers and callbacks below take the article from this field, so it has to change
        // before any of them runs.
        mShownArticle = article;
        mTitle->SetText(article->Title);
        mStartTime->SetText(TimeHelper::GetGameSampleTimeString(static_cast<double>(article->StartTime)));
        mContent->SetText(article->Content);
        mVoteButton->SetActive(!article->ShowsResult() && article->Article != ArticleType::Txt);
        mVotesSoFar->SetActive(article->Article != ArticleType::Txt);
        mVotesSoFar->SetText(Lang::GetString("bbs3", article->TotalVoteNum));  // "Votes so far: {0}"
        mRewardPart->SetActive(!article->Rewards.empty());
        mRewards->SetRewards(article->Rewards, cardSide, maxCards);
        // Having voted is what marks the rewards as received.
        mRewards->SetGot(article->IsVote);
        // Reads mShownArticle at the press, so it opens the comments of the article bound at that
        // moment.
        mBottomBar->OnComments = {this, [this] { VoteCommentView::Open(mShownArticle); }};
        // WhileBound ties the bar's subscriptions to this binding, so that a row bound to another
        // article does not keep following the old one.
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
        // After the end there is nothing to count down, so a fixed text is written. Before it, the
        // label runs to EndTime and its callback then asks for this article again.
        if (mShownArticle->IsOver()) return mTimeLeft->SetText(Lang::GetString("vote_over"));
        mTimeLeft->Until(mShownArticle->EndTime,
                         {this, [this] { mActivity->CmdGetSinglePanel(mShownArticle->ArticalId); }});
    }

    void ShowOptions() {
        mPictures->SetActive(mShownArticle->Article == ArticleType::PicVote);
        mSentences->SetActive(mShownArticle->Article == ArticleType::TxtVote);
        const auto count = std::ssize(mShownArticle->Options);
        // Four pictures make two rows of two. Three fill one row of three, and five make a row of
        // three and one of two.
        const bool fitsTwoColumns = count <= 2 || count == 4;
        mPictures->Get<GridLayout>()->ConstraintCount = fitsTwoColumns ? 2 : 3;
        if (mShownArticle->Article == ArticleType::PicVote) ShowCells<VoteDetailPicCell>(mPictures);
        if (mShownArticle->Article == ArticleType::TxtVote) ShowCells<VoteDetailNoPicCell>(mSentences);
    }

    template <class CELL>
    void ShowCells(Ptr<Node> parent) {
        ShowItems<CELL>(parent, mShownArticle->Options, [this](CELL& cell, const VoteSingleModel& option) {
            // Captures a copy of the id, not the option, which is only a reference handed to this
            // lambda.
            cell.OnVote = {this, [this, id = option.Id] { Select(id); }};
            cell.Binding(mShownArticle, option);
        });
    }

    // Ignored once results show, because the cells stay pressable then. All cells are drawn again,
    // as each works out its mark from Selected.
    void Select(const std::string& option) {
        if (mShownArticle->ShowsResult()) return;
        mShownArticle->AddOrRemoveSelect(option);
        ShowOptions();
    }

    void OnClickVote() {
        // The bind may be older than the end of the vote, so a button that is still visible does
        // not prove that voting is open.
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
    // Later changes come through this subscription, which ends with the page; the call below draws
    // what the activity already holds.
    mActivity->DataChanged.Subscribe({this, &VoteView::RefreshView}).AddTo(Disposables());
    RefreshView();
}

void VoteView::RefreshView() { ShowItems<SingleVoteView>(mArticles, mActivity->Models); }

// ---- the bar below an article ----

void VoteBottomBar::OnBind(Binder& node) {
    // The handlers read OnComments and mArticle at press time, so they can be bound before either
    // is set. SetData must have run before a like or a share, which both use mArticle.
    node("mCommentaryNode", [this] { OnComments(); });
    node("mCommentaryNode/mComment", mComment)("mLikeNode/mLike", mLike)("mLikeNode/mLikeIcon", mLikeIcon);
    // Only hands the article over: the icon and the count are redrawn by the subscriptions from
    // SetData.
    node("mLikeNode", [this] { GetActivity<ActivityVote>()->CmdLike(*mArticle); });
    node("mShareNode", [this] { Systems().Chat()->ShowShareVoteView(mArticle->Title, mArticle->ArticalId); });
}

// Points the bar at an article and lets three of its values draw themselves. The caller decides
// how long they do: an article's row passes WhileBound(), the comment page its own Disposables().
void VoteBottomBar::SetData(const Ref<ActivityVoteSinglePanelModel>& article, DisposableGroup& whileShown) {
    mArticle = article;
    const auto showLike = [this](bool likes) {
        mLikeIcon->SetSprite(SpriteCollectionManager::GetSprite(likes ? "icon_vote_like1" : "icon_vote_like"));
    };
    // Makes a callback that writes a number into one label. The label is captured by value, since
    // the callback runs after this reference parameter is gone.
    const auto writeTo = [this](const Ref<StyledText>& label) {
        return Callback<int32_t>(this, [label](int32_t count) { label->SetText(std::to_string(count)); });
    };
    // No text is written here directly; the labels and the icon get their content from these
    // subscriptions alone.
    article->CommentNum.Subscribe(writeTo(mComment)).AddTo(whileShown);
    article->LikeNum.Subscribe(writeTo(mLike)).AddTo(whileShown);
    article->IsLike.Subscribe({this, showLike}).AddTo(whileShown);
}

// ---- comments ----

namespace {

// A row of the comment list. Its text follows ShowTransLate, so switching between original and
// translation rewrites this cell without a refresh of the list.
class VoteCommentCell : public UIItem {
public:
    // Gets the root node of the cell, which ShowMenu needs to position the menu.
    Callback<Ptr<Node>> OnPress;

    void Binding(const Ref<ActivitySingleCommentModel>& comment) {
        mPlayerHead->SetPlayerInfo(comment->UserInfo.Uid, comment->UserInfo.PicVer);
        mName->SetText(NameOf(comment->UserInfo));
        // The same formatter gets an article's StartTime undivided, so a comment's Time is in a
        // unit a thousand times finer and has to be brought down first.
        mTime->SetText(TimeHelper::GetGameSampleTimeString(static_cast<double>(comment->Time / 1000)));
        // Holds the comment by its Ref, because it runs again whenever the flag changes, after
        // Binding has returned. The translated and the original text both go through AsTyped.
        const auto showText = [this, comment](bool isTranslated) {
            mContent->SetText(AsTyped(isTranslated ? comment->Msg : comment->OriginalMsg));
        };
        comment->ShowTransLate.Subscribe({this, showText}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnPress(Root()); });
        node("mPlayerHead", mPlayerHead)("Texts/mName", mName)("Texts/mContent", mContent)("Texts/mTime", mTime);
    }

    // Puts kingdom, abbreviation and name together: Sid 12, Abbr "ABC" and Name "Bob" give
    // "K12-(ABC)Bob", and with Sid 0 and no Abbr just "Bob". Without a name the result is empty,
    // even if a kingdom is known. The part written by players goes through AsTyped; the prefix is
    // built from a number and needs no such step.
    static std::string NameOf(const UserInfoModel& user) {
        if (user.Name.empty()) return "";
        const std::string kingdom = user.Sid != 0 ? Format("K{0}-", user.Sid) : "";
        return kingdom + AsTyped(user.Abbr.empty() ? user.Name : Format("({0}){1}", user.Abbr, user.Name));
    }

    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mName, mContent, mTime;
};

// Serves both the field's limit and the counter, so the two cannot disagree about the maximum.
constexpr int32_t maxInputContentLength = 150;

}  // namespace

void VoteCommentView::Open(const Ref<ActivityVoteSinglePanelModel>& article) {
    // SetData writes to the bound bar, so it can come only after the view has been created.
    UIManager::CreateActionBarView<VoteCommentView>()->SetData(article);
}

void VoteCommentView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("bbs1"));  // "Vote"
}

void VoteCommentView::OnBind(Binder& node) {
    node("mBottomNode", mBottomBar)("MessageList", mList)("MessageList/Viewport/Content", mContent);
    node("mEmpty", mEmpty)("Edit/mInputField", mInputField);
    node("Edit/SendNode/mCount", mCount)("Edit/SendNode/mBtnSend", &VoteCommentView::SendComment);
}

void VoteCommentView::OnInitializeComponent() {
    UIActionBarBaseView::OnInitializeComponent();
    // Counts UTF-16 units instead of the bytes of the string: "é" takes two bytes in UTF-8 but
    // counts as 1, while most emoji count as 2.
    const auto showCount = [this](const std::string& text) {
        mCount->SetText(Format("{0}/{1}", Utf16Length(text), maxInputContentLength));
    };
    mInputField->SetCharacterLimit(maxInputContentLength);
    mInputField->onValueChanged.AddListener({this, showCount});
    // Done on the keyboard does the same as the send button; other statuses are ignored.
    const auto onKeyboard = [this](UIInputField::KeyboardStatus status, const std::string&) {
        if (status == UIInputField::KeyboardStatus::Done) SendComment();
    };
    mInputField->OnKeyboardStatusChanged = {this, onKeyboard};
    // Shows 0/150 from the start, as the listener writes nothing until the text changes.
    showCount("");
    // Asks for more comments near the end, where y approaches 0: in a filled list 0.5 does nothing
    // and 0.01 asks. Content no taller than the viewport cannot be scrolled to an end, so there
    // any movement asks.
    const auto onMoved = [this](Vector2 position) {
        constexpr float nearTheEnd = 0.02F;
        const bool isFilled = mContent->Size().y > mList->Viewport()->Size().y;  // else it has no end to be near to
        if (!isFilled || position.y < nearTheEnd) mComments->GetComment();
    };
    mList->Changed.AddListener({this, onMoved});
    // One menu serves all comments. ShowMenu fills, shows and moves it for the pressed cell, and
    // until then it is hidden.
    mMenu = AddSubitemToNode<Chat::ChatMenu>();
    mMenu->Hide();
}

void VoteCommentView::SetData(const Ref<ActivityVoteSinglePanelModel>& article) {
    mBottomBar->SetData(article, Disposables());
    // RefreshView, the controller's callback, reads mComments, so the field is set before the
    // first GetComment below.
    mComments = Make<ActivityVoteCommentCtrl>(article, Callback<>(this, &VoteCommentView::RefreshView));
    mComments->GetComment();
}

void VoteCommentView::RefreshView() {
    using Comment = Ref<ActivitySingleCommentModel>;
    // Tested on each refresh, so the note for an empty list goes away with the first comment and
    // can come back.
    mEmpty->SetActive(mComments->Comments.empty());
    ShowItems<VoteCommentCell>(mContent, mComments->Comments, [this](VoteCommentCell& cell, const Comment& comment) {
        // The comment's Ref is captured, so the menu acts on the comment that was pressed even if
        // the list is drawn again meanwhile.
        cell.OnPress = {this, [this, comment](Ptr<Node> pressed) { ShowMenu(comment, pressed); }};
        cell.Binding(comment);
    });
}

// Offers one entry that depends on what the cell shows now. From a translation it goes back to the
// original; from an original it shows the translation if there is one, and otherwise asks the
// controller to make it. The state is read once on opening, so the entry's label and its action
// always match.
void VoteCommentView::ShowMenu(const Ref<ActivitySingleCommentModel>& comment, Ptr<Node> cell) {
    const bool isTranslated = comment->ShowTransLate.Value();
    // The menu also offers a translation while the chat's translator is off, and then does nothing.
    const auto toggleTranslation = [this, comment, isTranslated] {
        // Both texts are at hand in this case, so flipping the flag is enough: the cell's
        // subscription writes the other one.
        if (isTranslated || comment->HasTranslated())
            comment->ShowTransLate.SetValue(!isTranslated);
        else if (Systems().Chat()->GlobalSwitch.AutoTranslateWithGoogle)
            mComments->Translate(comment);
    };
    // "Show the original", "Translate"
    mMenu->InitMenu({{Lang::GetString(isTranslated ? 105322 : 105326), {this, toggleTranslation}}});
    mMenu->Show();
    mMenu->SetMenuPosition(cell);
}

// Reached from the send button and from the keyboard. Text of nothing but spaces, tabs and line
// breaks is turned down with a toast; other text is sent as typed, with its outer blanks.
void VoteCommentView::SendComment() {
    const std::string text = mInputField->GetText();
    // "Write something first."
    if (text.find_first_not_of(" \t\r\n") == std::string::npos) return ToastOf("BLOG_I40010");
    // The field is emptied by the callback and not right away, so what was typed stays there until
    // CmdComment runs it.
    mComments->CmdComment(text, {this, [this] { mInputField->SetText(""); }});
}

}  // namespace Votes
