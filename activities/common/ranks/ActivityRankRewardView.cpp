#include "activities/common/ranks/ActivityRankRewardView.h"

#include "ui/ViewParts.h"

void ActivityRankRewardView::OnBind(Binder& node) {
    node("Title", mTitle);
    node("Title/mBtnDetail", mBtnDetail, [this] { DetailButtonCallback(); });
    node("TableView", mTable);
}
