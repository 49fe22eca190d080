#include "activities/games/newyearsticker/NewYearStickerRecipeView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/games/newyearsticker/NewYearStickerActivity.h"
#include "ui/ViewParts.h"
#include "ui/cells/EffectItems.h"
#include "ui/items/ItemCards.h"

namespace NewYearStickers {

namespace {

std::string ClaimsLeft(int32_t count) {
    const std::string number = Format("<color=#{0}>{1}</color>", count < 1 ? "ff0000" : "00ff00", count);
    return Lang::GetString(166127, number);  // "Left: {0}"
}

// A pattern with its rewards; until those are known it shows a question mark and a closed box.
class NewYearStickerRecipeCell : public UIItem {
public:
    void Binding(const Ref<NewaYearStickerRecipeInfo>& recipe) {
        constexpr size_t mostCards = 3;
        constexpr const char* questionMark = "34443\n43334\n33443\n33433\n33433";
        const bool isFull = mActivity->IsRecipeEnough(*recipe);
        mInfo = recipe;
        mIndexLabel->SetText(std::to_string(recipe->Id));
        ShowPattern(recipe->RecipeIsOpend ? recipe->ActiveLogo : questionMark);
        mRedPoint->SetActive(mActivity->CanClaim(*recipe));
        mRewardList->SetActive(recipe->RecipeIsOpend);
        mRewardList->SetRewards(recipe->RewardList, /*side=*/72, mostCards);
        mGift->SetActive(!recipe->RecipeIsOpend);
        mGift->SetHotImageId(mActivity->Info.GetString("Chrismas_box_new"));
        RemoveSubitemsFromNode(mParticleNode);
        if (isFull && !recipe->RecipeIsOpend) AddSubitemToNode<E_NewYearStickerRecipeCell_guangxiao>(mParticleNode);
        const bool isCounted = mActivity->NewFunction() && recipe->Count >= 0;
        mLblCount->SetText(isCounted ? ClaimsLeft(recipe->Count) : "");
        // A full pattern stays yellow with no claims left: a press then tells him so.
        mBtnGet->SetStyle(isFull ? ButtonStyleEnum::SmallTextButtonYellow : ButtonStyleEnum::SmallTextButtonBlue);
    }

private:
    void OnBind(Binder& node) override {
        constexpr int32_t places = NewYearStickerActivity::ITEM_COUNT * NewYearStickerActivity::ITEM_COUNT;
        node("mIndexLabel", mIndexLabel)("Logo/Pattern/Dot{0}", mDots, places)("Logo/ActiveLogoRedPoint", mRedPoint);
        node("NodeReward/RewardList", mRewardList)("NodeReward/mGiftNew", mGift);
        node("NodeReward/mParticleNode", mParticleNode)("NodeGet/LblCount", mLblCount);
        node("NodeGet/BtnGet", mBtnGet, &NewYearStickerRecipeCell::OnClickGet);
    }

    void ShowPattern(const std::string& logo) {
        constexpr char sticker = '4';
        const Color full = Color::FromHex(0xffcf6bff), empty = Color::FromHex(0x121a26ff);
        size_t at = 0;
        for (const Ref<AdvancedImage>& dot : mDots) {
            while (at < logo.size() && logo[at] == '\n') ++at;
            dot->SetColor(at < logo.size() && logo[at] == sticker ? full : empty);
            ++at;
        }
    }

    void OnClickGet() {
        if (!mActivity->IsRecipeEnough(*mInfo))
            return UIManager::CreateCommonIconToast(Lang::GetString(
                mInfo->RecipeIsOpend ? "new_year_sticker_recipe_inactive" : "new_year_sticker_recipe_inactive_recipe"));
        const auto claim = [activity = mActivity.Raw(), recipe = mInfo] {
            if (activity->HasClaims(recipe->Count)) return activity->SendStickerRecipeRewardCommand(recipe->Id);
            UIManager::CreateConfirmAlert(Lang::GetString(166131));  // "You have redeemed this as often as you can."
        };
        UIManager::CreateConfirmAlert(Lang::GetString("new_year_sticker_recipe_second_confirm"), {mActivity, claim});
    }

    const Ref<NewYearStickerActivity> mActivity = GetActivity<NewYearStickerActivity>();
    Ref<NewaYearStickerRecipeInfo> mInfo;
    Ref<StyledText> mIndexLabel, mLblCount;
    RefList<AdvancedImage> mDots;
    Ref<Node> mRedPoint, mParticleNode;
    Ref<RewardCardRow> mRewardList;
    Ref<UIHotImage> mGift;
    Ref<StyledButton> mBtnGet;
};

}  // namespace

NewYearStickerRecipeView::NewYearStickerRecipeView() : mActivity(GetActivity<NewYearStickerActivity>()) {}

void NewYearStickerRecipeView::Open() {
    UIManager::CreateActionBarView<NewYearStickerRecipeView>(ViewLayer::ActionBarView,
                                                             /*isFullScreen=*/true);
}

void NewYearStickerRecipeView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("new_year_sticker_patterns"));
}

void NewYearStickerRecipeView::OnBind(Binder& node) {
    node("NodeBigReward/LblBigRewardDes", mLblBigRewardDes)("NodeBigReward/Line/RewardList", mRewardList);
    node("NodeBigReward/Line/BtnBigReward", mBtnBigReward, [this] { mActivity->SendFinalRewardCommand(); });
    node("TableView", mTableView);
}

void NewYearStickerRecipeView::OnInitializeComponent() {
    mActivity->RefreshData.Subscribe({this, &NewYearStickerRecipeView::RefreshView}).AddTo(Disposables());
    RefreshView();
}

void NewYearStickerRecipeView::RefreshView() {
    constexpr size_t mostCards = 5;
    mRewardList->SetRewards(mActivity->BigRewardList, /*side=*/80, mostCards);
    mBtnBigReward->SetInteractable(mActivity->CanClaimBook());
    const std::string left = mActivity->NewFunction() ? " " + ClaimsLeft(mActivity->FinalRewardCount) : "";
    mLblBigRewardDes->SetText(Lang::GetString("new_year_sticker_recipe_big_reward") + left);
    ShowRows<NewYearStickerRecipeCell>(mTableView, mActivity->Recipes);
}

}  // namespace NewYearStickers
