#pragma once
// The common part of a row in the ranks of an event: place, name, score and rewards. Rows of events make one over a
// node of their own, and fill it in their binding.

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class AdvancedImage;
class StyledText;

class ActivityRankRewardItemCommon : public UIItem {
public:
    void SetRank(int32_t rank);  // 0: none
    void SetBgImage(bool isSelf);
    void SetName(const std::string& name, const std::string& score);  // an empty name: nobody holds this place
    void SetNoPlayerText(const std::string& text);
    void SetScoreTitle(const std::string& name);  // after SetName, which sets the usual one
    void SetScoreDesc(const std::string& desc);   // the score itself
    void SetScore2(const std::string& score);     // a second one; empty hides it
    void SetScoreIconVisible(bool isVisible);
    void SetScorePicName(const std::string& name);
    void SetScorePicScale(Vector2 scale);
    void SetInfoRectVisible(bool visible) { mPlayerPart->SetActive(visible); }
    void SetRewardPosXOffset(int32_t offset);  // moves them on from where they are; nobody calls it yet
    void GoToPoint(int32_t pointId);           // shows the button to that place on the world map; 0: there is none
    void SetGoToVisible(bool isVisible);
    void SetRewards(const ItemPresenterInfoList& itemPresenters);  // the first ones, with a button for more

protected:
    void OnBind(Binder& node) override;

private:
    void OnMoreRewards();
    void OnGoTo();

    Ref<Node> mOthersBackground, mOwnBackground, mRankBadge, mPlayerPart, mRewardCards, mMoreRewardButton, mGoToButton;
    Ref<Node> mMedals[3];
    Ref<StyledText> mRank, mName, mScoreTitle, mScore, mSecondScore, mNoPlayer;
    Ref<AdvancedImage> mScoreIcon;
    ItemPresenterInfoList mRewards;
    int32_t mPointId = 0;
};
