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
    return para.empty() ? "" : std::to_string(para[0] * reward.Count.Value());
}

class AchievementViewCell : public UIItem {
public:
    void Binding(const Ref<AchievementModel>& model) {
        constexpr int32_t textBeforeFirstStep = 137053;
        mAchievementModel = model;
        const AchievementConfigLine& row = *model->Config;
        m_titleLabel->SetText(Lang::GetString(row.Type) + Lang::GetString(textBeforeFirstStep + row.Level));
        m_descLabel->SetText(Lang::GetString(row.Dialog, ResourcePresentSpec::GetFormattedResourceString(row.Para1)));
        m_proNode->ShowProgress(model->CurrentNum, row.Para1, "{0:N0}/{1:N0}");
        WhileBound().Clear();
        model->IsClaiming.Subscribe({this, [this](bool is) { mBusy->SetActive(is); }}).AddTo(WhileBound());
        ShowButtonNode(*model);
        ShowStarNode(*model);
    }

private:
    static constexpr int32_t stars = 5;

    void OnBind(Binder& node) override {
        node("Top/m_titleLabel", m_titleLabel);
        node("Top/m_starNode", m_starNode);
        node("Top/m_starNode/Star{0}", mStars, stars);
        node("Top/m_starNode/Star{0}/Startwinkle", mTwinkles, stars);
        node("Top/m_speStarNode", m_speStarNode);
        node("Top/m_speStarNode/m_speStarTTF", m_speStarTTF);
        node("Body/Texts/m_descLabel", m_descLabel);
        node("Body/Texts/m_proNode", m_proNode);
        node("Body/m_completeLabel", m_completeLabel);
        node("Body/m_rewardbBtn", m_rewardbBtn,
             [this] { Quests().AchievementDataController.SendAchieveGetRewardCommand(mAchievementModel); });
        node("Body/m_rewardbBtn/busyIndicator", mBusy);
    }

    void ShowButtonNode(const AchievementModel& model) {
        m_completeLabel->SetActive(model.IsTaken());
        m_proNode->SetActive(!model.IsTaken());
        m_rewardbBtn->SetActive(!model.IsTaken());
        m_rewardbBtn->SetInteractable(model.CanClaim());
        // "Claim"
        m_rewardbBtn->SetButtonLabelString(Lang::GetString(model.CanClaim() ? "137403" : "next_stage_text"));
        m_rewardbBtn->SetSpriteName("icon_gold");
        m_rewardbBtn->SetNumberText(model.Rewards.empty() ? "" : AmountOfAchievement(*model.Rewards[0]));
    }

    // Two long series have more stars than fit into the row, so they show the number of stars.
    void ShowStarNode(const AchievementModel& model) {
        const int32_t level = model.Config->Level, series = model.Config->Series;
        const bool isSpecial = (series == 1 || series == 2) && level > stars && model.IsTaken();
        m_starNode->SetActive(!isSpecial);
        m_speStarNode->SetActive(isSpecial);
        m_speStarTTF->SetText(Format("X{0}", level));
        const int32_t earned = model.IsTaken() ? level : level - 1;
        for (int32_t i = 0; i < stars; ++i) {
            mStars[i]->SetSprite(SpriteCollectionManager::GetSprite(i < earned ? "hv_star" : "hv_star_gray"));
            mTwinkles[i]->SetActive(i == earned && model.CanClaim());
        }
    }

    Ref<StyledText> m_titleLabel, m_speStarTTF, m_descLabel;
    Ref<Node> m_starNode, m_speStarNode, m_completeLabel, mBusy;
    RefList<AdvancedImage> mStars;
    RefList<Node> mTwinkles;
    Ref<QuestProgressBar> m_proNode;
    Ref<IconNumberButton> m_rewardbBtn;
    Ref<AchievementModel> mAchievementModel;
};

}  // namespace

void AchievementView::OnBind(Binder& node) { node("m_listContainer", m_listContainer); }

void AchievementView::OnInitializeComponent() {
    auto& changes = Quests().AchievementDataController.AllAchievementModelsObservable;
    changes.Subscribe({this, [this] { ShowView(); }}).AddTo(Disposables());
}

void AchievementView::ShowView() {
    const RefList<AchievementModel> models = Quests().AchievementDataController.GetVisibleAchievements();
    ShowRows<AchievementViewCell>(m_listContainer, models);
    const auto waiting = std::ranges::find_if(models, [](auto& model) { return model->CanClaim(); });
    m_listContainer->ScrollToCellIndex(waiting == models.end() ? 0 : static_cast<int>(waiting - models.begin()));
}
