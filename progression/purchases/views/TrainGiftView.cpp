/*
 * Shows the training gift in three parts: free items, effects and packs, each hidden while it has
 * nothing to show. The page keeps no state of the gift: the parts read it from the shared
 * provider, and ShowGift draws all three at the start and again whenever UpdateTrainGiftObserver
 * notifies. The buttons for items and effects therefore change nothing on the page themselves. The
 * countdown runs from OnShow to OnHide, and its end leads back to the main screen.
 */
#include "progression/purchases/views/TrainGiftView.h"

#include "app/platform/PublishHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "config/general/PresentationTables.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/time/Timer.h"
#include "login/legal/JapanLanguage.h"
#include "login/legal/JpLawViews.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/TrainGiftDataProvider.h"
#include "progression/purchases/payment/IAPShopHandler.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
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
        mPack = pack;
        mTitle->SetText(pack->IapName.Name);
        ShowPrice();
        // Set at every Binding with the pack itself, so a cell that is given another pack opens
        // the details of that one.
        mContents->OnMore = [pack] {
            GoldExchangeMoreListView::Open()->ShowIAPListView(pack, /*isShowLimitTime=*/true);
        };
        mContents->SetRewards(Systems().IAP()->DataProvider.ContentsWithGold(*pack), cardSide, shownCards);
    }

private:
    void OnBind(Binder& node) override {
        node("Top/mLblExchangeGiftTitle", mTitle)("mStackPanelExchangeGift", mContents);
        // mPack is read at the click, so the request is for the pack bound last. ShowPrice goes
        // along as a callback to write the button again.
        node("Top/mBtnBuyExchangeGift", mBuyButton,
             [this] { IAPShopHandler::PaymentRequest(mPack, {this, &TrainGiftExchangeCell::ShowPrice}); });
    }
    void ShowPrice() {  // a discount card may have changed it
        mBuyButton->SetButtonText(GoldExchangeAdvancedCellHelper::PriceOf(*mPack));
    }

    Ref<GoldExchangeItem> mPack;
    Ref<StyledText> mTitle;
    Ref<StyledButton> mBuyButton;
    Ref<RewardCardRow> mContents;
};

class TrainGiftViewBuffRewardCell : public UIItem {
public:
    void Binding(const TrainGiftEffectInfo& info, int32_t index) {
        const GameEffectGeneralProvider& effects = GameEffects();
        // Every second row has the stripe, beginning with the first: 0, 2, 4.
        mStripe->SetActive(index % 2 == 0);
        mIcon->SetHotImageId(effects.GetGameEffectIcon(info.EffectID));
        mDescription->SetText(Gift().GetTrainGiftEffectDesc(info.EffectID, /*showLeftTimes=*/true, /*wrap=*/true));
        // The frame waits until the effects have been claimed. The test is for not zero, so a
        // negative count such as -1 is usable too, and only 0 removes the frame.
        ShowFrame(!Gift().BuffRewardStatus && info.EffectLeftTimes != 0);
    }

private:
    void OnBind(Binder& node) override {
        node("mSprBG", mStripe)("Row/mIconBGNode", mIconPlace)("Row/mIconBGNode/mSprBuffIcon", mIcon);
        node("Row/mLblBuffDesc", mDescription);
    }
    void ShowFrame(bool isUsable) {
        // The exchange empties mFrame in the same step. Otherwise the check below would take the
        // removed frame for a living one and never create another.
        if (!isUsable) return RemoveStandaloneEffect(std::exchange(mFrame, nullptr));
        // ShowGift binds the cells again at each update; without this check a frame could be added
        // on top of the one that is there.
        if (mFrame) return;
        mFrame = CreateStandaloneEffect(AssetBundleLocator::Create("uieffects/prefab/itemcubeeff.assetbundle"), "",
                                        mIconPlace);
        if (Ptr<Node> shown = mFrame->Target()) shown->SetLocalScale({0.6f, 0.6f, 1});  // it is made for larger cards
    }

    Ref<Node> mStripe, mIconPlace;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mDescription;
    Ref<UIEffectProperty> mFrame;  // flashes while the effect can be used; else null
};

}  // namespace

void TrainGiftView::Open() {
    UIManager::CreateActionBarView<TrainGiftView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void TrainGiftView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(162849));  // "Training Gift"
}

void TrainGiftView::OnBind(Binder& node) {
    node("mNodeJapanLaw", mJapanLaw)("mNodeJapanLaw/mLabelJapanLaw", mJapanLawText);
    node("mNodeJapanLaw/mBtnJapanLaw", [] { GameHelpSpec::ShowFAQSection(UIJapanLaw::FaqSection); });
    node("Poster/mSprPoster", mPoster)("Poster/mLblGiftEndTime", mTimeLeft);
    const std::string content = "mScrollView/Viewport/Content/";
    node(content + "mNodeItemReward", mItemsPart);
    node(content + "mNodeItemReward/mStackPanelItemReward", mItems);
    node(content + "mNodeItemReward/Top/mBtnGetItemReward", mItemsButton,
         [] { Gift().SendTrainGiftGetItemRewardCommand(); });
    node(content + "mNodeBuffReward", mEffectsPart);
    node(content + "mNodeBuffReward/Top/mBtnGetBuffReward", mEffectsButton, &TrainGiftView::OnClickEffects);
    node(content + "mNodeBuffReward/mStackPanelBuffReward", mEffects);
    node(content + "mStackPanelExchangeGift", mPacks);
}

void TrainGiftView::OnInitializeComponent() {
    mJapanLaw->SetActive(UIJapanLaw::Condition());
    mJapanLawText->SetText(std::string(JapanLanguage::japan11) + "     " + JapanLanguage::japan12);
    mPoster->SetHotImageId(std::string(Icon_CnConfig::GetSpriteName("Poster_train_gift")));
    mTimeLeft->Pattern = Lang::GetString("challenge_attack_time");  // "Time left: {0}"
    // Bound to the page's Disposables, so that the provider doesn't call a page that is gone.
    Gift().UpdateTrainGiftObserver.Subscribe({this, &TrainGiftView::ShowGift}).AddTo(Disposables());
    ShowGift();
}

void TrainGiftView::OnShow() {
    UIActionBarBaseView::OnShow();
    const auto leave = [] { UIManager::BackToUIMain(); };
    // If the gift is already over, leaving waits for the end of the frame, so that the page isn't
    // closed in the middle of its own OnShow.
    if (Gift().CanShowTrainGift())
        mTimeLeft->Until(Gift().GiftEndTime, leave);
    else
        Timer::PostToEndOfFrame(leave);
}

void TrainGiftView::OnHide() {
    // A countdown left running would take the player to the main screen from whatever page he is
    // on by then.
    mTimeLeft->Stop();
    UIActionBarBaseView::OnHide();
}

void TrainGiftView::ShowGift() {
    ShowItemsPart();
    ShowEffects();
    ShowPacks();
}

void TrainGiftView::ShowItemsPart() {
    const ItemPresenterInfoList& rewards = Gift().ListItemRewards;
    mItemsPart->SetActive(!rewards.empty());
    // The lambda holds its own copy of the list, not the reference, so it stays valid when the
    // provider's list changes. Each redraw replaces it with the current one.
    mItems->OnMore = [rewards] { RewardListCommon::Open(Lang::GetString(Lang::RewardsInside), rewards); };
    mItems->SetRewards(rewards, cardSide, shownCards);
    mItemsButton->SetInteractable(Gift().ItemRewardStatus);
}

void TrainGiftView::ShowEffects() {
    // While the effects are unclaimed the button is yellow and claims them; afterwards it is blue
    // and leads to where they are used. OnClickEffects decides by the same flag, so look and
    // action have to change together.
    const bool isWaiting = Gift().BuffRewardStatus;
    mEffectsPart->SetActive(!Gift().DictTrainGiftEffects.IsEmpty());
    ShowItems<TrainGiftViewBuffRewardCell>(mEffects, Gift().DictTrainGiftEffects.Values());
    mEffectsButton->SetStyle(isWaiting ? ButtonStyleEnum::LargeButtonNormalYellow
                                       : ButtonStyleEnum::LargeButtonNormalBlue);
    mEffectsButton->SetButtonText(isWaiting ? Lang::GetString("airplane_active") : Lang::GetString(Lang::GoToWork));
}

void TrainGiftView::OnClickEffects() {
    // Read again at the click, so the action follows the provider's present state rather than the
    // last drawing.
    if (Gift().BuffRewardStatus)
        Gift().SendTrainGiftGetBuffRewardCommand();
    else
        Gift().JumpToUseBuff();
}

void TrainGiftView::ShowPacks() {
    mPacks->SetActive(!Gift().DictExchangeGift.IsEmpty());
    ShowItems<TrainGiftExchangeCell>(mPacks, Gift().DictExchangeGift.Values());
}
