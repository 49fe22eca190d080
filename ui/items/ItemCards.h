#pragma once
// Items with their number, and with their name.

#include "ui/items/ItemPresenter.h"

class StyledText;

class ItemCardWithNumber : public UIItem {
public:
    ItemCardWithNumber();
    void SetContext(const Ref<ItemPresenterInfo>& data, EnumPresenterStyle style);
    void Binding(const Ref<ItemPresenterInfo>& data, int dataIndex) {
        SetContext(data, EnumPresenterStyle::RewardIconOnlyStyle);
    }
    void SetContextScaleSize(Vector2 size);
    void SetNumberVisible(bool visible);
    Ptr<::ItemPresenter> ItemPresenter() const { return mItemPresenter; }

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void ShowCount(int64_t count);

    Ref<Node> _itemPresenter;
    Ref<StyledText> mTxtCardAmountStyledText;
    Ref<::ItemPresenter> mItemPresenter;
};

class ItemCardWithNameAndNumber : public UIItem {
public:
    ItemCardWithNameAndNumber();
    void SetContext(const Ref<ItemPresenterInfo>& data, EnumPresenterStyle style);

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void ShowCount(int64_t count);

    Ref<Node> _itemPresenter;
    Ref<StyledText> mTxtCardAmount2StyledText, mTxtCardNameStyledText;
    Ref<ItemPresenter> mItemPresenter;
    Ref<ItemPresenterInfo> mInfo;
};
