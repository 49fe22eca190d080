/*
 * Lists the shop's pools as cards from which the player draws. The view subscribes to the shop
 * controller and asks it for data, and each refresh lists the cards again from DataList. In
 * between, a card keeps its payment up to date by itself, on a timer that ticks every second and
 * on changes of the player's gold. The pool decides how a draw is paid and whether it is possible,
 * while the card only shows this and passes the press on.
 */
#include "towerdefence/views/TDShopView.h"

#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "app/specs/RewardSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/types/GuideTarget.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/NetSystem.h"
#include "player/models/PlayerModel.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/system/TDShopCtrl.h"
#include "ui/ViewParts.h"

namespace {

TDShopCtrl& TowerShop() { return *Systems().TDSys()->TDShopCtrl; }

class TDShopCell : public UIItem {
public:
    void Binding(const Ref<ITowerDefenceShopItemData>& pool) {
        mPool = pool;
        // A pool without its own background keeps the images that the widgets have. NameBG and
        // DescBG are read only together with BG, so a pool that sets one needs all three.
        if (!pool->BG.empty()) {
            mBackground->SetHotImageId(pool->BG);
            mTitleBackground->SetSprite(SpriteCollectionManager::GetSprite(pool->NameBG));
            mPrizesButton->SetSprite(SpriteCollectionManager::GetSprite(pool->DescBG));
        }
        mTitle->SetText(pool->Name);
        mDescription->SetText(pool->Desc);
        // The progress text is a child of this button, so a pool with a target of 0 hides both.
        mJackpotButton->SetActive(pool->TargetLotteryCount > 0);
        mJackpotProgress->SetText(Format("{0}/{1}", pool->CurLotteryCount, pool->TargetLotteryCount));
        ShowPayment();
        // Gold can change while the shop is open, and with it the amount held and its colour. This
        // and the timer go into WhileBound(), because a cell bound again would otherwise gather
        // one more of each.
        Me().Gold.Subscribe({this, [this](int64_t) { ShowPayment(); }}).AddTo(WhileBound());
        Timer::Every(1, {this, &TDShopCell::OnTimer}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("mSprRecruitBG", mBackground);
        node("mSprTitleBG", mTitleBackground)("mSprTitleBG/m_labelActivityDescrible", mTitle);
        node("mBtnHeroPool", mPrizesButton, &TDShopCell::OnBtnPool)("mBtnHeroPool/mLblHeroPoolText", mDescription);
        node("m_btnHeroBox", mJackpotButton, &TDShopCell::OnBtnUltraRwd);
        node("m_btnHeroBox/m_labelTenRecruitCount", mJackpotProgress);
        // Both buttons share a handler, as the pool itself knows whether the draw is free.
        node("mBtnFree", mFreeButton, &TDShopCell::OnBtnLottery)("mBtnNormal", mPaidButton, &TDShopCell::OnBtnLottery);
        node("mLblFree", mTimeToFree);
    }
    void OnInitGuideObjIdentify() override { mGuide.AddIdentify(mFreeButton, {Idientify_Index_Enum::Tdshopcell_7030}); }

    // Positive while the player has to wait, 0 at the moment itself, and negative afterwards.
    int32_t SecondsToFree() const { return mPool->FreeLotteryRefreshTime - TimeHelper::GetWorldTimestampInSec(); }

    // The test is for exactly 0, as "0 or less" would ask the server again every second while a
    // free draw waits to be used.
    void OnTimer() {
        ShowPayment();
        // Only for new data: a second later, the button becomes free by itself.
        if (SecondsToFree() == 0) TowerShop().GetViewData();
    }

    // The countdown follows the clock and the buttons follow GetLotteryType(), so the two are
    // decided separately. Exactly one of the buttons is shown.
    void ShowPayment() {
        const int32_t left = SecondsToFree();
        mTimeToFree->SetActive(left > 0);
        if (left > 0)
            mTimeToFree->SetText(Lang::GetString("recruit_free_desc", TimeHelper::GetFullTimeStringBySeconds(left)));

        const EnumLotteryType payment = mPool->GetLotteryType();
        mFreeButton->SetActive(payment == EnumLotteryType::Free);
        mPaidButton->SetActive(payment != EnumLotteryType::Free);
        // The paid button is hidden now, so its price needn't be filled in.
        if (payment == EnumLotteryType::Free) return;
        // "Draw"
        mPaidButton->SetButtonLabelString(RewardSpec::WithCount(Lang::GetString("td_lottery_13"), mPool->LotteryTime));
        // Without rich text the colour tags below would be shown as plain characters.
        mPaidButton->ActiveNumberTextRichText(true);
        // The amount held is red if it is below the price: with 3 of 10 the 3 is red, with 10 of
        // 10 it is white.
        mPaidButton->SetNumberText(Format("<color=#{0}>{1}</color>/{2}",
                                          mPool->Owned() < mPool->Price() ? "ff0000" : "ffffff", mPool->Owned(),
                                          mPool->Price()));
        if (payment == EnumLotteryType::Gold)
            mPaidButton->SetSpriteName(RewardSpec::GetPicByType(EnumRewardType::R_GOLD, -1));
        else
            mPaidButton->SetIconItemId(mPool->ConsumeItemId);
    }

    void Track(const char* key) const { Systems().Net()->SendClientLogToGmCommand(key, std::to_string(mPool->Id)); }
    void OnBtnLottery() {
        // With showTips on, the check itself tells the player why he can't draw, so a refusal
        // needs nothing more here.
        if (mPool->CanLottery(/*showTips=*/true)) mPool->DoLottery();
    }
    void OnBtnPool() {
        Track(TDTrackConstKey::ClickTdShopPool);
        ActivityCommonRewardView::OpenForTDShop(Lang::GetString("td_lottery_3"), mPool->RwdPool);  // "Prizes"
    }
    void OnBtnUltraRwd() {
        Track(TDTrackConstKey::ClickTdShopJackpot);
        UIManager::ShowNoticeAlert(mPool->JackpotTip);
    }

    Ref<UIHotImage> mBackground;
    Ref<AdvancedImage> mTitleBackground, mPrizesButton;  // behind the pool's name and its text
    Ref<Text> mTitle, mDescription, mJackpotProgress, mTimeToFree;
    Ref<Node> mJackpotButton, mFreeButton;
    Ref<IconNumberButton> mPaidButton;
    Ref<ITowerDefenceShopItemData> mPool;
};

}  // namespace

void TDShopView::Open() { UIManager::CreateActionBarView<TDShopView>(); }

void TDShopView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_SHOP_NORMALBG_MUTEX, Lang::GetString("td_4000232"));  // "Tower Shop"
}

void TDShopView::OnBind(Binder& node) { node("mLayerContents", mPools); }

void TDShopView::OnInitializeComponent() {
    const Callback<> refresh(this, [this] { ShowRows<TDShopCell>(mPools, TowerShop().DataList); });
    // Subscribes before asking, so that the answer can't be missed. The cards are first listed
    // when this subject fires.
    TowerShop().RefreshLotteryViewSubject.Subscribe(refresh).AddTo(Disposables());
    TowerShop().GetViewData();
}
