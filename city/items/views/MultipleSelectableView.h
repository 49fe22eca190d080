#pragma once
// Lets him pick several things from a grid of cards.

#include "ui/bars/UIActionBarBaseView.h"
#include "ui/items/ItemPresenterInfo.h"
#include "ui/style/StyleIds.h"

class MultipleSelectableGridTableView : public UIItem {
public:
    bool CanCancelSelect = true;             // by pressing it again
    ItemPresenterInfoList SelectedDataList;  // in the order in which they were picked

    void SetDatalist(const ItemPresenterInfoList& list, ItemPresenterInfoList selectedList = {});
    // 0: any number. If he picks one too many, `onLimit` is called, always with true.
    void SetSelectCondition(int32_t maxSelectCount, Callback<bool> onLimit);
    // Called at each change.
    void SetSelectCallBack(Callback<ItemPresenterInfoList> action) { mOnChanged = std::move(action); }
    void ResetAllSelected();  // nobody calls it

private:
    void OnBind(Binder& node) override;
    void OnItemSelected(const Ref<ItemPresenterInfo>& info);

    Ref<TableView> mGrid;
    int32_t mMaxSelectCount = 0;
    Callback<bool> mOnLimit;
    Callback<ItemPresenterInfoList> mOnChanged;
};

class MultipleSelectableView : public UIActionBarBaseView {
public:
    enum class ComfirmBtnStyle { NormalStyle = 0, IconNumberBStyle = 1 };

    SafeAction<ItemPresenterInfoList> OnSelectConfirm;  // the view stays open
    MultipleSelectableGridTableView& Grid() const { return *mGrid; }
    void SetTitle(const std::string& title) { ActionProvider->SetTitle(title); }
    void SetConfirmBtnStyle(ComfirmBtnStyle style, ButtonStyleEnum styleType, const std::string& text,
                            const std::string& icon = "", const std::string& number = "");
    void SetNumberColor(EnumTextStyleColorOverride numberColor);

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }
    void OnBind(Binder& node) override;
    void OnConfirm() { OnSelectConfirm.Invoke(Grid().SelectedDataList); }

    Ref<MultipleSelectableGridTableView> mGrid;
    Ref<StyledButton> mConfirmButton;
    Ref<IconNumberButton> mConfirmNumberButton;
};
