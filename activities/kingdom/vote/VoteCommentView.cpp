/*
 * Shows an article's comments with a field to write one, and the bar with its likes, comments and
 * sharing. The window leaves fetching, sending and translating to a controller, which calls
 * RefreshView when its list has changed. Single values, such as the counts, the like and the
 * choice between original and translation, are watched by the labels themselves and change without
 * a rebuilt list. SetData has to follow directly on creation, because scrolling, sending and
 * refreshing all use the controller made there.
 */
#include "activities/kingdom/vote/VoteCommentView.h"

#include "activities/framework/ActivitySystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/text/Utf.h"
#include "engine/ui/controls/ScrollArea.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/views/ChatMenu.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/bars/UIActionProvider.h"
#include "ui/controls/input/UIInputField.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"

namespace Votes {

// ---- the bar below an article ----

void VoteBottomBar::OnBind(Binder& node) {
    // Wrapped in a lambda because the owner sets OnComments from outside, perhaps after this
    // binding; the press uses the value of that moment.
    node("mCommentaryNode", [this] { OnComments(); });
    node("mCommentaryNode/mComment", mComment)("mLikeNode/mLike", mLike)("mLikeNode/mLikeIcon", mLikeIcon);
    // Nothing is redrawn here. The reply changes the article's reactive values, and the
    // subscriptions in SetData pass them on to icon and label.
    node("mLikeNode", [this] { GetActivity<ActivityVote>()->CmdLike(*mArticle); });
    node("mShareNode", [this] { Systems().Chat()->ShowShareVoteView(mArticle->Title, mArticle->ArticalId); });
}

// whileShown decides how long the labels follow this article. Before another one is set, the old
// group must end, or both articles would write to the same labels.
void VoteBottomBar::SetData(const Ref<ActivityVoteSinglePanelModel>& article, DisposableGroup& whileShown) {
    mArticle = article;
    const auto showLike = [this](bool likes) {
        mLikeIcon->SetSprite(SpriteCollectionManager::GetSprite(likes ? "icon_vote_like1" : "icon_vote_like"));
    };
    // Makes a callback for one label. The reference is captured by value, since the parameter is
    // gone by the time a count arrives.
    const auto writeTo = [this](const Ref<StyledText>& label) {
        return Callback<int32_t>(this, [label](int32_t count) { label->SetText(std::to_string(count)); });
    };
    article->CommentNum.Subscribe(writeTo(mComment)).AddTo(whileShown);
    article->LikeNum.Subscribe(writeTo(mLike)).AddTo(whileShown);
    article->IsLike.Subscribe({this, showLike}).AddTo(whileShown);
}

// ---- comments ----

namespace {

class VoteCommentCell : public UIItem {
public:
    // Receives the cell's root node, which the window needs to place the menu.
    Callback<Ptr<Node>> OnPress;

    void Binding(const Ref<ActivitySingleCommentModel>& comment) {
        mPlayerHead->SetPlayerInfo(comment->UserInfo.Uid, comment->UserInfo.PicVer);
        mName->SetText(NameOf(comment->UserInfo));
        // Time is in milliseconds and the division drops the rest: 1500 becomes 1 second.
        mTime->SetText(TimeHelper::GetGameSampleTimeString(static_cast<double>(comment->Time / 1000)));
        const auto showText = [this, comment](bool isTranslated) {
            mContent->SetText(AsTyped(isTranslated ? comment->Msg : comment->OriginalMsg));
        };
        // This subscription is the only writer of the text, so switching the translation needs no
        // new binding. It ends with WhileBound; otherwise a cell used for another comment would
        // still react to the earlier one.
        comment->ShowTransLate.Subscribe({this, showText}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnPress(Root()); });
        node("mPlayerHead", mPlayerHead)("Texts/mName", mName)("Texts/mContent", mContent)("Texts/mTime", mTime);
    }

    // For Sid 12, Abbr "ABC" and Name "Mia" the result is "K12-(ABC)Mia". The kingdom is left out
    // if Sid is 0, the brackets if there is no Abbr. A user without a name gets an empty label,
    // even if the rest is known.
    static std::string NameOf(const UserInfoModel& user) {
        if (user.Name.empty()) return "";
        const std::string kingdom = user.Sid != 0 ? Format("K{0}-", user.Sid) : "";
        return kingdom + AsTyped(user.Abbr.empty() ? user.Name : Format("({0}){1}", user.Abbr, user.Name));
    }

    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mName, mContent, mTime;
};

constexpr int32_t maxInputContentLength = 150;

}  // namespace

void VoteCommentView::Open(const Ref<ActivityVoteSinglePanelModel>& article) {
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
    const auto showCount = [this](const std::string& text) {
        // Counts UTF-16 units, so an emoji outside the basic plane adds 2, not 1.
        mCount->SetText(Format("{0}/{1}", Utf16Length(text), maxInputContentLength));
    };
    mInputField->SetCharacterLimit(maxInputContentLength);
    mInputField->onValueChanged.AddListener({this, showCount});
    const auto onKeyboard = [this](UIInputField::KeyboardStatus status, const std::string&) {
        if (status == UIInputField::KeyboardStatus::Done) SendComment();
    };
    mInputField->OnKeyboardStatusChanged = {this, onKeyboard};
    // The listener reports only changes, so the counter for the empty field has to be written once
    // by hand.
    showCount("");
    const auto onMoved = [this](Vector2 position) {
        constexpr float nearTheEnd = 0.02F;
        // The vertical position falls towards 0 at the bottom, and below 0.02 the next page is
        // due. A list shorter than its window asks at any movement. Asking too often does no harm:
        // GetComment ignores calls while a request runs or after the last page.
        const bool isFilled = mContent->Size().y > mList->Viewport()->Size().y;  // else it has no end to be near to
        if (!isFilled || position.y < nearTheEnd) mComments->GetComment();
    };
    mList->Changed.AddListener({this, onMoved});
    // One menu serves all comments; ShowMenu fills and moves it.
    mMenu = AddSubitemToNode<Chat::ChatMenu>();
    mMenu->Hide();
}

void VoteCommentView::SetData(const Ref<ActivityVoteSinglePanelModel>& article) {
    mBottomBar->SetData(article, Disposables());
    // The controller must be stored before it is asked for comments, because RefreshView reads the
    // list through mComments.
    mComments = Make<ActivityVoteCommentCtrl>(article, Callback<>(this, &VoteCommentView::RefreshView));
    mComments->GetComment();
}

void VoteCommentView::RefreshView() {
    using Comment = Ref<ActivitySingleCommentModel>;
    mEmpty->SetActive(mComments->Comments.empty());
    ShowItems<VoteCommentCell>(mContent, mComments->Comments, [this](VoteCommentCell& cell, const Comment& comment) {
        // Set anew on every refresh, together with the binding, so that a cell opens the menu for
        // the comment it now shows.
        cell.OnPress = {this, [this, comment](Ptr<Node> pressed) { ShowMenu(comment, pressed); }};
        cell.Binding(comment);
    });
}

void VoteCommentView::ShowMenu(const Ref<ActivitySingleCommentModel>& comment, Ptr<Node> cell) {
    // Read once when the menu opens. Label and action both rest on this value, so "Show the
    // original" does just that, even if a translation arrives in between.
    const bool isTranslated = comment->ShowTransLate.Value();
    // The menu also offers a translation while the chat's translator is off, and then does nothing.
    const auto toggleTranslation = [this, comment, isTranslated] {
        // A translation that is already here is only switched on or off; the server is asked just
        // for a comment that has none.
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

void VoteCommentView::SendComment() {
    // Only text made up entirely of blanks, tabs and line breaks is refused. Anything else is sent
    // as it stands, with its outer blanks.
    const std::string text = mInputField->GetText();
    // "Write something first."
    if (text.find_first_not_of(" \t\r\n") == std::string::npos) return ToastOf("BLOG_I40010");
    // The field is emptied when the comment has been taken, not when it is sent, so a refused text
    // can be sent again.
    mComments->CmdComment(text, {this, [this] { mInputField->SetText(""); }});
}

}  // namespace Votes
