#pragma once
// The page of the hero vote: a podium, the other places, and the hero of his own vote.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace HeroVote {

class ActivityHeroVote;
class ActivityHeroVoteItem;
class HeroVotePodium;

class ActivityHeroVoteView : public UIItem {
public:
    ActivityHeroVoteView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void EachSecond();
    void ShowButton();
    void OnClickVote();

    const Ref<ActivityHeroVote> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    std::vector<Ref<HeroVotePodium>> mPodium;
    Ref<TableView> mOthers;
    Ref<ActivityHeroVoteItem> mOwnRow;
    Ref<StyledButton> mVoteButton;
    int64_t mResultTime = 0;  // world seconds: when to ask for the result; 0: it is known, or was asked for
};

}  // namespace HeroVote
