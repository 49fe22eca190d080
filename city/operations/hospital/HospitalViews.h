#pragma once
// The wounded, with a slider for each kind, and the price of healing them. A tap on a kind offers to dismiss it.

#include "ui/bars/UIActionBarBaseView.h"

class Image;
class StyledButton;
class StyledTabView;
class StyledText;

class BuildingHospitalView : public UIActionBarBaseView {
public:
    void ShowLevel(int32_t level);
    void ShowHospitalViewInfo();

private:
    struct CostLine {
        Ref<Node> node;
        Ref<StyledText> stock, cost;
    };

    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void FollowWar();  // the event whose wounded are in the field hospital
    void ShowSelfHealing();
    static std::string WaitingText();
    void ShowCosts();
    void OnSelectAll();
    void OnHealAtOnce();
    void OfferCureForGold();
    void OfferCureForScore();
    void OnHeal();
    void ToggleScore();

    Ref<StyledTabView> mTopTab;
    Ref<TableView> mWounded;
    Ref<StyledText> mWaitingText, mSelfHealingText, mOwnedScore, mGoldText, mScoreText, mTimeText;
    Ref<Node> mEmptyHint, mScorePart, mGoldPrice, mScorePrice;
    Ref<Image> mScoreCheckBox;
    Ref<StyledButton> mSelectAllButton, mInstantButton, mHealButton;
    std::array<CostLine, 4> mCosts;
    int64_t mWarEnd = 0;  // world seconds
    int64_t mWarScore = 0;
    int32_t mPercentHealedAtEnd = 0;
};
