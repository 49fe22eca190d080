#pragma once
// The base of all windows that list items for one purpose, with a top part, a row for each item, and up to two buttons
// below. By default a row uses its item, or buys and uses it; UseToolActions changes that.

#include "engine/reactive/ReactiveCollection.h"
#include "ui/bars/UIActionBarBaseView.h"

class ItemInfo;
enum class EnumCommandState : int32_t;

struct UseToolActions {
    Callback<Ref<ItemInfo>, Callback<EnumCommandState>> Use;  // the listener disables the row's button meanwhile
    Callback<Ref<ItemInfo>> BuyAndUse;                        // he has agreed to the price of one, and has the gold
    Callback<Ref<ItemInfo>> Buy;                              // replaces that question
    Callback<Ref<ItemInfo>> JumpGift;                         // for items that only packs contain
    std::string QueueUid;                                     // the queue that a watched video speeds up
};

struct UseToolButton {
    std::string ButtonText;
    Callback<> OnClickAction;
};

class UseToolView : public UIActionBarBaseView {
public:
    UseToolView() { SetAsset("itemview/prefab/usetoolview.assetbundle"); }

protected:
    void OnBind(Binder& node) override;
    template <class TOP>
    Ref<TOP> AddTopView() {
        mTop->SetActive(true);
        return AddSubitemToNode<TOP>(mTop);
    }
    // A HandItemInfo becomes a row with its action, an empty item a row for a video.
    void SetItems(const ReactiveCollection<Ref<ItemInfo>>& items, const UseToolActions& actions = {});
    void SetItems(const RefList<ItemInfo>& items, const UseToolActions& actions = {});
    void ShowTips(const std::string& tips);  // shown instead of the rows
    void SetButtons(std::vector<UseToolButton> buttons);
    void SetBuffEffect(const std::string& text);

    Ref<Node> mTop;
    Ref<TableView> mItems;

private:
    Ref<StyledText> mEmptyHint, mBuffEffect;
    Ref<Node> mBottom;
    RefList<StyledButton> mSlots;
    std::vector<UseToolButton> mButtons;
    SerialDisposable mItemCount;
};
