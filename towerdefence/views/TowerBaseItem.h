#pragma once
// A tower's card: its stars, and the cards that he has collected for the next one.

#include "ui/core/UIObject.h"

class TDProgressBar;
class Text;
class TowerItemInfo;

class TowerBaseItem : public UIItem {
public:
    Callback<Ref<TowerItemInfo>> ClickCallback;

    void SetData(const Ref<TowerItemInfo>& tower);
    void SetSelect(bool select);
    void SetUpgrade(bool upgrade);

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;

    Ref<Node> mBackground, mSelectedBackground, mNormalBackground, mUpgradeMark;
    Ref<UIHotImage> mPicture;
    Ref<Text> mName, mStar;
    Ref<TDProgressBar> mProgress;
    Ref<TowerItemInfo> mTower;
};
