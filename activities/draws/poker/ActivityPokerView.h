#pragma once
// The table with the cards.

#include "engine/anim/Tween.h"
#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class PackButton;

namespace Poker {

class ActivityPoker;
class ActivityPokerCell;

class ActivityPokerView : public UIItem {
public:
    ActivityPokerView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void RefreshCards();
    void ShowButtons(const std::string& confirm, bool canBuy, int32_t tip);

    // ---- a draw ----
    Vector2 PositionOf(int32_t index) const;
    void Deal();
    void TurnAllCards(bool open);
    void CollectCards();
    void ShuffleCards();
    void AllowSelection(bool isAllowed);
    void OnClickCard(int32_t id);
    void OnClickConfirm();
    void ShowResult(int32_t drawnId);

    const Ref<ActivityPoker> mActivity;
    Ref<ActivityCommonTimeNode> mNodeTime;
    Ref<UIHotImage> mPoster;
    Ref<Node> mNodeCard;
    Ref<Node> mBuyNode;  // the place of mBtnBuy: hidden with it, so that the other button stands in the middle
    Ref<StyledText> mLblTips;
    Ref<StyledButton> mBtnConfirm;
    Ref<PackButton> mBtnBuy;
    RefList<ActivityPokerCell> mAllCard;
    Ref<TweenSequence> mDealing;
    int32_t mSelectedId = -1;
};

}  // namespace Poker
