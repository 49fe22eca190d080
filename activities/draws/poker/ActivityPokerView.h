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
    void ShowButtons(const std::string& confirmText, bool canBuy, int32_t tip);  // a text's key; 0: none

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
    Ref<ActivityCommonTimeNode> mTime;
    Ref<UIHotImage> mPoster;
    Ref<Node> mCardParent;
    Ref<Node> mBuyPart;  // the place of mBuyButton: hidden with it, so that the other button stands in the middle
    Ref<StyledText> mTip;
    Ref<StyledButton> mConfirmButton;
    Ref<PackButton> mBuyButton;
    RefList<ActivityPokerCell> mCards;
    Ref<TweenSequence> mSequence;  // the dealing of the cards, or the pause after a draw
    int32_t mSelectedId = -1;      // a card's; -1: none
};

}  // namespace Poker
