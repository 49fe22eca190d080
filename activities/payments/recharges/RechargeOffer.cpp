/*
 * Fills a panel that several recharge pages can share; the page that owns it decides the contents
 * through the Show methods. Hero and robot use the same stage, so showing one hides the other. The
 * button's look and its action are separate: ShowButton sets only the look, while a press runs
 * whatever callback SetUp stored.
 */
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
    node("Stage/HeroBox/m_layerHero3D", mHeroImage)("Stage/HeroBox/m_nodeHero/m_sprHero", mHeroPicture);
    node("Stage/HeroBox", mHeroBox)("Stage/CrazyRobot3D", mRobot);
    node("mLblDesc", mDescription);
    node("mNodeDown/mLblSubTitle", mSubtitle)("mNodeDown/mNodeRewards", mRewards);
    // The lambda reads mOnButton at the time of the press, so SetUp may run after the binding.
    node("mBtnBottom", mButton, [this] { mOnButton(); });
}

void RechargeOffer::OnInitializeComponent() { mHeroView = Make<Hero3DView>(mHeroImage, mHeroPicture); }

void RechargeOffer::OnDestroy() {
    // The hero view exists only once OnInitializeComponent has run, hence the test.
    if (mHeroView) mHeroView->Destroy();
    UIItem::OnDestroy();
}

void RechargeOffer::SetUp(Callback<> onButton) { mOnButton = std::move(onButton); }

void RechargeOffer::ShowHero(const HeroCardInfo& hero) {
    mHeroBox->SetActive(true);
    mRobot->SetActive(false);
    mHeroView->Show(hero, EnumHeroLargeCardLayout::CustomizeBG, /*bgName=*/"0black", /*isShowHeroEffect=*/false);
}

void RechargeOffer::ShowRobot(const std::string& robotId) {
    mHeroBox->SetActive(false);
    mRobot->SetActive(true);
    mRobot->ShowRobot(robotId);
}

void RechargeOffer::ShowTexts(const std::string& desc, const std::string& subTitle) {
    mDescription->SetText(desc);
    mSubtitle->SetText(subTitle);
}

void RechargeOffer::ShowRewards(ItemPresenterInfoList rewards) {
    constexpr float cardSide = 108;
    constexpr size_t maxCards = 5;
    const auto gold = std::ranges::find(rewards, EnumRewardType::R_GOLD, &ItemPresenterInfo::RewardType);
    // Rotating keeps the order of the other rewards: {gold, A, B} becomes {A, B, gold}. Only the
    // first gold entry is moved.
    if (gold != rewards.end()) std::rotate(gold, gold + 1, rewards.end());
    mRewards->SetRewards(rewards, cardSide, maxCards);
}

void RechargeOffer::ShowButton(bool canClaim, bool isClaimed) {
    using enum ButtonStyleEnum;
    const auto show = [this, isClaimed](ButtonStyleEnum style, const std::string& text) {
        mButton->SetStyle(style);
        mButton->SetButtonText(text);
        // Set on each call, also with false, so that a button that was gray before gets its color
        // back.
        ImageExtension::SetGrayForUI(mButton->GetNode(), isClaimed);
    };
    // Tested before canClaim, so a claimed offer looks claimed even if both flags are true.
    if (isClaimed) return show(LargeButtonNormalBlue, Lang::GetString("L00005"));  // "Claimed"
    if (canClaim) return show(LargeButtonNormalYellow, Lang::GetString(Lang::Claim));
    show(LargeButtonNormalGreen, Lang::GetString("recharge_go"));
}

void RechargeOffer::DisableButton() {
    ImageExtension::SetGrayForUI(mButton->GetNode(), true);
    // Unlike the gray of ShowButton, this also stops presses. Call it after ShowButton, which sets
    // the gray anew from isClaimed but leaves the button's interactable state alone.
    mButton->SetInteractable(false);
}
