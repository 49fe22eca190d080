#pragma once
// The player's place in a ranking, and the rows of that, over a list of the view that shows it:
//
//   node("mInfoList", mRanks);              Ref<RankListTableView> mRanks, over an empty node
//   mRanks->SetRankData(ranking);

#include "player/ranks/RankModels.h"
#include "ui/core/UIObject.h"

class RankListTableView : public UIItem {
public:
    // The template is also for views that derive from it.
    RankListTableView() { SetAsset("playersystem/prefab/ranklisttableview.assetbundle"); }

    void SetRankData(const Ref<RankListModel>& ranking);
    int32_t ShowLimited = -1;  // how many rows it shows; below 1: all

protected:
    void OnBind(Binder& node) override;

    Ref<RankListModel> mRanking;
    Ref<TableView> mTable;

private:
    std::string OwnPlace() const;
    void OnClickTip();

    Ref<StyledText> mOwnPlace;
    Ref<Node> mTipButton, mNobody;
};
