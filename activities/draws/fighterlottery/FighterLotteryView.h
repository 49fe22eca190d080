#pragma once
// The fighter lottery's page: its machines, and the board on which a light runs while a draw is shown.

#include "engine/anim/Tween.h"
#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class ActivityCommonTimeNode;
class ItemPriceButton;
class RewardCardRow;

namespace FighterLottery {

class FighterLottery;

class FighterLotteryView : public UIItem {
public:
    FighterLotteryView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void AskToDraw(const std::string& lotteryId, int32_t times);
    void OnDrawn(const ItemPresenterInfoList& rwds);
    void ShowLight(float seconds);
    void ShowResult(const ItemPresenterInfoList& rwds);
    void ShowBoard(bool isShown);

    const Ref<FighterLottery> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<TableView> mLotteries;
    Ref<Node> mDrawPage, mResultPart;
    Ref<RewardCardRow> mPool, mResult;
    RefList<Node> mLamps;
    Ref<ItemPriceButton> mAgainButton;
    Ref<Tween> mLight;
    std::string mLastLotteryId;
    int32_t mLastLotteryTimes = 0;
};

}  // namespace FighterLottery
