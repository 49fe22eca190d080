#pragma once
// A reward of a track: locked, claimable (it shines), or claimed.
//
//   ShowItems<BattlefieldPassRewardItem>(mNodeReward, rewards, [=](auto& item, const auto& reward, int) {
//       item.SetData(reward, isGot, isReached);
//   });

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class ItemCardWithNumber;

class BattlefieldPassRewardItem : public UIItem {
public:
    void SetData(const Ref<ItemPresenterInfo>& info, bool isClaimed, bool isUnlocked);
    void DisplayItemOnly(const Ref<ItemPresenterInfo>& info);  // without its state
    void SetGray(bool isGray);                                 // after SetData: else what is locked is gray
    void SetClickCallBack(Callback<> onSelect);                // else a tap shows what it is
    void SetStoryBookPrivilege(bool has);                      // it is only for paying players; after SetData

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<ItemCardWithNumber> mCard;
    Ref<Node> mGotMark, mLock, mStoryBook;
    bool mIsGray = false;
};
