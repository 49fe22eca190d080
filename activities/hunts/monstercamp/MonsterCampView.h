#pragma once
// The camp's page, and the three boxes that he picks from once it has fallen.

#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemPresenterInfo.h"

class ActivityCommonTimeNode;
class SFSObject;

namespace MonsterCamp {

class MonsterCampActivity;

class MonsterCampView : public UIItem {
public:
    MonsterCampView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;
    void RefreshView();
    void RefreshMode();
    void ShowCells();
    void Drift(Ptr<Node> cell, Vector2 place);
    void OnClickAttack();
    void OnHit(const ItemPresenterInfoList& rewards);
    void Burst(size_t cell);
    void PlayShot();
    bool ShowChooseBoxView();
    void OnClickReward();
    void OnClickMode();

    const Ref<MonsterCampActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<Node> mNodeSoldier, mSprFire, mLayerTime, mTouchDesc;
    Ref<CountdownLabel> mLblTime;
    Ref<StyledText> mLblCost, mFreeToast;
    Ref<IconNumberButton> mBtn;    // sells the advanced mode
    Ref<StyledButton> mBtnButtom;  // switches between the modes
    RefList<Node> mListCellNode, mListCellAni;
    std::vector<Ref<AdvancedImage>> mListCellSpr;
    std::vector<Vector2> mCellPlaces;
    ItemPresenterInfoList mListRewards;  // the rewards of all attacks while the page is open
    Vector2 mNodeSoldierPos;
    int64_t mCurrentBulletValue = 0;
    bool mWaitingForChooseView = false;  // the last cell is bursting; then the boxes open
};

class MonsterCampChooseBox : public UIAlertBody {
public:
    MonsterCampChooseBox();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnClickBox(int index);
    void ShowChooseBox(const ItemPresenterInfoList& won, const SFSObject& reply);
    void ShowOtherBox(const ItemPresenterInfoList& all);
    void ShowReward(size_t box, const ItemPresenterInfoList& rewards, size_t index);
    void SetPickable(bool isPickable);

    const Ref<MonsterCampActivity> mActivity;
    RefList<Node> mListBox, mListBoxBtn, mListBoxRewardNode, mListSprGet;
    std::vector<Ref<AdvancedImage>> mListBoxBG;
    size_t mChooseBoxIndex = 0;
    bool mIsOpened = false;
};

}  // namespace MonsterCamp
