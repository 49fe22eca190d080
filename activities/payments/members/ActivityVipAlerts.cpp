/*
 * Fills three alerts from the one ActivityVip, which must exist when they are made. The present's
 * alert hands claiming and buying over to the activity and redraws its button whenever
 * PanelChanged is raised. The alerts for status and effects are filled once, when they open, and
 * don't follow later changes.
 */
#include "activities/payments/members/ActivityVipAlerts.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/payments/members/ActivityVip.h"
#include "app/specs/GameHelpSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/general/PresentationTables.h"
#include "progression/purchases/ConfigIAPList.h"
#include "progression/purchases/IAPDataProvider.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "ui/items/ItemCards.h"

namespace Members {

// ---- the day's present ----

ActivityVipWelfareView::ActivityVipWelfareView() : mActivity(GetActivity<ActivityVip>()) {}

void ActivityVipWelfareView::OnBind(Binder& node) {
    node("Content/mGridNode", mRewards);
    node("Bottom/mBtnConfirm", mConfirmButton, &ActivityVipWelfareView::OnClickConfirm);
    node("Bottom/mBtnConfirm/mPoint", mRedDot);
}

void ActivityVipWelfareView::OnInitializeComponent() {
    mRewards->SetRewards(mActivity->WelfareItems);
    // Only the button follows new panel data; the rewards stay as they were on opening. The
    // subscription ends with the view's disposables.
    mActivity->PanelChanged.Subscribe({this, &ActivityVipWelfareView::ShowButton}).AddTo(Disposables());
    // The subject reports only later changes, so the first state is drawn by hand.
    ShowButton();
}

void ActivityVipWelfareView::ShowButton() {
    // There are three states: others get a blue button that leads to the purchase, members with a
    // present a yellow one with a dot, and members without one a disabled "Claimed". HasWelfare
    // alone isn't enough, as it says nothing about the membership.
    const bool isMember = mActivity->Info.IsActivityVip(), canClaim = isMember && mActivity->HasWelfare;
    mRedDot->SetActive(canClaim);
    // Stays enabled for those who aren't members, because their click buys the membership.
    mConfirmButton->SetInteractable(canClaim || !isMember);
    mConfirmButton->SetStyle(isMember ? ButtonStyleEnum::LargeButtonNormalYellow
                                      : ButtonStyleEnum::LargeButtonNormalBlue);
    if (!isMember) return mConfirmButton->SetButtonText(Lang::GetString("airplane_active"));
    mConfirmButton->SetButtonText(canClaim ? Lang::GetString(Lang::Get) : Lang::GetString("L00005"));  // "Claimed"
}

void ActivityVipWelfareView::OnClickConfirm() {
    // Asks again instead of relying on the button's look, since the membership may have ended
    // after it was drawn.
    if (!mActivity->Info.IsActivityVip()) return mActivity->GoBuyVip();
    // The alert closes from the callback of the claim, not on the click.
    mActivity->SendGetWelfare({this, &ActivityVipWelfareView::CloseAlert});
}

// ---- the way to diamond membership ----

ActivityVipStatusView::ActivityVipStatusView() : mActivity(GetActivity<ActivityVip>()) {}

void ActivityVipStatusView::OnBind(Binder& node) {
    node("Content/VipCardNode", mCard)("Content/VipCardNode/Texts/mCurrentStatus", mCurrentStatus);
    node("Content/VipCardNode/Texts/mNextStatus", mNextStatus)("Content/Growth/mGrowthSlider", mGrowthSlider);
    node("Content/Growth/mGrowthSlider/mGrowthValue", mGrowthValue);
    node("Content/Growth/mShowTipsBtn", &ActivityVipStatusView::ShowTips);
    node("Content/mDiamondStore", mDiamondStore)("Content/mDiamondPackage", mDiamondPackage);
}

void ActivityVipStatusView::OnInitializeComponent() {
    const ActivityVipInfo& info = mActivity->Info;
    // Decides the picture, the status text, the line about the next status and the colour of the
    // advantages, so these always agree.
    const bool isDiamond = info.IsDiamondVip();
    const std::string diamond = Lang::GetString("Zuanshihuiyuan_2");  // "Diamond Member"
    mCard->SetHotImageId(isDiamond ? "activity_vvip_detail_bg" : "activity_vip_detail_bg");
    // "Now: {0}"
    mCurrentStatus->SetText(Lang::GetString("rebellion_crusade_buy_hp_dangqian",
                                            isDiamond ? diamond : Lang::GetString("Zuanshihuiyuan_1")));  // "Member"
    mNextStatus->SetActive(!isDiamond);
    mNextStatus->SetText(Lang::GetString("member_next", diamond));
    // The advantages are highlighted only for those who have them; for others they keep the style
    // they came with.
    if (isDiamond)
        for (const Ref<StyledText>& advantage : {mDiamondStore, mDiamondPackage})
            advantage->SetStyle(TextStyleEnum::KEL_Yellow_W3_Normal_);
    // The points needed are 0 if no diamond level is configured.
    const int32_t points = info.VipPoint.Value(), needed = info.GetCfgDiamondPoint();
    // The text isn't capped: 6000 points where 5000 are needed show both numbers as they are.
    mGrowthValue->SetText(Format("{0:N0}/{1:N0}", points, needed));
    mGrowthSlider->SetValue(static_cast<float>(BarFill::Share(points, needed)));
}

// Shows the points for a purchase at each price.
void ActivityVipStatusView::ShowTips() const {
    // The dollar amount serves only to find the product; what the player reads is the display
    // price of that product.
    const auto price = [](const char* dollar) {
        return IAPDataProvider::GetDisplayPrice(ConfigIAPList::GetProductIdByDollar(dollar));
    };
    // "Each purchase brings member points..."
    GameHelpSpec::ShowHelpTips(Lang::GetString("Zuanshihuiyuan_15", price("0.99"), price("4.99"), price("9.99"),
                                               price("19.99"), price("24.99"), price("49.99"), price("99.99")));
}

// ---- effects ----

namespace {

class ActivityVipBuffItem : public UIItem {
public:
    void Binding(const std::pair<int32_t, int32_t>& effect) {
        const auto& [id, value] = effect;
        const auto row = Game_EffectConfig::GetDataById(id);
        // An effect missing from the table ends here, before any part of the row is set.
        if (!row) return;
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(std::string(row->Icon)));
        // There are two layouts. A description such as "Marches are {0}% faster" with a value of
        // 20 becomes one sentence, and the value's own text is emptied. Without a description, the
        // name and the formatted value stand apart.
        const bool isDescribed = !row->Desc.empty();  // in a sentence that has the value in it
        mName->SetText(isDescribed ? Lang::GetString(row->Desc, value) : Lang::GetString(row->Name));
        mValue->SetText(isDescribed ? "" : row->GetStringValue(value));
    }

private:
    // The node called "mDesc" shows the value; a description goes to "mName".
    void OnBind(Binder& node) override { node("mIcon", mIcon)("mName", mName)("mDesc", mValue); }

    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mName, mValue;
};

}  // namespace

ActivityVipBuffView::ActivityVipBuffView() : mActivity(GetActivity<ActivityVip>()) {}

void ActivityVipBuffView::OnBind(Binder& node) { node("mActivationTips", mActivationTips)("mInfoList", mEffects); }

void ActivityVipBuffView::OnInitializeComponent() {
    // Everyone sees the same effects; only the line above them and its colour depend on the
    // membership.
    const bool isMember = mActivity->Info.IsActivityVip();
    // "All of these count now.", "These count for members only."
    mActivationTips->SetText(Lang::GetString(isMember ? "Huiyuan_27" : "Huiyuan_16"));
    mActivationTips->SetColorOverride(isMember ? EnumTextStyleColorOverride::Green
                                               : EnumTextStyleColorOverride::Warning);
    std::vector<std::pair<int32_t, int32_t>> effects;
    // Copies the pairs in the map's order, so a push that changes Effects doesn't alter the list
    // being shown.
    for (const auto& [effect, value] : mActivity->Info.Effects) effects.emplace_back(effect, value);
    ShowRows<ActivityVipBuffItem>(mEffects, effects);
}

}  // namespace Members
