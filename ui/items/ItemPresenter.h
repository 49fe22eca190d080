#pragma once
// Shows one item, resource, hero or other thing, or a place for one. The picture is a card of the thing's
// feature, which implements IPresenterContextView and has its category's line in city/items/cards/PresenterCards.cpp.

#include <functional>

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class AdvancedImage;
class ItemPresenter;
struct PointerEvent;

enum class EnumPresenterStyle {
    NormalStyle = 0,
    EmptyStyle = 1,  // this and the next two: a place without a thing
    LockedStyle = 2,
    AddStyle = 3,
    RewardIconOnlyStyle = 4,
    NoBorderIconOnlyStyle = 5,
    BorderIconOnlyStyle = 6,
    BorderIconWithBgStyle = 7,  // only items have it; other cards keep theirs
};

// Implemented by a UIItem. Its subscriptions are ended before it is given the next thing.
class IPresenterContextView {
public:
    virtual ~IPresenterContextView() = default;
    virtual void SetContext(const Ref<ItemPresenterInfo>& ctx) = 0;
    virtual void OnDefaultClickedHandler() = 0;
    virtual void OnDefaultLongPressedHandler() {}
    virtual void SetGray(bool gray) = 0;
    virtual void OnSelected(bool isSelected) {}
    virtual void TakePresenterStyle(EnumPresenterStyle style) {}  // most: ConvertCardStyle
    virtual void PlayAni() {}                                     // one was used
};

// For a card whose three styles bear the presenter's names.
template <class STYLE, class CARD>
void ConvertCardStyle(CARD& card, EnumPresenterStyle style) {
    using enum EnumPresenterStyle;
    if (style == NormalStyle) card.SetCardStyle(STYLE::NormalStyle);
    if (style == RewardIconOnlyStyle || style == BorderIconOnlyStyle) card.SetCardStyle(STYLE::BorderIconOnlyStyle);
    if (style == NoBorderIconOnlyStyle) card.SetCardStyle(STYLE::NoBorderIconOnlyStyle);
}

struct PresenterCard {
    EnumItemPresenterCategory Category;
    Ref<UIItem> (*Make)();
    bool TakesStyle;

    static const PresenterCard* Of(EnumItemPresenterCategory category);  // none: nothing shows it
};

// The presenter's style, or a card's own: CustomPresenterStyle::For<SimpleCard>(EnumSimpleCardStyle::NormalStyle).
// Cards of another class are shown as usual.
struct CustomPresenterStyle {
    EnumPresenterStyle PresenterStyle = EnumPresenterStyle::NormalStyle;
    std::function<void(Ptr<UIItem>)> StyleCard;

    template <class CARD, class STYLE>
    static CustomPresenterStyle For(STYLE style) {
        return {.StyleCard = [style](Ptr<UIItem> view) {
            if (Ptr<CARD> card = Cast<CARD>(view)) card->SetCardStyle(style);
        }};
    }
};

class ItemPresenter : public UIItem {
public:
    // ---- what it shows ----
    void SetContext(const Ref<ItemPresenterInfo>& value);  // the style stays, unless it was that of a place
    void SetContext(const Ref<ItemPresenterInfo>& value, EnumPresenterStyle style);
    void SetContext(const Ref<ItemPresenterInfo>& value, const CustomPresenterStyle& style);
    void Binding(const Ref<ItemPresenterInfo>& data, int dataIndex) { SetContext(data); }
    void Unbinding();  // its card stays, and no longer follows the thing
    void EndBinding() override { Unbinding(); }
    void DestroyContextView();
    Ptr<ItemPresenterInfo> GetContext() const { return mContext; }
    template <class T>
    Ptr<T> GetItemView() const {
        return Cast<T>(mCardView);
    }

    // ---- how ----
    void SetPresenterStyle(EnumPresenterStyle style);
    EnumPresenterStyle PresenterStyle() const { return mPresenterStyle; }
    static bool IsEmptyCardStyle(EnumPresenterStyle style);
    void ToEmptyStyle() { SetPresenterStyle(EnumPresenterStyle::EmptyStyle); }
    // Nobody calls these three yet.
    void SetBorderImage(const std::string& sprite);
    void SetLockedImage(const std::string& sprite);
    void SetAddImage(const std::string& sprite);
    void SetContextScaleSize(Vector2 size) { SetSize(size); }
    void SetSize(Vector2 size) override;  // until then it is as large as its card
    void SetGray(bool isGray);
    void SetSelectAble(bool isSelected);  // marks it as selected
    void SetGot(bool isGot);
    void SetGotScale(float scale) { mGotMark->SetLocalScale({scale, scale, scale}); }
    void PlayUseAni();
    void PlayFlashEffect();  // until it is given the next thing
    void SetFlashEffect(Ptr<UIEffectProperty> effect);
    void RemoveFlashEffect();

    // ---- fingers. Without a listener its card tells what the thing is ----
    void SetClickListener(Callback<Ptr<ItemPresenter>> callback) { mOnClicked = std::move(callback); }
    void SetLongPressListener(Callback<Ptr<ItemPresenter>, PointerEvent*, bool> callback) {
        mOnLongPress = std::move(callback);
    }
    void SetClickActive(bool active);  // off: taps go to the object around it
    void TriggerDefaultClick();

protected:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnInitializeComponent() override;

private:
    IPresenterContextView* ContextView() const;
    void LoadWithCategory(EnumItemPresenterCategory category);
    void ClearContextView();
    void ScaleToDisplaySize();
    void UpdateFlashEffectScale();
    void OnLongPressTriggered(PointerEvent* event, bool isPress);
    void OnLongPressCancelTriggered(PointerEvent* event);

    Ref<Node> mEmptyPlace, mCardPlace, mSelectedMark, mGotMark;
    Ref<AdvancedImage> mBackground, mLock, mPlus;
    Ref<UGUIEventLongPress> mLongPress;
    Callback<Ptr<ItemPresenter>> mOnClicked;
    Callback<Ptr<ItemPresenter>, PointerEvent*, bool> mOnLongPress;
    Ref<UIItem> mCardView;
    Ref<ItemPresenterInfo> mContext;
    const PresenterCard* mCardKind = nullptr;
    EnumPresenterStyle mPresenterStyle = EnumPresenterStyle::NormalStyle;
    Vector2 mDisplaySize;  // zero until SetSize: as large as its card
    Ref<UIEffectProperty> mFlashEffect;
};
using InternalItemPresenter = ItemPresenter;  // its name as a row of a list; nobody uses it yet

// Gives a card its size, also in a row or column that asks it.
void SetCardSize(Ptr<Node> card, Vector2 size);
