#pragma once
// The event's page: the rules with the one button that enters his alliance and later himself, the season, and who takes part.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;

namespace AllianceBattles {

class AllianceBattleActivity;
class AllianceBattleDetailView;
class AllianceBattleRuleView;
class AllianceBattleSeasonView;

class AllianceBattleMainView : public UIItem {
public:
    AllianceBattleMainView();
    ~AllianceBattleMainView() override;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnModel();
    void OnTab(int32_t tab);

    const Ref<AllianceBattleActivity> mActivity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<StyledTabView> mTabBtn;
    std::vector<Ref<Node>> mContents;
    Ref<AllianceBattleRuleView> mRuleView;
    Ref<AllianceBattleSeasonView> mSeasonView;
    Ref<AllianceBattleDetailView> mDetailView;
};

}  // namespace AllianceBattles
