#pragma once
// The view of the barracks, where soldiers are trained, and of the fort, where traps are built.

#include "ui/bars/UIActionBarBaseView.h"

class ArmyModel;
class BuildingLogic;
class BuildingModel;
class CenterOnChildTableView;
class QueueInfo;
class SoldierInfoNode;
class TroopCostBlock;
class TroopQueueBar;

class ProductionSoldierView : public UIActionBarBaseView {
public:
    void RefreshProductionUIByLogic(Ptr<BuildingLogic> logic);
    void OnResume() override;

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::MATERIAL_BACK); }
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnInitializeComponent() override;

    // ---- choosing ----
    int FirstChoice() const;
    void PlaceCarousel();
    void ScaleCells();
    void Choose(int index);
    void ShowChosen();
    std::string ButtonText() const;
    int32_t SuggestedCount() const;
    void ShowCount();
    enum class Order { Running, Locked, OnlyFromItems, NoRoom, Possible };
    Order OrderState() const;
    void ShowPossibleOrders();
    void ShowPrice(int32_t count);
    int32_t ExtraTroops(int32_t count) const;
    Ptr<QueueInfo> RunningQueue() const;

    // ---- ordering (ProductionSoldierActions.cpp) ----
    bool RefuseLocked() const;
    void OnTrain();
    void OfferMissingItem() const;
    void SendTrain();
    void AskToTrainAtOnce();
    void TrainAtOnce();
    void OfferSpeedUp();
    void ShowPacks();
    void UseItemOrShowPacks();
    void GoToResearch();

    Ref<UIHotImage> mBackground, mForeground, mSoldierIcon;
    Ref<CenterOnChildTableView> mCarousel;
    Ref<SoldierInfoNode> mSoldierInfo;
    Ref<TroopCostBlock> mCosts;
    Ref<TroopQueueBar> mQueueBar;
    Ref<StyledText> mLockText, mExtraText;
    Ref<Node> mNoRoomHint, mUnlockButton, mBuyButton, mPacksButton, mFortHelpButton;

    Ref<BuildingModel> mBuildingModel;
    RefList<ArmyModel> mTroops;  // all kinds of this building
    Ref<ArmyModel> mChosenKind;
    int mChosenIndex = -1;
    int32_t mChosenCount = 0, mMaxCount = 0;
    int32_t mInstantCount = 0;  // of the last instant training here; 0: there was none
    bool mHasItems = true;      // those that the chosen count takes
};
