#pragma once
// The frame of every window that lists the items for one purpose: what it is about on top, a row for each item, and up
// to two buttons below. A row uses its item, or buys and uses it, by itself unless the window has its own way.

#include "engine/reactive/ReactiveCollection.h"
#include "ui/bars/UIActionBarBaseView.h"

class ItemInfo;
enum class EnumCommandState : int32_t;

struct UseToolActions {
    Callback<Ref<ItemInfo>, Callback<EnumCommandState>> Use;  // the listener rests the row's button
    Callback<Ref<ItemInfo>> BuyAndUse;                        // he has agreed to the price of one, and has the gold
    Callback<Ref<ItemInfo>> Buy;                              // in place of that question
    Callback<Ref<ItemInfo>> JumpGift;                         // for what only packs hold
    std::string QueueUid;                                     // that a watched video speeds up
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
        NodeTop->SetActive(true);
        return AddSubitemToNode<TOP>(NodeTop);
    }
    // A HandItemInfo among them is a row with its action, an empty item one for a video.
    void SetItems(const ReactiveCollection<Ref<ItemInfo>>& items, const UseToolActions& actions = {});
    void SetItems(const RefList<ItemInfo>& items, const UseToolActions& actions = {});
    void ShowTips(const std::string& tips);  // in place of the rows
    void SetButtons(std::vector<UseToolButton> buttons);
    void SetBuffEffect(const std::string& text);

    Ref<Node> NodeTop;
    Ref<TableView> mTableView;

private:
    Ref<StyledText> mLblEmpty, mLblBuffEffect;
    Ref<Node> NodeBottom;
    RefList<StyledButton> mSlots;
    std::vector<UseToolButton> mltButton;
};
