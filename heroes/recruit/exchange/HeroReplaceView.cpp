#include "heroes/recruit/exchange/HeroReplaceView.h"

#include "app/specs/GameHelpSpec.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/recruit/RecruitParts.h"
#include "heroes/recruit/exchange/HeroPickers.h"
#include "heroes/recruit/exchange/HeroReplaceHandler.h"
#include "heroes/recruit/exchange/HeroReplacePair.h"
#include "progression/purchases/PackOffers.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIButton.h"

void HeroReplaceView::Open() { Recruiting::OpenScreen<HeroReplaceView>(); }

void HeroReplaceView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("hero_replace_text"));
}

void HeroReplaceView::OnCLickedHelpItem() { GameHelpSpec::ShowSingleFAQByHelpLinkId(45227); }

void HeroReplaceView::OnBind(Binder& node) {
    node("mPair", mPair);
    node("BottomLayer/mBtnRefresh", mBtnRefresh, &HeroReplaceView::OnAskForAnother);
    node("BottomLayer/mBtnRefresh/mRedDigital", mRedDigital);
    node("BottomLayer/mBtnReplace", mBtnReplace, &HeroReplaceView::OnReplace);
}

void HeroReplaceView::OnInitializeComponent() {
    mPair->OnChoose = {this, &HeroReplaceView::OnChoose};
    mPair->OnPool = {this, &HeroReplaceView::OnPool};
    mHandler = Make<HeroReplaceHandler>();
    mHandler->DoRequestReplacePoolList({this, &HeroReplaceView::OnPoolKnown});
    ShowHeroes();
}

void HeroReplaceView::OnPoolKnown() {
    ChooseHero(mHeroLeft);
    if (const Ptr<ItemInfo> card = Bag().EnsureGetItemById(mHandler->RefreshCardId))
        card->Count.Subscribe({this, [this](int64_t count) { mRedDigital->SetDigital(static_cast<int32_t>(count)); }})
            .AddTo(Disposables());
}

void HeroReplaceView::ShowHeroes() {
    mPair->SetHeroes(mHeroLeft, mHeroRight);
    mPair->ShowNewHero(!mIsPlayingEffect);
    mBtnRefresh->SetEnabled(!mIsPlayingEffect);
    mBtnReplace->SetEnabled(!mIsPlayingEffect && mHeroLeft && mHeroRight);
}

void HeroReplaceView::OnChoose() {
    HeroReplaceSelectView::OpenForThose(&HeroReplaceHandler::Filter5Star, Lang::GetString("hero_replace_none"),
                                        {this, &HeroReplaceView::ChooseHero});
}

void HeroReplaceView::ChooseHero(Ptr<HeroCardInfo> hero) {
    mHeroLeft = hero;
    mHeroRight = mHandler->CreatePreviewReplaceHeroByMainHero(hero);
    ShowHeroes();
}

void HeroReplaceView::OnPool() {
    HeroPoolView::Open(HeroPoolView::EnumHeroPoolViewType::HeroReplace, Lang::GetString(161125),  // "Candidates"
                       mHandler->HeroReplacePoolList, mHandler->mFaq_ID);
}

// ---- another proposal ----

void HeroReplaceView::OnAskForAnother() {
    const Ptr<ItemInfo> card = Bag().EnsureGetItemById(mHandler->RefreshCardId);
    if (!card) return;
    // "Have another hero proposed?"
    if (card->Count.Value() >= mHandler->RefreshCardNeedCount)
        UIManager::CreateCurrencyConfirmAlert(Lang::GetString(161122), Lang::GetString(Lang::TryAgain),
                                              mHandler->RefreshCardNeedCount, {this, &HeroReplaceView::AskForAnother},
                                              card->Icon());
    else if (!PackOffers::CheckIapLimit(card->Name()))
        PackOffers::TellLack(card->Name(), PackOffers::Those(std::vector{card->Id}, ""));
}

void HeroReplaceView::AskForAnother() {
    SetPlayingEffect(true);
    CreateStandaloneEffect(AssetBundleLocator::CreateWithFix("UIEffects/Prefab/E_UI_HeroCardMiddle_change"), "",
                           mPair->NewHeroPlace(), 3, {this, [this] { SetPlayingEffect(false); }});
    const auto show = [this](bool isSuccess) {
        // After a refusal none: the last proposal would pass for a new one.
        mHeroRight = isSuccess ? mHandler->CreatePreviewReplaceHeroByMainHero(mHeroLeft) : nullptr;
        ShowHeroes();
    };
    mHandler->DoRefreshReplaceHero(mHeroLeft, {this, show});
}

void HeroReplaceView::SetPlayingEffect(bool isPlaying) {
    mIsPlayingEffect = isPlaying;
    ShowHeroes();
}

// ---- the exchange ----

void HeroReplaceView::OnReplace() {
    if (!HeroReplaceHandler::Filter5Star(*mHeroLeft))
        return ToastOf("cannot_replace_star5");  // "A hero of five stars can't be..."
    const bool losesLevels = mHeroLeft->Level() > mHeroRight->Config.GetMaxLevel();
    // "The new hero can't reach so high a level: the...", "Exchange {0} for {1}? This can't be undone."
    UIManager::CreateConfirmAlert(
        losesLevels ? Lang::GetString(165278) : Lang::GetString(161123, mHeroLeft->Name(), mHeroRight->Name()),
        {this, &HeroReplaceView::PreviewAndReplace});
}

void HeroReplaceView::PreviewAndReplace() {
    if (!mHeroLeft->HasAwakeSkill()) return DoReplace();
    Recruiting::Heroes().HeroAwakeSkillDataProvider.ForgetAwakeSkillPreview(mHeroLeft->UUID,
                                                                            {this, &HeroReplaceView::DoReplace});
}

void HeroReplaceView::DoReplace() {
    const auto clear = [this] {
        mHeroLeft = mHeroRight = nullptr;
        ShowHeroes();
    };
    mHandler->DoRepalceHero(*mHeroLeft, {this, clear});
}
