/*
 * Declares the window for one ranking: SetRankType starts the request, and either ShowRanking or
 * ShowRewards takes the reply.
 */
#pragma once
// One whole ranking.

#include "player/ranks/RankModels.h"
#include "ui/bars/UIActionBarBaseView.h"

class RankListTableView;

class RankListView : public UIActionBarBaseView {
public:
    void SetRankType(EnumRankType rankType);
    int32_t ShowLimited = -1;  // how many rows it shows; below 1: all. Set before the ranking arrives

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void ShowRanking(const Ref<RankListModel>& ranking);
    void ShowRewards(const Ref<RankListModel>& ranking);
    void ShowIntroduceNode(EnumRankType rankType, const std::string& frame);
    void HideIntroduceNode() { mIntroductionPart->SetActive(false); }

    Ref<RankListTableView> mRanks;
    Ref<TableView> mRewardedPlaces;
    // mRanksPart is the node under mRanks, kept separately to hide it until the ranking arrives.
    Ref<Node> mRanksPart, mIntroductionPart;
    Ref<AdvancedImage> mChatFrame, mChatFrameIcon;
    Ref<StyledText> mIntroduction;
    Ref<CountdownLabel> mTimeToReset;
};
