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
        mData = pool;
        if (!pool->BG.empty()) {
            mSprRecruitBG->SetHotImageId(pool->BG);
            mSprTitleBG->SetSprite(SpriteCollectionManager::GetSprite(pool->NameBG));
            mSprHeroPoolBG->SetSprite(SpriteCollectionManager::GetSprite(pool->DescBG));
        }
        mLblTitle->SetText(pool->Name);
        mLblHeroPoolText->SetText(pool->Desc);
        mBtnHeroBox->SetActive(pool->TargetLotteryCount > 0);
        mLabelTenRecruitCount->SetText(Format("{0}/{1}", pool->CurLotteryCount, pool->TargetLotteryCount));
        ShowPayment();
        Me().Gold.Subscribe({this, [this](int64_t) { ShowPayment(); }}).AddTo(WhileBound());
        Timer::Every(1, {this, &TDShopCell::OnTimer}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("mSprRecruitBG", mSprRecruitBG);
        node("mSprTitleBG", mSprTitleBG)("mSprTitleBG/m_labelActivityDescrible", mLblTitle);
        node("mBtnHeroPool", mSprHeroPoolBG, &TDShopCell::OnBtnPool)("mBtnHeroPool/mLblHeroPoolText", mLblHeroPoolText);
        node("m_btnHeroBox", mBtnHeroBox, &TDShopCell::OnBtnUltraRwd);
        node("m_btnHeroBox/m_labelTenRecruitCount", mLabelTenRecruitCount);
        node("mBtnFree", mBtnFree, &TDShopCell::OnBtnLottery)("mBtnNormal", mBtnNormal, &TDShopCell::OnBtnLottery);
        node("mLblFree", mLblFree);
    }
    void OnInitGuideObjIdentify() override { mGuide.AddIdentify(mBtnFree, {Idientify_Index_Enum::Tdshopcell_7030}); }

    int32_t SecondsToFree() const { return mData->FreeLotteryRefreshTime - TimeHelper::GetWorldTimestampInSec(); }

    void OnTimer() {
        ShowPayment();
        // Only for new data: a second later, the button becomes free by itself.
        if (SecondsToFree() == 0) TowerShop().GetViewData();
    }

    void ShowPayment() {
        const int32_t left = SecondsToFree();
        mLblFree->SetActive(left > 0);
        if (left > 0)
            mLblFree->SetText(Lang::GetString("recruit_free_desc", TimeHelper::GetFullTimeStringBySeconds(left)));

        const EnumLotteryType payment = mData->GetLotteryType();
        mBtnFree->SetActive(payment == EnumLotteryType::Free);
        mBtnNormal->SetActive(payment != EnumLotteryType::Free);
        if (payment == EnumLotteryType::Free) return;
        // "Draw"
        mBtnNormal->SetButtonLabelString(RewardSpec::WithCount(Lang::GetString("td_lottery_13"), mData->LotteryTime));
        mBtnNormal->ActiveNumberTextRichText(true);
        mBtnNormal->SetNumberText(Format("<color=#{0}>{1}</color>/{2}",
                                         mData->Owned() < mData->Price() ? "ff0000" : "ffffff", mData->Owned(),
                                         mData->Price()));
        if (payment == EnumLotteryType::Gold)
            mBtnNormal->SetSpriteName(RewardSpec::GetPicByType(EnumRewardType::R_GOLD, -1));
        else
            mBtnNormal->SetIconItemId(mData->ConsumeItemId);
    }

    void Track(const char* key) const { Systems().Net()->SendClientLogToGmCommand(key, std::to_string(mData->Id)); }
    void OnBtnLottery() {
        if (mData->CanLottery(/*showTips=*/true)) mData->DoLottery();
    }
    void OnBtnPool() {
        Track(TDTrackConstKey::ClickTdShopPool);
        ActivityCommonRewardView::OpenForTDShop(Lang::GetString("td_lottery_3"), mData->RwdPool);  // "Prizes"
    }
    void OnBtnUltraRwd() {
        Track(TDTrackConstKey::ClickTdShopJackpot);
        UIManager::ShowNoticeAlert(mData->JackpotTip);
    }

    Ref<UIHotImage> mSprRecruitBG;
    Ref<AdvancedImage> mSprTitleBG, mSprHeroPoolBG;  // behind the pool's name and its text
    Ref<Text> mLblTitle, mLblHeroPoolText, mLabelTenRecruitCount, mLblFree;
    Ref<Node> mBtnHeroBox, mBtnFree;
    Ref<IconNumberButton> mBtnNormal;
    Ref<ITowerDefenceShopItemData> mData;
};

}  // namespace

void TDShopView::Open() { UIManager::CreateActionBarView<TDShopView>(); }

void TDShopView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_SHOP_NORMALBG_MUTEX, Lang::GetString("td_4000232"));  // "Tower Shop"
}

void TDShopView::OnBind(Binder& node) { node("mLayerContents", mLayerContents); }

void TDShopView::OnInitializeComponent() {
    const Callback<> refresh(this, [this] { ShowRows<TDShopCell>(mLayerContents, TowerShop().DataList); });
    TowerShop().RefreshLotteryViewSubject.Subscribe(refresh).AddTo(Disposables());
    TowerShop().GetViewData();
}
