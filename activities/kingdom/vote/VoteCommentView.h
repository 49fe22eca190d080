#pragma once
// The comments on an article, and the bar that leads there.

#include "activities/kingdom/vote/ActivityVote.h"
#include "ui/bars/UIActionBarBaseView.h"

class ScrollArea;
class UIInputField;

namespace Chat {
class ChatMenu;
}

namespace Votes {

// Comments, likes and the way into the chat: below an article, and above its comments.
class VoteBottomBar : public UIItem {
public:
    void SetData(const Ref<ActivityVoteSinglePanelModel>& article, DisposableGroup& whileShown);

    Callback<> OnComments;  // not set where the comments are already shown

private:
    void OnBind(Binder& node) override;

    Ref<ActivityVoteSinglePanelModel> mArticle;
    Ref<StyledText> mComment, mLike;
    Ref<AdvancedImage> mLikeIcon;
};

class VoteCommentView : public UIActionBarBaseView {
public:
    static void Open(const Ref<ActivityVoteSinglePanelModel>& article);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void SetData(const Ref<ActivityVoteSinglePanelModel>& article);
    void RefreshView();
    void ShowMenu(const Ref<ActivitySingleCommentModel>& comment, Ptr<Node> cell);
    void SendComment();

    Ref<ActivityVoteCommentCtrl> mComments;
    Ref<VoteBottomBar> mBottomBar;
    Ref<ScrollArea> mList;
    Ref<Node> mContent, mEmpty;
    Ref<UIInputField> mInputField;
    Ref<StyledText> mCount;
    Ref<Chat::ChatMenu> mMenu;
};

}  // namespace Votes
