/*
 * Runs the windows in which a big talent is chosen and a small one raised, and the question
 * whether to buy a missing item. The static Open of a window fills its fields before anything is
 * drawn, and the other methods count on that. The big window keeps a selection of its own and
 * sends it on confirmation, if need be after a purchase; the small one redraws when the talent's
 * level or the points of its tree change. Requests go through LordTalentHandler, and their replies
 * hold the window weakly, so the caller hears of a success even when the window is gone.
 */
#include "player/profession/talents/LordTalentAlerts.h"

#include "app/specs/ResourceSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/shop/ItemBuyAgent.h"
#include "city/resources/ResourceModel.h"
#include "config/types/GuideTarget.h"
#include "effects/GameEffectSpec.h"
#include "player/models/PlayerModel.h"
#include "player/profession/talents/LordTalentEffectProvider.h"
#include "player/profession/talents/LordTalentMedalCell.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

void AskToBuyTalentItem(int32_t itemId, Callback<bool> onBought) {
    const Ref<ItemInfo> item = Bag().EnsureGetItemById(itemId);
    // Without an item there is no question, and onBought is never called.
    if (!item) return;
    // Holds copies of the item and the callback, because it runs when he confirms, long after this
    // function has returned.
    const auto buy = [item, onBought] {
        // Buys one piece without using it: for a big talent, the reply to the choice is what takes
        // it out of the bag.
        Systems().Item()->ItemBuyAgenter().Buy(item, 1, Me().Gold.Value(), onBought,
                                               /*buyAndUse=*/false,
                                               /*buyBatch=*/true);
    };
    UIManager::CreateCurrencyConfirmAlert(Lang::GetString(163715, item->Name()),  // "Buy {0}?"
                                          Lang::GetString(Lang::BuyIt), item->Config->Gold_Price, buy);
}

// ---- big ones ----

namespace {

class LordTalentBigSelectCell : public UIItem {
public:
    Callback<> OnSelectedBigTalent;
    // The row has a larger text for the name beside the icon, so the name under the icon itself is
    // turned off.
    void SetData(const BigTalent& talent, bool isChecked) {
        mTalentItem->SetData(talent);
        mTalentItem->ShowName(false);
        mTalentName->SetText(talent.Name());
        mTalentDescription->SetText(talent.Desc());
        mCheckMark->SetActive(isChecked);
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeTalent", mTalentItem)("Texts/mLblTalentName", mTalentName);
        node("Texts/mLblTalentDesc", mTalentDescription);
        node("mCheck/mSprChecked", mCheckMark)("mCheckArea", [this] { OnSelectedBigTalent(); });
    }

    Ref<LordTalentBigItem> mTalentItem;
    Ref<StyledText> mTalentName, mTalentDescription;
    Ref<Node> mCheckMark;
};

}  // namespace

void LordTalentBigSelectView::Open(const Ref<LordTalentMedal>& medal, Callback<> onChosen) {
    const auto body = OpenAlert<LordTalentBigSelectView>();
    body->mMedal = medal;
    // The talent he already has starts out checked. If there is none, the free button stays off
    // until he selects a row.
    body->mSelectedTalent = medal->GetActiviedBigTalent();
    body->mOnChosen = std::move(onChosen);
    body->ShowTalents();
}

void LordTalentBigSelectView::OnBind(Binder& node) {
    node("mLayerTableView", mTalents)("mLblTip", mFreeHint);
    // One of the two buttons is visible at a time, and both lead to the same handler, which asks
    // the medal again whether the choice is free.
    node("Bottom/mBtnConfirm", mConfirmButton, &LordTalentBigSelectView::OnClickConfirm);
    node("Bottom/mBtnFree", mFreeButton, &LordTalentBigSelectView::OnClickConfirm);
}

void LordTalentBigSelectView::ShowTalents() {
    const bool isFree = mMedal->CanFreeChooseBigTalent();
    mFreeHint->SetActive(isFree);
    mFreeButton->SetActive(isFree);
    mFreeButton->SetInteractable(mSelectedTalent != nullptr);
    mConfirmButton->SetActive(!isFree);
    if (!isFree) {
        mConfirmButton->SetIconItemId(mSelectedTalent->CostValue);  // all big talents cost the same
        mConfirmButton->SetNumberText("x1");
    }
    ShowRows<LordTalentBigSelectCell>(mTalents, mMedal->BigTalentList,
                                      [this](LordTalentBigSelectCell& row, const Ref<BigTalent>& talent) {
                                          // Compares the references, not the contents: the check
                                          // goes to the row that holds the very talent selected.
                                          row.SetData(*talent, talent == mSelectedTalent);
                                          row.OnSelectedBigTalent = {this, [this, talent] { Select(talent); }};
                                      });
}

// Changes the window alone; nothing is sent before he confirms. The rows are drawn again so that
// the check moves to the new talent.
void LordTalentBigSelectView::Select(const Ref<BigTalent>& talent) {
    mSelectedTalent = talent;
    mFreeButton->SetInteractable(true);
    mTalents->RefreshDisplay();
}

// Goes from no cost to cost: no selection does nothing, the active talent just closes the window
// without calling mOnChosen, a free choice or an item in the bag is sent at once, and what remains
// has to be bought first.
void LordTalentBigSelectView::OnClickConfirm() {
    if (!mSelectedTalent) return;
    if (mSelectedTalent->IsActivied()) return CloseAlert();  // he keeps what he has
    if (mMedal->CanFreeChooseBigTalent() || mSelectedTalent->HasEnoughItem2UpgardeOrActivied()) return DoChoose();
    // Also after a failed purchase: the server refuses then, and he is told why.
    AskToBuyTalentItem(mSelectedTalent->CostValue, {this, &LordTalentBigSelectView::DoChoose});
}

// The tree shows it even when this window has been closed by then.
void LordTalentBigSelectView::DoChoose() {
    // The callback is copied out of the window, since the window and its members may be gone when
    // the reply comes. After a failure the window stays open, and he can try again.
    const auto onReply = [window = Weak<LordTalentBigSelectView>(this), tell = mOnChosen](bool isSuccess) {
        if (!isSuccess) return;
        if (const auto open = window.Lock()) open->CloseAlert();
        tell();
    };
    LordTalents().LordTalentHandler.DoChooseBigTalent(mSelectedTalent, onReply);
}

// ---- small ones ----

namespace {

// A condition whose talent isn't found gets no row, so there may be fewer rows than conditions. A
// row counts as met when that talent is active and the condition holds too.
std::vector<LordCondition> RowsOf(const std::vector<UnlockCondition>& conditions) {
    std::vector<LordCondition> rows;
    // "{0} Lv.{1}"
    for (const UnlockCondition& condition : conditions)
        if (const Ptr<Talent> talent = LordTalents().GetTalent(condition.TalentId))
            rows.push_back({talent->Icon(), Lang::GetString(164211, talent->Name(), condition.UnlockLv),
                            talent->IsActivied() && condition.IsUnlocked()});
    return rows;
}

}  // namespace

Ref<LordTalentSmallUpgradeView> LordTalentSmallUpgradeView::Open(EnumLordTalentType tree,
                                                                 const Ref<SmallTalent>& talent,
                                                                 Callback<bool> onUpgraded) {
    const auto body = OpenAlert<LordTalentSmallUpgradeView>();
    // The fields come before the subscriptions, since RefreshView reads the tree and the talent
    // whenever one of them calls it.
    body->mTree = tree;
    body->mTalent = talent;
    body->mOnUpgraded = std::move(onUpgraded);
    // Tied to the window's Disposables: the talent outlives the window and must not call it after
    // it has closed.
    talent->Level.Subscribe({body, &LordTalentSmallUpgradeView::RefreshView}).AddTo(body->Disposables());
    // Those of a new level may still be on their way when he comes here from its window.
    Resources()
        .GetResPropertyByType(TalentPointsOf(tree))
        .Subscribe({body, &LordTalentSmallUpgradeView::RefreshView})
        .AddTo(body->Disposables());
    return body;
}

void LordTalentSmallUpgradeView::OnBind(Binder& node) {
    // The base class binds the nodes that ShowUpgrade and ShowConditions fill; this class adds
    // those for points, price and buttons.
    LordUpgradeView::OnBind(node);
    node("InfoNode/mNodeIcon", mSmallItem);
    node("mLayerBottom/Points/mLblTalentPointName", mPointsName);
    node("mLayerBottom/Points/mSprTalentPoint", mPointsIcon);
    node("mLayerBottom/Points/mLblTalentPointValue", mPoints)("mLayerBottom/mLblPrice", mPrice);
    node("mLayerBottom/mNodeBottomBtn1", mUpgradeButtons)("mLayerBottom/mNodeBottomBtn2", mWayToPoints);
    // Both buttons share DoUpgrade; the flag travels to the server, which answers with the level
    // reached.
    node("mLayerBottom/mNodeBottomBtn1/mBtnUpgradeAll", mUpgradeAllButton, [this] { DoUpgrade(/*isUp2Top=*/true); });
    node("mLayerBottom/mNodeBottomBtn1/mBtnConfirm", mConfirmButton, [this] { DoUpgrade(/*isUp2Top=*/false); });
    node("mLayerBottom/mNodeBottomBtn2/mBtnGo", [] {
        Systems().Item()->ShowApproachOfAchievingView(ApproachOfAchievingType::LordTalentPoint, /*type2=*/-1,
                                                      /*itemId=*/"");
    });
}

void LordTalentSmallUpgradeView::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mConfirmButton->GetNode(), {Idientify_Index_Enum::Lordsmallitemupgrade_Comfirm_7240500});
}

// Redraws everything from the talent and the resources, so it doesn't matter which of the two
// changed or how often this runs.
void LordTalentSmallUpgradeView::RefreshView() {
    const auto effectText = [this](int32_t value) {
        return GameEffectSpec::EffectValueFormat(mTalent->GameEffectId, static_cast<float>(value));
    };
    mSmallItem->SetData(mTalent);
    mSmallItem->ShowName(false);
    // At the last level the next effect is an empty text, and GetNextEffectValue isn't asked.
    ShowUpgrade({.Name = mTalent->Name(),
                 .Desc = mTalent->Desc(),
                 .Effect = effectText(mTalent->GameEffectValue),
                 .NextEffect = mTalent->HasNext() ? effectText(mTalent->GetNextEffectValue()) : "",
                 .MoreInfos = mTalent->GetUpgradeMoreInfos()});

    ShowConditions(RowsOf(mTalent->UnlockConditions().Must), RowsOf(mTalent->UnlockConditions().Option));

    const EnumWorldResourceType points = TalentPointsOf(mTree);
    // The amount is read once, so the number shown and the state of the buttons agree.
    const int64_t amount = Resources().GetCurResourceByType(points);
    mPointsName->SetText(ResourceSpec::GetResourceNameByType(points));
    mPointsIcon->SetSprite(SpriteCollectionManager::GetSprite(ResourceSpec::GetResourceIconByType(points)));
    mPoints->SetText(std::to_string(amount));
    mPrice->SetText(Lang::GetString("talent_price", mTalent->CostValue));  // "The next level costs..."
    UpdateButtonStatus(amount);
}

// If only points are missing, another button shows where to get them.
void LordTalentSmallUpgradeView::UpdateButtonStatus(int64_t points) {
    // With a cost of 5 and 3 points, the way to points replaces the upgrade buttons if the talent
    // could otherwise be raised; exactly 5 points are enough. If its conditions aren't met, the
    // upgrade buttons stay visible but off, whatever the points.
    const bool isShort = points < mTalent->CostValue, canUpgrade = mTalent->CanUpgrade();
    mUpgradeButtons->SetActive(!(canUpgrade && isShort));
    mWayToPoints->SetActive(canUpgrade && isShort);
    for (const Ref<StyledButton>& button : {mUpgradeAllButton, mConfirmButton})
        button->SetInteractable(canUpgrade && !isShort);
}

void LordTalentSmallUpgradeView::DoUpgrade(bool isUp2Top) {
    // Asked again here, apart from the state of the buttons, so a call at the wrong time sends
    // nothing.
    if (!mTalent->CanUpgrade()) return;
    // The buttons go by the points of the tree, this by those that the talent itself names.
    if (!mTalent->HasEnoughItem2UpgardeOrActivied())
        return ToastOf(Lang::NeedMore, ResourceSpec::GetResourceNameByType(mTalent->PointsOfCost()));
    // The handler has set the new level before this runs, so the window has just its animation
    // left to play. The caller is told of success in either case, with false if the window has
    // closed; a failure isn't passed on.
    const auto onReply = [window = Weak<LordTalentSmallUpgradeView>(this), tell = mOnUpgraded](bool isSuccess) {
        if (!isSuccess) return;
        const auto open = window.Lock();
        if (open) open->mSmallItem->PlayUpgradeAnimation();
        tell(bool(open));
    };
    LordTalents().LordTalentHandler.DoUpgradeSmallTalent(mTalent, isUp2Top, onReply);
}
