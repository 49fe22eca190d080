#pragma once
// The offers of heroes and planes to try: a page for each kind, and a window that shows the first of each.

#include "activities/heroes/heroexperience/LimitTimeExperience.h"
#include "ui/alerts/UIAlertBody.h"

class ActivityCommonTimeNode;
class CenterOnChildTableView;

namespace LimitTimeExperience {

class ActivityLimitTimeExperienceView : public UIItem {
public:
    ActivityLimitTimeExperienceView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowOffers();
    void ShowHeroInfo(int index);
    void ShowTab();
    void ShowArrows();
    void TurnPages(int32_t step);
    Kind ShownKind() const;
    Ref<CenterOnChildTableView>& TableOf(Kind kind) { return mTables[static_cast<size_t>(kind)]; }

    const Ref<ActivityLimitTimeExperience> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<CenterOnChildTableView> mTables[2];  // by kind, as the tabs
    Ref<Node> mLeftButton, mRightButton;
};

class ActivityLimitTimeExperiencePopupView : public UIAlertBody {
public:
    static void Open(Ptr<Offer> hero, Ptr<Offer> airplane);  // either may be none

private:
    void OnBind(Binder& node) override;
    void AddHero(const Ref<Offer>& offer);
    void AddPlane(const Ref<Offer>& offer);
    void ShowOffer(Kind kind);

    Ref<StyledTabView> mPopupTabs;
    Ref<Node> mHeroPlace, mAirplanePlace;
};

}  // namespace LimitTimeExperience
