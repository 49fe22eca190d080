#pragma once
// The articles of the vote, one below the other.

#include "activities/kingdom/vote/ActivityVote.h"
#include "ui/bars/UIActionBarBaseView.h"

namespace Votes {

class VoteView : public UIActionBarBaseView {
public:
    VoteView();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<ActivityVote> mActivity;
    Ref<Node> mArticles;
};

}  // namespace Votes
