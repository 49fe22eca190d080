/*
 * Lists the visible achievements as cards and scrolls to the first one whose reward can be
 * claimed. The page subscribes to the controller's change signal, and each signal goes through
 * ShowSeries, which fetches the models again and fills the list. A card takes its model in
 * Binding, keeps it for the claim button, and shows claim state and stars from it. Clicking the
 * button only sends the command.
 */
#include "progression/quests/views/AchievementView.h"

#include "app/specs/ResourceSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/general/GoodsTables.h"
#include "progression/quests/QuestSystem.h"
#include "progression/quests/views/QuestParts.h"
#include "ui/ViewParts.h"

namespace {

// Achievements give gold, or an item that contains gold: then its content is shown.
std::string AmountOfAchievement(const ItemPresenterInfo& reward) {
    if (reward.RewardType != EnumRewardType::R_GOODS) return std::to_string(reward.Count.Value());
    const auto row = GoodsConfig::GetDataById(reward.Id);
    const std::vector<int32_t> para = row ? row->Para2IntAry() : std::vector<int32_t>();
    // The first number of Para2 is the gold in one item: 500 with a count of 3 shows 1500. Without
    // a row or without numbers the text stays empty.
    return para.empty() ? "" : std::to_string(para[0] * reward.Count.Value());
}

class AchievementViewCell : public UIItem {
public:
    void Binding(const Ref<AchievementModel>& model) {
        constexpr int32_t textBeforeFirstStep = 137053;
        mAchievement = model;
        const AchievementConfigLine& row = *model->Config;
        // The names of the steps are consecutive texts, so level 1 takes 137054 and level 2 takes
        // 137055.
        mTitle->SetText(Lang::GetString(row.Type) + Lang::GetString(textBeforeFirstStep + row.Level));
        mGoal->SetText(Lang::GetString(row.Dialog, ResourcePresentSpec::GetFormattedResourceString(row.Para1)));
        mProgress->ShowProgress(model->CurrentNum, row.Para1, "{0:N0}/{1:N0}");
        // Ends the subscription to the model bound before. Otherwise that model's claim would
        // still switch the busy sign of this card.
        WhileBound().Clear();
        model->IsClaiming.Subscribe({mBusy, &Node::SetActive}).AddTo(WhileBound());
        ShowClaimButton(*model);
        ShowStars(*model);
    }

private:
    static constexpr int32_t starsInRow = 5;

    void OnBind(Binder& node) override {
        node("Top/m_titleLabel", mTitle);
        node("Top/m_starNode", mStarRow);
        node("Top/m_starNode/Star{0}", mStars, starsInRow);
        node("Top/m_starNode/Star{0}/Startwinkle", mTwinkles, starsInRow);
        node("Top/m_speStarNode", mStarCount);
        node("Top/m_speStarNode/m_speStarTTF", mStarCountText);
        node("Body/Texts/m_descLabel", mGoal);
        node("Body/Texts/m_proNode", mProgress);
        node("Body/m_completeLabel", mDone);
        node("Body/m_rewardbBtn", mClaimButton,
             [this] { Quests().AchievementDataController.SendAchieveGetRewardCommand(mAchievement); });
        node("Body/m_rewardbBtn/busyIndicator", mBusy);
    }

    void ShowClaimButton(const AchievementModel& model) {
        mDone->SetActive(model.IsTaken());
        mProgress->SetActive(!model.IsTaken());
        mClaimButton->SetActive(!model.IsTaken());
        mClaimButton->SetInteractable(model.CanClaim());
        // "Claim"
        mClaimButton->SetButtonLabelString(Lang::GetString(model.CanClaim() ? "137403" : "next_stage_text"));
        mClaimButton->SetSpriteName("icon_gold");
        mClaimButton->SetNumberText(model.Rewards.empty() ? "" : AmountOfAchievement(*model.Rewards[0]));
    }

    // Two long series have more stars than fit into the row, so they show the number of stars.
    void ShowStars(const AchievementModel& model) {
        const int32_t level = model.Config->Level, series = model.Config->Series;
        // With level 7 of series 1, the card shows "X7" once the reward is taken. Until then it
        // shows the row, with all five stars lit.
        const bool showsCount = (series == 1 || series == 2) && level > starsInRow && model.IsTaken();
        mStarRow->SetActive(!showsCount);
        mStarCount->SetActive(showsCount);
        mStarCountText->SetText(Format("X{0}", level));
        // The star of the current level counts only after its reward is taken. A claimable level 3
        // has two lit stars, and the third, at index 2, is gray and twinkles. A claimable level 7
        // has no star at index 6, so nothing twinkles.
        const int32_t earned = model.IsTaken() ? level : level - 1;
        for (int32_t i = 0; i < starsInRow; ++i) {
            mStars[i]->SetSprite(SpriteCollectionManager::GetSprite(i < earned ? "hv_star" : "hv_star_gray"));
            mTwinkles[i]->SetActive(i == earned && model.CanClaim());
        }
    }

    Ref<StyledText> mTitle, mStarCountText, mGoal;
    Ref<Node> mStarRow, mStarCount, mDone, mBusy;
    RefList<AdvancedImage> mStars;
    RefList<Node> mTwinkles;
    Ref<QuestProgressBar> mProgress;
    Ref<IconNumberButton> mClaimButton;
    Ref<AchievementModel> mAchievement;
};

}  // namespace

void AchievementView::OnBind(Binder& node) { node("m_listContainer", mSeries); }

void AchievementView::OnInitializeComponent() {
    auto& changes = Quests().AchievementDataController.AllAchievementModelsObservable;
    changes.Subscribe({this, [this] { ShowSeries(); }}).AddTo(Disposables());
}

void AchievementView::ShowSeries() {
    const RefList<AchievementModel> models = Quests().AchievementDataController.GetVisibleAchievements();
    ShowRows<AchievementViewCell>(mSeries, models);
    const auto waiting = std::ranges::find_if(models, [](auto& model) { return model->CanClaim(); });
    // The index refers to the rows just shown, so this has to follow ShowRows. With nothing to
    // claim, or no models, it goes to the top.
    mSeries->ScrollToCellIndex(waiting == models.end() ? 0 : static_cast<int>(waiting - models.begin()));
}
