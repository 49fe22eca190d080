#pragma once
// Shows one item, resource, hero or other thing, or a place for one.

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class AdvancedImage;
class UIHotImage;

enum class EnumPresenterStyle {
    NormalStyle = 0,
    EmptyStyle = 1,  // places without anything
    LockedStyle = 2,
    AddStyle = 3,
    RewardIconOnlyStyle = 4,
    NoBorderIconOnlyStyle = 5,
    BorderIconOnlyStyle = 6,
    BorderIconWithBgStyle = 7,
};

// A picture before the colour of its quality.
class SimpleCard : public UIItem {
public:
    SimpleCard();
    void SetContext(const ItemPresenterInfo& info);
    void SetCardIconByImageName(const std::string& imageName);
    void SetCardBGColorByColor(int32_t color);  // white ones have none
    void HideBG() { ShowBG(false); }
    void ShowBG(bool show);
    void SetGray(bool active);

protected:
    void OnBind(Binder& node) override;

private:
    Ref<AdvancedImage> imgCardBg, mItemQualityBg;
    Ref<UIHotImage> imgCardIcon;
};

class ItemPresenter : public UIItem {
public:
    ItemPresenter();

    // The style stays, unless it was that of a place.
    void SetContext(const Ref<ItemPresenterInfo>& value);
    void SetContext(const Ref<ItemPresenterInfo>& value, EnumPresenterStyle style);
    void Binding(const Ref<ItemPresenterInfo>& data, int dataIndex) { SetContext(data); }
    Ptr<ItemPresenterInfo> GetContext() const { return mContext; }
    void SetPresenterStyle(EnumPresenterStyle style);
    EnumPresenterStyle PresenterStyle() const { return mPresenterStyle; }
    static bool IsEmptyCardStyle(EnumPresenterStyle style);

    void SetContextScaleSize(Vector2 size) { SetSize(size); }
    void SetSize(Vector2 size) override;
    void SetGray(bool isGray);
    void SetSelectAble(bool isSelected);
    void SetGot(bool isGot);
    // None: it tells what the thing is.
    void SetClickListener(Callback<Ptr<ItemPresenter>> callback) { mOnItemClick = std::move(callback); }

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void OnClick();

    Ref<Node> _mPresenterStyle, _m_sprLocked, _m_sprAdd, _mPresenterCard, _mPresenterSelect, _GotImage;
    Ref<SimpleCard> card;
    Ref<ItemPresenterInfo> mContext;
    EnumPresenterStyle mPresenterStyle = EnumPresenterStyle::NormalStyle;
    Callback<Ptr<ItemPresenter>> mOnItemClick;
};
