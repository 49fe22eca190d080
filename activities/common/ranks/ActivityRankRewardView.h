#pragma once
// The frame of every ranking: a list under a heading with a help button. The heading is hidden until it is asked for.

#include "app/localization/Lang.h"
#include "ui/core/UIObject.h"

class ActivityRankRewardView : public UIItem {
public:
    Callback<> DetailButtonCallback;

    void SetTitleVisible(bool visible) { mTitle->SetActive(visible); }
    void SetDetailButtonVisible(bool visible) {
        mDetailButton->SetActive(visible);
        if (visible) SetTitleVisible(true);  // it is in the heading
    }
    // "The best get the rewards beside their rank when the round ends.", if nothing else is to be said.
    void ShowHelp(const std::string& text = Lang::GetString(Lang::RankRewardsNote));

protected:
    ActivityRankRewardView() = default;
    void OnBind(Binder& node) override;

    Ref<TableView> mTable;

private:
    Ref<Node> mTitle, mDetailButton;
};
