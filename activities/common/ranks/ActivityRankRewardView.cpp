/*
 * Finds the parts of the frame. The button looks up DetailButtonCallback at each click, so
 * ShowHelp or a view can replace it at any time.
 */
#include "activities/common/ranks/ActivityRankRewardView.h"

#include "app/specs/GameHelpSpec.h"
#include "ui/ViewParts.h"

void ActivityRankRewardView::OnBind(Binder& node) {
    node("Title", mTitle);
    node("Title/mBtnDetail", mDetailButton, [this] { DetailButtonCallback(); });
    node("TableView", mTable);
}

void ActivityRankRewardView::ShowHelp(const std::string& text) {
    SetDetailButtonVisible(true);
    DetailButtonCallback = [text] { GameHelpSpec::ShowHelpTips(text); };
}
