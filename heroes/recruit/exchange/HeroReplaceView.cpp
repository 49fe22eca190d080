#include "heroes/recruit/exchange/HeroReplaceView.h"

#include "app/specs/GameHelpSpec.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/core/rules/HeroPowerSpec.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/recruit/RecruitParts.h"
#include "heroes/recruit/exchange/HeroPickers.h"
#include "heroes/recruit/exchange/HeroReplaceHandler.h"
#include "heroes/views/HeroCardMiddle.h"
#include "progression/purchases/PackOffers.h"
#include "ui/core/UIButton.h"

void HeroReplaceInfoItem::OnBind(Binder& node) {
    node("Info/m_nodeType", m_nodeType);
    node("Info/m_nodeType/m_sprHeroType", m_sprHeroType);
    node("Info/m_nodeType/mLvLbl", mLvLbl);
    node("Info/m_nodeType/m_sprRank", m_sprRank);
    node("mStackStar/Star{0}", mStars, 5);
    node("Attr{0}/Value", mValues, 5);
    node("Skills/nodeSkills", nodeSkills);
    node("Skills/nodeNotSkills", nodeNotSkills);
    node("Stage/nodeSkills", nodeSkillRTSs);
    node("Stage/nodeNotSkills", nodeNotSkillRTSs);
}

void HeroReplaceInfoItem::SetData(Ptr<HeroCardInfo> hero) {
    for (int32_t i = 0; i < std::ssize(mStars); ++i) {
        mStars[i]->SetActive(!hero || i < hero->GetMaxStar());
        mStars[i]->Child(0)->SetActive(hero && i < hero->Star());
    }
    const bool isKnown = hero && hero->Skill;
    for (const Ref<Node>& part : {m_nodeType, nodeSkills, nodeSkillRTSs}) part->SetActive(isKnown);
    for (const Ref<Node>& part : {nodeNotSkills, nodeNotSkillRTSs}) part->SetActive(!isKnown);
    for (const Ref<StyledText>& value : mValues) value->SetText("0");
    if (!isKnown) return;

    HeroCardHelper::ShowHeroLevel(mLvLbl, *hero);
    HeroCardHelper::ShowHeroType(m_sprHeroType, *hero);
    HeroCardHelper::ShowHeroRank(m_sprRank, nullptr, nullptr, *hero);
    const HeroRTSAttr& battle = hero->RtsAttr();
    mValues[0]->SetText(std::to_string(hero->LeaderShip));
    size_t next = 1;
    for (const auto* value : {&battle.DamagePerSecond, &battle.Blood, &battle.Speed, &battle.AttackRange})
        mValues[next++]->SetText(Format("{0}", value->Value()));
    Recruiting::ShowCards(*this, nodeSkills, hero->Skill->GetNormalSkill(), 64);
    Recruiting::ShowCards(*this, nodeSkillRTSs, hero->Skill->GetRTSSkill(), 64);
}

// ---- the screen ----

HeroReplaceView::HeroReplaceView() { SetAsset("herosystem"); }
HeroReplaceView::~HeroReplaceView() = default;

void HeroReplaceView::Open() { Recruiting::OpenScreen<HeroReplaceView>(&Recruiting::Heroes()); }

void HeroReplaceView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("hero_replace_text"));
}

void HeroReplaceView::OnCLickedHelpItem() { GameHelpSpec::ShowSingleFAQByHelpLinkId(45227); }

void HeroReplaceView::OnBind(Binder& node) {
    node("TopLayer/mNodeHero1/Card", mCardLeft);
    node("TopLayer/mNodeHero1/mBtnHeroSelect", &HeroReplaceView::OnChoose);
    node("TopLayer/mNodeHero2", mNodeHero2);
    node("TopLayer/mNodeHero2/Card", mCardRight);
    node("TopLayer/Middle/mBtnHeroPool", &HeroReplaceView::OnPool);
    node("Scroll/Viewport/Content/InfoLayer/nodeInfoLeft", mInfoItemLeft);
    node("Scroll/Viewport/Content/InfoLayer/nodeInfoRight", mInfoItemRight);
    node("BottomLayer/mBtnRefresh", mBtnRefresh, &HeroReplaceView::OnRefresh);
    node("BottomLayer/mBtnRefresh/mRedDigital", mRedDigital);
    node("BottomLayer/mBtnReplace", mBtnReplace, &HeroReplaceView::OnReplace);
}

void HeroReplaceView::OnInitializeComponent() {
    mHandler = Make<HeroReplaceHandler>();
    mHandler->DoRequestReplacePoolList({this, &HeroReplaceView::OnRequestResponse});
    RefreshView();
}

void HeroReplaceView::OnRequestResponse() {
    OnSelectHero(mHeroLeft);
    if (const Ptr<ItemInfo> card = Recruiting::Bag().EnsureGetItemById(mHandler->RefreshCardId))
        card->Count.Subscribe({this, [this](int64_t count) { mRedDigital->SetDigital(static_cast<int32_t>(count)); }})
            .AddTo(Disposables());
}

void HeroReplaceView::RefreshView() {
    using enum EnumHeroCardMiddleStyle;
    mCardLeft->CardStyle = mHeroLeft ? Replace : ReplaceAdd;
    mCardLeft->SetData(mHeroLeft);
    mCardRight->CardStyle = mHeroRight ? Replace : ReplaceUnknow;
    mCardRight->SetData(mHeroRight);
    mCardRight->SetActive(!mIsPlayingEffect);
    mInfoItemLeft->SetData(mHeroLeft);
    mInfoItemRight->SetData(mHeroRight);
    mBtnRefresh->SetEnabled(!mIsPlayingEffect);
    mBtnReplace->SetEnabled(!mIsPlayingEffect && mHeroLeft && mHeroRight);
}

void HeroReplaceView::OnChoose() {
    HeroReplaceSelectView::Open(HeroReplaceHandler::HeroUsableList(), {this, &HeroReplaceView::OnSelectHero});
}

void HeroReplaceView::OnSelectHero(Ptr<HeroCardInfo> hero) {
    mHeroLeft = hero;
    mHeroRight = mHandler->CreatePreviewReplaceHeroByMainHero(hero);
    RefreshView();
}

void HeroReplaceView::OnPool() {
    HeroPoolView::Open(HeroPoolView::EnumHeroPoolViewType::HeroReplace, Lang::GetString(161125),
                       mHandler->HeroReplacePoolList, mHandler->mFaq_ID);
}

// ---- another proposal ----

void HeroReplaceView::OnRefresh() {
    const Ptr<ItemInfo> card = Recruiting::Bag().EnsureGetItemById(mHandler->RefreshCardId);
    if (!card) return;
    if (card->Count.Value() >= mHandler->RefreshCardNeedCount)
        UIManager::CreateCurrencyConfirmAlert(Lang::GetString(161122), Lang::GetString(104932),
                                              mHandler->RefreshCardNeedCount,
                                              {this, &HeroReplaceView::OnRefreshConfirm}, card->Icon());
    else if (!PackOffers::CheckIapLimit(card->Name()))
        PackOffers::TellLack(card->Name(), PackOffers::Those(std::vector{card->Id}, ""));
}

void HeroReplaceView::OnRefreshConfirm() {
    SetPlayingEffect(true);
    CreateStandaloneEffect(AssetBundleLocator::CreateWithFix("UIEffects/Prefab/E_UI_HeroCardMiddle_change"), "",
                           mNodeHero2, 3, {this, [this] { SetPlayingEffect(false); }});
    const auto show = [this](bool isSuccess) {
        mHeroRight = isSuccess ? mHandler->CreatePreviewReplaceHeroByMainHero(mHeroLeft) : nullptr;
        RefreshView();
    };
    mHandler->DoRefreshReplaceHero(mHeroLeft, {this, show});
}

void HeroReplaceView::SetPlayingEffect(bool isPlaying) {
    mIsPlayingEffect = isPlaying;
    RefreshView();
}

// ---- the exchange ----

void HeroReplaceView::OnReplace() {
    if (!mHeroRight) return;
    if (!mHeroLeft) return UIManager::CreateToast(Lang::GetString(2000293));
    if (mHeroLeft->Include5Star()) return UIManager::CreateToast(Lang::GetString("cannot_replace_star5"));
    const bool losesLevels = mHeroLeft->Level() > mHeroRight->Config.GetMaxLevel();
    UIManager::CreateConfirmAlert(
        losesLevels ? Lang::GetString(165278) : Format(Lang::GetString(161123), mHeroLeft->Name(), mHeroRight->Name()),
        {this, &HeroReplaceView::OnReplaceConfirmClicked});
}

void HeroReplaceView::OnReplaceConfirmClicked() {
    if (!mHeroLeft || !mHeroLeft->HasAwakeSkill()) return DoReplace();
    Recruiting::Heroes().HeroAwakeSkillDataProvider.ForgetAwakeSkillPreview(mHeroLeft->UUID,
                                                                            {this, &HeroReplaceView::DoReplace});
}

void HeroReplaceView::DoReplace() {
    const auto clear = [this] {
        mHeroLeft = mHeroRight = nullptr;
        RefreshView();
    };
    if (mHeroLeft) mHandler->DoRepalceHero(*mHeroLeft, {this, clear});
}
