#pragma once
// The common part of recharge pages: a hero or robot, a promise, the rewards, and one button.
//
//   node("mNodeRecharge", mOffer);                  Ref<RechargeOffer> mOffer; its template: mNodeRecharge = h*
//   mOffer->SetUp({this, &MyView::ClaimOrRecharge});

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"
#include "ui/style/StyleIds.h"

class CrazyRobot3DView;
class Hero3DView;
class HeroCardInfo;
class Image;
class RawImage;
class RewardCardRow;

void GoToRecommendedPacks();  // closes all windows and opens the shop

class RechargeOffer : public UIItem {
public:
    void SetUp(Callback<> onButton);
    void ShowHero(const HeroCardInfo& hero);
    void ShowRobot(const std::string& robotId);
    void ShowTexts(const std::string& desc, const std::string& subTitle);
    void ShowRewards(ItemPresenterInfoList rewards);  // gold comes last
    // The button claims the rewards, or else leads to recharges. Once they are claimed it is gray, but still calls
    // `onButton`.
    void ShowButton(bool canClaim, bool isClaimed);
    void DisableButton();  // after the end of the event

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;

    Ref<RawImage> mHeroImage;
    Ref<Image> mHeroPicture;
    Ref<Hero3DView> mHeroView;
    Ref<Node> mHeroBox;
    Ref<CrazyRobot3DView> mRobot;
    Ref<StyledText> mDescription, mSubtitle;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mButton;
    Callback<> mOnButton;
};
