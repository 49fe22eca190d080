/*
 * Draws the page from the activity's PanelModel and hands presses on to the activity. A panel that
 * is already there is drawn at once, and a new one is requested each time the page opens. Replies
 * come back through PanelChanged to RefreshView, so the click handlers send their request and
 * redraw nothing themselves. The drawing methods read PanelModel unchecked; the tab and click
 * handlers, which can run before the first reply, check it first.
 */
#include "activities/stores/christmasstore/ActivityChristmasStoreView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/christmasstore/ActivityChristmasStore.h"
#include "city/items/views/ItemViewParts.h"
#include "config/general/PresentationTables.h"
#include "effects/GameEffectGeneralProvider.h"

namespace ChristmasStore {

namespace {

// If he presses goods for owners of the pass and doesn't have it, he is offered the pass. A festival's text may
// also name what unlocks them: {0}.
class ActivityChristmasStoreCell : public StoreGoodsCell {
public:
    void Binding(const Ref<ActivityChristmasStoreCellModel>& goods, BuyAction buy) {
        StoreGoodsCell::Binding(goods, StoreCoin::OfItem(goods->CoinId), std::move(buy));
        const std::string text = GetActivity<ActivityChristmasStore>()->GetLangString(goods->InfoKey());
        // Set after the base class has bound the goods, so that the festival's text is the one
        // that stays.
        mLimitText->SetText(Format(text, goods->LeftToBuy()));
    }

private:
    // The order of the checks decides what the player is told. Goods of the pass store that are
    // both locked and sold out first lead to the offer of the pass, then to the way to unlock
    // them, and only then to the note on the limit. What passes all three goes on to the normal
    // purchase.
    void OnClickCell() override {
        const Ref<ActivityChristmasStore> event = GetActivity<ActivityChristmasStore>();
        const auto goods = Cast<ActivityChristmasStoreCellModel>(Goods());
        // The panel is there for certain: cells are only made by ShowTab, which returns without
        // one.
        const bool needsPass = goods->StoreType != event->Normal && !event->PanelModel->IsVip;
        if (needsPass)  // "Only holders of the store's pass may buy this. Get it now?"
            return void(UIManager::CreateConfirmAlert(
                Format(event->GetLangString("shengdanshangdian_28"), goods->GetUnlockStr()),
                {event, &ActivityChristmasStore::CmdBuyVip}));
        if (!goods->IsUnlock)  // "You get this once you have {0}. Have a look?"
            return void(UIManager::CreateConfirmAlert(
                Format(event->GetLangString("shengdanshangdian_17"), goods->GetUnlockStr()),
                [goods] { goods->OnJumpUnlock(); }));
        // The toast repeats the cell's own text about the limit.
        if (goods->IsSoldOut()) return UIManager::CreateToast(mLimitText->GetText());
        StoreGoodsCell::OnClickCell();
    }
};

// Empty for one that the table lacks.
std::string EffectText(GameEffect effect, float value) {
    const auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect));
    if (!row) return "";
    constexpr int32_t percentageWithSign = 2;  // only a description has the sign itself
    // A value of 15 becomes "15%" for a row without a description and "15" for one that has it;
    // adding the sign to both would show it twice.
    const bool needsSign = row->Desc.empty() && row->Show == percentageWithSign;
    return GameEffects().GetGameEffectDesc(effect, Format(needsSign ? "{0}%" : "{0}", static_cast<int32_t>(value)));
}

class ActivityChristmasStoreBuffCell : public UIItem {
public:
    // Rows count from 0 and the player from 1, so the first line reads "1. ...".
    void Binding(const std::string& line, int index) { mText->SetText(Format("{0}. {1}", index + 1, line)); }

private:
    void OnBind(Binder& node) override { node("mContentText", mText); }

    Ref<StyledText> mText;
};

}  // namespace

ActivityChristmasStoreView::ActivityChristmasStoreView() : mActivity(GetActivity<ActivityChristmasStore>()) {}

void ActivityChristmasStoreView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mPostRoot/mPost", mPoster)("mTabs", mTabs);
    node("mPostRoot/Texts/mVipDesc", mPassText)("mPostRoot/Texts/mVipBuffActive", mPassRunsHint);
    node("mPostRoot/Texts/mNoVip", mNoPassPart)("mPostRoot/Texts/mNoVip/mBuyVipBtn", mBuyPassButton);
    node("mPostRoot/mWelfare", mWelfare, &ActivityChristmasStoreView::OnClickDailyGift);
    node("mPostRoot/mWelfare/mDailyWelfare", mWelfareIcon)("mPostRoot/mWelfare/mDailyWelfareRedPoint", mRedPoint);
    node("mCoinNode", mCoinPart)("mCoinNode/mCoinIcon", mCoinIcon)("mCoinNode/mCoinCount", mCoinCount);
    node("mNormalStore", mGoods)("mWerfareNode", mPassPage)("mWerfareNode/mBuffDesc", mPassEffects);
    node("mWerfareNode/mVipGiftDesc", mPassGift);
    node("mWerfareNode/mVipGiftBtn", mPassGiftButton, &ActivityChristmasStoreView::OnClickBuyVipGift);
}

void ActivityChristmasStoreView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mPoster->SetHotImageId(mActivity->GetSkinString("christmas_store_postBG"));
    // "Store", "Pass Store"
    mTabs->InitTabs({mActivity->GetLangString("shengdanshangdian_3"), mActivity->GetLangString("shengdanshangdian_4"),
                     mActivity->GetLangString("shengdanshangdian_2")});  // "Pass"
    // This runs before a tab changes and can refuse it, while onTabChanged below only hears of
    // changes that went through.
    mTabs->PreToggleOnCheck = {this, &ActivityChristmasStoreView::PreToggleOnCheck};
    mTabs->onTabChanged.AddListener({this, &ActivityChristmasStoreView::ShowTab});
    mPassGiftButton->SetButtonText(Lang::GetString("TradingLine_Buy"));
    // The offer that the button passes is ignored. CmdBuyVip takes the pack from the current panel
    // and asks before it buys.
    mBuyPassButton->SetUp(*mActivity, {mActivity, [event = mActivity.Raw()](const PackOffer&) { event->CmdBuyVip(); }});
    // Subscribed before the request below, so that its reply can't be missed.
    mActivity->PanelChanged.Subscribe({this, &ActivityChristmasStoreView::RefreshView}).AddTo(Disposables());
    AskEachDay(*mActivity, {mActivity, &ActivityChristmasStore::CmdGetPanelData}).AddTo(Disposables());
    // Without a panel from an earlier visit, nothing is drawn until the first reply.
    if (mActivity->PanelModel) RefreshView();
    mActivity->CmdGetPanelData();
}

void ActivityChristmasStoreView::RefreshView() {
    ShowTop();
    ShowDailyGift();
    ShowCoin();
    // Drawing the selected tab again keeps the player where he is when a reply or push arrives.
    ShowTab(mTabs->SelectedIndex());
}

void ActivityChristmasStoreView::ShowTop() {
    const ActivityChristmasStorePanelModel& panel = *mActivity->PanelModel;
    // The offer is hidden both for owners and when the catalogue lacks the pack; in the second
    // case there would be no price to show.
    const bool canBuyPass = !panel.IsVip && !panel.VipIap.empty();
    // "You hold the store's pass.", "With the store's pass you get its effects and..."
    mPassText->SetText(mActivity->GetLangString(panel.IsVip ? "shengdanshangdian_6" : "shengdanshangdian_5"));
    mPassRunsHint->SetActive(panel.IsVip);
    mPassRunsHint->SetText(mActivity->GetLangString("shengdanshangdian_25"));  // "Its effects hold."
    mNoPassPart->SetActive(canBuyPass);
    if (canBuyPass)  // "Pass: {0}"
        mBuyPassButton->Show({.PackId = panel.VipIap, .Caption = mActivity->GetLangString("shengdanshangdian_7")});
}

void ActivityChristmasStoreView::ShowDailyGift() {
    const ActivityChristmasStorePanelModel& panel = *mActivity->PanelModel;
    mWelfareIcon->SetSprite(SkinViewExtends::GetSkinSprite(
        *mActivity, panel.HasWelfare ? "christmas_store_welfare" : "christmas_store_welfare_gray"));
    mRedPoint->SetActive(panel.HasWelfare);
    // RefreshView can run many times while the gift is unclaimed. Without this removal each run
    // would add another effect on top of the last. The exchange also leaves null behind when no
    // new effect follows.
    if (mEffect) RemoveStandaloneEffect(std::exchange(mEffect, nullptr));
    if (panel.HasWelfare)
        mEffect = CreateStandaloneEffect(
            AssetBundleLocator::CreateWithFix("uieffects/prefab/e_activitydailyspecialcell_lizi.assetbundle"), "",
            mWelfare);
}

void ActivityChristmasStoreView::ShowCoin() {
    const Ptr<ItemInfo> coin = Bag().EnsureGetItemById(mActivity->PanelModel->CoinId);
    // For an unknown item, the icon, the text and the running subscription stay as they were.
    if (!coin) return;
    mCoinIcon->SetHotImageId(coin->Icon());
    const auto show = [this, name = coin->Name()](int64_t count) {
        mCoinCount->SetText(Lang::GetString(105672, name, count));  // "{0}: {1:N0}"
    };
    // The count is followed live, so spending coins changes the text without a refresh. Assigning
    // to mCoins ends the previous subscription; otherwise each refresh would leave one more
    // writing to the same text.
    mCoins = coin->Count.Subscribe({this, show});
}

// ---- tabs ----

// Without the pass he can still look at its store, if the server shows him the goods.
bool ActivityChristmasStoreView::PreToggleOnCheck(int32_t index) {
    // Until the first reply no tab can be chosen, as there is nothing to show on it.
    if (!mActivity->PanelModel) return false;
    const ActivityChristmasStorePanelModel& panel = *mActivity->PanelModel;
    // Only one case is refused: the pass store, without the pass, with an empty list. The player
    // then stays on his tab and is offered the pass.
    if (index != PassStore || panel.IsVip || !panel.VipStoreModels.empty()) return true;
    OfferPass();
    return false;
}

void ActivityChristmasStoreView::ShowTab(int32_t index) {
    if (!mActivity->PanelModel) return;
    const bool isStore = index != Pass;
    mGoods->SetActive(isStore);
    mCoinPart->SetActive(isStore);
    mPassPage->SetActive(!isStore);
    // The page of the pass has no goods, so the table is only hidden and keeps its old rows until
    // a store tab fills it again.
    if (!isStore) return ShowPassBenefits();
    const ActivityChristmasStorePanelModel& panel = *mActivity->PanelModel;
    const auto buy = [this](const Ref<StoreGoods>& goods, int32_t count, Callback<bool> onDone) {
        // The cast holds because both lists of the panel contain only this type of goods.
        mActivity->CmdBuy(*Cast<ActivityChristmasStoreCellModel>(goods), count, onDone);
    };
    ShowRows<ActivityChristmasStoreCell>(
        mGoods, index == PassStore ? panel.VipStoreModels : panel.NormalStoreModels,
        [this, buy](ActivityChristmasStoreCell& cell, const Ref<ActivityChristmasStoreCellModel>& goods) {
            cell.Binding(goods, {this, buy});
        });
}

// ---- what the pass brings ----

void ActivityChristmasStoreView::ShowPassBenefits() {
    const ActivityChristmasStorePanelModel& panel = *mActivity->PanelModel;
    // "The Pass Store opens for you.", "The pass holds until the event ends."
    std::vector<std::string> lines = {mActivity->GetLangString("shengdanshangdian_8"),
                                      mActivity->GetLangString("shengdanshangdian_9")};
    // Used twice, as a line of the list and as the text by the button. It stays empty without a
    // gift pack, which also clears the text of an earlier panel.
    std::string gift;
    if (!panel.GiftIap.empty()) {
        gift = Format(mActivity->GetLangString("shengdanshangdian_10"),  // "You may buy the gift pack for {0}."
                      PackOffer{.PackId = panel.GiftIap}.PriceIn(mActivity->ActivityType()).Now);
        lines.push_back(gift);
    }
    for (const auto& [effect, value] : panel.Effects)
        if (const std::string line = EffectText(effect, value); !line.empty()) lines.push_back(line);
    ShowItems<ActivityChristmasStoreBuffCell>(mPassEffects, lines);
    mPassGift->SetText(gift);
    // Without the pass the button shows and leads to the offer of the pass. With it, the button
    // shows only while the gift pack can still be bought.
    mPassGiftButton->SetActive(!panel.IsVip || panel.HasVipGift);
}

void ActivityChristmasStoreView::OnClickDailyGift() {
    // CmdGetWelfare relies on this check, since its reply writes to the panel.
    if (mActivity->PanelModel && mActivity->PanelModel->HasWelfare) mActivity->CmdGetWelfare();
}

void ActivityChristmasStoreView::OnClickBuyVipGift() {
    if (!mActivity->PanelModel) return;
    if (mActivity->PanelModel->IsVip) return mActivity->OperatorBuyVipGift();
    OfferPass();
}

void ActivityChristmasStoreView::OfferPass() {
    // Agreeing doesn't buy yet: CmdBuyVip asks a second time, now with the price, and does nothing
    // if the pack is unknown.
    UIManager::CreateConfirmAlert(mActivity->GetLangString("shengdanshangdian_27"),  // "This is for holders of the..."
                                  {mActivity, &ActivityChristmasStore::CmdBuyVip});
}

}  // namespace ChristmasStore
