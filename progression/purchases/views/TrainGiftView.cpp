#include "progression/purchases/views/TrainGiftView.h"

#include "app/platform/PublishHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "config/general/PresentationTables.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/time/Timer.h"
#include "login/legal/JapanLanguage.h"
#include "login/legal/JpLawViews.h"
#include "progression/purchases/GoldExchangeMoreListView.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/TrainGiftDataProvider.h"
#include "progression/purchases/payment/IAPShopHandler.h"
#include "progression/purchases/views/PackParts.h"
#include "scene/properties/looks/UIEffectProperty.h"
#include "ui/ViewParts.h"
#include "ui/cells/EffectItems.h"
#include "ui/items/ItemCards.h"
#include "ui/windows/RewardLists.h"

namespace {

constexpr float cardSide = 82;
constexpr size_t shownCards = 7;

TrainGiftDataProvider& Gift() { return Systems().IAP()->TrainGiftDataProvider; }

class TrainGiftExchangeCell : public UIItem {
public:
    void Binding(const Ref<GoldExchangeItem>& pack) {
        mGoldExchangeItem = pack;
        mLblExchangeGiftTitle->SetText(pack->IapName.Name);
        ShowPrice();
        mStackPanelExchangeGift->OnMore = [pack] {
            GoldExchangeMoreListView::Open()->ShowIAPListView(pack, /*isShowLimitTime=*/true);
        };
        mStackPanelExchangeGift->SetRewards(Systems().IAP()->DataProvider.ContentsWithGold(*pack), cardSide,
                                            shownCards);
    }

private:
    void OnBind(Binder& node) override {
        node("Top/mLblExchangeGiftTitle", mLblExchangeGiftTitle)("mStackPanelExchangeGift", mStackPanelExchangeGift);
        node("Top/mBtnBuyExchangeGift", mBtnBuyExchangeGift,
             [this] { IAPShopHandler::PaymentRequest(mGoldExchangeItem, {this, &TrainGiftExchangeCell::ShowPrice}); });
    }
    void ShowPrice() {  // a discount card may have changed it
        mBtnBuyExchangeGift->SetButtonText(GoldExchangeAdvancedCellHelper::PriceOf(*mGoldExchangeItem));
    }

    Ref<GoldExchangeItem> mGoldExchangeItem;
    Ref<StyledText> mLblExchangeGiftTitle;
    Ref<StyledButton> mBtnBuyExchangeGift;
    Ref<RewardCardRow> mStackPanelExchangeGift;
};

class TrainGiftViewBuffRewardCell : public UIItem {
public:
    void Binding(const TrainGiftEffectInfo& info, int index) {
        const GameEffectGeneralProvider& effects = GameEffects();
        mSprBG->SetActive(index % 2 == 0);
        mSprBuffIcon->SetHotImageId(effects.GetGameEffectIcon(info.EffectID));
        mLblBuffDesc->SetText(Gift().GetTrainGiftEffectDesc(info.EffectID, /*showLeftTimes=*/true, /*wrap=*/true));
        ShowFrame(!Gift().BuffRewardStatus && info.EffectLeftTimes != 0);
    }

private:
    void OnBind(Binder& node) override {
        node("mSprBG", mSprBG)("Row/mIconBGNode", mIconBGNode)("Row/mIconBGNode/mSprBuffIcon", mSprBuffIcon);
        node("Row/mLblBuffDesc", mLblBuffDesc);
    }
    void ShowFrame(bool isUsable) {
        if (!isUsable) return RemoveStandaloneEffect(std::exchange(mFrame, nullptr));
        if (mFrame) return;
        mFrame = CreateStandaloneEffect(AssetBundleLocator::Create("uieffects/prefab/itemcubeeff.assetbundle"), "",
                                        mIconBGNode);
        if (Ptr<Node> shown = mFrame->Target()) shown->SetLocalScale({0.6f, 0.6f, 1});  // it is made for larger cards
    }

    Ref<Node> mSprBG, mIconBGNode;
    Ref<UIHotImage> mSprBuffIcon;
    Ref<StyledText> mLblBuffDesc;
    Ref<UIEffectProperty> mFrame;  // flashes
};

}  // namespace

void TrainGiftView::Open() {
    UIManager::CreateActionBarView<TrainGiftView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void TrainGiftView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(162849));  // "Training Gift"
}

void TrainGiftView::OnBind(Binder& node) {
    node("mNodeJapanLaw", mNodeJapanLaw)("mNodeJapanLaw/mLabelJapanLaw", mLabelJapanLaw);
    node("mNodeJapanLaw/mBtnJapanLaw", [] { GameHelpSpec::ShowFAQSection(UIJapanLaw::FaqSection); });
    node("Poster/mSprPoster", mSprPoster)("Poster/mLblGiftEndTime", mLblGiftEndTime);
    const std::string content = "mScrollView/Viewport/Content/";
    node(content + "mNodeItemReward", mNodeItemReward);
    node(content + "mNodeItemReward/mStackPanelItemReward", mStackPanelItemReward);
    node(content + "mNodeItemReward/Top/mBtnGetItemReward", mBtnGetItemReward,
         [] { Gift().SendTrainGiftGetItemRewardCommand(); });
    node(content + "mNodeBuffReward", mNodeBuffReward);
    node(content + "mNodeBuffReward/Top/mBtnGetBuffReward", mBtnGetBuffReward, &TrainGiftView::OnBuff);
    node(content + "mNodeBuffReward/mStackPanelBuffReward", mStackPanelBuffReward);
    node(content + "mStackPanelExchangeGift", mStackPanelExchangeGift);
}

void TrainGiftView::OnInitializeComponent() {
    mNodeJapanLaw->SetActive(UIJapanLaw::Condition());
    mLabelJapanLaw->SetText(std::string(JapanLanguage::japan11) + "     " + JapanLanguage::japan12);
    mSprPoster->SetHotImageId(std::string(Icon_CnConfig::GetSpriteName("Poster_train_gift")));
    mLblGiftEndTime->Pattern = Lang::GetString("challenge_attack_time");  // "Time left: {0}"
    Gift().UpdateTrainGiftObserver.Subscribe({this, &TrainGiftView::Refresh}).AddTo(Disposables());
    Refresh();
}

void TrainGiftView::OnShow() {
    UIActionBarBaseView::OnShow();
    const auto leave = [] { UIManager::BackToUIMain(); };
    Gift().CanShowTrainGift() ? mLblGiftEndTime->Until(Gift().GiftEndTime, leave) : Timer::PostToEndOfFrame(leave);
}

void TrainGiftView::OnHide() {
    mLblGiftEndTime->Stop();
    UIActionBarBaseView::OnHide();
}

void TrainGiftView::Refresh() {
    ShowItemReward();
    ShowBuffReward();
    ShowExchangeGifts();
}

void TrainGiftView::ShowItemReward() {
    const ItemPresenterInfoList& rewards = Gift().ListItemRewards;
    mNodeItemReward->SetActive(!rewards.empty());
    mStackPanelItemReward->OnMore = [rewards] {
        RewardListCommon::Open(Lang::GetString(Lang::RewardsInside), rewards);
    };
    mStackPanelItemReward->SetRewards(rewards, cardSide, shownCards);
    mBtnGetItemReward->SetInteractable(Gift().ItemRewardStatus);
}

void TrainGiftView::ShowBuffReward() {
    const bool isWaiting = Gift().BuffRewardStatus;
    mNodeBuffReward->SetActive(!Gift().DictTrainGiftEffects.IsEmpty());
    ShowItems<TrainGiftViewBuffRewardCell>(mStackPanelBuffReward, Gift().DictTrainGiftEffects.Values());
    mBtnGetBuffReward->SetStyle(isWaiting ? ButtonStyleEnum::LargeButtonNormalYellow
                                          : ButtonStyleEnum::LargeButtonNormalBlue);
    mBtnGetBuffReward->SetButtonText(isWaiting ? Lang::GetString("airplane_active") : Lang::GetString(Lang::GoToWork));
}

void TrainGiftView::OnBuff() {
    Gift().BuffRewardStatus ? Gift().SendTrainGiftGetBuffRewardCommand() : Gift().JumpToUseBuff();
}

void TrainGiftView::ShowExchangeGifts() {
    mStackPanelExchangeGift->SetActive(!Gift().DictExchangeGift.IsEmpty());
    ShowItems<TrainGiftExchangeCell>(mStackPanelExchangeGift, Gift().DictExchangeGift.Values());
}
