#include "activities/payments/recharges/RechargeOffer.h"

#include "battle/views/CrazyRobot3DView.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/views/Hero3DView.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

void GoToRecommendedPacks() {
    UIManager::BackToUIMain();
    Systems().IAP()->ShowIAPShopViewOfRecommendGift();
}

void RechargeOffer::OnBind(Binder& node) {
    node("Stage/HeroBox/m_layerHero3D", mLayerHero3D)("Stage/HeroBox/m_nodeHero/m_sprHero", mSprHero);
    node("Stage/HeroBox", mHeroBox)("Stage/CrazyRobot3D", mCrazyRobot3DView);
    node("mLblDesc", mLblDesc);
    node("mNodeDown/mLblSubTitle", mLblSubTitle)("mNodeDown/mNodeRewards", mNodeRewards);
    node("mBtnBottom", mBtnBottom, [this] { mOnButton(); });
}

void RechargeOffer::OnInitializeComponent() { mHero3dView = Make<Hero3DView>(mLayerHero3D, mSprHero); }

void RechargeOffer::OnDestroy() {
    mHero3dView->Destroy();
    UIItem::OnDestroy();
}

void RechargeOffer::SetUp(Callback<> onButton) { mOnButton = std::move(onButton); }

void RechargeOffer::ShowHero(const HeroCardInfo& hero) {
    mHeroBox->SetActive(true);
    mCrazyRobot3DView->SetActive(false);
    mHero3dView->Show(hero, EnumHeroLargeCardLayout::CustomizeBG, /*bgName=*/"0black", /*isShowHeroEffect=*/false);
}

void RechargeOffer::ShowRobot(const std::string& robotId) {
    mHeroBox->SetActive(false);
    mCrazyRobot3DView->SetActive(true);
    mCrazyRobot3DView->ShowRobot(robotId);
}

void RechargeOffer::ShowTexts(const std::string& desc, const std::string& subTitle) {
    mLblDesc->SetText(desc);
    mLblSubTitle->SetText(subTitle);
}

void RechargeOffer::ShowRewards(ItemPresenterInfoList rewards) {
    constexpr float cardSide = 108;
    constexpr size_t most = 5;
    const auto gold = std::ranges::find(rewards, EnumRewardType::R_GOLD, &ItemPresenterInfo::RewardType);
    if (gold != rewards.end()) std::rotate(gold, gold + 1, rewards.end());
    mNodeRewards->SetRewards(rewards, cardSide, most);
}

void RechargeOffer::ShowButton(bool canClaim, bool isClaimed) {
    using enum ButtonStyleEnum;
    const auto show = [this, isClaimed](ButtonStyleEnum style, const std::string& text) {
        mBtnBottom->SetStyle(style);
        mBtnBottom->SetButtonText(text);
        ImageExtension::SetGrayForUI(mBtnBottom->GetNode(), isClaimed);
    };
    if (isClaimed) return show(LargeButtonNormalBlue, Lang::GetString("L00005"));  // "Claimed"
    if (canClaim) return show(LargeButtonNormalYellow, Lang::GetString(Lang::Claim));
    show(LargeButtonNormalGreen, Lang::GetString("recharge_go"));
}

void RechargeOffer::DisableButton() {
    ImageExtension::SetGrayForUI(mBtnBottom->GetNode(), true);
    mBtnBottom->SetInteractable(false);
}
