/*
 * Shows the patterns of the book as rows under the reward for the whole book, and lets the player
 * claim both. The game's state stays in the activity: the view and its rows read it when they are
 * drawn, and RefreshData makes the view draw everything again. A press on a row passes its checks
 * and a question before it becomes a request to the activity, while the button for the whole book
 * relies on being disabled when there is nothing to claim.
 */
#include "activities/games/newyearsticker/NewYearStickerRecipeView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/games/newyearsticker/NewYearStickerActivity.h"
#include "ui/ViewParts.h"
#include "ui/cells/EffectItems.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

namespace NewYearStickers {

namespace {

// The number is coloured before it goes into the sentence: 3 becomes green, while 0 and anything
// below it become red.
std::string ClaimsLeft(int32_t count) {
    const std::string number = Format("<color=#{0}>{1}</color>", count < 1 ? "ff0000" : "00ff00", count);
    return Lang::GetString(166127, number);  // "Left: {0}"
}

// A pattern with its rewards; until those are known it shows a question mark and a closed box.
class NewYearStickerRecipeCell : public UIItem {
public:
    // Sets or clears each part on every call, so a cell that is bound to another pattern keeps
    // nothing of the one before.
    void Binding(const Ref<NewaYearStickerRecipeInfo>& recipe) {
        constexpr size_t maxCards = 3;
        // Written in the same code as ActiveLogo, so ShowPattern can draw either: "34443" lights
        // the three middle places of the top row.
        constexpr const char* questionMark = "34443\n43334\n33443\n33433\n33433";
        const bool isFull = mActivity->IsRecipeEnough(*recipe);
        mRecipe = recipe;
        mNumber->SetText(std::to_string(recipe->Id));
        ShowPattern(recipe->RecipeIsOpend ? recipe->ActiveLogo : questionMark);
        mRedDot->SetActive(mActivity->CanClaim(*recipe));
        mRewards->SetActive(recipe->RecipeIsOpend);
        mRewards->SetRewards(recipe->RewardList, /*side=*/72, maxCards);
        mGift->SetActive(!recipe->RecipeIsOpend);
        mGift->SetHotImageId(mActivity->Info.GetString("Chrismas_box_new"));
        // Removed on every binding, or a second binding would lay another effect over the first
        // one.
        RemoveSubitemsFromNode(mEffectParent);
        if (isFull && !recipe->RecipeIsOpend) AddSubitemToNode<E_NewYearStickerRecipeCell_guangxiao>(mEffectParent);
        // Count stays at -1 until the server sends it, and such a pattern shows no number rather
        // than a red "-1".
        const bool isCounted = mActivity->NewFunction() && recipe->Count >= 0;
        mClaimsLeft->SetText(isCounted ? ClaimsLeft(recipe->Count) : "");
        // A full pattern stays yellow with no claims left: a press then tells him so.
        mClaimButton->SetStyle(isFull ? ButtonStyleEnum::SmallTextButtonYellow : ButtonStyleEnum::SmallTextButtonBlue);
        ImageExtension::SetGrayForUI(mClaimButton->BG(), !isFull);  // a press says what is missing
    }

private:
    void OnBind(Binder& node) override {
        // Five by five makes 25 dots, and ShowPattern takes its length from this list.
        constexpr int32_t places = NewYearStickerActivity::ITEM_COUNT * NewYearStickerActivity::ITEM_COUNT;
        node("mIndexLabel", mNumber)("Logo/Pattern/Dot{0}/Full", mFullDots, places)("Logo/ActiveLogoRedPoint", mRedDot);
        node("NodeReward/RewardList", mRewards)("NodeReward/mGiftNew", mGift);
        node("NodeReward/mParticleNode", mEffectParent)("NodeGet/LblCount", mClaimsLeft);
        node("NodeGet/BtnGet", mClaimButton, &NewYearStickerRecipeCell::OnClickGet);
    }

    // Takes a copy because it edits the text. Without the line breaks, character i belongs to dot
    // i: the third character of the second row is number 5 + 2 = 7. Padding characters aren't '4',
    // so an empty logo leaves all dots dark.
    void ShowPattern(std::string logo) {
        constexpr char sticker = '4';
        std::erase(logo, '\n');
        logo.resize(mFullDots.size());  // missing places are empty
        for (size_t i = 0; i < mFullDots.size(); ++i) mFullDots[i]->SetActive(logo[i] == sticker);
    }

    void OnClickGet() {
        const char* notFull =
            mRecipe->RecipeIsOpend ? "new_year_sticker_recipe_inactive" : "new_year_sticker_recipe_inactive_recipe";
        if (!mActivity->IsRecipeEnough(*mRecipe)) return UIManager::CreateCommonIconToast(Lang::GetString(notFull));
        // Runs only once he has confirmed, so HasClaims sees the count of that moment and not of
        // the press. It holds the pattern itself, so binding the cell to another one meanwhile
        // doesn't change what is redeemed.
        const auto claim = [activity = mActivity.Raw(), recipe = mRecipe] {
            if (activity->HasClaims(recipe->Count)) return activity->SendStickerRecipeRewardCommand(recipe->Id);
            UIManager::CreateConfirmAlert(Lang::GetString(166131));  // "You have redeemed this as often as you can."
        };
        UIManager::CreateConfirmAlert(Lang::GetString("new_year_sticker_recipe_second_confirm"), {mActivity, claim});
    }

    const Ref<NewYearStickerActivity> mActivity = GetActivity<NewYearStickerActivity>();
    Ref<NewaYearStickerRecipeInfo> mRecipe;
    Ref<StyledText> mNumber, mClaimsLeft;
    RefList<Node> mFullDots;
    Ref<Node> mRedDot, mEffectParent;
    Ref<RewardCardRow> mRewards;
    Ref<UIHotImage> mGift;
    Ref<StyledButton> mClaimButton;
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
    node("NodeBigReward/LblBigRewardDes", mBigRewardText)("NodeBigReward/Line/RewardList", mRewards);
    node("NodeBigReward/Line/BtnBigReward", mBigRewardButton, [this] { mActivity->SendFinalRewardCommand(); });
    node("TableView", mRecipes);
}

// The subscription tells only of later changes, so the first drawing has to be called here.
void NewYearStickerRecipeView::OnInitializeComponent() {
    mActivity->RefreshData.Subscribe({this, &NewYearStickerRecipeView::RefreshView}).AddTo(Disposables());
    RefreshView();
}

void NewYearStickerRecipeView::RefreshView() {
    constexpr size_t maxCards = 5;
    mRewards->SetRewards(mActivity->BigRewardList, /*side=*/80, maxCards);
    mBigRewardButton->SetInteractable(mActivity->CanClaimBook());
    // Without an item for the exchange, claims aren't limited and a number would mean nothing.
    const std::string left = mActivity->NewFunction() ? " " + ClaimsLeft(mActivity->FinalRewardCount) : "";
    mBigRewardText->SetText(Lang::GetString("new_year_sticker_recipe_big_reward") + left);
    ShowRows<NewYearStickerRecipeCell>(mRecipes, mActivity->Recipes);
}

}  // namespace NewYearStickers
