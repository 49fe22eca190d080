/*
 * Lets him exchange a hero for the one proposed, or pay for another proposal. The handler holds
 * the proposal, while mNewHero is a preview made from it and mOldHero, so it is made anew when
 * either changes. ShowHeroes draws cards and buttons from these two and mIsPlayingEffect, and
 * follows every change to them. The exchange passes from the question through the preview of awake
 * skills to the request.
 */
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
    node("BottomLayer/mBtnRefresh", mRefreshButton, &HeroReplaceView::OnAskForAnother);
    node("BottomLayer/mBtnRefresh/mRedDigital", mRefreshBadge);
    node("BottomLayer/mBtnReplace", mReplaceButton, &HeroReplaceView::OnReplace);
}

void HeroReplaceView::OnInitializeComponent() {
    mPair->OnChoose = {this, &HeroReplaceView::OnChoose};
    mPair->OnPool = {this, &HeroReplaceView::OnPool};
    // Each screen has its own handler, whose pool starts empty, so the request below does go out.
    // Meanwhile ShowHeroes draws the empty pair.
    mHandler = Make<HeroReplaceHandler>();
    mHandler->DoRequestReplacePoolList({this, &HeroReplaceView::OnPoolKnown});
    ShowHeroes();
}

void HeroReplaceView::OnPoolKnown() {
    // Keeps the chosen hero, who may have been picked while the reply was due, and makes the
    // preview that was impossible without a proposal.
    ChooseHero(mOldHero);
    // Waits for the reply because that can change RefreshCardId. The subscription goes into the
    // view's Disposables, so it ends with them.
    if (const Ptr<ItemInfo> card = Bag().EnsureGetItemById(mHandler->RefreshCardId))
        card->Count.Subscribe({this, [this](int64_t count) { mRefreshBadge->SetDigital(static_cast<int32_t>(count)); }})
            .AddTo(Disposables());
}

void HeroReplaceView::ShowHeroes() {
    mPair->SetHeroes(mOldHero, mNewHero);
    mPair->ShowNewHero(!mIsPlayingEffect);
    mRefreshButton->SetEnabled(!mIsPlayingEffect);
    // OnReplace and the steps after it use both heroes without testing for null, so this condition
    // must keep requiring both.
    mReplaceButton->SetEnabled(!mIsPlayingEffect && mOldHero && mNewHero);
}

void HeroReplaceView::OnChoose() {
    HeroReplaceSelectView::OpenForThose(&HeroReplaceHandler::Filter5Star, Lang::GetString("hero_replace_none"),
                                        {this, &HeroReplaceView::ChooseHero});
}

void HeroReplaceView::ChooseHero(Ptr<HeroCardInfo> hero) {
    mOldHero = hero;
    // Without a chosen hero the preview is the offered hero as he comes, with no level, star or
    // rank carried over.
    mNewHero = mHandler->CreatePreviewReplaceHeroByMainHero(hero);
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
    // Effect and request run side by side and may end in either order. The card stays hidden until
    // the effect ends, and both ends call ShowHeroes, so the later one completes the picture.
    SetPlayingEffect(true);
    CreateStandaloneEffect(AssetBundleLocator::CreateWithFix("UIEffects/Prefab/E_UI_HeroCardMiddle_change"), "",
                           mPair->NewHeroPlace(), 3, {this, [this] { SetPlayingEffect(false); }});
    // Reads mOldHero when the reply comes, so a hero chosen in the meantime is the one previewed.
    const auto show = [this](bool isSuccess) {
        // After a refusal none: the last proposal would pass for a new one.
        mNewHero = isSuccess ? mHandler->CreatePreviewReplaceHeroByMainHero(mOldHero) : nullptr;
        ShowHeroes();
    };
    mHandler->DoRefreshReplaceHero(mOldHero, {this, show});
}

void HeroReplaceView::SetPlayingEffect(bool isPlaying) {
    mIsPlayingEffect = isPlaying;
    ShowHeroes();
}

// ---- the exchange ----

void HeroReplaceView::OnReplace() {
    // The picker filtered the heroes when it opened; his stars may have changed since.
    if (!HeroReplaceHandler::Filter5Star(*mOldHero))
        return ToastOf("cannot_replace_star5");  // "A hero of five stars can't be..."
    // With level 60 and a new limit of 50, the warning takes the place of the usual question.
    // Agreeing leads on in both cases.
    const bool losesLevels = mOldHero->Level() > mNewHero->Config.GetMaxLevel();
    // "The new hero can't reach so high a level: the...", "Exchange {0} for {1}? This can't be undone."
    UIManager::CreateConfirmAlert(
        losesLevels ? Lang::GetString(165278) : Lang::GetString(161123, mOldHero->Name(), mNewHero->Name()),
        {this, &HeroReplaceView::PreviewAndReplace});
}

void HeroReplaceView::PreviewAndReplace() {
    // Without awake skills there is nothing to preview, so the request is sent at once. Otherwise
    // DoReplace is the preview's callback.
    if (!mOldHero->HasAwakeSkill()) return DoReplace();
    Recruiting::Heroes().HeroAwakeSkillDataProvider.ForgetAwakeSkillPreview(mOldHero->UUID,
                                                                            {this, &HeroReplaceView::DoReplace});
}

void HeroReplaceView::DoReplace() {
    // Takes no notice of the result it is called with. After an exchange the handler has no
    // proposal either, so a newly chosen hero faces an unknown card until another is asked for.
    const auto clear = [this] {
        mOldHero = mNewHero = nullptr;
        ShowHeroes();
    };
    mHandler->DoRepalceHero(*mOldHero, {this, clear});
}
