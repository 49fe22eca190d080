#pragma once
// Promotes soldiers to the next level.

#include "config/combat/ArmsTables.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"

class ArmyModel;
class TroopCostBlock;
class TroopQueueBar;

// His soldiers, and the running promotion.
class SoldierPromotionView : public UIActionBarBaseView {
    void OnCreateProvider() override { SetActionBar(EProviderType::MATERIAL_BACK); }
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowView();
    void OnSpeedUp();

    Ref<StyledText> mScrollCount;
    Ref<Node> mTroopColumn, mEmptyHint, mHint;
    Ref<TroopQueueBar> mQueueBar;
};

// Asks how many of one kind to promote, and shows the price.
class SoldierPromotionSoldierView : public UIAlertBody {
public:
    static void Open(const Ref<ArmyModel>& model);  // or tells him why he can't promote them now

private:
    void OnBind(Binder& node) override;
    void ShowView(const Ref<ArmyModel>& model);
    void ShowFree(int32_t free);
    int32_t RecommendedCount() const;
    void ShowPrice(int32_t count);
    void PromoteAtOnce();
    void Promote();

    RefList<UIHotImage> mIcons;  // before and after
    RefList<StyledText> mLevels;
    Ref<StyledText> mLockText;
    Ref<TroopCostBlock> mCosts;
    Ref<ArmyModel> mKind, mNextKind;
    Ptr<const SoldierpromotionConfigLine> mPromotionLine;
    int32_t mChosenCount = 0;
};
