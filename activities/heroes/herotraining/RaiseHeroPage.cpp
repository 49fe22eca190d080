/*
 * Drives a page on which the player picks a hero, sees what raising him brings, and pays for it.
 * Two references carry the state: the hero shown, and the hero chosen, which is empty again once
 * he was raised. ShowHero redraws everything from them and hands the event's own values to the
 * virtual ShowValues. A click on the raise button ends in the virtual Raise, and the Raised signal
 * leads to OnRaised. Nothing is offered until the price item is known, which counts as having the
 * server's terms.
 */
#include "activities/heroes/herotraining/RaiseHeroPage.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "heroes/recruit/exchange/HeroPickers.h"
#include "heroes/views/HeroCardLarge.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace HeroTraining {

RaiseHeroPage::RaiseHeroPage(Ref<IGameActivity> activity, HeroRaising& raising, const Content& content)
    : mActivity(std::move(activity)), mRaising(raising), mContent(content) {
    SetAsset("activity/prefab/raiseheropage.assetbundle");
}

void RaiseHeroPage::OnBind(Binder& node) {
    node("mNodeTime", mTime)("Hero/m_nodeHero", mHeroCard)("Hero/mHeroPool", mHeroPool);
    node("m_sprAddHero", mAddHeroButton, &RaiseHeroPage::OnClickSelectHero)("Hero/EffectHang", mEffectPlace);
    node("m_nodeExp", mExpPart)("m_nodeExp/Bar", mExp);
    node("m_nodeExp/m_sprLevelUpBG", mLevelBadge)("m_nodeExp/m_sprLevelUpBG/m_lblLevelUp", mBadgeLevel);
    node("m_nodeExp/m_sprRankUpBG", mRankBadge)("m_nodeExp/m_sprRankUpBG/m_sprRankUp", mBadgeRank);
    node("m_layerStar", mStarPart)("m_layerStar/CurStar{0}", mStars, AllStars);
    node("m_layerStar/CurStar{0}/Star", mStarGlows, AllStars);
    node("m_layerStar/mLblTabLevel", mLevel)("m_layerStar/mSprTabRank", mRank);
    node("m_layerStar/mSprTabRank/mSprRankLv", mRankLevel);
    node("mTable", mValues)("mBusy", mBusy)("m_lblTips", mTip);
    node("Bottom/m_btnReselect", mReselectButton, &RaiseHeroPage::OnClickSelectHero);
    node("Bottom/m_btnEvolve", mRaiseButton, &RaiseHeroPage::OnClickUpgrade);
}

void RaiseHeroPage::OnInitializeComponent() {
    mTime->SetActive(!IsTab());
    if (!IsTab()) mTime->SetGameActivity(mActivity);
    mHeroCard->Layout = EnumHeroLargeCardLayout::PhotoPartOnly;
    mRaiseButton->Button()->SetButtonLabelString(Lang::GetString(mContent.Button));
    // Redraws the shown hero, not the chosen one, so a change in the event doesn't wipe a hero who
    // was just raised.
    mRaising.Changed.Subscribe({this, [this] { ShowHero(mShownHero); }}).AddTo(Disposables());
    mRaising.Raised.Subscribe({this, [this](const Ref<HeroCardInfo>& hero) { OnRaised(hero); }}).AddTo(Disposables());
    // Once the terms are known, later requests no longer bring up the busy sign.
    const auto showBusy = [this](int32_t requests) { mBusy->SetActive(requests > 0 && !KnowsTerms()); };
    mActivity->RequestsUnderWay.Subscribe({this, showBusy}).AddTo(Disposables());
    ShowHero(nullptr);
}

void RaiseHeroPage::ResetInitView() {
    // ShowHero sets mShownHero alone, so the choice has to be cleared here, and before the call,
    // because the price and the tip are read from it.
    mChosenHero = nullptr;
    ShowHero(nullptr);
    if (!KnowsTerms()) AskTerms();  // the first request may have failed
}

void RaiseHeroPage::ShowHero(Ptr<HeroCardInfo> hero) {
    mShownHero = hero;
    mHeroCard->SetActive(hero != nullptr);
    mAddHeroButton->SetActive(!hero);
    // The optional parts are hidden first, so that nothing of the previous hero remains.
    // ShowValues then turns on those that the event uses.
    for (const Ref<Node>& part : {mExpPart, mStarPart}) part->SetActive(false);
    for (const Ref<Image>& badge : {mLevelBadge, mRankBadge}) badge->SetActive(false);
    if (hero) {
        mHeroCard->SetData(hero);
        ShowValues(*hero);
    } else {
        ShowValueRows({});
    }
    ShowPriceAndTip();
}

void RaiseHeroPage::ShowValueRows(HeroPromotionRows::Rows rows, float height) {
    // The count has to be taken before the rows are moved away. OnRaised uses it to go through the
    // table.
    mRowCount = static_cast<int32_t>(rows.size());
    HeroPromotionRows::Show(*this, mValues, std::move(rows), height);
}

void RaiseHeroPage::ShowBadge(Ptr<Image> badge) {
    mExpPart->SetActive(true);
    badge->SetActive(true);
}

void RaiseHeroPage::ShowPriceAndTip() {
    const bool isKnown = KnowsTerms(), isUsedUp = IsUsedUp();
    std::string tip;
    // The tip follows the choice, not the shown hero: after a raise it is the tip for no hero.
    if (isKnown) tip = isUsedUp ? Lang::GetString(mContent.UsedUp) : Tip(mChosenHero);
    mTip->SetText(tip);
    mTip->SetActive(!tip.empty());
    mReselectButton->SetActive(mShownHero && !isUsedUp);
    // Without a choice the button stays visible with the general price, and a click on it asks for
    // a hero.
    const bool canRise = isKnown && !isUsedUp && (!mChosenHero || WhyNoFurther(*mChosenHero).empty());
    mRaiseButton->SetActive(canRise);
    if (canRise) mRaiseButton->SetPrice(PriceFor(mChosenHero));
}

void RaiseHeroPage::OnClickSelectHero() {
    if (IsUsedUp()) return ToastOf(mContent.UsedUp);
    // Choosing sets both references. They differ again after a raise, when the choice alone is
    // dropped.
    const auto onSelectHero = [this](Ptr<HeroCardInfo> hero) {
        mChosenHero = hero;
        ShowHero(hero);
    };
    const auto picker =
        HeroReplaceSelectView::OpenForThose({this, [this](const HeroCardInfo& hero) { return Suits(hero); }},
                                            Lang::GetString(mContent.NobodySuits), {this, onSelectHero});
    if (!picker) return;
    picker->SetTitle(Lang::GetString(mContent.Title));
    picker->HeroLockEnable = false;
}

void RaiseHeroPage::OnClickUpgrade() {
    if (!CheckRoom()) return;
    if (!mChosenHero) return ToastOf(137667);  // "Choose a hero first."
    // Has to follow the check for a missing choice, because the hero is dereferenced here.
    if (const std::string why = WhyNoFurther(*mChosenHero); !why.empty()) return UIManager::CreateToast(why);
    if (IsUsedUp()) return ToastOf(mContent.UsedUp);
    if (mRaiseButton->CheckPrice()) Raise(*mChosenHero);
}

// The choice is reset, but the hero who was raised is still shown.
void RaiseHeroPage::OnRaised(const Ref<HeroCardInfo>& hero) {
    constexpr float seconds = 1;
    CreateStandaloneEffect(AssetBundleLocator::CreateWithFix(std::string("UIEffectTemp/Prefab/") + mContent.Effect), "",
                           mEffectPlace, seconds);
    // Comes before ShowHero, which may refill the table and change mRowCount. Rows for which RowAt
    // finds no cell are skipped.
    for (int32_t i = 0; i < mRowCount; ++i)
        if (const auto row = RowAt<HeroPromotionInfoCell>(mValues, i)) row->OpenNumberAniamtion();
    mChosenHero = nullptr;
    ShowHero(hero);
}

}  // namespace HeroTraining
