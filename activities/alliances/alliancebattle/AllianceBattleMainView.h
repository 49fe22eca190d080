#pragma once
// The event's page: the rules with the button to sign up and later to fight, the season, and the participants.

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

private:
    enum Tab { Rules, Season, Members, TabCount };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowModel();
    void ShowTab(int32_t tab);

    const Ref<AllianceBattleActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    std::vector<Ref<Node>> mPages;
    Ref<AllianceBattleRuleView> mRuleView;
    Ref<AllianceBattleSeasonView> mSeasonView;
    Ref<AllianceBattleDetailView> mMembersView;
};

}  // namespace AllianceBattles
