#pragma once
// The camp's page.

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class ActivityCommonTimeNode;
class ItemCardWithNumber;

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
    Ref<ItemCardWithNumber> AddHiddenReward(const Ref<Node>& cell);
    void OnBurst(const Ref<Node>& cell);
    bool ShowChooseBoxView();  // false: the camp still stands
    void OnClickReward();
    void OnClickMode();

    const Ref<MonsterCampActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<Node> mSoldier, mFire, mFreeAttackPart, mTouchHint;
    Ref<CountdownLabel> mFreeAttackTimeLeft;
    Ref<StyledText> mCost, mFreeToast;
    Ref<IconNumberButton> mAdvancedModeButton;  // sells the advanced mode
    Ref<StyledButton> mModeButton;              // switches between the modes
    RefList<Node> mCells, mCellEffects;
    std::vector<Ref<AdvancedImage>> mCellPictures;
    std::vector<Vector2> mCellPlaces;
    ItemPresenterInfoList mRewards;  // the rewards of all attacks while the page is open
    Vector2 mSoldierPlace;
    int64_t mBullets = 0;
    bool mAwaitsBoxes = false;  // the last cell is bursting; then the boxes open
};

}  // namespace MonsterCamp
